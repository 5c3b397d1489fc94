#pragma once

#include <filesystem>
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "tools/models/solid.h"

namespace tinygltf {
class Model;
}

namespace Tavro::Models {

class GltfBuffer;

/// How a body is painted: one colour, a little darker towards its foot.
struct Paint {
    Colour Tone;
    /// How much of it is the colour of the player whom the figure belongs to; Tone then shades that.
    float Team = 0;
    float Shade = 0.82f;  // at the foot
};

/// What the bones do at one moment, on top of how they rest.
class Pose {
public:
    Pose& Turn(const std::string& bone, const Vec3& degrees);
    Pose& Shift(const std::string& bone, const Vec3& by);
    Pose& Scale(const std::string& bone, const Vec3& by);

private:
    friend class Figure;
    struct Change {
        Vec3 Degrees{0}, By{0}, Scale{1};
    };
    std::map<std::string, Change> _changes;
};

/// A model in the making: bones, painted bodies that hang on them, and clips. It faces +Z and stands on y = 0.
class Figure {
public:
    /// Bones and bodies are measured in `unit`s of a cell; poses always in cells.
    explicit Figure(std::string name, float unit = 1);

    const std::string& Name() const { return _name; }

    /// The position is in the figure's space, at rest. Two bones stand at the origin from the start: "Root", which
    /// never moves and carries the anchor above the head, and its child "Base", which carries the rest.
    void Bone(const std::string& name, const std::string& parent, const Vec3& position);

    /// Hangs a body, given in the figure's space, on a bone.
    void Add(const std::string& bone, const Solid& solid, const Paint& paint);
    /// The same, and its mirror image on the other bone; of names that end in "L", that is the one with "R".
    void AddPair(const std::string& boneL, const Solid& solid, const Paint& paint);

    /// A clip that goes through all moments from 0 to 1 in that time. Loops must end as they begin. It replaces
    /// an earlier clip of its name.
    void Clip(const std::string& name, float seconds, const std::function<void(float moment, Pose& pose)>& act);

    /// Turns a bone in all clips, on top of what they do.
    void Posture(const std::string& bone, const Vec3& degrees);

    /// Lets the figure hover that many cells above the ground.
    void Lift(float height) { _lift = height; }

    size_t TriangleCount() const;
    /// How far from its axis the bulk of it reaches, in cells; a spear or a wing tip does not count.
    float Girth() const;
    /// As binary glTF.
    void Write(const std::filesystem::path& file) const;

private:
    struct BoneData {
        std::string Name;
        int Parent;
        Vec3 Position;
        Vec3 Posture{0};
    };
    struct Vertex {
        Vec3 Position, Normal;
        Vec2 Uv;
        Colour Paint;  // alpha tells how much is not the team's colour
        int Bone;
    };
    struct ClipData {
        std::string Name;
        float Seconds;
        std::vector<Pose> Poses;  // at equal distances, the first and the last included
    };

    enum class Channel { Translation, Rotation, Scale };

    int FindBone(const std::string& name) const;
    std::vector<glm::vec4> Track(const ClipData& clip, const BoneData& bone, Channel channel) const;
    void WriteClips(tinygltf::Model& model, GltfBuffer& buffer) const;

    std::string _name;
    float _unit, _lift = 0;
    std::vector<BoneData> _bones;
    std::vector<Vertex> _vertices;
    std::vector<uint32_t> _triangles;
    std::vector<ClipData> _clips;
};

}  // namespace Tavro::Models
