#pragma once

#include "engine/navigation/nav_mesh.h"
#include "media/controllers/mouse_manager.h"

namespace Tavro::Framework {

/// Steers the navigation agent of its object; without one it removes itself.
class NavController : public Engine::Component {
protected:
    void OnStart() override;

    Engine::Ref<Engine::NavMeshAgent> _navMeshAgent;
};

/// A right click sends the agent there.
class NavMouseController : public NavController {
public:
    static void Describe(Engine::Type<NavMouseController>&) {}

private:
    void OnEnable() override;
    void OnDisable() override;
    void OnMouseClicked(MouseManager& mouse, const MouseEventArgs& args);
};

/// W walks the way that the camera looks, A and D turn.
class NavKeyboardController : public NavController {
public:
    static void Describe(Engine::Type<NavKeyboardController>&) {}

private:
    void OnUpdate() override;
};

}  // namespace Tavro::Framework
