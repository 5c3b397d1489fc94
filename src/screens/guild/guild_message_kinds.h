#pragma once

#include "records/chat_markup.h"

namespace Tavro::Gameplay::Halvane {

TAVRO_ENUM(GuildMsgType, int32_t, SystemNew, SystemApply, SystemLeave, SystemExpell, SystemPromote, SystemDemote,
           BattleInviteAll, BattleInviteAllMe, BattleInvitation, BattleInviteObserve, BattleInviteReservation,
           BattleReplayShare, DonateRequest, DonateRequestMe, TalkMessageOther, TalkMessageMe, StickerOther, StickerMe,
           JoinApplication, ExpiredMsg)

/// How a kind of board message is shown. Parts are those of the envelope's text between its commas, counted from 0.
struct GuildMsgLayout {
    static constexpr int NoPart = -1;

    enum class Body { Divider, Notice, Talk, Sticker };
    /// Whose position in the guild stands beside the name.
    enum class Position { None, Own, Sender, NewOne };
    enum class Button { None, PickMatch, WatchMatch, Admit };

    Body Shows = Body::Notice;
    Position PositionOf = Position::None;
    Button Offers = Button::None;
    int AuthorPart = 1, TitlePart = NoPart, EnemyPart = NoPart;
    bool IsSelectable = true, IsReportable = false;
};

const GuildMsgLayout& LayoutOf(GuildMsgType kind);
GuildMsgType KindOfGuildMessage(const HVMsgData& envelope, bool isOwn);

}  // namespace Tavro::Gameplay::Halvane
