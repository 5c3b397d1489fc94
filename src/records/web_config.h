#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "foundation/enum_names.h"
#include "foundation/log.h"

namespace Tavro::Gameplay::Core {

/// Whether the configuration server still serves this client's version and group.
TAVRO_ENUM(WebConfigStatus, int32_t, Success = 0, NotExistArgument = -1, NotExistGroup = -2, NotExistVersion = -3)

/// The remote configuration document: where the services are, and what is switched on. All its members but the status
/// are texts, numbers and switches too. A getter throws std::invalid_argument for a text that isn't of its kind.
struct WebConfig {
    using LoadStatus = WebConfigStatus;
    using Text = std::optional<std::string>;

    LoadStatus Status = LoadStatus::Success;
    Text AccountServiceUrl, LoginServiceIp, LoginServiceUDPPort, LoginServiceWSPort, LoginServiceWSSPort;
    Text BundleUrl, MaintainMsg, LogLevel, PatchStage;
    Text ReleaseVersion, ButtonCleanEnable, ButtonAccountLoginEnable, ShowReporter, HasFastLogin, UsePushMessaging;
    Text UseVarsk, VarskGameCode, VarskIsDebug, VarskMailLogin, VarskGoogleLogin;
    Text BattlePingWaitMs, BattlePingWaitTimes;
    /// Read by ConnectWebConfigEvent alone.
    Text Bundle, AccountService;
    /// Carried, and read by nobody.
    Text SkipAccountService, Version, ServerIp, Port, OfficalSite, FacebookFans, GameAnnouncemet;

    /// Throws for a text that is no such document. Unknown members are ignored.
    static WebConfig Parse(std::string_view document);

    bool IsReleaseVersion() const { return ToSwitch(ReleaseVersion, false); }
    bool IsButtonCleanEnable() const { return ToSwitch(ButtonCleanEnable, true); }
    bool IsButtonAccountLoginEnable() const { return ToSwitch(ButtonAccountLoginEnable, true); }
    bool IsShowReporter() const { return ToSwitch(ShowReporter, true); }
    bool IsUseVarsk() const { return ToSwitch(UseVarsk, false); }
    bool IsVarskDebug() const { return ToSwitch(VarskIsDebug, true); }
    bool IsVarskMailLogin() const { return ToSwitch(VarskMailLogin, false); }
    bool IsVarskGoogleLogin() const { return ToSwitch(VarskGoogleLogin, true); }
    bool IsUsePushMessaging() const { return ToSwitch(UsePushMessaging, false); }
    bool IsHasFastLogin() const { return ToSwitch(HasFastLogin, true); }
    int32_t PatchStageIndex() const;
    /// By the name or the number of a level; Debug when absent.
    Foundation::LogLevel ParsedLogLevel() const;
    /// From 1 to 5; never throws.
    float BattlePingWaitSecs() const;
    /// From 0 to 10; never throws.
    int32_t BattlePingWaitTimesInt() const;

    /// Puts the default in place of every switch and number that can't be read, and gives their names. What may be a
    /// release counts as one.
    std::vector<std::string> DropUnreadable();
    /// Whether a document may have that text as the member of that name.
    static bool CanHold(std::string_view name, const std::string& text);

    static bool ToSwitch(const Text& text, bool whenAbsent);
    /// 0 when absent.
    static uint16_t ToPort(const Text& text);
};

}  // namespace Tavro::Gameplay::Core
