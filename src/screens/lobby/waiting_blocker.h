#pragma once

#include "engine/core/component.h"

namespace Tavro::Gameplay::Halvane {

/// Covers the screen while an answer is awaited. Many requests have no time-out and some screens leave before their
/// answer, so it also comes down by itself: the player is never left behind it.
class WaitingBlocker : public Engine::Component {
public:
    /// Seconds after the last Show. Longer than the request guard waits, whose notice is to come first.
    static constexpr float Patience = 10;

    void Show();
    void Hide();

    static void Describe(Engine::Type<WaitingBlocker>& type);

private:
    void OnCreate() override;
    Engine::Routine GiveUp();

    Engine::Ref<Engine::SceneObject> _cover;
};

}  // namespace Tavro::Gameplay::Halvane
