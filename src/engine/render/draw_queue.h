#pragma once

#include <vector>

#include "engine/render/backend.h"
#include "engine/render/camera.h"
#include "engine/render/renderer.h"

namespace Tavro::Engine {

/// Collects what one camera sees and draws it in order. Small batches of triangles that follow each other are drawn as
/// one, and so are small meshes whose shader says "tag Mergeable On": it asks nothing of the object's own space.
class DrawQueue final : public DrawList {
public:
    DrawQueue(Backend& backend, const ShaderValues& globals) : _backend(backend), _globals(globals) {}

    void Begin(const Camera& viewer, const Mat4& view, const Asset<Material>& plain);
    /// Until the next Finish, only what has a shader with that tag is drawn, and with this shader instead.
    void Replace(Asset<Shader> shader, std::string tag);
    /// What is added from now on belongs to this renderer.
    void SetSource(const Renderer& renderer) { _source = &renderer; }
    void Finish();

    const Camera& Viewer() const override { return *_viewer; }
    void Add(const Mesh& mesh, const Mat4& matrix) override;
    void Add(const TriangleBatch& batch, const Mat4& matrix) override;
    void AddPart(const Mesh& mesh, size_t part, const Mat4& matrix, const Asset<Material>& material,
                 const ShaderValues* block, int order, const Vec3& center);
    /// At once; ranges without a material get this one.
    void DrawBatch(const TriangleBatch& batch, const Mat4& matrix, const Asset<Material>& material,
                   const ShaderValues* block);

private:
    struct Item {
        const Engine::Mesh* Mesh;    // null for a batch
        const TriangleBatch* Batch;  // null for a mesh
        Mesh::Part Part;
        Asset<Engine::Material> Material;
        const ShaderValues* Block;
        Mat4 Matrix;
    };

    void Enter(Item item, int queue, int order, const Vec3& center);
    void AppendMesh(const Item& item);
    void DrawMesh(const Item& item);
    void DrawPasses(DrawCall call);

    Backend& _backend;
    const ShaderValues& _globals;
    const Camera* _viewer = nullptr;
    const Renderer* _source = nullptr;
    Mat4 _worldToClip{1};
    Vec4 _depthAxis{0};  // tells the distance of a point along the camera's axis
    Asset<Material> _plain;
    Asset<Shader> _replacement;
    std::string _replacedTag;
    std::vector<Item> _items;
    std::vector<std::pair<uint64_t, uint32_t>> _order;  // sorting key, item
    TriangleBatch _merged;
};

}  // namespace Tavro::Engine
