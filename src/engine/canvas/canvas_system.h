#pragma once

#include <vector>

#include "engine/canvas/canvas.h"
#include "engine/canvas/layout_queue.h"
#include "engine/core/game.h"
#include "engine/input/pointer_caster.h"

namespace Tavro::Engine {

/// All canvases of a game: each frame their layouts are done, what has changed is drawn anew, and the overlays go over
/// the picture. Pointers meet their graphics.
class CanvasSystem final : public IPointerCaster {
public:
    explicit CanvasSystem(Game& game);

    void Add(Canvas& canvas);
    void Remove(Canvas& canvas);
    /// Which canvas a graphic belongs to may have changed.
    void CollectAnew() { ++_structure; }
    uint32_t Structure() const { return _structure; }

    /// What a frame does in its layout step; also for whoever has to read places before it.
    void Update();
    /// How many canvases had to be drawn anew so far.
    int PaintCount() const { return _paintCount; }

    /// The graphics that take hits at a place on the screen, topmost first.
    void Cast(const Vec2& screen, std::vector<PointerHit>& hits) override;

private:
    void DrawOverlays();
    /// Those that draw their tree themselves.
    std::vector<Canvas*> Drawing() const;
    /// The same in the order in which they are drawn.
    std::vector<Canvas*> Sorted() const;

    Game& _game;
    std::vector<Canvas*> _canvases;
    uint32_t _structure = 0;
    int _paintCount = 0;
};

}  // namespace Tavro::Engine
