#include "services/login/screens/login_screen.h"

#include "engine/animation/animator.h"
#include "engine/canvas/button.h"
#include "engine/canvas/text.h"
#include "engine/render/render_system.h"
#include "engine/store/settings_store.h"
#include "flow/config/web_config_loader.h"
#include "flow/config/web_config_steps.h"
#include "flow/machine/game_flow.h"
#include "flow/machine/game_flow_config.h"
#include "framework/data_depository_center.h"
#include "framework/delay_do_helper.h"
#include "framework/script_localization.h"
#include "services/login/game_server_connection.h"
#include "services/login/member/member_viewers.h"
#include "services/login/pipeline/account_service_state.h"
#include "services/login/screens/account_screen.h"
#include "ui/dialog/ask.h"

namespace Tavro::GameModel::LoginSystem {

using Brakk::UI::MelkoLoginUIManager;
using Brakk::UI::MelkoLoginUIViewer;
using Engine::Ref;
using Gameplay::Core::GameFlow;
using Gameplay::Core::UI::Login::UIAccountLogin;
namespace Terms = Framework::ScriptLocalization;

namespace {

void Show(const Ref<Engine::Component>& part, bool isShown) {
    if (part) part->Object().SetActive(isShown);
}

/// Whether the saved account is linked to nothing, so that nobody could sign in to it again.
bool IsGuestSaved() {
    const PlayerLoginInfo& info = PlayerLogin::Instance().Info;
    const auto way = info.Login.LoginWay;
    return info.IsExistAccountInfo() && (way == AccountServiceLoginWay::Guest ||
                                         (way == AccountServiceLoginWay::Varsk && !MelkoLoginUIManager::WasBind()));
}

}  // namespace

void UILogin::Describe(Engine::Type<UILogin>& type) {
    type.Inherit<UIScene>();
    type.Fields(TAVRO_MEMBERS(UILogin, _isSkipCreatePlayer, _isStopBeforeCreatePlayer, _isCanShowUI, _fastButton,
                              _enterButton, _accountLoginButton, _skipAccountServiceLoginButton, _useVarskLoginButton,
                              _facebookButton, _melkoRegButton, _googleLoginButton, _clearButton, _memberIdText,
                              _switchAccount, _signingIn, _waitingSign, _ways, _waysContent, _waysLabels, _manager));
}

void UILogin::OnCreate() {
    UIScene::OnCreate();
    PlayerLogin::Reloaded();
    SetAllButtonOnClickEvent();
    SetUI();
    if (Engine::ProtectedStore::Current().WasDamaged() && !PlayerLogin::Instance().Info.IsExistAccountInfo())
        Gameplay::Core::UI::ShowNotice(Terms::UI_Common::Tips, Terms::UI_Login::AccountLost);
    if (!Gameplay::Core::GameFlowConfig::Instance().UesVarsk) return ResumeAfterLostLink();
    for (const auto& button : {_fastButton, _accountLoginButton, _skipAccountServiceLoginButton, _useVarskLoginButton,
                               _enterButton, _clearButton})
        Show(button, false);
    Show(_melkoRegButton, Gameplay::Core::WebConfigLoader::Instance().IsVarskMailLogin());
    Show(_googleLoginButton, Gameplay::Core::WebConfigLoader::Instance().IsVarskGoogleLogin());
    SignInAsMember();
}

void UILogin::ResumeAfterLostLink() {
    const bool canEnter = _enterButton && _enterButton->Object().IsActiveSelf();
    if (canEnter && GameServerConnection::Instance()->ReloginPurpose() == ReloginFor::Resuming) Enter();
}

void UILogin::OnDestroy() {
    UIScene::OnDestroy();
    if (!_isLoginSuccess) PlayerLogin::DestroyLogin();
}

void UILogin::SetAllButtonOnClickEvent() {
    const auto wire = [this](const Ref<Engine::Button>& button, auto action) {
        if (button) button->OnClick.Add(this, action);
    };
    wire(_fastButton, [this] { SignIn(&PlayerLogin::FastLogin); });
    wire(_accountLoginButton, [this] { SignInAsAnother(&PlayerLogin::AccountLogin); });
    wire(_skipAccountServiceLoginButton, [this] { SignInAsAnother(&PlayerLogin::SkipAccountServiceLogin); });
    wire(_facebookButton, [this] { SignInAsAnother(&PlayerLogin::FacebookLogin); });
    wire(_useVarskLoginButton, &UILogin::SignInAsMember);
    wire(_enterButton, &UILogin::Enter);
    wire(_clearButton, &UILogin::Clear);
}

void UILogin::SetUI() {
    const PlayerLoginInfo& info = PlayerLogin::Instance().Info;
    const bool hasMembers = Gameplay::Core::WebConfigLoader::Instance().IsUseVarsk();
    const bool hasGuests = hasMembers || Gameplay::Core::WebConfigLoader::Instance().IsHasFastLogin();
    Show(_enterButton, hasGuests && info.IsExistAccountInfo());
    Show(_fastButton, hasGuests && !info.IsExistAccountInfo());
    Show(_useVarskLoginButton, hasMembers);
    Show(_clearButton, info.IsExistAccountInfo());
    for (const auto& label : _waysLabels)
        label->SetTerm(info.IsExistAccountInfo() ? "UI/Login/Switch" : "UI/Login/SignIn");
    Show(_memberIdText, info.IsExistMemberId());
    if (_memberIdText)
        _memberIdText->SetContent(info.IsExistMemberId() ? GetFormatMemberID(std::to_string(info.Player.MemberId))
                                                         : "");
}

void UILogin::OfferOtherWays() {
    if (!_switchAccount || !_ways || !_waysContent) return;
    _ways->SetActive(true);  // ways that this release or device lacks go when they wake
    _switchAccount->SetActive(!_waysContent->GetAllInChildren<Engine::Graphic>().empty());
    _ways->SetActive(false);
}

void UILogin::SignIn(Entry entry) {
    if (_isSigningIn) return;
    SetSigningIn(true);
    _isMemberLogin = entry == &PlayerLogin::VarskLogin;
    const bool isCanShowUI = _isCanShowUI || _isMemberLogin;
    StartRoutine(ReadConfigurationAndSignIn(entry, {_isSkipCreatePlayer, _isStopBeforeCreatePlayer, isCanShowUI}));
}

void UILogin::SetSigningIn(bool isSigningIn) {
    _isSigningIn = isSigningIn;
    if (_signingIn) _signingIn->SetActive(isSigningIn);
}

Engine::Routine UILogin::ReadConfigurationAndSignIn(Entry entry, PlayerLogin::Options options) {
    Gameplay::Core::WebConfigConnectHelper configuration;
    co_await configuration.PostloadHandler();
    if (configuration.SkipOtherHelpersOnce()) co_return;  // the flow starts over
    co_await (PlayerLogin::Instance().*entry)(options, {this, &UILogin::OnLoginFinish});
}

void UILogin::SignInAsMember() {
    Gameplay::Core::DataDepositorySystem::DataDepositoryCenter::SetData(Brakk::UI::MelkoLoginUIManager::Key, _manager);
    PlayerLogin::Instance().Messages.IsOpenUIWaiting = false;
    SignIn(&PlayerLogin::VarskLogin);
}

void UILogin::SignInAsAnother(Entry entry) {
    if (!IsGuestSaved()) return SignIn(entry);
    Gameplay::Core::UI::Ask({.Title = Terms::Get("UI/Login/Switch"),
                             .Content = Terms::Get("UI/Login/ReplaceGuest"),
                             .ConfirmName = Terms::Get("UI/Login/SignIn"),
                             .OnConfirm = {this, [this, entry] { SignIn(entry); }},
                             .IsDangerous = true});
}

void UILogin::Enter() {
    if (PlayerLogin::Instance().Info.Login.LoginWay == AccountServiceLoginWay::Varsk) return SignInAsMember();
    SignIn(&PlayerLogin::ResumeSavedAccount);
}

void UILogin::Clear() {
    Gameplay::Core::UI::Ask({.Title = Terms::Get("UI/Login/Clear"),
                             .Content = Terms::Get(IsGuestSaved() ? "UI/Login/ForgetGuest" : "UI/Login/ForgetMember"),
                             .ConfirmName = Terms::Get("UI/Login/Forget"),
                             .OnConfirm = {this, &UILogin::Forget},
                             .IsDangerous = true});
}

void UILogin::Forget() {
    if (_isSigningIn) return;
    PlayerLoginInfo::Unpublish();
    // The next person must find nothing that signs in.
    for (const char* key : {UIAccountLogin::AccountKey, UIAccountLogin::PasswordKey,
                            MelkoLoginUIViewer::EMAILPLAYERPREFS, MelkoLoginUIViewer::PASSWORDPLAYERPREFS})
        Engine::ProtectedStore::Current().Delete(key);
    MelkoLoginUIManager::ForgetLoginMethod();
    PlayerLogin::Instance().ClearRecord();
    SetUI();
    OfferOtherWays();
    if (!AccountInfo::IsWritten())
        Gameplay::Core::UI::ShowNotice(Terms::UI_Common::Tips, Terms::UI_Login::AccountNotForgotten);
}

void UILogin::OnLoginFinish(bool isSuccess, IState* state) {
    _isLoginSuccess = isSuccess;
    if (isSuccess) {
        const PlayerLoginInfo& info = PlayerLogin::Instance().Info;
        info.Publish();
        if (AccountInfo::IsWritten()) return GoOn();
        return Gameplay::Core::UI::ShowNotice(Terms::UI_Common::Tips, Terms::UI_Login::AccountNotSaved,
                                              {this, &UILogin::GoOn});
    }
    SetSigningIn(false);
    if (!Gameplay::Core::GameFlowConfig::Instance().UesVarsk) {  // a first account may be saved by now
        SetUI();
        OfferOtherWays();
    }
    if (_isMemberLogin) Framework::DelayDoHelper::DelayDoAction({this, &UILogin::SignInAsMember});
    const auto* account = dynamic_cast<AccountServiceState*>(state);
    if (account && account->WasMemberRefused())
        Framework::DelayDoHelper::DelayDoAction({this, [this] { SignIn(&PlayerLogin::AccountLogin); }});
}

void UILogin::GoOn() {
    if (_waitingSign) _waitingSign->SetActive(false);  // what follows has its own
    GameFlow::Controller()->SetTrigger(GameFlow::IsFinished);
}

}  // namespace Tavro::GameModel::LoginSystem

namespace Tavro::Gameplay::Halvane::UI::Login {

void UIBackgroundSelector::Describe(Engine::Type<UIBackgroundSelector>& type) {
    type.Fields(TAVRO_MEMBERS(UIBackgroundSelector, _normalBackground, _iPhoneXBackground));
}

void UIBackgroundSelector::OnCreate() {
    if (_normalBackground) _normalBackground->SetActive(true);
    if (_iPhoneXBackground) _iPhoneXBackground->SetActive(true);
}

void UIBackgroundSelector::OnStart() {
    const glm::ivec2 screen = Engine::RenderSystem::Current().Size();
    const bool isTall = screen.y >= 2 * screen.x;
    if (_normalBackground) _normalBackground->SetActive(!isTall);
    if (_iPhoneXBackground) _iPhoneXBackground->SetActive(isTall);
}

}  // namespace Tavro::Gameplay::Halvane::UI::Login
