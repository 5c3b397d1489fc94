/*
 * Copies the mesh that a graphic has drawn into loose vertices, has them modified and tinted, and
 * adds them to another batch.
 */
#include "engine/canvas/vertex_effect.h"

#include <vector>

#include "engine/canvas/graphic.h"

namespace Tavro::Engine {

void VertexEffect::Apply(const TriangleBatch& drawn, const Colour& tint, TriangleBatch& batch) const {
    const Mesh& mesh = drawn.Mesh();
    std::vector<TriangleBatch::Vertex> vertices;
    for (size_t i = 0; i < mesh.Positions.Count(); ++i)
        vertices.push_back({mesh.Positions[i], mesh.Uv[i], mesh.Colours[i]});
    Modify(vertices);
    // The tint comes after Modify, so it also applies to colours that the effect has set.
    for (auto& vertex : vertices)
        vertex.Colour = Colour32(vertex.Colour.ToColour() * tint);
    // Each range brings all the vertices along, because its triangles index into the whole mesh.
    for (const auto& range : drawn.Ranges()) {
        batch.SetMaterial(range.Material);
        batch.SetTexture(range.Texture);
        batch.AddTriangles(vertices, std::span(mesh.Triangles.Read()).subspan(range.First, range.Count));
    }
}

void VertexEffect::Redraw() const {
    for (Graphic* graphic : Object().GetAll<Graphic>())
        graphic->Changed();
}

}  // namespace Tavro::Engine
