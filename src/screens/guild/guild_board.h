#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/canvas/button.h"
#include "engine/canvas/canvas_image.h"
#include "engine/canvas/scroll_view.h"
#include "engine/canvas/text.h"
#include "engine/core/scene_object.h"
#include "screens/guild/guild_messages.h"
#include "screens/guild/guild_search.h"
#include "screens/shop/pack_unit.h"
#include "screens/social/social_data_provider.h"
#include "ui/input/hv_custom_input_field.h"
#include "ui/view/ui_message_helper.h"

namespace Tavro::Gameplay::Halvane {

/// The page of the player's own guild: its talk, its rewards, and the way into its battles.
class UIGuildBoardHelper : public GuildBrowser {
public:
    void Start() override;
    void GetSelfGuildInfo();
    void GoToNewestMsg() { StartRoutine(GoToNewestMsgRoutine()); }
    void ClickTalk() { StartRoutine(ShowInput()); }
    void SendStickerMessage(std::string index);
    void ClickBattleAllMatch();
    /// The servers know no donations.
    void ClickDonateRequest() {}
    void SendDonateFromGuildRequest() {}
    void OnSearchTab(bool isOn);
    /// A press at that place of the screen ends the selection, unless it is on a message.
    void CheckClick(const Engine::Vec2& screen);

    static void Describe(Engine::Type<UIGuildBoardHelper>& type);

private:
    void OnPhysicsStep() override;
    void OnUpdate() override;
    void OnLateUpdate() override;
    void RepaintGuilds() override;
    void Subscribe();
    void OnRefreshMiscInfoData();
    void OnCardPackReward(HVMiscDataAck ack);
    void OnReceiveMatch();
    void SetSelfGuildInfo();
    void RefreshGuildMemberList(const UISocialDataProvider::Presence* presence);
    void CheckReward(const HVGuildInfoData& guild);
    /// Shows the newest messages at the end of the frame, or once the player sees them.
    void RefreshGuildMsgList() { _areMessagesStale = true; }
    void ShowMessages();
    std::vector<BoardChat::MessageData> ShownMessages() const;
    /// The members, and who else has a face on the board: applicants, and those who have left.
    std::vector<HVGuildPlayerInfoData> ShownPlayers() const;
    /// Asks for the guild again when a new notice says that its members have changed.
    void FollowNotices();
    Engine::Routine GoToNewestMsgRoutine();
    Engine::Routine ShowInput();
    void SendTextMessage(const std::string& text, bool isSubmitted);
    void ResetComposition();

    Engine::Ref<UIMessageHelper> _msgCardPack, _senderBattlePreparation, _senderBattleVersusRequest;
    Engine::Ref<Engine::CanvasImage> _selfGuildBadge, _guildRewardScoreRatio;
    Engine::Ref<Engine::Text> _selfGuildName, _selfGuildRankScore, _selfGuildOnlineMemberCount, _guildRewardTime,
        _guildRewardScore, _guildRewardScoreGoal;
    Engine::Ref<Engine::SceneObject> _selfGuildTerritoryEvent, _selfGuildTerritoryReward, _unreadMark;
    Engine::Ref<UIPackUnit> _guildRewardCurrent, _guildRewardNext, _guildRewardGet;
    Engine::Ref<Engine::Button> _btnGetGuildReward, _btnNewMessage, _btnSendMsg, _btnSendBattleInvitation,
        _btnSendDonateRequest;
    std::string _playerInfoSceneName;
    Engine::Ref<UIGuildMsgGroup> _groupGuildMsgList;
    Engine::Ref<Engine::ScrollView> _scrlMsgList;
    Engine::Ref<HVCustomInputField> _inputChatMsg;

    std::optional<Engine::Asset<Engine::Sprite>> _defaultbadge;
    int64_t _lastNoticeId = 0;
    bool _isSeen = true;  // a new page asks for its members at its start, whether it is seen or not
    bool _isMembersQueryDue = false, _areMessagesStale = false;
    bool _bJustSendMsg = true;
};

/// The lobby's guild page: the board for a member, and the search for anybody else. Each is made anew for its turn.
class GuildPage : public Engine::Component {
public:
    void Refresh();

    static void Describe(Engine::Type<GuildPage>& type);

private:
    void OnStart() override;

    Engine::Ref<Engine::SceneObject> _search, _board;  // kept hidden
    Engine::Ref<Engine::SceneObject> _shown;
    int64_t _shownGuildId = 0;
};

}  // namespace Tavro::Gameplay::Halvane
