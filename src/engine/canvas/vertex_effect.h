#pragma once

#include <span>

#include "engine/core/component.h"
#include "engine/render/triangle_batch.h"

namespace Tavro::Engine {

/// Changes the vertices of the graphic on its object whenever that is drawn anew. Groups still fade what it makes, and
/// masks cut it to their rectangles.
class VertexEffect : public Component {
public:
    /// All of them, in the space of the canvas.
    virtual void Modify(std::span<TriangleBatch::Vertex> vertices) const = 0;

    /// Adds what a graphic has drawn to a batch, modified and then tinted.
    void Apply(const TriangleBatch& drawn, const Colour& tint, TriangleBatch& batch) const;

private:
    void OnEnable() override { Redraw(); }
    void OnDisable() override { Redraw(); }
    void Redraw() const;
};

}  // namespace Tavro::Engine
