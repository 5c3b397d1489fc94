#pragma once

#include "engine/render/renderer.h"

namespace Tavro::TechArt {

/// Says in a game what hides the ground: a battle's cells.
struct GroundCover {
    Engine::Ref<Engine::MeshRenderer> Cells;
};

/// The floor of an arena, a square. It is open where cells lie, since it would be painted there in vain.
class ArenaFloor final : public Engine::Component {
public:
    static void Describe(Engine::Type<ArenaFloor>& type);

private:
    void OnLateUpdate() override;

    // Of the cells for which it was last opened.
    uint64_t _version = 0;
    Engine::Mat4 _toFloor{0};
};

}  // namespace Tavro::TechArt
