#pragma once

#include <optional>

#include "engine/core/scene_event.h"
#include "engine/input/input.h"
#include "ui/view/engine_names.h"

namespace Tavro::Gameplay::Halvane {

/// Binds a key to a callback. With Escape, the phone's back key, it stands on a page's close button and presses it:
/// of all that are enabled, the one that was enabled last answers.
class UIInputEventHelper : public Engine::Component {
public:
    Engine::Key InputKey = Engine::Key::None;
    /// How long the back key is ignored after this one has answered it. Below 0 it answers nothing and blocks the key
    /// everywhere while it is enabled.
    float EscapeDelaySecs = 1;
    Engine::SceneEvent<> Callback;
    /// Whether it is the one that answers now; only the controller says so.
    bool IsEscapeActive = false;

    /// False blocks the back key; true releases a block that this one has set.
    void SetEscapeActive(bool active);

    static void Describe(Engine::Type<UIInputEventHelper>& type);

private:
    void OnEnable() override;
    void OnDisable() override;
    void OnStart() override;
    void OnUpdate() override;

    Engine::Ref<Engine::Button> _escapeButton;
    int64_t _enabledInFrame = -1;
    std::optional<bool> _lastActive;  // while it blocks: whether the block is its own
};

}  // namespace Tavro::Gameplay::Halvane
