/*
 * Leads the tracking service from the check of its installation to a running session, and answers
 * questions about its state. StartUp goes through availability, a possible installation and the
 * wait for initialising, in that order. The result is kept as the active state of
 * SessionComponent's object, which the later steps and CheckStatus read. CheckSession is a
 * separate path: it asks for the camera later on, when ARDeviceSettingHelper passes a request on.
 */
#include "screens/ar/session/ar_session.h"

#include <algorithm>

#include "engine/device/permissions.h"
#include "framework/debug_logger.h"
#include "screens/ar/session/ar_device.h"

namespace Tavro::Gameplay::AR {

using Engine::Console;
using Framework::DebugLogger;
using Tracking::SessionStatus;

// API level 23 is Android 6, the first to ask for permissions at run time. Below it they are
// granted on installation, so HasPermission answers true there.
bool RuntimePermissionHelper::IsAndroidMOrGreater() { return Engine::Permissions::Current().ApiLevel() > 22; }

bool RuntimePermissionHelper::HasPermission(const std::string& name) {
    return !IsAndroidMOrGreater() || Engine::Permissions::Current().IsGranted(name);
}

bool RuntimePermissionHelper::ShouldShowRequestPermissionRationale(const std::string& name) {
    return IsAndroidMOrGreater() && Engine::Permissions::Current().ShouldShowRationale(name);
}

void ARSessionCore::Describe(Engine::Type<ARSessionCore>& type) {
    type.Required(TAVRO_MEMBERS(ARSessionCore, SessionComponent));
}

void ARSessionCore::OnCreate() {
    ARDeviceSettingHelper::OnRequestDeviceSupported().Add(this, &ARSessionCore::CheckDeviceSupported);
    ARDeviceSettingHelper::OnRequestSessionSupported().Add(this, &ARSessionCore::CheckSessionSupported);
    ARDeviceSettingHelper::OnRequestSession().Add(this, &ARSessionCore::CheckSession);
}

// Takes back what OnCreate registered, so that the helper's lists don't keep handlers of a
// destroyed session.
void ARSessionCore::OnDestroy() {
    ARDeviceSettingHelper::OnRequestSession().Remove(this, &ARSessionCore::CheckSession);
    ARDeviceSettingHelper::OnRequestSessionSupported().Remove(this, &ARSessionCore::CheckSessionSupported);
    ARDeviceSettingHelper::OnRequestDeviceSupported().Remove(this, &ARSessionCore::CheckDeviceSupported);
}

// ---- Questions

bool ARSessionCore::CheckStatus(std::string_view check, SessionStatus bad, std::string& text) const {
    // An exception from the service counts as a no, and the text then holds the error in place of
    // the status.
    try {
        const SessionStatus status = NativeSessionInstance().Status();
        text = Foundation::EnumName(status);
        DebugLogger::Log("[ARSessionBase.{0}] Session.Status: {1}.", check, text);
        // Only the one bad status counts against the question. With PermissionNotGranted and an
        // active object, the device is supported but the session isn't; a status of Initialising
        // passes both checks.
        return SessionComponent && SessionComponent->Object().IsActive() && status != bad;
    } catch (const std::exception&) {
        text = Foundation::Format("[ARSessionBase.{0}] Error Exception!", check);
        DebugLogger::LogError("{0}", text);
        return false;
    }
}

bool ARSessionCore::CheckDeviceSupported(std::string& text) {
    return CheckStatus("CheckDeviceSupported", SessionStatus::ServiceUnavailable, text);
}

bool ARSessionCore::CheckSessionSupported(std::string& text) {
    return CheckStatus("CheckSessionSupported", SessionStatus::PermissionNotGranted, text);
}

bool ARSessionCore::IsDeviceSupported() {
    std::string text;
    return CheckDeviceSupported(text);
}

bool ARSessionCore::IsSessionSupported() {
    std::string text;
    return CheckSessionSupported(text);
}

void ARSessionCore::SetSessionActive(bool isActive) {
    Console::Current().Info("[ARSessionBase.SetSessionActive] IsActive: {0}.", isActive);
    // Recorded even without a SessionComponent, so IsSessionActive tells what was asked for and
    // not whether the service runs.
    _isSessionActive = isActive;
    if (SessionComponent) isActive ? RunSession() : PauseSession();
}

// ---- Start-up

Engine::Routine ARSessionCore::StartUp() {
    co_await CheckApkAvailabilityAction();
    // Comes after the availability check because it skips the wait if that check left the object
    // inactive. The finish event follows in either case.
    co_await WaitingARInitialize();
    if (const auto finish = AskAll(OnARInitializeFinishEvent)) co_await *finish;
}

Engine::Routine ARSessionCore::CheckApkAvailabilityAction() {
    using enum Tracking::Availability;
    auto check = NativeSessionInstance().CheckAvailability();
    while (!check.IsDone())
        co_await Engine::NextFrame();

    const auto result = check.Value();
    if (result == SupportedNotInstalled || result == SupportedTooOld) {
        // The player is told before the installation is requested. This branch returns early, as
        // RequestApkInstallation sets the object's active state from its own result.
        co_await TellOfPermission();
        co_await RequestApkInstallation();
        co_return;
    }
    if (result == SupportedInstalled) {
        co_await TellOfPermission();
    } else if (result == DeviceNotCapable) {
        // A device that can't do AR is an expected outcome and only a warning; the results left
        // over are logged as errors. Both leave the object inactive.
        Console::Current().Warn("[ARSessionBase.CheckApkAvailabilityAction] Warning: {0}.", result);
    } else {
        Console::Current().Error("[ARSessionBase.CheckApkAvailabilityAction] Error: {0}.", result);
    }
    SessionComponent->Object().SetActive(result == SupportedInstalled);
}

Engine::Routine ARSessionCore::TellOfPermission() {
    if (RuntimePermissionHelper::HasPermission(CameraPermissionName)) co_return;
    // Before the first run is finished the notice comes even if Android sees no reason to explain.
    // Afterwards it comes only if Android does, as when the player has refused the camera once.
    if (!RuntimePermissionHelper::ShouldShowRequestPermissionRationale(CameraPermissionName) &&
        ARDeviceSettingHelper::IsFinishFirstTimeExecution())
        co_return;
    if (const auto notice = AskAll(OnARInitializeInstallEvent)) co_await *notice;
}

Engine::Routine ARSessionCore::RequestApkInstallation() {
    using enum Tracking::InstallResult;
    auto request = NativeSessionInstance().RequestInstall(/*userAsked=*/true);
    while (!request.IsDone())
        co_await Engine::NextFrame();

    const auto result = request.Value();
    if (result == Uninitialised || result == Requested || result == DeviceNotCompatible || result == Declined) {
        Console::Current().Warn("[ARSessionBase.RequestApkInstallation] Warning: {0}.", result);
    } else if (result != Success) {
        Console::Current().Error("[ARSessionBase.RequestApkInstallation] Error: {0}.", result);
    }
    // Only Success activates the object. Requested counts as not installed yet, so the wait for
    // initialising is skipped then.
    SessionComponent->Object().SetActive(result == Success);
}

Engine::Routine ARSessionCore::WaitingARInitialize() {
    // A disabled component or an inactive object ends the routine here, since the loop below runs
    // until the status leaves None and Initialising.
    if (!SessionComponent->IsActiveAndEnabled()) {
        Console::Current().Info("[ARSessionBase.WaitingARInitialize] Skip Initialize Session.");
        co_return;
    }
    SessionStatus status = NativeSessionInstance().Status();
    while (status == SessionStatus::None || status == SessionStatus::Initialising) {
        Console::Current().Info("[ARSessionBase.WaitingARInitialize] Initializing Session... Session.Status: {0}.",
                                status);
        co_await Engine::NextFrame();
        status = NativeSessionInstance().Status();
    }
    Console::Current().Info("[ARSessionBase.WaitingARInitialize] Initialize Session Finish. Session.Status: {0}.",
                            status);
}

Engine::Routine ARSessionCore::CheckSession() {
    if (RuntimePermissionHelper::HasPermission(CameraPermissionName)) {
        Console::Current().Info("[ARSessionBase.CheckSession] Permissions already granted.");
        co_return;
    }
    // Android gives no reason to explain if the camera was never asked for or was refused for
    // good, so no request is made in those cases.
    if (!RuntimePermissionHelper::ShouldShowRequestPermissionRationale(CameraPermissionName)) {
        Console::Current().Info("[ARSessionBase.CheckSession] Skip grant permissions.");
        co_return;
    }
    // The session is off while the player decides. After a refusal it stays off, as only the path
    // below switches it on again.
    SetSessionActive(false);
    auto request = Engine::Permissions::Current().Request({CameraPermissionName});
    while (!request.IsDone())
        co_await Engine::NextFrame();

    if (!std::ranges::all_of(request.Value(), std::identity())) {
        Console::Current().Warn("[ARSessionBase.CheckSession] Permissions isn't granted.");
        co_return;
    }
    Console::Current().Info("[ARSessionBase.CheckSession] Permissions is granted.");
    // Must come before the wait, which skips a component that is still disabled.
    SetSessionActive(true);
    co_await WaitingARInitialize();
}

}  // namespace Tavro::Gameplay::AR
