#include "devserver/player_store.h"

#include <algorithm>

#include "tables/account_rows.h"

namespace Tavro::DevServer {

using namespace Foundation;
using namespace Gameplay::Halvane;

namespace {

constexpr int32_t FirstHeadIcon = 1;

}  // namespace

std::shared_ptr<Account> PlayerStore::Login(const std::string& name) {
    auto& account = _accounts[name];
    if (!account) account = std::make_shared<Account>(Account{.Name = name, .MemberId = ++_lastId});
    return account;
}

Guid PlayerStore::IssueKey(const std::shared_ptr<Account>& account) {
    std::erase_if(_keys, [&account](const auto& entry) { return entry.second == account; });
    const Guid key = Guid::NewRandom();
    _keys.emplace(key, account);
    return key;
}

std::shared_ptr<Account> PlayerStore::TakeKey(const Guid& key) {
    const auto taken = _keys.extract(key);
    return taken ? taken.mapped() : nullptr;
}

bool PlayerStore::IsNameTaken(std::string_view playerName) const {
    return std::ranges::any_of(_accounts,
                               [playerName](const auto& entry) { return entry.second->PlayerName == playerName; });
}

void PlayerStore::CreatePlayer(Account& account, const std::string& playerName) {
    account.PlayerId = ++_lastId;
    account.PlayerName = playerName;
    account.Progress.IsValidPlayer = true;
    account.Progress.Dust = 10'000;
    account.Progress.Money = 10'000;
    account.Progress.Diamond = 1'000;
    account.Progress.RankStage = account.Progress.RankStageMax = account.Progress.RankStageMaxRead = 1;
    account.Progress.SelectedHeadIconId = FirstHeadIcon;
    account.HeadIcons = {{FirstHeadIcon, true}};
    GiveStarterCards(account);
}

void PlayerStore::GiveStarterCards(Account& account) {
    const auto* decks = Gameplay::AttributeData::InitCardsSoParser::Instance();
    if (!decks) return;
    for (const auto& deck : decks->Data()) {
        account.Decks.push_back({deck.ID, deck.Name, deck.Class, deck.CardId});
        for (const int32_t card : deck.CardId) {
            if (std::ranges::count(account.Cards, card, &HVCardInfoData::CardId) == 0)
                account.Cards.push_back({.CardId = card, .CardLevel = 1, .CardLevelRead = 1});
        }
    }
    if (!account.Decks.empty()) account.SelectedDeckId = account.Decks.front().DeckId;
}

}  // namespace Tavro::DevServer
