#include "devserver/rules/tables.h"

#include <algorithm>

#include "foundation/files.h"

namespace Tavro::DevServer {

std::string ReadContent(const std::filesystem::path& file) {
    auto text = Foundation::ReadFile(file);
    if (!text) throw std::runtime_error("The content lacks " + file.string());
    return std::move(*text);
}

Tables::Tables(const std::filesystem::path& content) {
    const auto load = [&content]<class Row>(Table<Row>& table) {
        table.FileParser(ReadContent(content / "tables/AttributeData" / (std::string(Row::XmlFileName) + ".xml")));
    };
    std::apply([&load](auto&... tables) { (load(tables), ...); },
               std::tie(AccountLevels, Packs, Pools, Offers, HeadIcons, StarterDecks, Computers, NameParts, Products,
                        Quests, QuestFeed, Stages, Routines, Story, Vouchers));
    if (Stages.Data().empty() || StarterDecks.Data().empty() || AccountLevels.Data().empty())
        throw std::runtime_error("Without rank stages, starter decks and account levels nobody can play.");
}

const Rows::RankSettingAttrData& Tables::Stage(int32_t number) const {
    return Stages.Data()[static_cast<size_t>(std::clamp(number, 1, Stages.GetDataCount()) - 1)];
}

}  // namespace Tavro::DevServer
