#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/canvas/canvas_image.h"
#include "engine/canvas/text.h"
#include "engine/core/scene_object.h"
#include "records/chat_markup.h"
#include "screens/social/social_data_provider.h"
#include "ui/framework/lists/list_binder.h"
#include "ui/framework/lists/ui_group.h"

namespace Tavro::Gameplay::Halvane {

TAVRO_ENUM(GuildMsgType, int32_t, SystemNew, SystemApply, SystemLeave, SystemExpell, SystemPromote, SystemDemote,
           BattleInviteAll, BattleInviteAllMe, BattleInvitation, BattleInviteObserve, BattleInviteReservation,
           BattleReplayShare, DonateRequest, DonateRequestMe, TalkMessageOther, TalkMessageMe, StickerOther, StickerMe,
           JoinApplication, ExpiredMsg)

GuildMsgType KindOfGuildMessage(const HVMsgData& envelope, bool isOwn);

/// A message of the board, of whatever kind: talk and stickers stand in a bubble, all else is a notice.
class UIGuildMsgUnit : public UIUnit {
public:
    void SetInfo(const BoardChat::MessageData& data, UISocialDataProvider& provider);
    /// Of a notice, the player whom it is about.
    int64_t AuthorId() const;
    void PickMatchClick() { _dataProvider->ReceiveBattleMatchMsg(_systemmesg); }

    static void Describe(Engine::Type<UIGuildMsgUnit>& type);

private:
    void OnLateUpdate() override;
    void RefreshTime();
    bool HasParts() const { return _chatdata.Type != HVMsgType::Normal && _chatdata.Type != HVMsgType::Stamp; }
    std::optional<HVGuildPrivilege> PositionOf(GuildMsgType kind) const;

    Engine::Ref<Engine::Text> _playerNameText, _timeStampText, _position, _message, _notice;
    Engine::Ref<Engine::CanvasImage> _mainImage;
    Engine::Ref<Engine::SceneObject> _ownLook, _noticeLook, _pickMatchButton;

    Engine::Ref<UISocialDataProvider> _dataProvider;
    BoardChat::MessageData _data;
    HVMsgData _chatdata;
    std::vector<std::string> _systemmesg;  // the envelope's text, split at its commas
    float _timer = 0;
};

/// The board's messages, and how far the player has read them.
class UIGuildMsgGroup : public UIGroup<UIGuildMsgUnit> {
public:
    void Bind(UISocialDataProvider& provider, std::string playerInfoSceneName);
    void Show(const std::vector<BoardChat::MessageData>& messages);
    bool HasUnread() const;
    void SetAllRead();
    void ResetMsgID(HVGuildProxyAck ack);

    static void Describe(Engine::Type<UIGuildMsgGroup>& type) { type.Inherit<UIGroup>(); }

private:
    ListBinder<UIGuildMsgUnit, BoardChat::MessageData> _rows;
    int64_t _latestMsgID = 0;
};

}  // namespace Tavro::Gameplay::Halvane
