/*
 * Turns the configured skinned and plain meshes into frozen copies that ghosts can show. Pieces
 * pairs each source with its material, Freeze captures one piece with its mesh and placement, and
 * CreateGhost makes an object to show it. In combined mode all sources become a single piece,
 * merged in the space of an anchor. Derived classes decide when to freeze and whether the result
 * is drawn directly or placed on an object.
 */
#include "art/effects/ghosts/ghost_source.h"

#include <glm/gtc/matrix_transform.hpp>

#include "engine/core/console.h"
#include "engine/core/layers.h"

namespace Tavro::TechArt {

namespace {

/// At scale 1, where a baked pose stands: that has the scale in it.
FrozenMesh PlaceOf(const Engine::SceneObject& object, Engine::Asset<Engine::Mesh> mesh = nullptr) {
    return {std::move(mesh), object.Position(), object.Rotation()};
}

}  // namespace

Engine::Mat4 FrozenMesh::Matrix() const {
    // Scale applies first, then rotation, then position: with scale 2, no rotation and position
    // (5, 0, 0), the point (1, 0, 0) lands at (7, 0, 0).
    return glm::scale(glm::translate(Engine::Mat4(1), Position) * glm::mat4_cast(Rotation), Scale);
}

void FrozenMesh::Place(Engine::SceneObject& object) const {
    // A ghost is a root object, so its local scale is also its scale in the world.
    object.SetLocalScale(Scale);
    object.SetRotation(Rotation);
    object.SetPosition(Position);
}

void GhostSource::Describe(Engine::Type<GhostSource>& type) {
    using T = GhostSource;
    type.Fields(TAVRO_MEMBERS(T, TargetSkinRender, TargetSkinMat, TargetMeshFilter, TargetMeshMat, GhostLifeTime,
                              GhostColorByTime, UseCombinedMesh, CombinedMaterial, UseGhostRecieveShadow,
                              GhostCastShadowMode, UseCustomLayer, CustomLayerName));
}

std::vector<GhostPiece> GhostSource::Pieces(GhostPiece::Kind first) const {
    using enum GhostPiece::Kind;
    std::vector<GhostPiece> pieces;
    const auto add = [&](GhostPiece::Kind kind, size_t sources, const auto& materials) {
        // Index is the place in the source list, not among the pieces, so a source left out
        // doesn't shift the others. Three sources with the materials {A, null} give one piece with
        // index 0 and two warnings.
        for (size_t i = 0; i < sources; ++i) {
            if (i < materials.size() && materials[i]) {
                pieces.push_back({kind, i, materials[i]});
            } else {
                Engine::Console::Current().Warn("Miss Material == {0}", Object().Name());
            }
        }
    };
    if (UseCombinedMesh) {
        add(Combined, 1, std::array{CombinedMaterial});
        return pieces;
    }
    if (first == Mesh) add(Mesh, TargetMeshFilter.size(), TargetMeshMat);
    add(Skin, TargetSkinRender.size(), TargetSkinMat);
    if (first != Mesh) add(Mesh, TargetMeshFilter.size(), TargetMeshMat);
    return pieces;
}

void GhostSource::Freeze(const GhostPiece& piece, const Engine::SceneObject* anchor, FrozenMesh& frozen) {
    const auto at = [&](const auto& sources) {
        return piece.Index < sources.size() ? sources[piece.Index].Get() : nullptr;
    };
    // Keeps the mesh of an earlier bake, or makes one the first time. A FrozenMesh must therefore
    // stay with the same piece: one that holds a plain source's shared mesh would have that mesh
    // overwritten by a bake.
    const auto own = [&] { return frozen.Mesh ? frozen.Mesh : std::make_shared<Engine::Mesh>(); };
    using enum GhostPiece::Kind;
    // A combined piece without an anchor fits none of these branches and ends with no mesh, which
    // GhostShot and GhostDraw skip.
    if (piece.Of == Combined && anchor) {
        frozen = PlaceOf(*anchor, own());
        frozen.Scale = anchor->LossyScale();
        ExportCombineMesh(*anchor, *frozen.Mesh);
    } else if (auto* skin = piece.Of == Skin ? at(TargetSkinRender) : nullptr) {
        frozen = PlaceOf(skin->Object(), own());
        skin->Bake(*frozen.Mesh);
    } else if (const auto* plain = piece.Of == Mesh ? at(TargetMeshFilter) : nullptr) {
        frozen = PlaceOf(plain->Object(), plain->SharedMesh());
        frozen.Scale = plain->Object().LossyScale();
    } else {
        frozen = {};  // its source is gone
    }
}

void GhostSource::ExportCombineMesh(const Engine::SceneObject& anchor, Engine::Mesh& target) {
    const Engine::Mat4 toAnchor = anchor.WorldToLocal();
    std::vector<Engine::Mesh::Placed> all;
    // Sized before the loop, because the list below keeps pointers to the elements, and a later
    // resize could move them.
    _baked.resize(TargetSkinRender.size());
    for (size_t i = 0; i < _baked.size(); ++i) {
        Engine::SkinnedRenderer* skin = TargetSkinRender[i].Get();
        if (!skin) continue;
        const Engine::Vec3 scale = skin->Object().LossyScale();
        // The scale is divided out below, so a zero on one axis has to be left out.
        if (scale.x * scale.y * scale.z == 0) continue;
        skin->Bake(_baked[i]);
        // The baked pose has the scale in it and LocalToWorld would apply it again. At scale 2 a
        // baked length of 2 becomes 1 by the factor 1/2, then 2 again in the world.
        all.push_back({&_baked[i], glm::scale(toAnchor * skin->Object().LocalToWorld(), 1.0f / scale)});
    }
    for (const auto& plain : TargetMeshFilter) {
        if (plain && plain->SharedMesh())
            all.push_back({plain->SharedMesh().get(), toAnchor * plain->Object().LocalToWorld()});
    }
    // Moved into the existing mesh object, so the pointer in the caller's FrozenMesh stays the
    // same.
    target = std::move(*Engine::Mesh::Combine(all));
}

int GhostSource::TargetLayer() const {
    const int named = UseCustomLayer ? Engine::LayerOf(CustomLayerName) : -1;
    // A negative number, as when no custom layer is wanted, falls back to this object's own layer.
    return named >= 0 ? named : Object().Layer();
}

Engine::MeshRenderer& GhostSource::CreateGhost(const GhostPiece& piece, int layer,
                                               Engine::LightProbeUsage probes) const {
    Engine::SceneObject* object = Engine::SceneObject::Create("_GhostStandBy");
    object->SetLayer(layer);
    auto& renderer = *object->AddComponent<Engine::MeshRenderer>();
    renderer.SetSharedMaterial(piece.Material);
    // Called for its effect: the renderer gets its own material now, so fading one ghost leaves
    // the shared material alone.
    renderer.OwnMaterial();
    renderer.CastShadows = GhostCastShadowMode;
    renderer.ReceivesShadows = UseGhostRecieveShadow;
    renderer.LightProbes = probes;
    return renderer;
}

}  // namespace Tavro::TechArt
