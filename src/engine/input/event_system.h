#pragma once

#include <map>
#include <optional>
#include <string>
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

    /// As long as a finger goes on tapping in haste at one place, it reaches only what it clicked there first, the
    /// sibling that this one has made way for, what lay beneath it under the same name (one page's back button after
    /// another), and what takes taps all over the screen. Whether a press there would be one that reaches nobody, as
    /// the player couldn't have meant what lies there now.
    bool IsSecondTap(const Vec2& screen) const;
    /// Whether the last click was one more of such a finger. For what offers the next step at the same place, unread.
    bool IsRepeated() const { return _click && _click->IsRepeated; }

    /// How far a press has to move to become a drag: in pixels of a screen that is 720 wide, as fingers are no finer on
    /// finer screens.
    float DragThreshold = 10;

private:
    friend class DragWatch;

    /// The last click, for as long as the finger goes on tapping there.
    struct Click {
        Vec2 Place{0};
        Ref<SceneObject> Handler;
        Ref<SceneObject> Successors;  // the parent of those that it made way for, if it did
        std::string Name;
        std::vector<PointerHit> Hits;  // all that lay there
        bool IsRepeated = false;
        float Age = 0, Pause = 0;  // seconds since then, and since the finger was there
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
    void FollowTaps(const std::vector<Touch>& touches);
    /// Whether a finger there goes on with the taps that began with the last click.
    bool IsInHaste(const Vec2& screen) const;
    /// Whether the last click was on that, or on what has made way for it.
    bool WasClicked(const SceneObject& handler) const;
    bool LayBeneath(const SceneObject& handler) const;
    /// Whether a tap anywhere reaches it, as on a card that is shown to be tapped away: no choice is made there.
    bool TakesAllTaps(const SceneObject& handler) const;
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
