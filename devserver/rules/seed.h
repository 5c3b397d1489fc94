#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <vector>

#include "devserver/rules/item.h"
#include "foundation/json.h"
#include "records/announce_records.h"
#include "records/guild_records.h"

namespace Tavro::DevServer {

/// What a new world and a new player begin with, and the announcements of every world: content/servers/world.json.
struct Seed {
    struct Gift {
        std::string Term;
        int32_t Id = 0;
        int64_t Amount = 0;

        TAVRO_FIELDS(Term, Id, Amount)
    };
    struct Remark {
        int32_t Speaker = 0;  ///< a row of the ladder's computer players
        int32_t MinutesAgo = 0;
        std::string Text;

        TAVRO_FIELDS(Speaker, MinutesAgo, Text)
    };
    struct Guild {
        std::string Name, Announcement;
        int32_t Badge = 0, ScoreLimit = 0;
        Gameplay::Halvane::HVGuildLanguage Language{};
        bool NeedsApproval = false;
        std::vector<int32_t> Members;  ///< the president first
        std::vector<Remark> Talk;

        TAVRO_FIELDS(Name, Announcement, Badge, ScoreLimit, Language, NeedsApproval, Members, Talk)
    };
    struct Channel {
        int64_t Id = 0;
        std::vector<Remark> Talk;

        TAVRO_FIELDS(Id, Talk)
    };
    struct Announcement {
        int32_t Serial = 0;
        Gameplay::Halvane::AnnounceType Type{};
        bool OnTop = false;
        Foundation::DateTime Published;  ///< none for what is news again with each season
        std::string Texts, Banner;

        TAVRO_FIELDS(Serial, Type, OnTop, Published, Texts, Banner)
    };

    std::vector<Item> StartItems;
    std::vector<Gift> WelcomeMails;
    std::vector<Guild> Guilds;
    std::vector<Channel> Channels;
    std::vector<Announcement> Announcements;

    TAVRO_FIELDS(StartItems, WelcomeMails, Guilds, Channels, Announcements)

    static Seed Load(const std::filesystem::path& content);
};

/// Mails and announcements reach the client as finished texts, so the servers translate them.
class Texts {
public:
    explicit Texts(const std::filesystem::path& content);

    /// In English for a language that it lacks; the term itself when it is unknown.
    std::string Translate(const std::string& term, std::string_view language) const;

private:
    std::map<std::string, Foundation::Json> _terms;
};

}  // namespace Tavro::DevServer
