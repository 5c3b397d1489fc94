#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "foundation/guid.h"
#include "records/card_records.h"
#include "records/player_records.h"
#include "records/quest_records.h"

namespace Tavro::DevServer {

class Session;

/// All that the servers know of one player.
struct Profile {
    std::string Name;
    std::weak_ptr<Session> Online;  ///< the session with the game server, also while its link is lost
    int64_t MemberId = 0;

    int64_t PlayerId = 0;  ///< 0 until a player was created
    std::string PlayerName;
    Gameplay::Halvane::HVMiscDataInfoData Progress;
    std::vector<Gameplay::Halvane::HVCardInfoData> Cards;
    std::vector<Gameplay::Halvane::HVDeckInfoData> Decks;
    int32_t SelectedDeckId = 0;
    std::vector<Gameplay::Halvane::HVHeadIconInfoData> HeadIcons;
    std::vector<Gameplay::Halvane::HVQuestInfoData> Quests;
};

/// The accounts of one run, in memory.
class PlayerStore {
public:
    /// The account of that name, made when it comes for the first time.
    std::shared_ptr<Profile> Login(const std::string& name);

    /// A key that opens the game server for the account, once. An earlier one becomes void.
    Foundation::Guid IssueKey(const std::shared_ptr<Profile>& account);
    /// The account for which the key was issued, or none.
    std::shared_ptr<Profile> TakeKey(const Foundation::Guid& key);

    static bool HasValidLength(std::string_view playerName);
    bool IsNameTaken(std::string_view playerName) const;
    /// Gives the account its player, with what everybody starts with.
    void CreatePlayer(Profile& account, const std::string& playerName);
    /// The cards of the game's starter decks, head icons, and decks that leave half of the slots free.
    static void GiveStarterSet(Profile& account);
    /// A deck's id is its slot, from 0 up to this.
    static int32_t DeckSlots();

private:
    std::map<std::string, std::shared_ptr<Profile>, std::less<>> _accounts;
    std::map<Foundation::Guid, std::shared_ptr<Profile>> _keys;
    int64_t _lastId = 1000;
};

}  // namespace Tavro::DevServer
