#pragma once

#include <string>

#include "engine/core/component.h"
#include "framework/data_depository_center.h"
#include "services/login/member/tavro_member.h"

namespace Tavro::Brakk::UI {

/// The member screen in front.
TAVRO_ENUM(UIFlag, int32_t, None = 0, AllLogin = 1, MelkoLogin = 2, MelkoRegister = 3, Wait = 4, BindAccount = 5)
TAVRO_ENUM(PlatformCode, int32_t, Windows = 0, Android = 1, iOS = 2)

/// Leads through the member platform's screens, which its viewers show, to a game account and its token.
class MelkoLoginUIManager : public Engine::Component {
public:
    /// Where the login screen leaves it for the sign-in plug-in.
    static constexpr Gameplay::Core::DataDepositorySystem::DataKey<Engine::Ref<MelkoLoginUIManager>> Key{
        "Tavro.Brakk.UI.MelkoLoginUIManager"};
    static constexpr char LOGINMETHODPLAYERPREFS[] = "LOGINMETHOD", ISBINDPLAYERPREFS[] = "ISBIND";

    /// Status (0 for success), device id, game account and token.
    Foundation::Event<int32_t, const std::string&, const std::string&, const std::string&> LoginResultHandler;
    Foundation::Event<UIFlag> UIChangeTrigger;
    /// Title and message.
    Foundation::Event<const std::string&, const std::string&> SystemMessageTrigger;

    UIFlag LastFlag = UIFlag::None, CurrentFlag = UIFlag::None;
    int32_t WaitingTime = 0;  ///< seconds until the last login is repeated
    PlatformCode Platform = PlatformCode::Android;
    std::string LoginMethod;  ///< the last one that succeeded, by its Chinese name
    bool IsBind = false;

    /// A device that knows how it signed in last opens that screen: the one that waits, unless the player wants
    /// another.
    void OpenLoginUI(bool skipAppBoot, int32_t waitingTime, UIFlag returning = UIFlag::Wait);

    void GuestLogin();
    void FacebookLogin();
    void GoogleLogin();
    void MelkoLogin(const std::string& account, const std::string& password);
    void MelkoRegister(const std::string& account, const std::string& password);
    void MelkoBind(const std::string& account, const std::string& password);
    void FacebookBind();
    void GoogleBind();

    void UIChange(UIFlag flag);
    void SystemMessage(const std::string& title, const std::string& message) { SystemMessageTrigger(title, message); }
    /// The message is a term.
    void ShowFailure(const std::string& message);
    /// Ends the flow.
    void LoginResult(int32_t status, std::string gameAccount, std::string token);
    /// Ends it with the account that the device had at the start.
    void TimeUp() { LoginResult(0, _tempGameAccount, _tempToken); }
    void PermissionLink();
    void RecordLoginMethod(std::string method);

    /// Whoever comes next on this device chooses how to sign in.
    static void ForgetLoginMethod();
    /// Whether the platform's account that was saved last is linked to an address or an outside identity.
    static bool WasBind();
    /// For whoever saves that account, and flushes the protected store.
    static void RecordIsBind();

    static void Describe(Engine::Type<MelkoLoginUIManager>& type);

private:
    enum class Succeeds { AtZero, AboveZero };

    /// Ends the flow with the answer's account and records the method, or tells the failure.
    Member::MemberActionResult SigningIn(Succeeds succeeds, std::string method, std::string failure);
    Member::MemberActionResult Binding(std::string method, std::string failure);

    std::string _tempGameAccount, _tempToken;
};

}  // namespace Tavro::Brakk::UI
