#pragma once

#include "screens/ar/session/ar_session.h"

namespace Tavro::Gameplay::AR {

/// Tells the player what the session's checks need. The game stands still while it does.
class ARSessionCheckHelper : public Engine::Component {
public:
    static constexpr const char* CameraPermissionName = Tracking::CameraPermission;

    static void Describe(Engine::Type<ARSessionCheckHelper>& type);

private:
    void OnCreate() override;
    void OnDestroy() override;

    Engine::Routine TellOfInstallation() { return Tell(_sessionInstallTitleKey, _sessionInstallContentKey); }
    Engine::Routine TellOfRefusal();
    Engine::Routine Tell(std::string titleKey, std::string contentKey);

    Engine::Ref<ARWorldTrackingSession> _session;
    std::string _sessionInstallTitleKey, _sessionInstallContentKey, _sessionFailTitleKey, _sessionFailContentKey;
    bool _isDialogOpen = false;
};

}  // namespace Tavro::Gameplay::AR
