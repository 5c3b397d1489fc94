/*
 * Builds a flat-shaded figure from bones, solids and clips in memory, then writes it as one binary
 * glTF file. Bone, Add and Posture look bone names up at once and throw for an unknown one, so a
 * bone must be made before it is used. Clip samples its callback into poses straight away, but
 * their bone names are matched only in Track, during Write; a name that the figure lacks has no
 * effect there. Everything stays in the figure's own space until it is mirrored in x on the way
 * out.
 */
#include "tools/models/figure.h"

#include <tiny_gltf.h>

#include <algorithm>
#include <cstring>
#include <glm/geometric.hpp>
#include <limits>
#include <stdexcept>

#include "foundation/random.h"

namespace Tavro::Models {

namespace {

constexpr float PosesASecond = 20;
constexpr float PaperScale = 0.7f;  // how often the grain of the paper repeats in a unit of length

Vec3 Mirrored(const Vec3& v) { return {-v.x, v.y, v.z}; }

}  // namespace

/// Fills a glTF file's one buffer and says where things are in it. Its world mirrors ours in x.
class GltfBuffer {
public:
    explicit GltfBuffer(tinygltf::Model& model) : _model(model) { _model.buffers.resize(1); }

    // Copies the items as raw bytes, so T must be packed just as type and componentType describe.
    // The result is the index of the new accessor, by which the rest of the model refers to the
    // data.
    template <class T>
    int Add(const std::vector<T>& items, int type, int componentType, bool normalised = false) {
        auto& data = _model.buffers[0].data;
        // glTF wants data aligned to its component size, and floats take four bytes: after 13
        // bytes the next view begins at 16.
        data.resize((data.size() + 3) / 4 * 4);
        tinygltf::BufferView view;
        view.buffer = 0;
        view.byteOffset = data.size();
        view.byteLength = items.size() * sizeof(T);
        data.resize(data.size() + view.byteLength);
        std::memcpy(data.data() + view.byteOffset, items.data(), view.byteLength);
        tinygltf::Accessor accessor;
        accessor.bufferView = static_cast<int>(_model.bufferViews.size());
        accessor.count = items.size();
        accessor.type = type;
        accessor.componentType = componentType;
        accessor.normalized = normalised;
        _model.bufferViews.push_back(view);
        _model.accessors.push_back(accessor);
        return static_cast<int>(_model.accessors.size()) - 1;
    }

private:
    tinygltf::Model& _model;
};

// Angles add up per axis, so several helpers may turn the same bone in one pose, in any order.
Pose& Pose::Turn(const std::string& bone, const Vec3& degrees) {
    _changes[bone].Degrees += degrees;
    return *this;
}

Pose& Pose::Shift(const std::string& bone, const Vec3& by) {
    _changes[bone].By += by;
    return *this;
}

Pose& Pose::Scale(const std::string& bone, const Vec3& by) {
    _changes[bone].Scale *= by;
    return *this;
}

// Track recognises the bones to lift by their parent index 0, so Root must stay first.
Figure::Figure(std::string name, float unit)
    : _name(std::move(name)), _unit(unit), _bones{{"Root", -1, Vec3(0)}, {"Base", 0, Vec3(0)}} {}

int Figure::FindBone(const std::string& name) const {
    for (size_t i = 0; i < _bones.size(); ++i) {
        if (_bones[i].Name == name) return static_cast<int>(i);
    }
    throw std::invalid_argument(_name + " has no bone " + name);
}

// The parent has to exist already, which keeps parents before their children in _bones.
void Figure::Bone(const std::string& name, const std::string& parent, const Vec3& position) {
    _bones.push_back({name, FindBone(parent), position * _unit});
}

void Figure::Posture(const std::string& bone, const Vec3& degrees) {
    _bones[static_cast<size_t>(FindBone(bone))].Posture = degrees;
}

void Figure::Add(const std::string& bone, const Solid& measured, const Paint& paint) {
    const Solid solid = measured.Scaled(Vec3(_unit));
    const int boneIndex = FindBone(bone);
    float low = std::numeric_limits<float>::max(), high = std::numeric_limits<float>::lowest();
    for (const Vec3& corner : solid.Corners) {
        low = std::min(low, corner.y);
        high = std::max(high, corner.y);
    }
    // The seed follows from the number of vertices so far, so the same calls in the same order
    // seed alike.
    Foundation::Random random(_vertices.size() + 1);
    for (const auto& face : solid.Faces) {
        const auto corner = [&](size_t i) { return solid.Corners[static_cast<size_t>(face[i])]; };
        // Summing the cross products of the fan's triangles weights them by area, which gives a
        // usable normal even for a face that is not quite flat.
        Vec3 normal(0);
        for (size_t i = 2; i < face.size(); ++i)
            normal += glm::cross(corner(i - 1) - corner(0), corner(i) - corner(0));
        // A face without area has no direction, and normalising a zero vector would put NaN into
        // the mesh.
        if (glm::length(normal) < 1e-9f) continue;
        normal = glm::normalize(normal);

        // Every face is a sheet of its own: one normal, a slightly different tone, its own piece of grain.
        const float tone = random.Range(0.965f, 1.0f);
        const auto first = static_cast<uint32_t>(_vertices.size());
        for (size_t i = 0; i < face.size(); ++i) {
            const Vec3 at = corner(i);
            // A body without height counts as all top, which avoids dividing by zero. With a Shade
            // of 0.82, a corner halfway up gets 0.91, before the face's own tone.
            const float height = high > low ? (at.y - low) / (high - low) : 1;
            const float shade = glm::mix(paint.Shade, 1.0f, height) * tone;
            // Faces that look mostly up or down take the grain from above. Others use x + z
            // across, so that it varies both on walls facing along x and on walls facing along z.
            const Vec2 uv = std::abs(normal.y) > 0.7f ? Vec2(at.x, at.z) : Vec2(at.x + at.z, at.y);
            _vertices.push_back(
                {at, normal, uv * PaperScale, Colour(Vec3(paint.Tone) * shade, 1 - paint.Team), boneIndex});
        }
        // Cuts the face into a fan around its first corner, which needs convex faces: four corners
        // give the triangles 0 1 2 and 0 2 3.
        for (uint32_t i = 2; i < face.size(); ++i)
            _triangles.insert(_triangles.end(), {first, first + i - 1, first + i});
    }
}

// A name without a final L is kept as it is, so both halves then hang on the same bone.
void Figure::AddPair(const std::string& boneL, const Solid& solid, const Paint& paint) {
    Add(boneL, solid, paint);
    std::string other = boneL;
    if (other.back() == 'L') other.back() = 'R';
    Add(other, solid.Mirrored(), paint);
}

// Runs act before returning, so act may capture locals by reference. It must not add clips to this
// figure, since the clip being filled is a reference into _clips.
void Figure::Clip(const std::string& name, float seconds, const std::function<void(float, Pose&)>& act) {
    std::erase_if(_clips, [&](const ClipData& clip) { return clip.Name == name; });
    auto& clip = _clips.emplace_back(ClipData{name, seconds, {}});
    // 0.7 seconds give 14 steps and so 15 poses, as both ends count. The minimum of two keeps the
    // divisions here and in WriteClips away from zero.
    const int steps = std::max(2, static_cast<int>(seconds * PosesASecond + 0.5f));
    for (int i = 0; i <= steps; ++i)
        act(static_cast<float>(i) / static_cast<float>(steps), clip.Poses.emplace_back());
}

std::vector<glm::vec4> Figure::Track(const ClipData& clip, const BoneData& bone, Channel channel) const {
    const Vec3 rest =
        bone.Parent < 0 ? bone.Position : bone.Position - _bones[static_cast<size_t>(bone.Parent)].Position;
    std::vector<glm::vec4> values;
    for (const Pose& pose : clip.Poses) {
        const auto found = pose._changes.find(bone.Name);
        const Pose::Change change = found == pose._changes.end() ? Pose::Change() : found->second;
        if (channel == Channel::Translation) {
            // The lift goes to the children of Root, and whatever hangs below them inherits it;
            // Root itself stays on the ground.
            values.emplace_back(Mirrored(rest + change.By + Vec3(0, bone.Parent == 0 ? _lift : 0, 0)), 0);
        } else if (channel == Channel::Scale) {
            values.emplace_back(change.Scale, 0);
        } else {
            // Posture is added to the angles before they become one quaternion, not applied as a
            // second rotation. Mirroring in x keeps turns about x and reverses those about y and
            // z, hence the two signs.
            const Quat turn = Engine::FromEuler(change.Degrees + bone.Posture);
            values.emplace_back(turn.x, -turn.y, -turn.z, turn.w);
        }
    }
    return values;
}

void Figure::WriteClips(tinygltf::Model& model, GltfBuffer& buffer) const {
    const auto isStill = [](const std::vector<glm::vec4>& track) {
        return std::all_of(track.begin(), track.end(), [&](const glm::vec4& value) { return value == track[0]; });
    };
    model.animations.resize(_clips.size());
    std::vector<int> times;
    for (size_t i = 0; i < _clips.size(); ++i) {
        model.animations[i].name = _clips[i].Name;
        std::vector<float> moments;
        for (size_t pose = 0; pose < _clips[i].Poses.size(); ++pose)
            moments.push_back(_clips[i].Seconds * static_cast<float>(pose) /
                              static_cast<float>(_clips[i].Poses.size() - 1));
        times.push_back(buffer.Add(moments, TINYGLTF_TYPE_SCALAR, TINYGLTF_COMPONENT_TYPE_FLOAT));
        // glTF requires bounds for animation times. This has to follow Add directly, as back()
        // means the accessor just made.
        model.accessors.back().minValues = {0};
        model.accessors.back().maxValues = {_clips[i].Seconds};
    }

    // What one clip moves, every clip mentions, so that none leaves it where another had it.
    for (size_t bone = 0; bone < _bones.size(); ++bone) {
        for (const Channel channel : {Channel::Translation, Channel::Rotation, Channel::Scale}) {
            std::vector<std::vector<glm::vec4>> tracks;
            for (const auto& clip : _clips)
                tracks.push_back(Track(clip, _bones[bone], channel));
            // Write leaves posture and lift out of the nodes, so these bones need tracks even if
            // no clip moves them. atRest contains both too, so the comparison alone would drop
            // such tracks.
            const bool isHeld = _bones[bone].Posture != Vec3(0) || (_bones[bone].Parent == 0 && _lift != 0);
            const glm::vec4 atRest = Track({{}, 0, {Pose()}}, _bones[bone], channel)[0];
            if (!isHeld && std::all_of(tracks.begin(), tracks.end(),
                                       [&](const auto& track) { return isStill(track) && track[0] == atRest; }))
                continue;
            for (size_t i = 0; i < _clips.size(); ++i) {
                auto& animation = model.animations[i];
                tinygltf::AnimationSampler sampler;
                sampler.input = times[i];
                sampler.interpolation = "LINEAR";
                if (channel == Channel::Rotation) {
                    sampler.output = buffer.Add(tracks[i], TINYGLTF_TYPE_VEC4, TINYGLTF_COMPONENT_TYPE_FLOAT);
                } else {
                    const std::vector<Vec3> vectors(tracks[i].begin(), tracks[i].end());
                    sampler.output = buffer.Add(vectors, TINYGLTF_TYPE_VEC3, TINYGLTF_COMPONENT_TYPE_FLOAT);
                }
                tinygltf::AnimationChannel target;
                target.sampler = static_cast<int>(animation.samplers.size());
                target.target_node = static_cast<int>(bone) + 1;
                target.target_path = channel == Channel::Translation ? "translation"
                                     : channel == Channel::Rotation  ? "rotation"
                                                                     : "scale";
                animation.samplers.push_back(sampler);
                animation.channels.push_back(target);
            }
        }
    }
}

size_t Figure::TriangleCount() const { return _triangles.size() / 3; }

float Figure::Girth() const {
    std::vector<float> reaches;
    for (const Vertex& vertex : _vertices)
        reaches.push_back(std::hypot(vertex.Position.x, vertex.Position.z));
    std::ranges::sort(reaches);
    // Takes the distance four fifths of the way through the sorted vertices: of ten, the one at
    // index 8.
    return reaches.empty() ? 0 : reaches[reaches.size() * 4 / 5];
}

// Needs at least one vertex: otherwise positions.at(0) throws, before anything reaches the disk.
void Figure::Write(const std::filesystem::path& file) const {
    tinygltf::Model model;
    model.asset.version = "2.0";
    GltfBuffer buffer(model);

    // Node 0 is the figure; then come the bones, a mark above its head, and last what shows the mesh.
    const int markNode = static_cast<int>(_bones.size()) + 1, bodyNode = markNode + 1;
    model.nodes.resize(_bones.size() + 3);
    model.nodes[0].name = _name;
    model.nodes[0].children = {1, bodyNode};
    std::vector<Mat4> bindPoses;
    for (size_t i = 0; i < _bones.size(); ++i) {
        const auto& bone = _bones[i];
        const int node = static_cast<int>(i) + 1;
        // Must be the same offset as in Track, or a bone without a translation track would rest
        // elsewhere than the clips assume.
        const Vec3 local = Mirrored(
            bone.Parent < 0 ? bone.Position : bone.Position - _bones[static_cast<size_t>(bone.Parent)].Position);
        model.nodes[i + 1].name = bone.Name;
        model.nodes[i + 1].translation = {local.x, local.y, local.z};
        if (bone.Parent >= 0) model.nodes[static_cast<size_t>(bone.Parent) + 1].children.push_back(node);
        bindPoses.emplace_back(1);
        // Bones have no rotation at rest, so the inverse of the bind pose is a plain shift back to
        // the origin. Posture is absent here, which is why it turns the bodies as well.
        bindPoses.back()[3] = glm::vec4(-Mirrored(bone.Position), 1);
    }
    float top = 0;
    for (const Vertex& vertex : _vertices)
        top = std::max(top, vertex.Position.y);
    auto& mark = model.nodes[static_cast<size_t>(markNode)];
    mark.name = "A_Icon";
    // The mark hangs on Root, which the lift does not reach, so it is added here: a top of 0.8 and
    // a lift of 0.3 give 1.2.
    mark.translation = {0, top + _lift + 0.1, 0};
    model.nodes[1].children.push_back(markNode);
    auto& body = model.nodes.back();
    body.name = "Body";
    body.mesh = 0;
    body.skin = 0;

    std::vector<Vec3> positions, normals;
    std::vector<Vec2> uv;
    std::vector<std::array<uint8_t, 4>> colours, joints;
    std::vector<std::array<float, 4>> weights(_vertices.size(), {1, 0, 0, 0});
    for (const Vertex& vertex : _vertices) {
        positions.push_back(Mirrored(vertex.Position));
        normals.push_back(Mirrored(vertex.Normal));
        uv.push_back({vertex.Uv.x, 1 - vertex.Uv.y});
        // Clamping first keeps the values within a byte, and the added half rounds: 0.25 becomes
        // 64.25 and is stored as 64, not 63.
        const Colour paint = glm::clamp(vertex.Paint, 0.0f, 1.0f) * 255.0f + 0.5f;
        colours.push_back({static_cast<uint8_t>(paint.r), static_cast<uint8_t>(paint.g), static_cast<uint8_t>(paint.b),
                           static_cast<uint8_t>(paint.a)});
        // An index into the skin's joints, which are listed further down in the order of _bones.
        // Being a byte, it allows for 256 bones at most.
        joints.push_back({static_cast<uint8_t>(vertex.Bone), 0, 0, 0});
    }
    tinygltf::Primitive primitive;
    primitive.mode = TINYGLTF_MODE_TRIANGLES;
    primitive.material = 0;
    primitive.indices = buffer.Add(_triangles, TINYGLTF_TYPE_SCALAR, TINYGLTF_COMPONENT_TYPE_UNSIGNED_INT);
    primitive.attributes = {
        {"POSITION", buffer.Add(positions, TINYGLTF_TYPE_VEC3, TINYGLTF_COMPONENT_TYPE_FLOAT)},
        {"NORMAL", buffer.Add(normals, TINYGLTF_TYPE_VEC3, TINYGLTF_COMPONENT_TYPE_FLOAT)},
        {"TEXCOORD_0", buffer.Add(uv, TINYGLTF_TYPE_VEC2, TINYGLTF_COMPONENT_TYPE_FLOAT)},
        {"COLOR_0", buffer.Add(colours, TINYGLTF_TYPE_VEC4, TINYGLTF_COMPONENT_TYPE_UNSIGNED_BYTE, true)},
        {"JOINTS_0", buffer.Add(joints, TINYGLTF_TYPE_VEC4, TINYGLTF_COMPONENT_TYPE_UNSIGNED_BYTE)},
        {"WEIGHTS_0", buffer.Add(weights, TINYGLTF_TYPE_VEC4, TINYGLTF_COMPONENT_TYPE_FLOAT)},
    };
    // The format asks for the extent of positions.
    Vec3 low = positions.at(0), high = low;
    for (const Vec3& position : positions) {
        low = glm::min(low, position);
        high = glm::max(high, position);
    }
    auto& extent = model.accessors[static_cast<size_t>(primitive.attributes["POSITION"])];
    extent.minValues = {low.x, low.y, low.z};
    extent.maxValues = {high.x, high.y, high.z};

    model.meshes.resize(1);
    model.meshes[0].name = "Body";
    model.meshes[0].primitives = {primitive};
    model.materials.resize(1);
    model.materials[0].name = "paper";
    model.skins.resize(1);
    model.skins[0].inverseBindMatrices = buffer.Add(bindPoses, TINYGLTF_TYPE_MAT4, TINYGLTF_COMPONENT_TYPE_FLOAT);
    for (size_t i = 0; i < _bones.size(); ++i)
        model.skins[0].joints.push_back(static_cast<int>(i) + 1);
    model.scenes.resize(1);
    model.scenes[0].nodes = {0};
    model.defaultScene = 0;

    WriteClips(model, buffer);

    std::filesystem::create_directories(file.parent_path());
    tinygltf::TinyGLTF writer;
    // The last flag asks for binary glTF, whatever the file's extension; the second embeds the
    // buffer.
    if (!writer.WriteGltfSceneToFile(&model, file.string(), true, true, false, true))
        throw std::runtime_error("Can't write " + file.string());
}

}  // namespace Tavro::Models
