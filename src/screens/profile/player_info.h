#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "battle/screens/cards/ui_card_unit.h"
#include "engine/animation/tween_animation.h"
#include "screens/profile/profile_rules.h"
#include "screens/social/player_info_link.h"
#include "services/agents/player_activity_agent.h"
#include "ui/lists/list_binder.h"
#include "ui/view/engine_names.h"

namespace Tavro::Gameplay::Halvane {

class BattleCard;
class UIDeckUnit;

/// The wins with one profession.
class UIWinCountUnit : public Engine::Component {
public:
    /// The bar is full at `mostWins`.
    void Show(const HVWinCountInfoData& wins, int32_t mostWins);

    static void Describe(Engine::Type<UIWinCountUnit>& type);

private:
    Engine::Ref<Engine::CanvasImage> ProfessionIconImage, WinCountBarImage;
    Engine::Ref<Engine::Text> WinCountText;
};

/// One player's profile: the own one, with a new name on offer, or another's, whose deck can be copied and whom a
/// superior in the guild can promote or expel. Only its first fill counts. Each of its parts may be missing.
class UIPlayerInfoHelper : public Engine::Component, public IPlayerInfoScreen {
public:
    void SetSelfInfo();
    void SetOtherPlayerInfo(const HVPlayerOnQueryInfoData& info, int32_t rankNumber, int64_t activityGuildId) override;
    /// Fills the record page, once.
    void OnEnableRecordInfo();
    /// Asks for the name that was typed. The tween runs backwards when the server has accepted it.
    void ConfirmChangeName(Engine::TweenAnimation* closeTween);

    static void Describe(Engine::Type<UIPlayerInfoHelper>& type);

private:
    template <class T>
    using Part = Engine::Ref<T>;
    using Card = std::shared_ptr<BattleCard>;

    void OnCreate() override;
    void OnStart() override;
    void OnDestroy() override;

    void ShowPlayer(const std::string& name, int64_t playerId, const HVMiscDataInfoData* record);
    void ShowRankNumber(int32_t rankNumber);
    void ShowHeadIcon(const std::string& name);
    void ShowHeadIconOfRow(int32_t headIconId);
    void ShowCards(const std::vector<HVCardInfoData>& records);
    void OnChangeName(HVMiscDataAck ack, const std::string& name);
    void ShowRecord(const HVMiscDataInfoData* record, int64_t cardCount);
    void ShowWinCounts(const HVWinCountInfoDataList& list);

    // player_info_guild.cpp
    /// An id below 1 hides the guild area.
    void QueryGuild(int64_t guildId);
    void OnGuildData(HVGuildProxyAck ack, const std::optional<HVGuildInfoData>& guild);
    void OnPresence(const std::vector<HVPlayerActivityAgent::Entry>& players);
    void ShowGuild(const HVGuildInfoData& guild);
    void OfferGuildActions(const GuildActions& may);
    HVGuildPrivilege ShownPrivilege() const;
    /// What can't be taken back: "Expel" or "Transfer".
    void AskFirst(const std::string& deed, Core::UI::Action onConfirm);
    void ChangePrivilege(bool isPromotion);
    void Expel();
    void OnSetPrivilege(HVGuildProxyAck);
    void OnExpell(HVGuildProxyAck ack);
    void Refill(int64_t guildId);

    // player_info_deck_copy.cpp
    void CopyDeck();
    void ShowLackCards();
    void ConfirmCopyWithLackCardHandler();
    void OpenCopyDeckUI();

    Part<Engine::CanvasImage> _playerIconImage, _rankIconImage;
    Part<Engine::Text> _playerNameText, _playerIDText, _rankScoreText, _rankNumberText;
    Part<Engine::SceneObject> _privateInfo;

    Part<Engine::SceneObject> _unionInfo;
    Part<Engine::CanvasImage> _unionBadgeImage;
    Part<Engine::Text> _unionNameText, _unionTitleText;
    Part<Engine::Button> _promoteButton, _shiftButton, _demoteButton, _kickOutButton, _invitePVPButton;

    Part<Engine::Text> _usingDeckCostText;
    Part<UIDeckUnit> _usingDeck;
    Part<UICardGroup> _usingCardGroup, _lackCardGroup;
    Part<Engine::Button> _copyDeckButton, _confirmLackCardButton;
    Part<Engine::SceneObject> _cardLessPopUp;
    std::string _copyDeckUI;

    Part<Engine::SceneObject> _playerNamePopUp;
    Part<Engine::InputField> _nameInputField;
    Part<Engine::Button> _confirmNameButton;
    Part<Engine::Text> _usedNameText, _invalidNameText, _changeNameCDText;

    Part<Engine::CanvasImage> _currentBestIconImage, _bestIconImage;
    Part<Engine::Text> _currentBestScoreText, _bestScoreText, _winCountText, _fullWinCountText;
    Part<Engine::Text> _ownedCountText, _allCountText;
    Part<Engine::SceneObject> _winCountGroup;  // its first child is the pattern of a row
    Part<Engine::SceneObject> _noWinsHint;

    ListBinder<UICardUnit, Card> _usingCards, _lackCards;
    std::optional<DeckCopy> _copyDeckInfo;
    Part<Engine::TweenAnimation> _closeTween;
    Part<Engine::Text> _dueNameTip;
    Part<UIWinCountUnit> _winCountSource;
    std::optional<HVPlayerOnQueryInfoData> _otherPlayerInfo;
    int64_t _queriedGuildId = 0;
    bool _isOtherPlayer = false, _hasInitRecordInfo = false, _hasSetInfo = false;
};

}  // namespace Tavro::Gameplay::Halvane
