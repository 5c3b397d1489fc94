#pragma once

#include <vector>

#include "engine/core/component.h"
#include "engine/core/type_registry.h"
#include "engine/render/material.h"
#include "engine/render/mesh.h"
#include "engine/render/triangle_batch.h"

namespace Tavro::Engine {

class Camera;

TAVRO_ENUM(ShadowCasting, uint8_t, Off, On, TwoSided, ShadowsOnly)
TAVRO_ENUM(LightProbeUsage, uint8_t, Off, BlendProbes, UseProxyVolume, CustomProvided)

/// Takes what a renderer shows to one camera.
class DrawList {
public:
    virtual ~DrawList() = default;
    virtual const Camera& Viewer() const = 0;
    /// A mesh, each part with the renderer's material of the same place. It must stay until the frame is drawn.
    virtual void Add(const Mesh& mesh, const Mat4& matrix) = 0;
    /// Triangles in the space of the matrix. Neighbours in the draw order become one draw.
    virtual void Add(const TriangleBatch& batch, const Mat4& matrix) = 0;
};

/// Something to be seen. Things are drawn by their material's queue, then by sorting order; of equal ones, solid ones
/// from near to far, see-through ones (from queue 2500 on) from far to near.
class Renderer : public Component {
public:
    int SortingOrder = 0;
    /// Values that go before those of the material, for this renderer only.
    ShaderValues Block;
    /// A graphic of a canvas shows it, so the cameras of the world don't.
    bool IsOnCanvas = false;

    // Kept for those who set and read them: the one soft light of this renderer has no use for them.
    int LightmapIndex = -1;  // none
    ShadowCasting CastShadows = ShadowCasting::On;
    bool ReceivesShadows = true;
    LightProbeUsage LightProbes = LightProbeUsage::BlendProbes;

    /// What it shares with others; none when there is none at that place.
    Asset<Material> SharedMaterial(size_t index = 0) const;
    void SetSharedMaterial(Asset<Material> material, size_t index = 0);
    /// Its own: the first call makes a copy of the shared one. Null when there is none.
    Material* OwnMaterial(size_t index = 0);
    size_t MaterialCount() const { return _materials.size(); }
    void SetSharedMaterials(std::vector<Asset<Material>> materials);

    /// In the world; what no camera sees of it is not drawn.
    virtual Bounds WorldBounds() const = 0;
    /// Shows itself to a camera that sees its layer and bounds.
    virtual void Draw(DrawList& list) = 0;

    static void Describe(Type<Renderer>& type);

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    std::vector<Asset<Material>> _materials;
    std::vector<bool> _isOwn;
};

/// Shows a mesh.
class MeshRenderer : public Renderer {
public:
    Asset<Mesh> SharedMesh() const { return _mesh; }
    void SetSharedMesh(Asset<Mesh> mesh);
    /// Its own: the first call makes a copy of the shared one. Null when there is none.
    Mesh* OwnMesh();

    Bounds WorldBounds() const override;
    void Draw(DrawList& list) override;

    static void Describe(Type<MeshRenderer>& type);

private:
    Asset<Mesh> _mesh;
    bool _isOwn = false;
    mutable Bounds _bounds;
    mutable uint64_t _boundsVersion = 0;
};

/// Shows triangles that others write: a canvas in the world, a line, particles.
class BatchRenderer : public Renderer {
public:
    /// In the object's space.
    TriangleBatch Batch;

    Bounds WorldBounds() const override;
    void Draw(DrawList& list) override;

    static void Describe(Type<BatchRenderer>& type);
};

/// Shows a sprite, standing in the object's x-y plane.
class SpriteRenderer : public Renderer {
public:
    Asset<Engine::Sprite> Sprite;
    Colour Tint{1};
    bool FlipX = false, FlipY = false;

    Bounds WorldBounds() const override;
    void Draw(DrawList& list) override;

    static void Describe(Type<SpriteRenderer>& type);

private:
    Rect Place() const;

    TriangleBatch _batch;
};

/// Shows a band through points; it turns its flat side to the camera.
class LineRenderer : public Renderer {
public:
    std::vector<Vec3> Points;
    bool InWorld = true;  // else the points are in the object's space
    bool Loop = false;
    float StartWidth = 0.1f, EndWidth = 0.1f;
    Colour StartColour{1}, EndColour{1};
    /// How often the texture repeats for each unit of length; 0 stretches it once over the whole line.
    float TextureRepeat = 0;
    Asset<Engine::Texture> Texture;

    Bounds WorldBounds() const override;
    void Draw(DrawList& list) override;

    static void Describe(Type<LineRenderer>& type);

private:
    TriangleBatch _batch;
};

}  // namespace Tavro::Engine
