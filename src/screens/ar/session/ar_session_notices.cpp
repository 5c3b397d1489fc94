#include "screens/ar/session/ar_session_notices.h"

#include "engine/text/localisation.h"
#include "framework/load_ui_scene_helper.h"
#include "ui/dialog/ui_popup_confirm.h"
#include "ui/input/ui_input_event_helper.h"

namespace Tavro::Gameplay::AR {

namespace {

/// Gives the time back also when its routine is ended with the scene.
struct HeldGame {
    HeldGame() { Foundation::Clock::Current().SetTimeScale(0); }
    ~HeldGame() { Foundation::Clock::Current().SetTimeScale(1); }
};

}  // namespace

void ARSessionCheckHelper::Describe(Engine::Type<ARSessionCheckHelper>& type) {
    using Self = ARSessionCheckHelper;
    type.Required(TAVRO_MEMBERS(Self, _session));
    type.Fields(TAVRO_MEMBERS(Self, _sessionInstallTitleKey, _sessionInstallContentKey, _sessionFailTitleKey,
                              _sessionFailContentKey));
}

void ARSessionCheckHelper::OnCreate() {
    _session->OnARInitializeInstallEvent.Add(this, &ARSessionCheckHelper::TellOfInstallation);
    _session->OnARInitializeFinishEvent.Add(this, &ARSessionCheckHelper::TellOfRefusal);
}

void ARSessionCheckHelper::OnDestroy() {
    if (!_session) return;
    _session->OnARInitializeFinishEvent.Remove(this, &ARSessionCheckHelper::TellOfRefusal);
    _session->OnARInitializeInstallEvent.Remove(this, &ARSessionCheckHelper::TellOfInstallation);
}

Engine::Routine ARSessionCheckHelper::TellOfRefusal() {
    if (_session->SessionComponent->IsActiveAndEnabled() &&
        !RuntimePermissionHelper::HasPermission(CameraPermissionName) &&
        RuntimePermissionHelper::ShouldShowRequestPermissionRationale(CameraPermissionName))
        co_await Tell(_sessionFailTitleKey, _sessionFailContentKey);
}

Engine::Routine ARSessionCheckHelper::Tell(std::string titleKey, std::string contentKey) {
    using namespace Core::LoadUISceneSystem;
    using Core::UI::UIPopupConfirm;
    const HeldGame held;
    _isDialogOpen = true;
    const auto fill = [this, titleKey, contentKey](UIPopupConfirm* dialog) {
        const auto& texts = Engine::Localisation::Current();
        dialog->SetType(Core::UI::PopConfirmType::GeneralSingleBtn);
        dialog->SetInfo(texts.Translate(titleKey), texts.Translate(contentKey));
        // The next notice may hold the game before a pause after the back key has passed, and would never hear it.
        for (auto* key : dialog->Object().GetAllInChildren<Halvane::UIInputEventHelper>(/*includeInactive=*/true))
            key->EscapeDelaySecs = 0;
        // Its button ends it, but so may a change of scenes; and the next notice must not be put into one that is
        // leaving.
        dialog->RigistOnDestroyEvent({this, [this] { _isDialogOpen = false; }});
    };
    LoadUISceneHelper::GetUISceneInstance<UIPopupConfirm>(UIName::UI_PopupConfirm, {this, fill});
    while (_isDialogOpen)
        co_await Engine::NextFrame();
}

}  // namespace Tavro::Gameplay::AR
