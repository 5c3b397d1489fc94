#pragma once

#include <map>
#include <optional>
#include <vector>

#include "engine/core/game.h"
#include "engine/input/input.h"
#include "engine/input/pointer_event.h"

namespace Tavro::Engine {

/// Turns touches and keys into events of scene objects.
class EventSystem {
public:
    explicit EventSystem(Game& game);

    static EventSystem& Current() { return Game::Current().System<EventSystem>(); }

    /// While it is off, nobody hears of pointers. Presses and drags that are under way end, without a click.
    void SetEnabled(bool enabled);
    bool IsEnabled() const { return _enabled; }

    void AddCaster(IPointerCaster& caster) { _casters.push_back(&caster); }
    void RemoveCaster(IPointerCaster& caster) { std::erase(_casters, &caster); }
    /// Everything at a place on the screen, topmost first.
    std::vector<PointerHit> Cast(const Vec2& screen) const;

    /// The object that gets submit and cancel; none is null. The old one hears of it first.
    void Select(SceneObject* object);
    SceneObject* Selected() const { return _selected.Get(); }

    /// Whether a press there would be the second one of a double tap on something that has gone or been covered since.
    /// It reaches nobody, as the player couldn't have meant what lies there now.
    bool IsSecondTap(const Vec2& screen) const;

    /// How far a press has to move to become a drag: in pixels of a screen that is 720 wide, as fingers are no finer on
    /// finer screens.
    float DragThreshold = 10;

private:
    friend class DragWatch;

    /// The last click, with the seconds since then and since the last press of the finger that goes on tapping there.
    struct Click {
        Vec2 Place{0};
        Ref<SceneObject> Handler;
        std::vector<PointerHit> Hits;  // all that lay there
        float Age = 0, Pause = 0;
    };

    void Run();
    void Press(const Touch& touch);
    void Move(const Pointer& pointer, const Touch& touch);
    void Release(const Pointer& pointer, bool clicks);
    void Meet(PointerEvent& pointer);
    void Hover(const Pointer& pointer, SceneObject* over);
    void BeginDrag(const Pointer& pointer);
    void EndDrag(const Pointer& pointer);
    void CancelAll();
    void SendKeys();
    /// Whether a press there would come right after the last click, or after presses that did.
    bool IsInHaste(const Vec2& screen) const;
    /// On this screen, as long as that many pixels on one that is 720 wide.
    float Length(float pixels) const;

    Game& _game;
    std::vector<IPointerCaster*> _casters;
    std::map<int, Pointer> _pointers;  // those that are down
    Ref<SceneObject> _selected;
    std::optional<Click> _click;
    bool _enabled = true;
};

}  // namespace Tavro::Engine
