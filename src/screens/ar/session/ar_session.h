#pragma once

#include <string>

#include "engine/core/game.h"
#include "screens/ar/tracking/tracking_service.h"

namespace Tavro::Gameplay::AR {

/// The device's permissions, as the AR session asks for them.
namespace RuntimePermissionHelper {
bool IsAndroidMOrGreater();
bool HasPermission(const std::string& name);
bool ShouldShowRequestPermissionRationale(const std::string& name);
}  // namespace RuntimePermissionHelper

/// Checks once that the tracking service is there and may use the camera, and switches its session. The outcome of the
/// checks is whether the object of SessionComponent is active.
class ARSessionCore : public Engine::Component {
public:
    static constexpr const char* CameraPermissionName = Tracking::CameraPermission;

    /// Tells the player of the installation or the request for the camera that is about to come.
    Foundation::HandlerList<Engine::Routine()> OnARInitializeInstallEvent;
    /// At the end of the checks.
    Foundation::HandlerList<Engine::Routine()> OnARInitializeFinishEvent;
    Engine::Ref<Engine::Component> SessionComponent;

    /// The text is the name of the service's status, or an error.
    virtual bool CheckDeviceSupported(std::string& text);
    virtual bool CheckSessionSupported(std::string& text);
    bool IsDeviceSupported();
    bool IsSessionSupported();

    virtual void SetSessionActive(bool isActive);
    /// As it was last set.
    bool IsSessionActive() const { return _isSessionActive; }
    Tracking::ITrackingService& NativeSessionInstance() const { return Tracking::ITrackingService::Current(); }

    /// Asks for the camera if the player has refused it once.
    Engine::Routine CheckSession();

    static void Describe(Engine::Type<ARSessionCore>& type);

protected:
    void OnCreate() override;
    void OnDestroy() override;
    virtual void RunSession() = 0;
    virtual void PauseSession() = 0;

private:
    void OnStart() override { StartRoutine(StartUp()); }

    bool CheckStatus(std::string_view check, Tracking::SessionStatus bad, std::string& text) const;
    Engine::Routine StartUp();
    Engine::Routine CheckApkAvailabilityAction();
    Engine::Routine RequestApkInstallation();
    Engine::Routine TellOfPermission();
    Engine::Routine WaitingARInitialize();

    bool _isSessionActive = false;
};

/// Gives each kind of session an Instance of its own.
template <class T>
class ARSessionBase : public ARSessionCore {
public:
    /// Null unless one lives.
    static T* Instance() { return Live().Get(); }

    static void Describe(Engine::Type<T>& type) { type.template Inherit<ARSessionCore>(); }

protected:
    virtual T* GetInstance() = 0;

    void OnCreate() override {
        Live() = GetInstance();
        ARSessionCore::OnCreate();
    }
    void OnDestroy() override {
        ARSessionCore::OnDestroy();
        Live() = nullptr;
    }

private:
    struct Slot {
        Engine::Ref<T> Session;
    };
    static Engine::Ref<T>& Live() { return Engine::Game::Current().System<Slot>().Session; }
};

/// The session of the AR manager.
class ARWorldTrackingSession : public ARSessionBase<ARWorldTrackingSession> {
private:
    ARWorldTrackingSession* GetInstance() override { return this; }
    void RunSession() override { SessionComponent->SetEnabled(true); }
    void PauseSession() override { SessionComponent->SetEnabled(false); }
};

/// The same for scenes that have no manager.
class ARSession : public ARSessionBase<ARSession> {
private:
    ARSession* GetInstance() override { return this; }
    void RunSession() override { SessionComponent->SetEnabled(true); }
    void PauseSession() override { SessionComponent->SetEnabled(false); }
};

}  // namespace Tavro::Gameplay::AR
