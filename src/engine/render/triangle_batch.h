#pragma once

#include <optional>
#include <span>
#include <vector>

#include "engine/render/material.h"
#include "engine/render/mesh.h"
#include "engine/render/sprite.h"

namespace Tavro::Engine {

/// Textured, coloured triangles, drawn in the order in which they were added: canvases, texts, sprites, lines and
/// particles are made of them. Neighbours with the same material and texture become one draw. Keep a batch as long as
/// nothing changes: it is uploaded once.
class TriangleBatch {
public:
    struct Vertex {
        Vec3 Position;
        Vec2 Uv;
        Colour32 Colour;
    };

    /// Empties it, and goes back to the plain material, white texture and no clip.
    void Clear();
    bool IsEmpty() const { return _ranges.empty(); }

    // What is added from now on:
    /// Null is the plain one: texture times colour, mixed by alpha, without depth.
    void SetMaterial(Asset<Material> material) { _material = std::move(material); }
    /// Shown as "_MainTex"; null leaves it to the material, whose own is white unless it says otherwise.
    void SetTexture(Asset<Texture> texture) { _texture = std::move(texture); }
    /// Cuts what is added to a rectangle in the batch's own x and y. Costs no draw of its own.
    void SetClip(std::optional<Rect> clip) { _clip = clip; }

    void AddQuad(const Rect& place, const Rect& uv, Colour32 colour, float z = 0);
    /// Corners in order: lower left, upper left, upper right, lower right.
    void AddQuad(const std::array<Vertex, 4>& corners);
    void AddTriangles(std::span<const Vertex> vertices, std::span<const uint32_t> triangles);
    /// Adds a moved copy of another batch; what has no material there gets this one.
    void Append(const TriangleBatch& other, const Mat4& matrix, const Asset<Material>& plain = nullptr);

    struct Range {
        Asset<Engine::Material> Material;
        Asset<Engine::Texture> Texture;
        uint32_t First, Count;
    };
    const std::vector<Range>& Ranges() const { return _ranges; }
    const Engine::Mesh& Mesh() const { return _mesh; }

private:
    void Emit(std::span<const Vertex> vertices, std::span<const uint32_t> triangles);

    Engine::Mesh _mesh;
    std::vector<Range> _ranges;
    Asset<Material> _material;
    Asset<Texture> _texture;
    std::optional<Rect> _clip;
};

}  // namespace Tavro::Engine
