/*
 * Turns battle records into short one-line texts, each made of the type's name and a few chosen
 * fields rather than the whole record.
 */
#include "records/battle_records.h"

#include "foundation/format.h"

namespace Tavro::Gameplay::Halvane {

using Foundation::Format;

std::string ToText(const HVBattleCardInfoData& card) {
    return Format("HVBattleCardInfoData({0}/{1})", card.CardId, card.CardLevel);
}

std::string ToText(const HVPlayerInfoData& player) {
    return Format("HVPlayerInfoData({0}-{1}/{2})", player.CampId, player.PlayerId, player.PlayerName);
}

std::string ToText(const HVPlayerBattleStatusInfoData& status) {
    std::string cards;
    for (const auto& card : status.CardList) {
        // The separator goes in before every card but the first, so two cards read "(7/1), (9/2)"
        // and an empty list leaves nothing after the label.
        if (!cards.empty()) cards += ", ";
        cards += Format("({0}/{1})", card.CardId, card.CardLevel);
    }
    return Format("HVPlayerBattleStatusInfoData-CardList: {0}", cards);
}

std::string ToText(const HVBattlePlayerMiscInfoData& player) {
    return Format("HVBattlePlayerMiscInfoData({0}/{1}/{2})", player.PlayerId, player.CampId, player.HeadIconId);
}

}  // namespace Tavro::Gameplay::Halvane
