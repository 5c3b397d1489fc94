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

    /// Whether a press there would reach nobody, as the player couldn't have meant what lies there now. A finger that
    /// goes on tapping in haste at one place is heard by what it clicked there, and by what has lain there long enough
    /// to be noticed: for 1.5 s, or 0.3 s if that is called the same, as one page's back button after another. A
    /// sibling that the clicked button makes way for, and what takes taps all over the screen, hear it at once; answers
    /// to a Question only after a rest.
    bool IsSecondTap(const Vec2& screen) const;

    /// How far a press has to move to become a drag: in pixels of a screen that is 720 wide, as fingers are no finer on
    /// finer screens.
    float DragThreshold = 10;

private:
    friend class DragWatch;

    /// The last click, for as long as the finger goes on tapping there.
    struct Click {
        Vec2 Place{0};
        Ref<SceneObject> There;         // what takes clicks at that place: first what was clicked
        std::string Name;               // of that
        Ref<SceneObject> Successors{};  // the parent of those that it made way for, if it did
        float Unread = 0, Pause = 0;    // seconds until what lies there is noticed, and since the finger was there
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
    SceneObject* FindClickable(const Vec2& screen) const;
    float SecondsUnread() const;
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
