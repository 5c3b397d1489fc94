#pragma once

#include <optional>

#include "devserver/rules/item.h"
#include "devserver/world/world.h"

namespace Tavro::DevServer {

/// A mail as the store keeps it.
struct Letter {
    int64_t SenderId = 0;  ///< 0 for the game's own, whose texts are terms
    std::string SenderName, Title, Text;
    std::vector<Item> Items;
    std::vector<int32_t> Numbers;  ///< for the places of a term's text: up to two
    bool IsTaken = false, HasRead = false;
    DateTime SendTime, Deadline;

    TAVRO_FIELDS(SenderId, SenderName, Title, Text, Items, Numbers, IsTaken, HasRead, SendTime, Deadline)
};

/// One of a player's two boxes: MailSystem for mails with items, TextMailSystem for those of other players.
class Mailbox {
public:
    Mailbox(World& world, int64_t playerId, SubsystemCategory box = SubsystemCategory::MailSystem);

    /// With today's date and a deadline.
    void Add(Letter letter);
    /// A mail for each item, as the screen shows only one. A player who is online hears of them.
    void AddGifts(const std::string& term, const std::vector<Item>& items, const std::vector<int32_t>& numbers = {});

    int32_t Count() const;
    /// How many mails of that player lie in it.
    int32_t CountFrom(int64_t senderId) const;
    /// Newest first.
    std::vector<int64_t> Ids(int32_t first, int32_t count) const;
    /// None for a mail of any other box.
    std::optional<Letter> Find(int64_t id) const;
    void Save(int64_t id, const Letter& letter);
    void Remove(int64_t id);

private:
    World& _world;
    const int64_t _playerId;
    const uint8_t _box;
};

}  // namespace Tavro::DevServer
