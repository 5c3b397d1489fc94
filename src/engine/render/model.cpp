/*
 * Turns a binary glTF file into meshes, animation clips and a JSON tree of its objects, and finds
 * single parts of a loaded model by path. The reader parses the file when it is constructed; Read
 * then converts the meshes, names the nodes, and only after that describes the tree and reads the
 * clips, since both look up node paths. Numbers reach the converters through ForEach, which checks
 * kind and size first. Positions, normals, rotations and bind poses are mirrored in x on the way.
 * Bad input ends in a ContentError that begins with the file's path.
 */
#include "engine/render/model.h"

#include <tiny_gltf.h>

#include <algorithm>
#include <cstring>
#include <glm/gtc/type_ptr.hpp>

#include "engine/core/fields.h"

namespace Tavro::Engine {

namespace {

using Foundation::Json;

/// Reads one glTF file. Its world is right-handed: mirroring x makes it ours, and its triangles face the right way.
class ModelReader {
public:
    // Only a failed load throws; the loader's warnings are dropped.
    ModelReader(std::span<const uint8_t> file, std::string path) : _path(std::move(path)) {
        tinygltf::TinyGLTF loader;
        std::string error, warning;
        if (!loader.LoadBinaryFromMemory(&_gltf, &error, &warning, file.data(), static_cast<unsigned>(file.size())))
            Fail(error);
    }

    Asset<Model> Read() {
        auto model = std::make_shared<Model>();
        for (size_t i = 0; i < _gltf.meshes.size(); ++i) {
            auto mesh = ReadMesh(_gltf.meshes[i]);
            mesh->Skin = ReadSkin(static_cast<int>(i), *mesh);
            // Kept by name, so a later mesh replaces an earlier one of the same name.
            model->Meshes[mesh->Name] = std::move(mesh);
        }
        // A negative defaultScene, which means that the file names none, becomes the first scene.
        const auto& roots = At(_gltf.scenes, std::max(_gltf.defaultScene, 0)).nodes;
        if (roots.size() != 1) Fail("a model has one root");
        // Fills _paths, which Describe needs for bones and ReadClip for its targets, so it has to
        // come before both.
        NameNodes(roots[0], "");
        model->Description = Describe(roots[0]);
        for (const auto& animation : _gltf.animations)
            model->Clips[animation.name] = ReadClip(animation);
        return model;
    }

private:
    [[noreturn]] void Fail(const std::string& problem) const { throw ContentError(_path + ": " + problem); }

    template <class T>
    const T& At(const std::vector<T>& items, int index) const {
        // tinygltf marks an absent reference with -1, so this also catches what was left out, such
        // as a primitive without indices or material.
        if (index < 0 || static_cast<size_t>(index) >= items.size()) Fail("refers to something that it lacks");
        return items[static_cast<size_t>(index)];
    }

    /// Calls `take(item, numbers)` for each item of an accessor.
    template <class Take>
    void ForEach(int accessorIndex, size_t channels, Take&& take) const {
        const auto& accessor = At(_gltf.accessors, accessorIndex);
        const auto& view = At(_gltf.bufferViews, accessor.bufferView);
        const auto& buffer = At(_gltf.buffers, view.buffer).data;
        // The distance between items: the view's own stride when data is interleaved, otherwise
        // the size of one item.
        const int stride = accessor.ByteStride(view);
        const int size = tinygltf::GetComponentSizeInBytes(static_cast<uint32_t>(accessor.componentType));
        // An item may have more channels than asked for, and the rest are skipped; fewer are an
        // error.
        if (stride <= 0 || size <= 0 ||
            static_cast<size_t>(tinygltf::GetNumComponentsInType(static_cast<uint32_t>(accessor.type))) < channels)
            Fail("has data of another kind than it says");
        const size_t first = view.byteOffset + accessor.byteOffset;
        // The last item needs only the channels that are read, not a full stride. Three items of 3
        // floats with stride 16 need 2 * 16 + 12 = 44 bytes after the first offset.
        if (accessor.count > 0 &&
            first + (accessor.count - 1) * static_cast<size_t>(stride) + channels * static_cast<size_t>(size) >
                buffer.size())
            Fail("is cut off");

        // Room for a 4x4 matrix, the largest item asked for. It is overwritten for the next item,
        // so take must copy what it wants to keep.
        std::array<float, 16> numbers{};
        for (size_t i = 0; i < accessor.count; ++i) {
            const uint8_t* at = buffer.data() + first + i * static_cast<size_t>(stride);
            for (size_t channel = 0; channel < channels; ++channel, at += size)
                numbers[channel] = ReadNumber(at, accessor.componentType, accessor.normalized);
            take(i, numbers.data());
        }
    }

    float ReadNumber(const uint8_t* at, int type, bool normalised) const {
        // The argument serves only for its type, which sets how many bytes are read and the
        // largest value. A normalised byte of 51 becomes 51 / 255 = 0.2, while a bone index that
        // isn't normalised stays whole.
        const auto read = [&](auto number) {
            std::memcpy(&number, at, sizeof(number));
            const float value = static_cast<float>(number);
            return normalised ? value / static_cast<float>(std::numeric_limits<decltype(number)>::max()) : value;
        };
        switch (type) {
            case TINYGLTF_COMPONENT_TYPE_FLOAT: {
                float number;
                // Copied rather than cast, since the bytes need not be aligned for a float.
                std::memcpy(&number, at, sizeof(number));
                return number;
            }
            case TINYGLTF_COMPONENT_TYPE_UNSIGNED_BYTE: return read(uint8_t());
            case TINYGLTF_COMPONENT_TYPE_UNSIGNED_SHORT: return read(uint16_t());
            case TINYGLTF_COMPONENT_TYPE_UNSIGNED_INT: return read(uint32_t());
            default: Fail("has numbers of a kind that models don't use");
        }
    }

    // Puts the primitives one after another into shared vertex data and makes each one a Part. The
    // parts therefore have the order of the primitives, which DescribeRenderer also follows for
    // the materials.
    Asset<Mesh> ReadMesh(const tinygltf::Mesh& source) const {
        auto mesh = std::make_shared<Mesh>();
        mesh->Name = source.name;
        auto& triangles = mesh->Triangles.Write();
        for (const auto& primitive : source.primitives) {
            const auto find = [&](const char* name) {
                const auto found = primitive.attributes.find(name);
                return found == primitive.attributes.end() ? -1 : found->second;
            };
            // Where this primitive's vertices start; fixed before its data is added, and the base
            // for its indices.
            const size_t first = mesh->Positions.Count();
            const auto append = [&](const char* name, size_t channels, auto& data, auto convert) {
                const int accessor = find(name);
                if (accessor < 0) return;
                auto& items = data.Write();
                // Fills up with zeros what earlier primitives lacked, so that this one's data
                // begins at its own first vertex.
                items.resize(first);
                ForEach(accessor, channels, [&](size_t, const float* numbers) { items.push_back(convert(numbers)); });
            };
            append("NORMAL", 3, mesh->Normals, [](const float* n) { return Vec3(-n[0], n[1], n[2]); });
            // glTF counts v from the top of the image and here it runs from the bottom, so 0
            // becomes 1.
            append("TEXCOORD_0", 2, mesh->Uv, [](const float* n) { return Vec2(n[0], 1 - n[1]); });
            append("TEXCOORD_1", 2, mesh->Uv2, [](const float* n) { return Vec2(n[0], 1 - n[1]); });
            // Asks for four channels, so colours without alpha fail in ForEach.
            append("COLOR_0", 4, mesh->Colours,
                   [](const float* n) { return Colour32(Colour(n[0], n[1], n[2], n[3])); });
            append("POSITION", 3, mesh->Positions, [](const float* n) { return Vec3(-n[0], n[1], n[2]); });

            const auto firstIndex = static_cast<uint32_t>(triangles.size());
            const size_t vertices = mesh->Positions.Count() - first;
            // Indices count from the primitive's own vertices: after 24 earlier ones, 3 becomes
            // 27. The order of corners is kept, because mirroring already turns glTF's
            // counterclockwise triangles into the clockwise ones that Mesh expects.
            ForEach(primitive.indices, 1, [&](size_t, const float* index) {
                if (index[0] >= static_cast<float>(vertices)) Fail("has a triangle without a corner");
                triangles.push_back(static_cast<uint32_t>(first) + static_cast<uint32_t>(index[0]));
            });
            mesh->Parts.push_back({firstIndex, static_cast<uint32_t>(triangles.size()) - firstIndex});
        }
        // The counts differ when no primitive has normals or the last one lacks them; then all are
        // calculated anew, also those that were read.
        if (mesh->Normals.Count() != mesh->Positions.Count()) mesh->RecalculateNormals();
        return mesh;
    }

    // Mirrors x both before and after the matrix, which flips the first row and the first column.
    // Their common corner would flip twice and so stays. A move by (2, 0, 0) becomes one by (-2,
    // 0, 0).
    static Mat4 Mirrored(Mat4 matrix) {
        for (int i = 1; i < 4; ++i) {
            matrix[0][i] = -matrix[0][i];
            matrix[i][0] = -matrix[i][0];
        }
        return matrix;
    }

    /// The skin of the node that shows the mesh; none when no bones bend it.
    Asset<const Skin> ReadSkin(int meshIndex, const Mesh& mesh) const {
        // A mesh has one skin here, so when several skinned nodes show it, the first decides.
        const auto node = std::find_if(_gltf.nodes.begin(), _gltf.nodes.end(), [&](const tinygltf::Node& candidate) {
            return candidate.mesh == meshIndex && candidate.skin >= 0;
        });
        if (node == _gltf.nodes.end()) return nullptr;
        const auto& source = At(_gltf.skins, node->skin);
        auto skin = std::make_shared<Skin>();
        // One matrix for each joint. Joints beyond the end of the file's list keep the identity,
        // and surplus matrices are passed over.
        skin->BindPoses.assign(source.joints.size(), Mat4(1));
        ForEach(source.inverseBindMatrices, 16, [&](size_t i, const float* numbers) {
            if (i < skin->BindPoses.size()) skin->BindPoses[i] = Mirrored(glm::make_mat4(numbers));
        });

        for (const auto& primitive : At(_gltf.meshes, meshIndex).primitives) {
            // Goes through the primitives in the same order as ReadMesh, so that an influence has
            // the index of its vertex.
            const size_t first = skin->Influences.size();
            const auto joints = primitive.attributes.find("JOINTS_0"), weights = primitive.attributes.find("WEIGHTS_0");
            if (joints == primitive.attributes.end() || weights == primitive.attributes.end())
                Fail("has bones but no skin");
            // Joints come first because they create the influences; the weights below only fill
            // them in. The numbers are places in the skin's joint list, not node indices.
            ForEach(joints->second, 4, [&](size_t, const float* numbers) {
                auto& influence = skin->Influences.emplace_back();
                for (size_t i = 0; i < 4; ++i) {
                    if (numbers[i] >= static_cast<float>(source.joints.size())) Fail("has skin without a bone");
                    influence.Bones[i] = static_cast<uint16_t>(numbers[i]);
                }
            });
            ForEach(weights->second, 4, [&](size_t vertex, const float* numbers) {
                // Weights beyond the last influence are ignored, and an influence without any
                // keeps its full weight on the first bone.
                if (first + vertex < skin->Influences.size())
                    std::copy_n(numbers, 4, skin->Influences[first + vertex].Weights.begin());
            });
        }
        if (skin->Influences.size() != mesh.Positions.Count()) Fail("has skin for some vertices only");
        return skin;
    }

    // Needs the paths from NameNodes. Each channel becomes a track of its own, even when several
    // move the same node.
    Asset<AnimationClip> ReadClip(const tinygltf::Animation& source) const {
        auto clip = std::make_shared<AnimationClip>();
        clip->Name = source.name;
        for (const auto& channel : source.channels) {
            const auto& sampler = At(source.samplers, channel.sampler);
            const auto moved = _paths.find(channel.target_node);
            if (moved == _paths.end()) Fail("moves something outside its scene");
            // Curved keys store three values for each time, which the tracks, with one value for
            // each time, can't hold.
            if (sampler.interpolation == "CUBICSPLINE")
                Fail("has a clip with curved keys; only straight ones are read");

            auto& track = clip->Tracks.emplace_back();
            const size_t slash = moved->second.find('/');  // the path starts below the root
            // "walker/Hips/Leg" becomes "Hips/Leg", and the root itself becomes an empty path.
            track.Path = slash == std::string::npos ? "" : moved->second.substr(slash + 1);
            track.Blend = sampler.interpolation == "STEP" ? KeyBlend::Step : KeyBlend::Linear;
            ForEach(sampler.input, 1, [&](size_t, const float* time) { track.Times.push_back(time[0]); });
            if (channel.target_path == "rotation") {
                track.Value.Of = ValueName::Kind::Rotation;
                // Stored as x, y, z, w. Mirroring x keeps turns around x and reverses those around
                // y and z: (0, 0.71, 0, 0.71) becomes (0, -0.71, 0, 0.71).
                ForEach(sampler.output, 4,
                        [&](size_t, const float* q) { track.Values.emplace_back(q[0], -q[1], -q[2], q[3]); });
            } else {
                const bool isScale = channel.target_path == "scale";
                track.Value.Of = isScale ? ValueName::Kind::Scale : ValueName::Kind::Position;
                ForEach(sampler.output, 3, [&](size_t, const float* v) {
                    // A size has no side, so scale isn't mirrored. The fourth number is unused
                    // padding.
                    track.Values.emplace_back(isScale ? v[0] : -v[0], v[1], v[2], 0);
                });
            }
            if (track.Times.empty() || track.Times.size() != track.Values.size()) Fail("has a clip without its keys");
            // The clip lasts as long as its longest track: last keys at 1.2 and 2 give 2. The
            // check above makes sure that there is a last key.
            clip->Length = std::max(clip->Length, track.Times.back());
        }
        return clip;
    }

    void NameNodes(int index, const std::string& parent) {
        // Also ends the recursion when nodes refer to each other in a circle.
        if (_paths.contains(index)) Fail("has a node in two places");
        const auto& node = At(_gltf.nodes, index);
        const std::string path = parent.empty() ? node.name : parent + "/" + node.name;
        // A child "Hips" of the root "walker" gets "walker/Hips". Only nodes below the scene's
        // root get an entry, and a missing entry is how bones and clips outside the scene are
        // noticed.
        _paths[index] = path;
        for (const int child : node.children)
            NameNodes(child, path);
    }

    static Json Numbers(const Vec3& vector) {
        return Json::Array{double{vector.x}, double{vector.y}, double{vector.z}};
    }

    // Describes a node and, by recursion, what is below it. The file leaves out transforms that it
    // doesn't set, and they are left out here too.
    Json Describe(int index) const {
        const auto& node = At(_gltf.nodes, index);
        Json object;
        object.Set("name", node.name);
        if (const auto& t = node.translation; t.size() == 3) object.Set("position", Numbers(Vec3(-t[0], t[1], t[2])));
        if (const auto& r = node.rotation; r.size() == 4) {
            // glm::dquat takes w first, while the file has it last. The signs are those that
            // ReadClip uses, so that a clip and the pose at rest agree.
            const glm::dquat mirrored(r[3], r[0], -r[1], -r[2]);
            object.Set("rotation", Numbers(ToEuler(Quat(mirrored))));
        }
        if (const auto& s = node.scale; s.size() == 3) object.Set("scale", Numbers(Vec3(s[0], s[1], s[2])));
        if (node.mesh >= 0) object.Set(node.skin >= 0 ? "SkinnedRenderer" : "MeshRenderer", DescribeRenderer(node));
        Json children;
        for (const int child : node.children)
            children.Add(Describe(child));
        // A node without children leaves this null and gets no such key.
        if (!children.IsNull()) object.Set("children", children);
        return object;
    }

    Json DescribeRenderer(const tinygltf::Node& node) const {
        const auto& mesh = At(_gltf.meshes, node.mesh);
        Json renderer;
        // Has the form that FindPart takes apart again, such as "models/walker:Body".
        renderer.Set("mesh", _path + ":" + mesh.name);
        Json materials;
        // One material for each primitive, in order, as a Part is drawn with the material of the
        // same place.
        for (const auto& primitive : mesh.primitives)
            materials.Add("materials/" + At(_gltf.materials, primitive.material).name);
        renderer.Set("materials", materials);
        if (node.skin >= 0) {
            Json bones;
            // Keeps the order of the joints, because the influences refer to bones by their place
            // in it. Unlike the paths of tracks, these begin with the root's name.
            for (const int joint : At(_gltf.skins, node.skin).joints) {
                const auto bone = _paths.find(joint);
                if (bone == _paths.end()) Fail("has a bone outside its scene");
                bones.Add(bone->second);
            }
            renderer.Set("bones", bones);
        }
        return renderer;
    }

    const std::string _path;
    tinygltf::Model _gltf;
    // Path of each node in the scene by its index, from the root's name down.
    std::map<int, std::string> _paths;
};

/// The part of a model that the path names after its colon. It holds the whole model, so that the file is read once
/// for all its parts.
template <class T>
Asset<T> FindPart(const std::string& path, std::map<std::string, Asset<T>> Model::*parts) {
    // The first colon divides the path, so a part's name may contain further ones. A path without
    // any names no part.
    const size_t colon = path.find(':');
    if (colon == std::string::npos) return nullptr;
    const auto model = AssetTable::Current().Load<Model>(path.substr(0, colon));
    if (!model) return nullptr;
    const auto part = ((*model).*parts).find(path.substr(colon + 1));
    // Shares ownership of the model but points at the part, so holding a mesh keeps the model
    // alive.
    return part == ((*model).*parts).end() ? nullptr : Asset<T>(model, part->second.get());
}

}  // namespace

Asset<Mesh> Model::FindMesh(const std::string& path) { return FindPart(path, &Model::Meshes); }
Asset<AnimationClip> Model::FindClip(const std::string& path) { return FindPart(path, &Model::Clips); }

Asset<Model> Model::Read(std::span<const uint8_t> file, const std::string& path) {
    // The reader and the parsed glTF go away after this; the model keeps only what was converted.
    return ModelReader(file, path).Read();
}

}  // namespace Tavro::Engine
