#include "devserver/store/schema.h"

namespace Tavro::DevServer {

std::span<const std::string_view> SchemaSteps() {
    // Times are ticks. A column "record" holds JSON with the names of a record's fields, so a new field needs no step.
    static constexpr std::string_view steps[] = {
        R"(
        CREATE TABLE secrets (name TEXT PRIMARY KEY, secret TEXT NOT NULL);
        CREATE TABLE accounts (id INTEGER PRIMARY KEY, name TEXT NOT NULL UNIQUE, email TEXT UNIQUE COLLATE NOCASE,
                               password TEXT, platform INTEGER NOT NULL DEFAULT 0);
        CREATE TABLE identities (kind TEXT, identity TEXT, account INTEGER NOT NULL, PRIMARY KEY (kind, identity));
        CREATE TABLE tokens (id INTEGER PRIMARY KEY, digest TEXT NOT NULL UNIQUE, account INTEGER NOT NULL,
                             kind INTEGER NOT NULL, expires INTEGER NOT NULL);
        CREATE INDEX tokens_of_account ON tokens (account, kind);
        CREATE TABLE reports (id INTEGER PRIMARY KEY, kind TEXT NOT NULL, time INTEGER NOT NULL, record TEXT NOT NULL)
        )",
        R"(
        CREATE TABLE counters (name TEXT PRIMARY KEY, value INTEGER NOT NULL);
        CREATE TABLE players (id INTEGER PRIMARY KEY, name TEXT NOT NULL UNIQUE COLLATE NOCASE, is_computer INTEGER,
                              icon INTEGER, score INTEGER, stage INTEGER, guild INTEGER, privilege INTEGER,
                              joined INTEGER, record TEXT NOT NULL);
        CREATE INDEX players_by_score ON players (score DESC, id);
        CREATE INDEX players_of_guild ON players (guild);
        CREATE TABLE standings (season INTEGER, board INTEGER, player INTEGER, score INTEGER NOT NULL,
                                PRIMARY KEY (season, board, player));
        CREATE TABLE guilds (id INTEGER PRIMARY KEY, name TEXT NOT NULL UNIQUE COLLATE NOCASE, record TEXT NOT NULL);
        CREATE TABLE applications (guild INTEGER, player INTEGER, time INTEGER NOT NULL, PRIMARY KEY (guild, player));
        CREATE TABLE messages (id INTEGER PRIMARY KEY AUTOINCREMENT, board INTEGER NOT NULL, sender INTEGER NOT NULL,
                               receiver INTEGER NOT NULL, is_open INTEGER NOT NULL, record TEXT NOT NULL);
        CREATE INDEX messages_of_board ON messages (board, id);
        CREATE TABLE mails (id INTEGER PRIMARY KEY AUTOINCREMENT, player INTEGER NOT NULL, box INTEGER NOT NULL,
                            record TEXT NOT NULL);
        CREATE INDEX mails_of_player ON mails (player, box, id);
        CREATE TABLE replays (id INTEGER PRIMARY KEY, player1 INTEGER NOT NULL, player2 INTEGER NOT NULL,
                              merit INTEGER NOT NULL, heading TEXT NOT NULL, record TEXT NOT NULL);
        CREATE INDEX replays_of_player1 ON replays (player1);
        CREATE INDEX replays_of_player2 ON replays (player2);
        CREATE INDEX replays_by_merit ON replays (merit DESC, id DESC)
        )",
        "ALTER TABLE replays ADD COLUMN tables TEXT NOT NULL DEFAULT ''",  // the digest of those by which it was fought
    };
    return steps;
}

}  // namespace Tavro::DevServer
