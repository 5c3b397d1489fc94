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
    };
    return steps;
}

}  // namespace Tavro::DevServer
