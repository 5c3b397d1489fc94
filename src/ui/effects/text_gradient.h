#pragma once

#include "engine/canvas/vertex_effect.h"
#include "ui/view/engine_names.h"

namespace Tavro::Gameplay::Core::UI {

/// Colours the text of its object from bottom to top.
class TextGradient : public Engine::VertexEffect {
public:
    void Modify(std::span<Engine::TriangleBatch::Vertex> vertices) const override;

    static void Describe(Type<TextGradient>& type);

private:
    Colour _topColor{1}, _bottomColor{0, 0, 0, 1};
};

}  // namespace Tavro::Gameplay::Core::UI
