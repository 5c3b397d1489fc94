#include "devserver/rules/tables.h"

#include <algorithm>
#include <set>

#include "foundation/digest.h"
#include "foundation/files.h"
#include "tables/battle_rows.h"

namespace Tavro::DevServer {

std::string ReadContent(const std::filesystem::path& file) {
    auto text = Foundation::ReadFile(file);
    if (!text) throw std::runtime_error("The content lacks " + file.string());
    return std::move(*text);
}

namespace {

template <class Row>
std::string ReadTable(const std::filesystem::path& folder) {
    return ReadContent(folder / "AttributeData" / (std::string(Row::XmlFileName) + ".xml"));
}

template <class... Row>
std::string DigestOf(const std::filesystem::path& folder) {
    std::string all = (ReadTable<Row>(folder) + ...);
    std::set<std::filesystem::path> behaviours;
    for (const auto& file : std::filesystem::directory_iterator(folder / "AI"))
        behaviours.insert(file.path());
    for (const auto& file : behaviours)
        all += ReadContent(file);
    return Foundation::Hex(Foundation::Sha1(Foundation::AsBytes(all)));
}

}  // namespace

Tables::Tables(const std::filesystem::path& folder)
    : BattleDigest(
          DigestOf<Rows::ParameterAttrData, Rows::MonsterCardAttrData, Rows::MonsterAttrData,
                   Rows::AttackPatternAttrData, Rows::SkillTriggerAttrData, Rows::SkillAttrData, Rows::SpellAttrData,
                   Rows::SpellAffectAttrData, Rows::BuffAttrData, Rows::AutoDeployAttrData>(folder)) {
    const auto load = [&folder]<class Row>(Table<Row>& table) { table.FileParser(ReadTable<Row>(folder)); };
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
