#pragma once

#include <map>

#include "engine/core/game.h"
#include "engine/core/math.h"

union SDL_Event;

namespace Tavro::Engine {

/// Feeds the game's input and device notices from its window. The mouse is the first touch; with the control key held
/// it is two that mirror each other about the middle of the screen, to pinch and turn with.
class WindowInput {
public:
    explicit WindowInput(Game& game);

private:
    void Gather();
    void TakeEvent(const SDL_Event& event);
    void TakeFinger(const SDL_Event& event);
    void TakeMouse(const SDL_Event& event);
    void TakeKey(const SDL_Event& event);
    /// Tells the device the size of the screen, and the system whether that may sleep.
    void FollowDevice();
    void TellPause(bool paused);
    void ShowKeyboard(bool show);
    /// From a window's own units, down from the upper left, to pixels, up from the lower left.
    Vec2 ToScreen(uint32_t window, const Vec2& place) const;

    Game& _game;
    std::map<int64_t, int> _fingers;  // the system's numbers and ours
    bool _mouseIsDown = false, _mirrored = false;
    bool _started = false;
    bool _isPaused = true;  // until the first frame
};

}  // namespace Tavro::Engine
