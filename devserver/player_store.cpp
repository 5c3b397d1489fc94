/*
 * Keeps the accounts in memory and leads a player from login to game by a key that works once.
 * Login finds or makes the Profile, IssueKey ties a random key to it, and TakeKey trades that key
 * for the same shared Profile. CreatePlayer fills in the player without testing the name, so
 * HasValidLength and IsNameTaken have to be asked first.
 */
#include "devserver/player_store.h"

#include <algorithm>

#include "battle/simulation/catalogue/game_parameters.h"
#include "foundation/text.h"
#include "tables/account_rows.h"

namespace Tavro::DevServer {

using namespace Foundation;
using namespace Gameplay::Halvane;
using Gameplay::AttributeData::IconAvatarSoParser;
using Gameplay::AttributeData::InitCardsSoParser;

namespace {

constexpr size_t LongestName = 16;

}  // namespace

std::shared_ptr<Profile> PlayerStore::Login(const std::string& name) {
    // For a new name this inserts a null pointer, which the next line fills, so IsNameTaken can
    // follow every entry.
    auto& account = _accounts[name];
    // Accounts and players share one counter, so no two ids are alike; the first is 1001.
    if (!account) account = std::make_shared<Profile>(Profile{.Name = name, .MemberId = ++_lastId});
    return account;
}

Guid PlayerStore::IssueKey(const std::shared_ptr<Profile>& account) {
    // Leaves at most one key per account.
    std::erase_if(_keys, [&account](const auto& entry) { return entry.second == account; });
    const Guid key = Guid::NewRandom();
    _keys.emplace(key, account);
    return key;
}

std::shared_ptr<Profile> PlayerStore::TakeKey(const Guid& key) {
    // Extracting removes the entry, so a second try with the same key finds nothing.
    const auto taken = _keys.extract(key);
    return taken ? taken.mapped() : nullptr;
}

bool PlayerStore::HasValidLength(std::string_view playerName) {
    // Counts code points, not bytes: 16 Chinese characters pass, though they take 48 bytes.
    return !playerName.empty() && ToCodePoints(playerName).size() <= LongestName;
}

bool PlayerStore::IsNameTaken(std::string_view playerName) const {
    return std::ranges::any_of(_accounts,
                               [playerName](const auto& entry) { return entry.second->PlayerName == playerName; });
}

void PlayerStore::CreatePlayer(Profile& account, const std::string& playerName) {
    account.PlayerId = ++_lastId;
    account.PlayerName = playerName;
    account.Progress.IsValidPlayer = true;
    account.Progress.Dust = 10'000;
    account.Progress.Money = 10'000;
    account.Progress.Diamond = 1'000;
    account.Progress.RankStage = account.Progress.RankStageMax = account.Progress.RankStageMaxRead = 1;
    GiveStarterSet(account);
}

int32_t PlayerStore::DeckSlots() { return HVParameterAttrDataPostLoader::Param(ParamType::HVCardConst, 0); }

void PlayerStore::GiveStarterSet(Profile& account) {
    for (const auto& deck : InitCardsSoParser::Instance()->Data()) {
        const auto slot = static_cast<int32_t>(account.Decks.size());
        // With 10 slots only the first 5 decks are stored; the cards of the later ones are still
        // given below.
        if (slot < DeckSlots() / 2) account.Decks.push_back({slot, deck.Name, deck.Class, deck.CardId});
        for (const int32_t card : deck.CardId) {
            // Decks may share cards, but each card is owned once.
            if (std::ranges::count(account.Cards, card, &HVCardInfoData::CardId) == 0)
                account.Cards.push_back({.CardId = card, .CardLevel = 1, .CardLevelRead = 1});
        }
    }
    // Comes after the cards, because an icon with a condition is given only to the owner of its
    // card.
    for (const auto& icon : IconAvatarSoParser::Instance()->Data()) {
        if (icon.ConditionType == 0 || std::ranges::count(account.Cards, icon.ConditionID, &HVCardInfoData::CardId) > 0)
            account.HeadIcons.push_back({icon.ID, true});
    }
    // Needs at least one icon granted above, as front() of an empty list is undefined.
    account.Progress.SelectedHeadIconId = account.HeadIcons.front().HeadIconId;
}

}  // namespace Tavro::DevServer
