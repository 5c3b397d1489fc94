#pragma once

#include <string>
#include <vector>

#include "engine/render/triangle_batch.h"
#include "framework/config.h"

namespace Tavro::Tracking {

/// The room that a desktop pretends to stand in. Its file is written in life size, with the floor at height 0.
class SimRoom : public Framework::Config<SimRoom> {
public:
    static constexpr std::string_view Folder = "HV/AR";

    /// A coloured box, or a row of them. One without thickness is a sheet.
    struct Box {
        Engine::Vec3 At{0}, Size{0};
        Engine::Colour Colour{1};
        int Count = 1;
        Engine::Vec3 Step{0};
        /// Makes it an upright picture instead, as wide and high as the box.
        std::string Sprite;

        static void Describe(Engine::Type<Box>& type);
    };

    /// Boxes that stand together, and again after each further turn about the room's axis.
    struct Group {
        std::vector<float> Turns{0};
        std::vector<Box> Boxes;

        static void Describe(Engine::Type<Group>& type);
    };

    /// A level rectangle that is found after so many seconds of looking, and then grows to its size.
    struct Surface {
        Engine::Vec3 At{0};
        Engine::Vec2 Size{1};
        float FoundAfter = 0, GrowsFor = 0;

        static void Describe(Engine::Type<Surface>& type);
    };

    /// The tracked metres of one metre of the file.
    float Scale = 1;
    /// From back to front: nothing sorts them.
    std::vector<Group> Groups;
    std::vector<Surface> Surfaces;
    Engine::Colour Light{1};
    /// The device: where it starts, its angles there, how far it may go, and its lens.
    Engine::Vec3 Eye{0, 1, -1}, EyeAngles{45, 0, 0}, EyeMin{-1}, EyeMax{1};
    float FieldOfView = 60;
    /// No point of the room is further from the device.
    float Depth = 10;

    /// In tracked metres.
    Engine::TriangleBatch Paint() const;

    static void Describe(Engine::Type<SimRoom>& type);
};

}  // namespace Tavro::Tracking
