#include "devserver/rules/tables.h"

#include <algorithm>
#include <set>

#include "foundation/digest.h"
#include "foundation/files.h"
#include "tables/battle_rows.h"
#include "tables/table_writer.h"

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

/// The table without what only screens and views read of it.
template <class BattleColumns, class Row>
std::string ReadBattleColumns(const std::filesystem::path& folder) {
    Rows::BaseScriptableParser<Row> table;
    table.FileParser(ReadTable<Row>(folder));
    std::vector<Row> rows;
    for (const Row& row : table.Data())
        static_cast<BattleColumns&>(rows.emplace_back()) = row;
    return Rows::WriteTable(rows);
}

std::string DigestOfBattleTables(const std::filesystem::path& folder) {
    std::string all = ReadTable<Rows::ParameterAttrData>(folder) +
                      ReadBattleColumns<Gameplay::Halvane::IMonsterCardAttrData, Rows::MonsterCardAttrData>(folder) +
                      ReadBattleColumns<Gameplay::Halvane::IMonsterAttrData, Rows::MonsterAttrData>(folder) +
                      ReadBattleColumns<Gameplay::Halvane::ISpellAttrData, Rows::SpellAttrData>(folder) +
                      ReadTable<Rows::AttackPatternAttrData>(folder) + ReadTable<Rows::SkillTriggerAttrData>(folder) +
                      ReadTable<Rows::SkillAttrData>(folder) + ReadTable<Rows::SpellAffectAttrData>(folder) +
                      ReadTable<Rows::BuffAttrData>(folder) + ReadTable<Rows::AutoDeployAttrData>(folder);
    std::set<std::filesystem::path> behaviours;
    for (const auto& file : std::filesystem::directory_iterator(folder / "AI"))
        behaviours.insert(file.path());
    for (const auto& file : behaviours)
        all += ReadContent(file);
    return Foundation::Hex(Foundation::Sha1(Foundation::AsBytes(all)));
}

}  // namespace

Tables::Tables(const std::filesystem::path& folder) : BattleDigest(DigestOfBattleTables(folder)) {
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
