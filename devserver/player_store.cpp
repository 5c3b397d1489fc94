#include "devserver/player_store.h"

#include <algorithm>

#include "foundation/clock.h"
#include "records/battle_enums.h"

namespace Tavro::DevServer {

using namespace Foundation;
using namespace Gameplay::Halvane;

namespace {

constexpr int32_t StarterCardCount = 10;
constexpr int32_t FirstStarterCard = 40001001;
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
    HVDeckInfoData deck{.DeckId = 1, .DeckName = "Starter", .Profession = static_cast<int32_t>(HVProfession::SwordMan)};
    for (int32_t i = 0; i < StarterCardCount; ++i) {
        deck.CardList[i] = FirstStarterCard + i;
        account.Cards.push_back({.CardId = deck.CardList[i], .CardLevel = 1, .CardLevelRead = 1});
    }
    account.Decks = {deck};
    account.SelectedDeckId = deck.DeckId;
}

}  // namespace Tavro::DevServer
