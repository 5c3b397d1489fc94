/*
 * Recolours the vertices of a text by their height, between the lowest and the highest of the span
 * it is given.
 */
#include "ui/effects/text_gradient.h"

#include <algorithm>

#include "engine/core/type_registry.h"

namespace Tavro::Gameplay::Core::UI {

void TextGradient::Modify(std::span<Engine::TriangleBatch::Vertex> vertices) const {
    if (vertices.empty()) return;
    const auto height = [](const auto& vertex) { return vertex.Position.y; };
    const auto [lowest, highest] = std::ranges::minmax(vertices, {}, height);
    const float range = height(highest) - height(lowest);
    // Vertices all at one height keep their colours, as the division below would be by zero.
    if (range == 0) return;
    // With heights from 10 to 30, a vertex at 25 gets 0.75 of the way to the top colour.
    for (auto& vertex : vertices)
        vertex.Colour =
            Engine::Colour32(Engine::Lerp(_bottomColor, _topColor, (height(vertex) - height(lowest)) / range));
}

void TextGradient::Describe(Type<TextGradient>& type) {
    type.Fields(TAVRO_MEMBERS(TextGradient, _topColor, _bottomColor));
}

}  // namespace Tavro::Gameplay::Core::UI
