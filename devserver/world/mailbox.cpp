/*
 * Stores the letters of one player in one box, as rows with a serialised record. The object holds
 * just the world, the player and the box, so its queries read the store afresh. Add writes a
 * letter; AddGifts adds a batch and then tells the client the new count.
 */
#include "devserver/world/mailbox.h"

#include "devserver/store/json_fields.h"
#include "records/mail_records.h"

namespace Tavro::DevServer {

Mailbox::Mailbox(World& world, int64_t playerId, SubsystemCategory box)
    : _world(world), _playerId(playerId), _box(static_cast<uint8_t>(box)) {}

// Overwrites whatever times the caller has set; the deadline is 30 days after sending.
void Mailbox::Add(Letter letter) {
    letter.SendTime = World::Now();
    letter.Deadline = letter.SendTime + Foundation::TimeSpan::FromDays(30);
    _world.Store.Run("INSERT INTO mails (player, box, record) VALUES (?, ?, ?)", {_playerId, _box, ToStored(letter)});
}

void Mailbox::AddGifts(const std::string& term, const std::vector<Item>& items, const std::vector<int32_t>& numbers) {
    // Makes a letter for each item, so three items are three mails. The count is sent once, after
    // the loop, to include them all.
    for (const Item& item : items)
        Add({.Title = term, .Text = term, .Items = {item}, .Numbers = numbers});
    // The answer to a question that the client didn't ask: its number of mails is right at once.
    _world.Clients.Notify(_playerId, SubsystemCategory::MailSystem, Gameplay::Mail::MailCode::RespCheckMail,
                          Gameplay::Mail::CheckMailRespCmdHelper::CreatePayload(_box, true, Count()));
}

int32_t Mailbox::Count() const {
    return static_cast<int32_t>(
        _world.Store.Number("SELECT count(*) FROM mails WHERE player = ? AND box = ?", {_playerId, _box}));
}

// The sender has no column of its own, so the field name SenderId in stored records must stay as
// it is.
int32_t Mailbox::CountFrom(int64_t senderId) const {
    return static_cast<int32_t>(_world.Store.Number(
        "SELECT count(*) FROM mails WHERE player = ? AND box = ? AND json_extract(record, '$.SenderId') = ?",
        {_playerId, _box, senderId}));
}

std::vector<int64_t> Mailbox::Ids(int32_t first, int32_t count) const {
    // Newest first. Negative arguments become 0, because SQLite takes a negative LIMIT as none: a
    // count of -1 would return the whole box.
    return _world.Store.Numbers("SELECT id FROM mails WHERE player = ? AND box = ? ORDER BY id DESC LIMIT ? OFFSET ?",
                                {_playerId, _box, std::max(count, 0), std::max(first, 0)});
}

// An id from another player or box finds nothing.
std::optional<Letter> Mailbox::Find(int64_t id) const {
    const auto row =
        _world.Store.First("SELECT record FROM mails WHERE id = ? AND player = ? AND box = ?", {id, _playerId, _box});
    return row ? std::optional(FromStored<Letter>(row->Text(0))) : std::nullopt;
}

// The player in the condition keeps an id from somebody else's mail without effect; the box is not
// checked here, nor in Remove.
void Mailbox::Save(int64_t id, const Letter& letter) {
    _world.Store.Run("UPDATE mails SET record = ? WHERE id = ? AND player = ?", {ToStored(letter), id, _playerId});
}

void Mailbox::Remove(int64_t id) { _world.Store.Run("DELETE FROM mails WHERE id = ? AND player = ?", {id, _playerId}); }

}  // namespace Tavro::DevServer
