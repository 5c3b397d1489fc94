#pragma once

#include "engine/canvas/localised_text.h"
#include "framework/ui_scene.h"
#include "services/login/pipeline/player_login.h"

namespace Tavro::Engine {
class Button;
class Text;
}  // namespace Tavro::Engine

namespace Tavro::Brakk::UI {
class MelkoLoginUIManager;
}

namespace Tavro::GameModel::LoginSystem {

/// Offers the ways of signing in, and lets the flow go on when one has succeeded.
class UILogin : public Gameplay::Core::LoadUISceneSystem::UIScene {
public:
    static void Describe(Engine::Type<UILogin>& type);

private:
    using Entry = Engine::Routine (PlayerLogin::*)(PlayerLogin::Options, PlayerLogin::Finished);

    void OnCreate() override;
    void OnStart() override { OfferOtherWays(); }
    void OnDestroy() override;

    void SetUI();
    void OfferOtherWays();
    void SetAllButtonOnClickEvent();
    /// Unless another attempt is under way.
    void SignIn(Entry entry);
    void SetSigningIn(bool isSigningIn);
    /// Since the game has started, the servers may have moved or closed.
    Engine::Routine ReadConfigurationAndSignIn(Entry entry, PlayerLogin::Options options);
    void SignInAsMember();
    /// Asks first when a guest would be lost by it.
    void SignInAsAnother(Entry entry);
    void Enter();
    void ResumeAfterLostLink();
    /// Asks before the saved account is forgotten.
    void Clear();
    void Forget();
    void OnLoginFinish(bool isSuccess, IState*);
    void GoOn();

    bool _isSkipCreatePlayer = false, _isStopBeforeCreatePlayer = true, _isCanShowUI = true;
    Engine::Ref<Engine::Button> _fastButton, _accountLoginButton, _skipAccountServiceLoginButton, _useVarskLoginButton,
        _facebookButton, _enterButton, _melkoRegButton, _googleLoginButton, _clearButton;
    Engine::Ref<Engine::Text> _memberIdText;
    // The other ways to sign in, and the button that leads to them.
    Engine::Ref<Engine::SceneObject> _ways, _waysContent, _switchAccount;
    Engine::Ref<Engine::SceneObject> _signingIn, _waitingSign;  // covers the buttons meanwhile, and says so
    std::vector<Engine::Ref<Engine::LocalisedText>> _waysLabels;
    Engine::Ref<Brakk::UI::MelkoLoginUIManager> _manager;
    bool _isSigningIn = false, _isLoginSuccess = false;
    bool _isMemberLogin = false;  // the latest attempt is the member platform's, which is repeated until it succeeds
};

}  // namespace Tavro::GameModel::LoginSystem

namespace Tavro::Gameplay::Halvane::UI::Login {

/// Shows one of two backgrounds: the second on screens that are at least twice as high as wide.
class UIBackgroundSelector : public Engine::Component {
public:
    static void Describe(Engine::Type<UIBackgroundSelector>& type);

private:
    void OnCreate() override;
    void OnStart() override;

    Engine::Ref<Engine::SceneObject> _normalBackground, _iPhoneXBackground;
};

}  // namespace Tavro::Gameplay::Halvane::UI::Login
