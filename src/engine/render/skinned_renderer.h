#pragma once

#include <span>
#include <vector>

#include "engine/render/renderer.h"

namespace Tavro::Engine {

/// Moves the vertices of a mesh with its bones. Each matrix leads from the mesh's space, at rest, to where the bone has
/// taken it.
void MoveBySkin(const Mesh& source, std::span<const Mat4> bones, std::vector<Vec3>& positions,
                std::vector<Vec3>& normals);

/// Shows a mesh that its bones bend. The bones are objects that anything may move: clips, late hooks, physics.
class SkinnedRenderer : public Renderer {
public:
    const Asset<Mesh>& SharedMesh() const { return _mesh; }
    void SetSharedMesh(Asset<Mesh> mesh);
    const std::vector<Ref<SceneObject>>& Bones() const { return _bones; }
    void SetBones(std::vector<Ref<SceneObject>> bones);
    /// The object that the bounds follow; without one it is the first bone.
    SceneObject* RootBone() const;
    void SetRootBone(SceneObject* bone) { _rootBone = bone; }

    /// The mesh as it stands now, in this object's space. It stays as it is until the next call.
    const Mesh& Pose();
    /// Writes the pose into a mesh that keeps it, for ghosts and colliders. The object's scale is in it: it stands
    /// where the object does at scale 1.
    void Bake(Mesh& target);

    Bounds WorldBounds() const override;
    void Draw(DrawList& list) override;

    static void Describe(Type<SkinnedRenderer>& type);

private:
    Asset<Mesh> _mesh;
    std::vector<Ref<SceneObject>> _bones;
    Ref<SceneObject> _rootBone;

    Mesh _pose;
    std::vector<Mat4> _posed;  // the bones that the pose was made with
    mutable Bounds _restBounds;
    mutable const Mesh* _boundsOf = nullptr;
};

}  // namespace Tavro::Engine
