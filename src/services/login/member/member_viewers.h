#pragma once

#include <string_view>

#include "engine/core/routine.h"
#include "services/login/member/member_screens.h"

namespace Tavro::Engine {
class InputField;
class Text;
}  // namespace Tavro::Engine

// The member platform's screens. Each stands active in its scene, and hides itself when it is created.
namespace Tavro::Brakk::UI {

bool IsEmailAddress(std::string_view text);

/// Shown while its flag is the manager's.
class MemberViewer : public Engine::Component {
public:
    Engine::Ref<MelkoLoginUIManager> LoginManager;
    static void Describe(Engine::Type<MemberViewer>& type);

protected:
    explicit MemberViewer(UIFlag flag) : FLAG(flag) {}
    void OnCreate() override;
    virtual void Show() { Object().SetActive(true); }

private:
    void OnUIChange(UIFlag);

    const UIFlag FLAG;
};

class AllLoginUIViewer : public MemberViewer {
public:
    AllLoginUIViewer() : MemberViewer(UIFlag::AllLogin) {}

    Engine::Ref<Engine::SceneObject> AndroidButtonGroup, IOSButtonGroup;

    void SwitchToMelkoLoginButtonClick() { LoginManager->UIChange(UIFlag::MelkoLogin); }
    void FacebookLoginButtonClick() { LoginManager->FacebookLogin(); }
    void GoogleLoginButtonClick() { LoginManager->GoogleLogin(); }
    void GuestLoginButtonClick() { LoginManager->GuestLogin(); }
    void PermissionButtonClick() { LoginManager->PermissionLink(); }

    static void Describe(Engine::Type<AllLoginUIViewer>& type);

private:
    void Show() override;
};

class BindAccountUIViewer : public MemberViewer {
public:
    BindAccountUIViewer() : MemberViewer(UIFlag::BindAccount) {}

    Engine::Ref<Engine::SceneObject> AndroidBindButtonGroup, IOSBindButtonGroup;

    void BackButtonClick() { LoginManager->UIChange(UIFlag::Wait); }
    void MelkoBindButtonClick() { LoginManager->UIChange(UIFlag::MelkoRegister); }
    void FacebookBindButtonClick() { LoginManager->FacebookBind(); }
    void GoogleBindButtonClick() { LoginManager->GoogleBind(); }

    static void Describe(Engine::Type<BindAccountUIViewer>& type);

private:
    void Show() override;
};

class MelkoLoginUIViewer : public MemberViewer {
public:
    /// In the protected store.
    static constexpr char EMAILPLAYERPREFS[] = "EMAIL", PASSWORDPLAYERPREFS[] = "PASSWORD";

    MelkoLoginUIViewer() : MemberViewer(UIFlag::MelkoLogin) {}

    Engine::Ref<Engine::InputField> MailInputField, PasswordInputField;
    /// While it is shown, both are remembered.
    Engine::Ref<Engine::SceneObject> RecordCheck;

    void MelkoLoginButtonClick();
    void SwitchToMelkoRegisterButtonClick() { LoginManager->UIChange(UIFlag::MelkoRegister); }
    void RecordButtonClick() { RecordCheck->SetActive(!RecordCheck->IsActiveSelf()); }
    void BackButtonClick() { LoginManager->UIChange(UIFlag::AllLogin); }

    static void Describe(Engine::Type<MelkoLoginUIViewer>& type);

private:
    void OnCreate() override;
};

/// Registers a new member, or binds the present account to one: by the screen that came before.
class MelkoRegisterUIViewer : public MemberViewer {
public:
    MelkoRegisterUIViewer() : MemberViewer(UIFlag::MelkoRegister) {}

    Engine::Ref<Engine::InputField> MailInputField, PasswordInputField, ConfirmInputField;

    void MelkoRegisterButtonClick();
    void BackButtonClick() { LoginManager->UIChange(LoginManager->LastFlag); }

    static void Describe(Engine::Type<MelkoRegisterUIViewer>& type);
};

/// Counts down to a login like the last one.
class WaitUIViewer : public MemberViewer {
public:
    WaitUIViewer() : MemberViewer(UIFlag::Wait) {}

    Engine::Ref<Engine::SceneObject> SwitchToBindButton;
    Engine::Ref<Engine::Text> LoginWayText, CounterText;

    void SwitchToSwitchAccountButtonClick();
    void SwitchToBindAccountButtonClick() { LoginManager->UIChange(UIFlag::BindAccount); }

    static void Describe(Engine::Type<WaitUIViewer>& type);

private:
    void Show() override;
    Engine::Routine CountDown();  // ends with the screen
};

class SystemMessageUIViewer : public Engine::Component {
public:
    Engine::Ref<MelkoLoginUIManager> LoginManager;
    Engine::Ref<Engine::Text> Title, Message;

    void HideMessage() { Object().SetActive(false); }

    static void Describe(Engine::Type<SystemMessageUIViewer>& type);

private:
    void OnCreate() override;
    void ShowMessage(const std::string& title, const std::string& message);
};

}  // namespace Tavro::Brakk::UI
