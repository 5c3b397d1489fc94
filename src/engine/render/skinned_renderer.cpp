/*
 * Bends a mesh on the CPU to follow its bones and hands the result to the draw list. Pose gathers
 * one matrix for each bind pose, and MoveBySkin blends them for each vertex; the result is kept
 * and reused while the matrices stay the same. Bounds don't use the pose: they are an enlarged
 * rest box carried along by the root bone. A new mesh or new bones must clear the remembered
 * matrices, or an outdated pose could be taken for current.
 */
#include "engine/render/skinned_renderer.h"

#include <cstring>

#include "engine/core/scene_object.h"

namespace Tavro::Engine {

namespace {

// Four floats that the compiler keeps in one register, on every kind of machine.
using Four = float __attribute__((vector_size(16)));

// A matrix as four columns, with the same layout as Mat4, so that whole arrays can be copied over
// bytewise.
struct Columns {
    Four X, Y, Z, Origin;
};

Columns operator*(const Columns& m, float weight) {
    return {m.X * weight, m.Y * weight, m.Z * weight, m.Origin * weight};
}

Columns operator+(const Columns& a, const Columns& b) { return {a.X + b.X, a.Y + b.Y, a.Z + b.Z, a.Origin + b.Origin}; }

void Store(const Four& from, Vec3& to) { to = {from[0], from[1], from[2]}; }

}  // namespace

// Expects an influence for each vertex and bone numbers below the number of matrices; neither is
// checked here.
void MoveBySkin(const Mesh& source, std::span<const Mat4> bones, std::vector<Vec3>& positions,
                std::vector<Vec3>& normals) {
    std::vector<Columns> columns(bones.size());
    static_assert(sizeof(Columns) == sizeof(Mat4));
    std::memcpy(columns.data(), bones.data(), bones.size_bytes());

    const auto& restPositions = source.Positions.Read();
    const auto& restNormals = source.Normals.Read();
    const auto& influences = source.Skin->Influences;
    const bool hasNormals = restNormals.size() == restPositions.size();
    positions.resize(restPositions.size());
    normals.resize(restNormals.size());
    for (size_t i = 0; i < restPositions.size(); ++i) {
        const auto& [bone, weight] = influences[i];
        Columns m = columns[bone[0]];
        // A full first weight takes the bone's matrix unblended. Weights of 0.5, 0.3, 0.2 and 0
        // blend all four; the last two count only when the third is above 0, so weights must be
        // filled from the front.
        if (weight[0] < 1) {
            m = m * weight[0] + columns[bone[1]] * weight[1];
            if (weight[2] > 0) m = m + columns[bone[2]] * weight[2] + columns[bone[3]] * weight[3];
        }
        const Vec3& p = restPositions[i];
        Store(m.X * p.x + m.Y * p.y + m.Z * p.z + m.Origin, positions[i]);
        if (!hasNormals) continue;
        const Vec3& n = restNormals[i];
        // Directions leave out the origin, so moving a bone doesn't change them. The result is not
        // brought back to length 1.
        Store(m.X * n.x + m.Y * n.y + m.Z * n.z, normals[i]);
    }
}

void SkinnedRenderer::Describe(Type<SkinnedRenderer>& type) {
    type.Inherit<Renderer>();
    type.Field("mesh", &SkinnedRenderer::_mesh);
    type.Field("bones", &SkinnedRenderer::_bones);
    type.Field("rootBone", &SkinnedRenderer::_rootBone);
}

void SkinnedRenderer::SetSharedMesh(Asset<Mesh> mesh) {
    _mesh = std::move(mesh);
    _posed.clear();
    // The bounds are remembered by the mesh's address, which a later mesh could get again once the
    // old one is freed.
    _boundsOf = nullptr;
}

void SkinnedRenderer::SetBones(std::vector<Ref<SceneObject>> bones) {
    _bones = std::move(bones);
    _posed.clear();
}

SceneObject* SkinnedRenderer::RootBone() const {
    if (SceneObject* root = _rootBone.Get()) return root;
    return _bones.empty() ? nullptr : _bones.front().Get();
}

const Mesh& SkinnedRenderer::Pose() {
    if (!_mesh || !_mesh->Skin) return _mesh ? *_mesh : _pose;
    const Skin& skin = *_mesh->Skin;
    const Mat4 toObject = Object().WorldToLocal();
    std::vector<Mat4> bones(skin.BindPoses.size(), Mat4(1));  // a bone that is gone leaves its part at rest
    for (size_t i = 0; i < std::min(bones.size(), _bones.size()); ++i) {
        // Read from the right: from the mesh at rest into the bone's space, out to the world, then
        // into this object's space. Draw applies the object's matrix again, so it must be taken
        // out here.
        if (const SceneObject* bone = _bones[i].Get()) bones[i] = toObject * bone->LocalToWorld() * skin.BindPoses[i];
    }
    if (bones == _posed) return _pose;

    // Copies the whole mesh only for the first pose after a change of mesh or bones; later ones
    // rewrite just positions and normals.
    if (_posed.empty()) _pose = *_mesh;  // what the bones don't change
    MoveBySkin(*_mesh, bones, _pose.Positions.Write(), _pose.Normals.Write());
    _posed = std::move(bones);
    return _pose;
}

void SkinnedRenderer::Bake(Mesh& target) {
    // The assignment below replaces the name too, so the target's own is put aside.
    const std::string name = std::move(target.Name);
    target = Pose();
    target.Name = name;
    // The vertices are already bent; with the skin left in, they could be bent a second time.
    target.Skin = nullptr;
    const Vec3 scale = Object().LossyScale();
    for (Vec3& position : target.Positions.Write())
        position *= scale;
}

Bounds SkinnedRenderer::WorldBounds() const {
    if (!_mesh) return {Object().Position(), Vec3(0)};
    if (_boundsOf != _mesh.get()) {
        _restBounds = _mesh->CalculateBounds();
        _restBounds.Extents *= 1.5f;  // room for what the bones do
        _boundsOf = _mesh.get();
    }
    const SceneObject* root = RootBone();
    if (!root || !_mesh->Skin || _mesh->Skin->BindPoses.empty()) return _restBounds.Moved(Object().LocalToWorld());
    size_t index = 0;
    while (index + 1 < _bones.size() && _bones[index] != root)
        ++index;
    // The bind pose takes the rest box into the bone's space, and the bone's matrix takes it from
    // there to the world.
    return _restBounds.Moved(root->LocalToWorld() *
                             _mesh->Skin->BindPoses[std::min(index, _mesh->Skin->BindPoses.size() - 1)]);
}

void SkinnedRenderer::Draw(DrawList& list) {
    if (_mesh) list.Add(Pose(), Object().LocalToWorld());
}

}  // namespace Tavro::Engine
