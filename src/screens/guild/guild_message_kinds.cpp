/*
 * Sorts a board message into one of the guild message kinds and gives the layout for each kind.
 * KindOfGuildMessage decides by the envelope's type and subtype and by whether the player sent it,
 * leaving system messages to KindOfGuildNotice. The kind then picks a row in the table of
 * LayoutOf. Types and subtypes that are not recognised become TalkMessageOther.
 */
#include "screens/guild/guild_message_kinds.h"

#include <map>

#include "foundation/text.h"

namespace Tavro::Gameplay::Halvane {

namespace {

GuildMsgType KindOfGuildNotice(const HVMsgData& envelope) {
    using enum GuildMsgType;
    switch (envelope.SubType) {
        case HVMsgSubType::Join: return SystemApply;
        case HVMsgSubType::Apply: return JoinApplication;
        case HVMsgSubType::Quit: return SystemLeave;
        case HVMsgSubType::Expell: return SystemExpell;
        case HVMsgSubType::Privilege: {
            // The third part tells promotion from demotion. "7,Ann,True,2" is a promotion, since
            // trimming and lower case come first; "7,Ann" has too few parts and counts as a
            // demotion.
            const auto parts = Foundation::Split(envelope.Msg, ',');
            return parts.size() > 2 && Foundation::ToLowerAscii(Foundation::Trim(parts[2])) == "true" ? SystemPromote
                                                                                                      : SystemDemote;
        }
        default: return TalkMessageOther;
    }
}

}  // namespace

// The table is built on the first call and kept, so the reference stays valid. A row names only
// what differs from the defaults in GuildMsgLayout: {} is a selectable notice with its author in
// part 1. A new kind needs a row, because at throws std::out_of_range without one.
const GuildMsgLayout& LayoutOf(GuildMsgType kind) {
    using enum GuildMsgType;
    using Body = GuildMsgLayout::Body;
    using Button = GuildMsgLayout::Button;
    using Position = GuildMsgLayout::Position;
    // An invitation has its title and its room's key before the name.
    static const std::map<GuildMsgType, GuildMsgLayout> layouts = {
        {SystemNew, {.Shows = Body::Divider, .IsSelectable = false}},
        {SystemApply, {}},
        {SystemLeave, {}},
        {SystemExpell, {}},
        {SystemPromote, {.PositionOf = Position::NewOne}},
        {SystemDemote, {.PositionOf = Position::NewOne}},
        {BattleInviteAll, {.Offers = Button::PickMatch, .AuthorPart = 2, .TitlePart = 0, .IsSelectable = false}},
        {BattleInviteAllMe, {.AuthorPart = 2, .TitlePart = 0, .IsSelectable = false}},
        {BattleInvitation, {.Offers = Button::PickMatch, .AuthorPart = 2, .TitlePart = 0}},
        {BattleInviteObserve,
         {.Offers = Button::WatchMatch, .AuthorPart = 2, .TitlePart = 0, .EnemyPart = 3, .IsSelectable = false}},
        {BattleInviteReservation, {.IsSelectable = false}},
        {BattleReplayShare, {.IsSelectable = false}},
        {DonateRequest, {.IsSelectable = false}},
        {DonateRequestMe, {.IsSelectable = false}},
        {TalkMessageOther, {.Shows = Body::Talk, .PositionOf = Position::Sender, .IsReportable = true}},
        {TalkMessageMe, {.Shows = Body::Talk, .PositionOf = Position::Own}},
        {StickerOther, {.Shows = Body::Sticker, .PositionOf = Position::Sender}},
        {StickerMe, {.Shows = Body::Sticker, .PositionOf = Position::Own}},
        {JoinApplication, {.Offers = Button::Admit}},
        {ExpiredMsg, {.AuthorPart = 2, .IsSelectable = false}},
    };
    return layouts.at(kind);
}

GuildMsgType KindOfGuildMessage(const HVMsgData& envelope, bool isOwn) {
    using enum GuildMsgType;
    const HVMsgSubType sub = envelope.SubType;
    switch (envelope.Type) {
        case HVMsgType::Normal:
            if (sub == HVMsgSubType::Stamp) return isOwn ? StickerMe : StickerOther;
            // An own message whose subtype is neither Stamp nor Text is shown like one from
            // somebody else.
            return sub == HVMsgSubType::Text && isOwn ? TalkMessageMe : TalkMessageOther;
        case HVMsgType::System: return KindOfGuildNotice(envelope);
        case HVMsgType::Battle:
            if (sub == HVMsgSubType::Public) return isOwn ? BattleInviteAllMe : BattleInviteAll;
            // Does not depend on the sender; UIGuildMsgUnit hides the match button on the player's
            // own invitation.
            if (sub == HVMsgSubType::Private) return BattleInvitation;
            return sub == HVMsgSubType::Observer || sub == HVMsgSubType::Expired ? ExpiredMsg : TalkMessageOther;
        case HVMsgType::Replay: return ExpiredMsg;
        case HVMsgType::Donate: return isOwn ? DonateRequestMe : DonateRequest;
        default: return TalkMessageOther;
    }
}

}  // namespace Tavro::Gameplay::Halvane
