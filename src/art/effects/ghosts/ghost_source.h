#pragma once

#include <string>
#include <vector>

#include "engine/core/curve.h"
#include "engine/render/skinned_renderer.h"

namespace Tavro::TechArt {

/// A mesh frozen where it stood.
struct FrozenMesh {
    Engine::Asset<Engine::Mesh> Mesh;
    Engine::Vec3 Position{0};
    Engine::Quat Rotation{1, 0, 0, 0};
    Engine::Vec3 Scale{1};

    Engine::Mat4 Matrix() const;
    void Place(Engine::SceneObject& object) const;
};

/// What one piece of an afterimage is made from: a skinned mesh, a plain one, or all of them as one.
struct GhostPiece {
    enum class Kind : uint8_t { Skin, Mesh, Combined };
    Kind Of;
    size_t Index;  // in the list of its kind
    Engine::Asset<Engine::Material> Material;
};

/// What all afterimages (ghosts) have in common: the meshes that they are taken from, and how they look.
class GhostSource : public Engine::Component {
public:
    std::vector<Engine::Ref<Engine::SkinnedRenderer>> TargetSkinRender;
    std::vector<Engine::Asset<Engine::Material>> TargetSkinMat;  // one for each of them
    std::vector<Engine::Ref<Engine::MeshRenderer>> TargetMeshFilter;
    std::vector<Engine::Asset<Engine::Material>> TargetMeshMat;
    float GhostLifeTime = 1;
    Engine::Gradient GhostColorByTime;  // a factor on the material's colour, over a ghost's life
    bool UseCombinedMesh = false;
    Engine::Asset<Engine::Material> CombinedMaterial;
    bool UseGhostRecieveShadow = false;
    Engine::ShadowCasting GhostCastShadowMode = Engine::ShadowCasting::Off;
    bool UseCustomLayer = false;
    std::string CustomLayerName;

    static void Describe(Engine::Type<GhostSource>& type);

protected:
    /// The pieces of each ghost, those of one kind before the others. A source without a material is reported and
    /// left out.
    std::vector<GhostPiece> Pieces(GhostPiece::Kind first) const;
    /// Takes a piece as it stands now. A mesh that was baked into `frozen` before is used again, a plain one is shared.
    void Freeze(const GhostPiece& piece, const Engine::SceneObject* anchor, FrozenMesh& frozen);
    int TargetLayer() const;
    /// A new root object with a renderer that has a material of its own.
    Engine::MeshRenderer& CreateGhost(const GhostPiece& piece, int layer, Engine::LightProbeUsage probes) const;

private:
    /// All sources as one mesh in the anchor's space.
    void ExportCombineMesh(const Engine::SceneObject& anchor, Engine::Mesh& target);

    std::vector<Engine::Mesh> _baked;  // for each skinned source, on its way into the combined mesh
};

}  // namespace Tavro::TechArt
