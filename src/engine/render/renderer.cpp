/*
 * Keeps enabled renderers listed with the running game's render system and turns what they show
 * into calls on a draw list. A renderer reports its bounds in the world and, when drawn, hands
 * over geometry in its object's space along with the object's matrix. Materials and meshes start
 * out shared; asking for an own one puts a copy into the same slot, which later draws then use.
 */
#include "engine/render/renderer.h"

#include "engine/core/scene_object.h"
#include "engine/render/render_system.h"

namespace Tavro::Engine {

void Renderer::Describe(Type<Renderer>& type) {
    type.Field("materials", &Renderer::_materials);
    type.Field("sortingOrder", &Renderer::SortingOrder);
    type.Field("lightmapIndex", &Renderer::LightmapIndex).Field("lightProbes", &Renderer::LightProbes);
    type.Field("castShadows", &Renderer::CastShadows).Field("receivesShadows", &Renderer::ReceivesShadows);
}

// The system holds bare pointers, so a renderer must be disabled before it goes away.
void Renderer::OnEnable() { RenderSystem::Current()._renderers.push_back(this); }
void Renderer::OnDisable() { std::erase(RenderSystem::Current()._renderers, this); }

Asset<Material> Renderer::SharedMaterial(size_t index) const {
    return index < _materials.size() ? _materials[index] : nullptr;
}

void Renderer::SetSharedMaterial(Asset<Material> material, size_t index) {
    // Growing leaves empty slots: index 2 on an empty list makes three places, with 0 and 1 unset.
    if (index >= _materials.size()) _materials.resize(index + 1);
    _materials[index] = std::move(material);
    // There may be fewer flags than materials; a missing one counts as shared. Resetting it makes
    // the next OwnMaterial copy again instead of changing this shared material.
    if (index < _isOwn.size()) _isOwn[index] = false;
}

void Renderer::SetSharedMaterials(std::vector<Asset<Material>> materials) {
    _materials = std::move(materials);
    _isOwn.clear();
}

Material* Renderer::OwnMaterial(size_t index) {
    if (index >= _materials.size() || !_materials[index]) return nullptr;
    if (index >= _isOwn.size()) _isOwn.resize(index + 1);
    if (!_isOwn[index]) {
        _materials[index] = _materials[index]->Copy();
        _isOwn[index] = true;
    }
    return _materials[index].get();
}

void MeshRenderer::Describe(Type<MeshRenderer>& type) {
    type.Inherit<Renderer>();
    type.Field("mesh", &MeshRenderer::_mesh);
}

void MeshRenderer::SetSharedMesh(Asset<Mesh> mesh) {
    _mesh = std::move(mesh);
    _isOwn = false;
    _boundsVersion = 0;
}

Mesh* MeshRenderer::OwnMesh() {
    if (_mesh && !_isOwn) {
        _mesh = _mesh->Copy();
        _isOwn = true;
    }
    return _mesh.get();
}

Bounds MeshRenderer::WorldBounds() const {
    if (!_mesh) return {Object().Position(), Vec3(0)};
    // The cached box is in the mesh's space and goes by the version of the positions, so a moved
    // object costs no recalculation.
    if (_boundsVersion != _mesh->Positions.Version()) {
        _bounds = _mesh->CalculateBounds();
        _boundsVersion = _mesh->Positions.Version();
    }
    return _bounds.Moved(Object().LocalToWorld());
}

void MeshRenderer::Draw(DrawList& list) {
    if (_mesh) list.Add(*_mesh, Object().LocalToWorld());
}

void BatchRenderer::Describe(Type<BatchRenderer>& type) { type.Inherit<Renderer>(); }

Bounds BatchRenderer::WorldBounds() const { return Batch.Mesh().CalculateBounds().Moved(Object().LocalToWorld()); }

void BatchRenderer::Draw(DrawList& list) { list.Add(Batch, Object().LocalToWorld()); }

void SpriteRenderer::Describe(Type<SpriteRenderer>& type) {
    type.Inherit<Renderer>();
    type.Field("sprite", &SpriteRenderer::Sprite);
    type.Field("tint", &SpriteRenderer::Tint);
    type.Field("flipX", &SpriteRenderer::FlipX);
    type.Field("flipY", &SpriteRenderer::FlipY);
}

// In units, with the pivot at the origin: 200 by 100 pixels at 100 per unit with pivot (0.5, 0)
// give x -1, y 0, width 2, height 1.
Rect SpriteRenderer::Place() const {
    if (!Sprite) return {};
    const Vec2 size = Sprite->Size / Sprite->PixelsPerUnit;
    return {-size.x * Sprite->Pivot.x, -size.y * Sprite->Pivot.y, size.x, size.y};
}

Bounds SpriteRenderer::WorldBounds() const {
    const Rect place = Place();
    return Bounds::Between({place.X, place.Y, 0}, {place.Right(), place.Top(), 0}).Moved(Object().LocalToWorld());
}

void SpriteRenderer::Draw(DrawList& list) {
    if (!Sprite) return;
    Rect uv = Sprite->Uv;
    // Reads the texture backwards from the far edge: x 0.25 with width 0.5 becomes 0.75 with -0.5.
    // The quad itself stays put, so the bounds hold for flipped sprites too.
    if (FlipX) uv = {uv.Right(), uv.Y, -uv.Width, uv.Height};
    if (FlipY) uv = {uv.X, uv.Top(), uv.Width, -uv.Height};
    _batch.Clear();
    _batch.SetTexture(Sprite->Texture);
    _batch.AddQuad(Place(), uv, Colour32(Tint));
    list.Add(_batch, Object().LocalToWorld());
}

}  // namespace Tavro::Engine
