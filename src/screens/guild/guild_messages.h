#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/canvas/canvas_image.h"
#include "engine/canvas/text.h"
#include "engine/core/scene_object.h"
#include "screens/guild/guild_message_kinds.h"
#include "screens/social/social_data_provider.h"
#include "ui/lists/list_binder.h"
#include "ui/lists/ui_group.h"

namespace Tavro::Gameplay::Halvane {

class UIGuildMsgGroup;

/// A message of the board, of whatever kind; its GuildMsgLayout says which widgets it uses.
class UIGuildMsgUnit : public UIUnit {
public:
    void SetInfo(const BoardChat::MessageData& data, GuildMsgType kind);
    void ChangeMainImage(Engine::Asset<Engine::Sprite> sprite);

    /// Selects it, or if it is selected, none.
    void ClickReact();
    void OpenPlayerInfoClick();
    void ReportPlayerClick();
    void PickMatchClick();
    /// Battles are watched from the replays screen.
    void WatchReplayClick() {}
    void AdmitClick();

    static void Describe(Engine::Type<UIGuildMsgUnit>& type);

private:
    void OnCreate() override;
    void OnLateUpdate() override;
    void ShowFunction(UIUnit*);
    void ShowSticker();
    void RefreshTime();

    /// What players type is never read as parts.
    bool HasParts() const { return _chatdata.Type != HVMsgType::Normal && _chatdata.Type != HVMsgType::Stamp; }
    std::optional<std::string> Part(int index) const;
    /// Of a notice, the player whom it is about.
    int64_t AuthorId() const;
    std::optional<HVGuildPrivilege> ShownPosition() const;
    UIGuildMsgGroup& Group() const;

    Engine::Ref<Engine::Text> _playerNameText, _timeStampText, _messageRaw, _notice;
    Engine::Ref<Engine::Text> Message, Position, BattleTitleText, EnemyNameText;
    Engine::Ref<Engine::CanvasImage> _mainImage, _headIcon;
    Engine::Ref<Engine::SceneObject> _functionObject, _playerInfoButton, _ownLook, _noticeLook;
    Engine::Ref<Engine::SceneObject> ReportButton, PickMatchButton, watchMatchButton, _admitButton;

    BoardChat::MessageData _data;
    HVMsgData _chatdata;
    std::vector<std::string> _systemmesg;  // the parts
    GuildMsgLayout _layout;
    float _timer = 0;
};

/// The board's messages, and how far the player has read them.
class UIGuildMsgGroup : public UIGroup<UIGuildMsgUnit> {
public:
    /// Every message also shows its text as it stands on the board.
    bool _showRawData = false;

    /// Applications first, and else by id. The board itself keeps the order in which they came.
    static int MessageSort(const BoardChat::MessageData& x, const BoardChat::MessageData& y);

    void Bind(UISocialDataProvider& provider, std::string playerInfoSceneName);
    UISocialDataProvider& Provider() const { return *_dataProvider; }
    void Show(const std::vector<BoardChat::MessageData>& messages);
    /// Whether that message is the last notice about its applicant, who is in no guild yet.
    bool IsOpenApplication(int64_t msgId, int64_t playerId) const;

    bool HasUnread() const;
    void SetAllRead();
    void ResetMsgID(HVGuildProxyAck ack);

    void OpenPlayerInfo(int64_t playerId);
    void ReportPlayer(int64_t playerId, int64_t msgId);

    static void Describe(Engine::Type<UIGuildMsgGroup>& type);

private:
    void ReportResponse(const Halvane::ReportResponse& reply);

    Engine::Ref<UISocialDataProvider> _dataProvider;
    std::string _playerInfoSceneName;
    ListBinder<UIGuildMsgUnit, BoardChat::MessageData> _rows;
    int64_t _latestMsgID = 0;
};

}  // namespace Tavro::Gameplay::Halvane
