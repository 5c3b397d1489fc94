#pragma once

#include <vector>

#include "battle/views/models/entity_renderer_controller.h"
#include "engine/core/curve.h"
#include "framework/config.h"

namespace Tavro::Gameplay::Halvane {

TAVRO_ENUM(ActType, int32_t, Scale, Shader)
/// With the group, or when the act before starts or ends.
TAVRO_ENUM(StartType, int32_t, Normal, PreActStart, PreActEnd)

/// A short change of a unit's model: its scale along a curve, or its look.
struct ActData {
    float DelayTime = 0;
    Halvane::ActType ActType{};
    Halvane::StartType StartType{};
    Engine::Curve Curve;
    RendererState SwitchRendererState{};
    /// A scale act's first one is its target.
    std::vector<float> Args;

    static void Describe(Engine::Type<ActData>& type);
};

struct ActGroupData {
    int32_t ID = 0;
    std::vector<ActData> ActDatas;

    static void Describe(Engine::Type<ActGroupData>& type);
};

/// The acts that a unit plays, by the id of the auto deploy that made it or of the spell affect that hits it.
class ActSetting : public Framework::Config<ActSetting> {
public:
    static constexpr std::string_view Folder = "HV";

    std::vector<ActGroupData> ActGroupDatas;

    /// The first of that id, or null.
    const ActGroupData* GetData(int32_t id) const;

    static void Describe(Engine::Type<ActSetting>& type);
};

}  // namespace Tavro::Gameplay::Halvane
