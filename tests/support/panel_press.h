#pragma once

#include "engine/panels/panels.h"
#include "support/headless_game.h"

namespace Tavro::Engine {

/// Presses a control of a developers' panel by its text, as a finger would. False when the last frame drew none.
inline bool PressPanel(HeadlessGame& game, std::string_view text) {
    const auto& drawn = Panels::Current().LastDrawn();
    const auto control = std::ranges::find(drawn, text, &Panels::Drawn::Text);
    if (control == drawn.end()) return false;
    game.Tap(Vec2(control->Place.Center()));
    game.Frame(2);
    return true;
}

}  // namespace Tavro::Engine
