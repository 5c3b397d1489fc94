#pragma once

#include "battle/views/spawn_request.h"
#include "battle/views/status/status_info.h"
#include "engine/core/component.h"

namespace Tavro::Engine {
class Canvas;
}

namespace Tavro::Gameplay::Halvane {

namespace UI {
class UIStatusBarHelper;
}

/// Holds a unit's status bar in the world: at the unit's anchor, flat to the camera.
class StatusController : public Engine::Component {
public:
    Engine::Ref<IStatusInitable> StatusInfo;

    /// Ends when the bar of the unit's side has arrived.
    Engine::Routine Init(IStatusInitable& statusInfo);
    void Release();
    bool IsReady() const { return static_cast<bool>(StatusInfo); }
    UI::UIStatusBarHelper* StatusBarHelper() const { return _statusBarHelper.Get(); }

    static void Describe(Engine::Type<StatusController>& type);

private:
    void OnUpdate() override { Follow(); }
    void Follow();
    void OnSpawnUIStatusBarFinish(UI::UIStatusBarHelper& bar);

    Engine::Ref<Engine::Canvas> _canvas;
    Engine::Ref<UI::UIStatusBarHelper> _statusBarHelper;
    SpawnRequest _request;
};

}  // namespace Tavro::Gameplay::Halvane
