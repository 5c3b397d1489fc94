#pragma once

#include <algorithm>
#include <cstdint>
#include <string>
#include <vector>

#include "records/guild_records.h"
#include "records/player_records.h"
#include "records/quest_records.h"
#include "records/shop_records.h"

namespace Tavro::DevServer {

namespace HV = Gameplay::Halvane;
using Foundation::DateTime;

/// All that the servers keep of one player, but mails and replays. Times are the server's local ones.
struct Player {
    int64_t Id = 0;
    std::string Name;
    bool IsComputer = false;
    Gameplay::Common::AccountPriority Priority = Gameplay::Common::AccountPriority::Normal;
    DateTime CreateTime;
    std::string Language = "en";  ///< in which the client last asked for texts

    HV::HVMiscDataInfoData Progress;
    int32_t BattleCount = 0;
    std::vector<HV::HVWinCountInfoData> WinCounts;
    DateTime GuildJoinTime;

    std::vector<HV::HVCardInfoData> Cards;
    std::vector<HV::HVDeckInfoData> Decks;  ///< never none
    int32_t SelectedDeckId = 0;
    std::vector<HV::HVHeadIconInfoData> HeadIcons;
    std::vector<HV::HVVoucherInfoData> Vouchers;
    std::vector<HV::HVShopLimitNumInfoData> Purchases;
    std::vector<HV::HVQuestInfoData> Quests;
    int32_t QuestsDealt = 0;

    // What only the account's header shows.
    int32_t PresentHeroId = 0;
    int64_t ActionPoints = 0;

    TAVRO_FIELDS(Id, Name, IsComputer, Priority, CreateTime, Language, Progress, BattleCount, WinCounts, GuildJoinTime,
                 Cards, Decks, SelectedDeckId, HeadIcons, Vouchers, Purchases, Quests, QuestsDealt, PresentHeroId,
                 ActionPoints)

    HV::HVGuildPrivilege Privilege() const { return static_cast<HV::HVGuildPrivilege>(Progress.GuildPrivilege); }
    const HV::HVDeckInfoData& SelectedDeck() const;
};

/// The entry of a list whose key is that, or null.
template <class List, class Key, class Entry>
auto* FindEntry(List& list, Key Entry::*key, std::type_identity_t<Key> value) {
    const auto found = std::ranges::find(list, value, key);
    return found != list.end() ? &*found : nullptr;
}

/// The same, added when it is missing.
template <class Key, class Entry>
Entry& EnsureEntry(std::vector<Entry>& list, Key Entry::*key, std::type_identity_t<Key> value) {
    if (Entry* known = FindEntry(list, key, value)) return *known;
    list.emplace_back().*key = value;
    return list.back();
}

inline const HV::HVDeckInfoData& Player::SelectedDeck() const {
    const auto* deck = FindEntry(Decks, &HV::HVDeckInfoData::DeckId, SelectedDeckId);
    return deck ? *deck : Decks.at(0);
}

}  // namespace Tavro::DevServer
