/*
 * Declares the guild screen, the group that holds its member rows and the row itself. Row and
 * group know each other: the group is a list of rows, and a row takes the picture and colour of
 * its place from the group. The screen keeps the shown guild in _data and binds the members'
 * activity to the rows, while two flags tie the waiting display to closing.
 */
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/canvas/button.h"
#include "engine/canvas/canvas_image.h"
#include "engine/canvas/input_field.h"
#include "engine/canvas/text.h"
#include "engine/core/scene_object.h"
#include "screens/guild/guild_form.h"
#include "screens/social/social_data_provider.h"
#include "ui/lists/list_binder.h"
#include "ui/lists/ui_group.h"
#include "ui/view/ui_base.h"
#include "ui/view/ui_message_helper.h"

namespace Tavro::Gameplay::Halvane {

// Needed here because RefreshUI names the group, whose base in turn needs the row.
class UIGuildMemberListGroup;

/// A member in the list of a guild.
class UIGuildMemberUnit : public UIUnit {
public:
    /// The place counts from 1.
    void RefreshUI(const HVPlayerActivityData& member, int place, const UIGuildMemberListGroup& group);
    void RefreshPrivilege(std::optional<HVGuildPrivilege> privilege);

    static void Describe(Engine::Type<UIGuildMemberUnit>& type);

private:
    Engine::Ref<Engine::CanvasImage> _memberStatus, _memberPosFrame, _memberPosColor, _headIcon;
    Engine::Ref<Engine::Text> _memberOrder, _memberName, _memberPrivilege, _memberDonate, _memberRankScore,
        _memberTerritoryScore;
};

// Holds the styling that depends on the place, once for the list instead of in each row.
class UIGuildMemberListGroup : public UIGroup<UIGuildMemberUnit> {
public:
    /// The picture behind each place, by its path; the last serves all later ones.
    std::vector<std::string> _colorPosIcon;
    /// Of the first three places.
    std::vector<Engine::Colour> _colorPos;

    static void Describe(Engine::Type<UIGuildMemberListGroup>& type);
};

/// One guild with its members. Whoever opens it has chosen the guild by SetIdxGuildInfo.
class UIGuildDetailHelper : public UIHelper {
public:
    static constexpr size_t MaxAnnounceLength = 100;  ///< in bytes

    /// The tip of all guild screens.
    static void UIPopup(std::string message);
    static void ShowRefusal(ClientErrCode code);
    // For answers of the server; ends in the overload above once the answer has become a client
    // code.
    static void ShowRefusal(HVGuildProxyAck ack);

    void Start() override;
    void SendApplyGuildCommand();
    void SendQuitGuildCommand();
    /// Fills the set-up panel, once it is open.
    void FillSetup();
    void SendSetGuildAnnounce();

    static void Describe(Engine::Type<UIGuildDetailHelper>& type);

private:
    void OnCreate() override { _dataProvider->Init(); }
    void OnLateUpdate() override;
    // Sends _waitingOff if the waiting display is still on, so that it does not outlast the
    // screen.
    void OnDisable() override { ShowWaiting(false); }
    void ShowWaiting(bool isWaiting);
    void SetGuildInfo(const HVGuildAgent::Guild& guild);
    void ShowButtons();
    // Reads _data without a check, so callers must know that a guild is set.
    ClientErrCode CheckFilter() const;
    void RefreshGuildInfo(HVGuildProxyAck ack, const HVGuildAgent::Guild& guild);
    void OnClickJoinGuild(HVGuildProxyAck ack, const HVGuildAgent::Guild& guild);
    Engine::Routine QueryPlayer();
    void RefreshGuildMemberList(const UISocialDataProvider::Presence* presence);
    void OnGuildMemberNew(UIGuildMemberUnit& unit, const HVPlayerActivityData& member);
    void OnGuildMemberClick(UIGuildMemberUnit&, const HVPlayerActivityData& member);
    // Returns without waiting; the scene changes later, when DelayClose has run.
    void Close() { StartRoutine(DelayClose()); }
    Engine::Routine DelayClose();

    Engine::Ref<UISocialDataProvider> _dataProvider;
    Engine::Ref<UIMessageHelper> _msgChangeScene, _waitingOn, _waitingOff;
    std::string _playerInfoSceneName;
    Engine::Ref<Engine::CanvasImage> _guildBadge;
    Engine::Ref<Engine::Text> _guildName, _guildRankScoreTotal, _guildDonatePerWeek, _guildRankScoreLimit,
        _guildJoinRule, _guildGuildID, _guildMemberCount, _guildGuildAnnouncement, _leaveQuestion;
    Engine::Ref<Engine::Button> _guildSetInstantMsg, _guildGuildSetup, _guildGuildApply, _guildGuildLeave,
        _confirmLeave;
    Engine::Ref<Engine::SceneObject> _applyMask, _appliedNote;
    Engine::Ref<UIGuildMemberListGroup> _groupGuildMemberList;
    Engine::Ref<GuildForm> _form;
    Engine::Ref<Engine::InputField> _announceInput;

    // Empty until SetGuildInfo, and written there alone.
    HVGuildAgent::Guild _data;
    ListBinder<UIGuildMemberUnit, HVPlayerActivityData> _listmembers;
    // The running QueryPlayer, kept so that SetGuildInfo can stop it.
    Engine::Routine _query;
    // _bConnecting is the state last passed to ShowWaiting; _bClosing is set by DelayClose and not
    // cleared again.
    bool _bConnecting = false, _bClosing = false;
};

}  // namespace Tavro::Gameplay::Halvane
