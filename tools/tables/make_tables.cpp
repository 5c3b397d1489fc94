// Makes the tables of cards and all that belongs to them, and how it looks and sounds:
// make_tables CONTENT_FOLDER defaults.json CARDS.json...
// Cards are described once for all their levels; content/tables/README.md tells how.

#include <algorithm>
#include <cmath>
#include <functional>
#include <iostream>
#include <map>
#include <optional>
#include <stdexcept>
#include <string>
#include <utility>
#include <vector>

#include "foundation/files.h"
#include "foundation/format.h"
#include "foundation/json.h"
#include "foundation/text.h"
#include "simulation/battle_rules.h"
#include "simulation/buff_value.h"
#include "simulation/catalogue/catalogue_enums.h"
#include "tables/table_writer.h"

using namespace Tavro::Foundation;
using namespace Tavro::Gameplay::Halvane;
using Tavro::Gameplay::AttributeData::WriteCell;

namespace {

/// The columns that hold a table's id and level.
struct TableKind {
    // Name serves as the key in the cards and in the defaults, as the key of the collected rows,
    // and as the beginning of the written file's name: "Monster" becomes MonsterAttrData.xml.
    std::string Name, IdColumn, LevelColumn;
};
// Cards may only have members with these names; TableNamed throws for others. IconAvatar isn't
// among them, since AddHeadIcon makes its rows itself.
const std::vector<TableKind> Tables = {
    {"MonsterCard", "CardId", "CardLv"},
    {"Monster", "MonsterId", "MonsterLv"},
    {"AttackPattern", "PatternId", "PatternLv"},
    {"SkillTrigger", "SkillTriggerId", "SkillTriggerLv"},
    {"Skill", "SkillId", "SkillLv"},
    {"SpellAffect", "SpellAffectId", "SpellAffectLv"},
    {"Buff", "BuffId", "BuffLv"},
    {"AutoDeploy", "AutoDeployId", "AutoDeployLv"},
    {"Spell", "SpellId", "SpellLv"},
};

/// The configuration that says how a table's entries look and sound, and its list of them.
struct LookKind {
    std::string Table, File, List;
};
const std::vector<LookKind> Looks = {
    {"Monster", "EntityEffectData", "MonsterEffectSettingList"},
    {"Skill", "SkillEffectData", "SkillEffectSettingList"},
    {"SpellAffect", "SkillHitEffectData", "SkillHitEffectList"},
    {"Buff", "BuffEffectData", "BuffEffectList"},
};

using NumberOf = std::function<std::optional<int64_t>(std::string_view)>;

template <class E>
NumberOf NamesOf() {
    // Wraps the parser of each enum in the same type of function, so that one map can hold them
    // all. An unknown name gives nullopt, which leaves it to the caller whether that is an error.
    return [](std::string_view name) -> std::optional<int64_t> {
        const auto value = ParseEnum<E>(name);
        return value ? std::optional(static_cast<int64_t>(*value)) : std::nullopt;
    };
}

/// The columns that hold an enumerator's number, and so may be written by name.
const std::map<std::string, NumberOf, std::less<>> EnumColumns = {
    {"ElementType", NamesOf<HVElementType>()},
    {"Rarity", NamesOf<HVRarity>()},
    {"CardType", NamesOf<HVUnitType>()},
    {"UnitType", NamesOf<HVUnitType>()},
    {"TargetUnitType", NamesOf<HVUnitType>()},
    {"MilitaryType", NamesOf<HVMilitaryType>()},
    {"TargetMilitaryType", NamesOf<HVMilitaryType>()},
    {"TargetCampType", NamesOf<HVTargetCampType>()},
    {"SkillTargetType", NamesOf<HVTargetCampType>()},
    {"TargetType", NamesOf<HVTargetCampType>()},
    {"DeployInitPosType", NamesOf<HVDeployInitPosType>()},
    {"DeployTerritoryType", NamesOf<HVDeployTerritoryType>()},
    {"SkillTriggerType", NamesOf<HVSkillTriggerType>()},
    {"AreaShape", NamesOf<HVAffectRangeType>()},
    {"ShiftType", NamesOf<HVMissileType>()},
    {"AffectPosition", NamesOf<HVAffectPosition>()},
    {"SpellType", NamesOf<HVSpellAffectType>()},
    {"AffectType", NamesOf<HVBuffType>()},
    {"CirculateAffectType", NamesOf<HVBuffCirculateType>()},
    {"ChannelDir", NamesOf<HVSpellChannelDirType>()},
    {"DataSource", NamesOf<HVAutoDeployDataSourceType>()},
    {"DeployLvSource", NamesOf<HVAutoDeployLvSourceType>()},
    {"HpMaxSource", NamesOf<HVAutoDeployHpMaxSourceType>()},
};

/// A row of one level: column and text, in the order of the file.
using Row = std::vector<std::pair<std::string, std::string>>;

// Gives the first cell of that name, or null. The pointer leads into the row itself and holds only
// until the row grows.
const std::string* Find(const Row& row, std::string_view column) {
    for (const auto& [name, text] : row) {
        if (name == column) return &text;
    }
    return nullptr;
}

const std::string& TextIn(const Row& row, std::string_view column) {
    if (const std::string* text = Find(row, column)) return *text;
    // MakeRow puts the id column second, so the message says which row it is, such as "MonsterId
    // 1234 lacks HpMax".
    throw std::invalid_argument(Format("{0} {1} lacks {2}", row.at(1).first, row.at(1).second, column));
}

// A column that is missing or isn't a number counts as 0. DescribeUnits relies on this when it
// reads from an empty row.
double NumberIn(const Row& row, std::string_view column) {
    float number = 0;
    const std::string* text = Find(row, column);
    return text && ParseNumber(*text, number) ? number : 0;
}

/// What the numbered columns of a name hold.
std::vector<std::string> Numbered(const Row& row, const std::string& column) {
    // Counting starts at 1 and ends at the first gap: with columns 1, 2 and 4 only two texts come
    // back. That is why AddGroups leaves no gaps.
    std::vector<std::string> texts;
    for (int number = 1; const std::string* text = Find(row, column + std::to_string(number)); ++number)
        texts.push_back(*text);
    return texts;
}

template <class E>
bool Holds(const Row& row, std::string_view column, E enumerator) {
    // Compares with the enumerator's number, which is what Cell has written for a name. A missing
    // column matches nothing.
    const std::string* text = Find(row, column);
    return text && *text == std::to_string(static_cast<int>(enumerator));
}

std::string NumberText(double number) { return Format("{0:0.###}", number); }

/// "120 +10%": grows by that part of the first with every level. Whole numbers stay whole.
std::optional<std::string> Grown(const std::string& text, int level) {
    // The growth is linear, not compound: "120 +10%" gives 132 at level 2 and 144 at level 3. Text
    // of another form gives nullopt, and Cell goes on with it as ordinary text.
    const auto plus = text.find(" +");
    if (plus == std::string::npos || !text.ends_with('%')) return std::nullopt;
    float base = 0, percent = 0;
    if (!ParseNumber(text.substr(0, plus), base) ||
        !ParseNumber(text.substr(plus + 2, text.size() - plus - 3), percent)) {
        return std::nullopt;
    }
    const double grown = base * (1 + percent / 100.0 * (level - 1));
    // The base decides about rounding: "7 +10%" is 7.7 at level 2 and becomes 8, while "0.5 +10%"
    // becomes 0.55.
    return NumberText(base == std::floor(base) ? std::round(grown) : grown);
}

/// What a cell holds at a level.
std::string Cell(const std::string& column, const Json& value, int level) {
    // A list has one value for each level, the first for level 1. An item goes through the same
    // rules as a single value, so it may be a name or "Level" too. A list that is too short is an
    // error; items beyond the last level aren't read.
    if (value.IsArray()) {
        const auto index = static_cast<size_t>(level - 1);
        if (index < value.Items().size()) return Cell(column, value.Items()[index], level);
        throw std::invalid_argument(Format("{0} has no value for level {1}", column, level));
    }
    if (value.IsBool()) return value.AsBool() ? "True" : "False";
    if (value.IsNumber()) return NumberText(value.AsNumber());
    const std::string& text = value.AsString();
    if (text == "Level") return std::to_string(level);
    if (const auto grown = Grown(text, level)) return *grown;
    // Comes after the test for numbers, so such a column takes either a plain number or a known
    // name. A misspelt name is an error here instead of going into the table as text.
    if (const auto names = EnumColumns.find(column); names != EnumColumns.end()) {
        if (const auto number = names->second(text)) return std::to_string(*number);
        throw std::invalid_argument(Format("{0} can't be \"{1}\"", column, text));
    }
    if (column.starts_with("Arg")) {  // some arguments are a camp or a place
        // The camps are tried first, so a name that both enums had would get the camp's number.
        // Unlike in the enum columns, a text that neither knows is kept as it is.
        for (const auto& names : {NamesOf<HVTargetCampType>(), NamesOf<HVDeployInitPosType>()}) {
            if (const auto number = names(text)) return std::to_string(*number);
        }
    }
    return text;
}

// Only the first item is looked at. An empty list isn't a list of groups: it goes to Cell, which
// throws because it has no value for level 1.
bool IsGroupList(const Json& value) { return value.IsArray() && !value.Items().empty() && value.Items()[0].IsObject(); }

/// Numbered columns, written as a list of groups. Every group fills all of its columns: an empty one would shift the
/// rest.
void AddGroups(Row& row, const Json& defaults, const Json& groups, int level) {
    // Collected from the defaults and from all groups before a cell is written, because a later
    // group may bring a column that the first one lacks.
    std::vector<std::string> columns;
    const auto addColumns = [&](const Json& group) {
        for (const auto& [column, value] : group.Members()) {
            if (std::ranges::find(columns, column) == columns.end()) columns.push_back(column);
        }
    };
    addColumns(defaults);
    for (const auto& group : groups.Items())
        addColumns(group);
    int number = 0;
    for (const auto& group : groups.Items()) {
        ++number;
        for (const auto& column : columns) {
            const Json* value = group.Find(column);
            if (!value) value = defaults.Find(column);
            // With the groups {"A": 1} and {"A": 2, "B": 3} and no defaults, the row gets A1 = 1,
            // B1 = 0, A2 = 2 and B2 = 3. Without the 0, Numbered would miss B1 and never get to
            // B2.
            row.emplace_back(column + std::to_string(number), value ? Cell(column, *value, level) : "0");
        }
    }
}

Row MakeRow(const TableKind& table, const Json& defaults, const Json& entry, int level) {
    const int64_t id = entry["Id"].AsInteger();
    if (id == 0) throw std::invalid_argument("an entry has no Id");
    // The last digit is the level, before it stand the last seven digits of the id: 12345678 at
    // level 3 gives 23456783. So levels must stay below 10, and ids of a table must differ in
    // their last seven digits.
    Row row = {{"ID", std::to_string(id % 10'000'000 * 10 + level)},
               {table.IdColumn, std::to_string(id)},
               {table.LevelColumn, std::to_string(level)}};
    for (const auto& [column, value] : defaults.Members()) {
        // Left out here is what the entry sets itself, so that no column appears twice, and what
        // is an object: the default look, or the defaults for groups of columns.
        if (!entry.Find(column) && !value.IsObject()) row.emplace_back(column, Cell(column, value, level));
    }
    for (const auto& [column, value] : entry.Members()) {
        // Id already stands in the row; Look and HeadIcon go elsewhere, by AddLook and
        // AddHeadIcon.
        if (column == "Id" || column == "Look" || column == "HeadIcon") continue;
        if (IsGroupList(value)) {
            AddGroups(row, defaults[column], value, level);
        } else {
            row.emplace_back(column, Cell(column, value, level));
        }
    }
    return row;
}

/// The default with what an entry says otherwise. Events of a list are told apart by their "ID".
Json Overlaid(const Json& defaults, const Json& own) {
    if (own.IsNull()) return defaults;
    Json made = defaults;
    if (own.IsObject()) {
        // Goes down member by member, so an entry can change one value deep inside and keep its
        // neighbours from the defaults.
        for (const auto& [name, value] : own.Members())
            made.Set(name, Overlaid(defaults[name], value));
        return made;
    }
    // A plain value replaces the default, and so does a list where the default has none.
    if (!own.IsArray() || !defaults.IsArray()) return own;
    Json::Array events = defaults.Items();
    for (const Json& event : own.Items()) {
        // Lists can only be changed, not lengthened: an event whose "ID" the defaults don't have
        // is an error, which also catches misspelt ones.
        const auto known = std::ranges::find(events, event["ID"], [](const Json& one) { return one["ID"]; });
        if (known == events.end()) throw std::invalid_argument("there is no event " + event["ID"].AsString());
        *known = Overlaid(*known, event);
    }
    return events;
}

/// Puts a word in its place, "{Voice}", in all texts. Without a word, members with that place are left out.
Json Filled(const Json& value, const std::string& place, const std::string& word) {
    if (value.IsString()) {
        std::string text = value.AsString();
        // Replaces only the first occurrence in each text.
        if (const auto at = text.find(place); at != std::string::npos) text.replace(at, place.size(), word);
        return text;
    }
    if (value.IsArray()) {
        Json::Array items;
        for (const Json& item : value.Items())
            items.push_back(Filled(item, place, word));
        return items;
    }
    if (!value.IsObject()) return value;
    Json::Object members;
    for (const auto& [name, member] : value.Members()) {
        // Only texts that are direct members of an object are left out. One that stands in a list
        // stays, with the place cut out of it.
        if (word.empty() && member.AsString().find(place) != std::string::npos) continue;
        members.emplace_back(name, Filled(member, place, word));
    }
    return members;
}

void WriteOrThrow(const std::string& file, const std::string& text) {
    if (!WriteFile(file, text)) throw std::runtime_error("can't write " + file);
}

// Collects rows and looks in memory, then writes them. The order of calls matters: AddCards for
// all files, then DescribeCards once, then Write. The details of a card follow references into
// other tables, so these must be complete first, and a second DescribeCards would add its columns
// again.
class TableMaker {
public:
    explicit TableMaker(const Json& defaults) : _defaults(defaults) {
        // These pictures get the ids 1, 2, 3 and so on by their place in the list. A new one in
        // the middle would shift the ids behind it, and cards can't use any of these numbers.
        for (const Json& picture : defaults["HeadIcons"].Items())
            AddHeadIcon(static_cast<int64_t>(_rows["IconAvatar"].size()) + 1, "0", "0", picture.AsString(), "0", "");
    }

    void AddCards(const Json& cards) {
        for (const auto& card : cards.Items()) {
            const Json& made = card.Find("MonsterCard") ? card["MonsterCard"] : card["Spell"];
            const std::string& element = (made.IsArray() ? made.Items().at(0) : made)["ElementType"].AsString();
            // Cuts before the second capital, for the search begins at 1: "RedStrength" gives
            // "Red", and a name with a single capital stays whole. It must be set before the
            // entries are added, as AddLook puts it into their texts.
            _colour = element.substr(0, element.find_first_of("ABCDEFGHIJKLMNOPQRSTUVWXYZ", 1));  // "RedStrength"
            for (const auto& [name, entries] : card.Members())
                AddEntries(TableNamed(name), entries);
        }
    }

    /// What the details of a card show: its texts, and lines with the numbers that players compare.
    void DescribeCards() {
        // The rows get longer here, but no table gets more rows. So references that Lookup gives
        // to rows of other tables hold while a card is being described.
        for (auto& card : _rows["MonsterCard"]) {
            AddTexts(card, TextIn(card, "CardId"));
            DescribeUnits(card);
        }
        for (auto& spell : _rows["Spell"]) {
            AddTexts(spell, TextIn(spell, "SpellId"));
            const int level = static_cast<int>(NumberIn(spell, "SpellLv"));
            const Row& skill = Lookup("Skill", TextIn(spell, "SkillRef"), level);
            const bool isRectangle = Holds(skill, "AreaShape", HVAffectRangeType::Rectangle);
            // AffectRadius2 is the whole length of a rectangle, so half of it lies ahead of the
            // centre.
            const double reach = isRectangle ? NumberIn(skill, "AffectRadius2") / 2 : NumberIn(skill, "AffectRadius");
            const double moves = NumberIn(spell, "ChannelNum") - 1;
            const Outcome outcome = OutcomeOf(skill, level, WithAllThatFollows);
            // A spell that moves reaches as far as its moves and its area together: a ChannelNum
            // of 5, a ChannelSpeed of 2 and a reach of 3 give 4 * 2 + 3 = 11. One that stays in
            // place gets 0, and so no line for its range.
            AddTips(spell, {{"Damage", outcome.Damage},
                            {"Healing", outcome.Healing},
                            {isRectangle ? "Width" : "Radius", NumberIn(skill, "AffectRadius")},
                            {"Range", moves > 0 ? moves * NumberIn(spell, "ChannelSpeed") + reach : 0}});
        }
    }

    void Write(const std::string& folder) const {
        for (const auto& [name, rows] : _rows) {
            std::string xml = "<?xml version=\"1.0\" encoding=\"utf-8\" standalone=\"yes\"?>\n<Root>\n";
            for (const auto& row : rows) {
                xml += "  <Line>";
                for (const auto& [column, text] : row)
                    WriteCell(xml, column, text);
                xml += "</Line>\n";
            }
            WriteOrThrow(folder + "/tables/AttributeData/" + name + "AttrData.xml", xml + "</Root>\n");
        }
        // Each table in Looks must have got an entry by now, or at() throws. For SpellAffect a
        // Monster is enough, because AddLook adds one there as well.
        for (const auto& look : Looks) {
            const Json looks = Json::Object{{look.List, _looks.at(look.Table)}};
            WriteOrThrow(folder + "/HV/Config/" + look.File + ".json", looks.Dump(0) + "\n");
        }
    }

private:
    static const TableKind& TableNamed(const std::string& name) {
        for (const auto& table : Tables) {
            if (table.Name == name) return table;
        }
        throw std::invalid_argument("there is no table " + name);
    }

    void AddEntries(const TableKind& table, const Json& entries) {
        // A member of a card may be one entry or a list of them; a list is taken apart here, so
        // that the rest deals with a single entry.
        if (entries.IsArray()) {
            for (const auto& entry : entries.Items())
                AddEntries(table, entry);
            return;
        }
        try {
            // Every entry gets a row for each level, which lets Lookup find what a row refers to
            // at the same level.
            for (int level = 1; level <= _defaults["Levels"].AsInteger(); ++level)
                _rows[table.Name].push_back(MakeRow(table, _defaults[table.Name], entries, level));
            CheckTarget(entries);
            if (std::ranges::count(Looks, table.Name, &LookKind::Table)) AddLook(table.Name, entries);
            if (table.Name == "MonsterCard" || table.Name == "Spell") AddHeadIcon(_defaults[table.Name], entries);
        } catch (const std::exception& error) {
            // Puts the table and the id before the message, and main puts the file before that, so
            // whoever writes the cards can find the entry.
            throw std::invalid_argument(Format("{0} {1}: {2}", table.Name, entries["Id"].AsInteger(), error.what()));
        }
    }

    /// A trigger's skill starts at the enemy that it met, or else at its owner, whatever friend is meant.
    static void CheckTarget(const Json& entry) {
        // Looks only at what the entry itself says; without the column it passes.
        const Json* target = entry.Find("SkillTargetType");
        if (target && target->AsString() != "Enemy" && target->AsString() != "Friend")
            throw std::invalid_argument("SkillTargetType can only be Enemy or Friend");
    }

    void AddLook(const std::string& table, const Json& entry) {
        // The defaults and the entry are joined before the places are filled, so both may use
        // "{Colour}" and "{Voice}".
        Json look = Overlaid(_defaults[table]["Look"], entry["Look"]);
        look = Filled(Filled(look, "{Colour}", _colour), "{Voice}", look["Voice"].AsString());
        Json::Object row{{"ID", entry["Id"]}};
        for (const auto& member : look.Members()) {
            // Voice only supplies the word for the texts and isn't written out.
            if (member.first != "Voice") row.push_back(member);
        }
        _looks[table].Add(std::move(row));
        // A unit that gives back a blow hits by itself, not by an affect.
        if (table == "Monster")
            _looks["SpellAffect"].Add(Json::Object{{"ID", entry["Id"]}, {"EffectHit", look["EffectHit"]}});
    }

    /// The portrait that players may choose once they have the card.
    void AddHeadIcon(const Json& defaults, const Json& card) {
        // The card's own IsShowData goes before the default. A card that isn't shown gets no
        // portrait, and so needs no HeadIcon.
        const Json* isShown = card.Find("IsShowData");
        if (!(isShown ? *isShown : defaults["IsShowData"]).AsBool()) return;
        const std::string cardId = std::to_string(card["Id"].AsInteger());
        // The group is the fifth digit of the card's id: "3" for 10023001. An id of fewer than
        // four digits makes substr throw.
        AddHeadIcon(card["HeadIcon"].AsInteger(), "1", cardId, "head_" + card["IconId"].AsString(), cardId.substr(4, 1),
                    "HV2/HeadIcon/UnlockByCard");
    }
    void AddHeadIcon(int64_t id, const std::string& condition, const std::string& cardId, const std::string& picture,
                     const std::string& group, const std::string& hint) {
        const std::string text = std::to_string(id);
        auto& rows = _rows["IconAvatar"];
        // Since the pictures from the defaults are already in the rows, this also refuses a card
        // that takes one of their numbers.
        if (id == 0 || std::ranges::any_of(rows, [&](const Row& row) { return TextIn(row, "ID") == text; }))
            throw std::invalid_argument("it needs a HeadIcon, a number that no other has");
        rows.push_back({{"ID", text},
                        {"ConditionType", condition},
                        {"ConditionID", cardId},
                        {"IconId", picture},
                        {"LayoutOrder", group},
                        {"UnlockHint", hint}});
    }

    // Ids are compared as text, the way MakeRow wrote them. A reference to a missing row stops the
    // run instead of giving a card wrong numbers. The result leads into _rows and holds as long as
    // that table gets no more rows.
    const Row& Lookup(const std::string& name, const std::string& id, int level) const {
        const TableKind& table = TableNamed(name);
        for (const auto& row : _rows.at(name)) {
            if (TextIn(row, table.IdColumn) == id && TextIn(row, table.LevelColumn) == std::to_string(level))
                return row;
        }
        throw std::invalid_argument(Format("{0} has no {1} at level {2}", name, id, level));
    }

    static void AddTexts(Row& card, std::string id) {  // a copy: it may stand in the row that grows
        for (const char* column : {"Name", "Desc", "DescMore"})
            card.emplace_back(column, Format("HV2/Card/{0}/{1}", id, column));
    }

    /// A line of a card's details. What belongs to the creature that another card brings names that card.
    struct Tip {
        std::string Name;
        double Value;
        std::string CardId;
    };

    /// Lines whose value is 0 are left out.
    static void AddTips(Row& card, const std::vector<Tip>& tips) {
        // Counts only the lines that are shown, so their numbers have no gaps: if Damage is 0 and
        // Healing is 30, Healing gets number 1.
        int number = 0;
        for (const auto& [name, value, cardId] : tips) {
            if (value <= 0) continue;
            const std::string suffix = std::to_string(++number);
            card.emplace_back("TipAttrIcon" + suffix, "tip_" + ToLowerAscii(name));
            // The name is the end of a key for the text: "Hp" gives "HV2/CardAttr/Hp", or
            // "HV2/Card/123/Hp" for what card 123 brings.
            card.emplace_back("TipAttrName" + suffix,
                              cardId.empty() ? "HV2/CardAttr/" + name : Format("HV2/Card/{0}/{1}", cardId, name));
            card.emplace_back("TipAttrParam" + suffix, NumberText(value));
        }
    }

    /// The hit points that something takes from one enemy and gives back to one friend in all, the part of the last
    /// blow that heals who struck it, the steps that attacks take, and the card that it plays, if any.
    struct Outcome {
        double Damage = 0, Healing = 0, Sucked = 0, Steps = 0;
        std::string CardId;

        void Add(const Outcome& other, double times = 1) {
            Damage += other.Damage * times;
            Healing += other.Healing * times;
            Sucked += other.Sucked * times;
            Steps += other.Steps * times;
            // Only one card can be named, and the first one found stays.
            if (CardId.empty()) CardId = other.CardId;
        }
    };
    /// How far to follow what a skill brings about: buffs, what they repeat, and the skills that they or others cause.
    static constexpr int OnlyTheHit = 0, WithAllThatFollows = 4;

    Outcome OutcomeOf(const Row& skill, int level, int depth) const {
        Outcome outcome;
        // All affects of a skill are summed up, each at the level of the skill itself.
        for (const auto& id : Numbered(skill, "SpellAffectId"))
            outcome.Add(OutcomeOfAffect(id, level, depth));
        return outcome;
    }

    Outcome OutcomeOfAffect(const std::string& id, int level, int depth) const {
        const Row& affect = Lookup("SpellAffect", id, level);
        const auto is = [&](HVSpellAffectType type) { return Holds(affect, "SpellType", type); };
        // Direct hits come before the test of the depth, so they count even with OnlyTheHit.
        if (is(HVSpellAffectType::Damage)) return {.Damage = NumberIn(affect, "Arg1")};
        if (is(HVSpellAffectType::Heal)) return {.Healing = NumberIn(affect, "Arg1")};
        if (is(HVSpellAffectType::SuckingBlood)) return {.Sucked = NumberIn(affect, "Arg1")};
        // The depth goes down only in this method. Every way from a skill by buffs or triggers to
        // another skill leads through it, so skills that cause each other come to an end.
        if (depth == OnlyTheHit) return {};
        if (is(HVSpellAffectType::Buff))
            return OutcomeOfBuff(Lookup("Buff", TextIn(affect, "Arg1"), level), level, depth - 1);
        if (is(HVSpellAffectType::AttachSkillTrigger))
            return OutcomeOfTrigger(TextIn(affect, "Arg1"), level, depth - 1);
        if (is(HVSpellAffectType::BuffBacklash)) {
            return OutcomeOf(Lookup("Skill", TextIn(affect, "Arg2"), level), level, depth - 1);
        }
        if (is(HVSpellAffectType::DeploySpellCard)) {
            const Row& deploy = Lookup("AutoDeploy", TextIn(affect, "Arg7"), level);
            const std::string& cardId = TextIn(deploy, "DeployId");
            // A DeployId of "0" names no card. The triggers that the deployment attaches still
            // count.
            Outcome outcome{.CardId = cardId == "0" ? "" : cardId};
            for (const auto& trigger : Numbered(deploy, "AttachSkillTrigger"))
                outcome.Add(OutcomeOfTrigger(trigger, level, depth - 1));
            return outcome;
        }
        return {};
    }

    Outcome OutcomeOfTrigger(const std::string& id, int level, int depth) const {
        const Row& trigger = Lookup("SkillTrigger", id, level);
        return OutcomeOf(Lookup("Skill", TextIn(trigger, "SkillId"), level), level, depth);
    }

    Outcome OutcomeOfBuff(const Row& buff, int level, int depth) const {
        Outcome outcome;
        const auto repeats = [&](HVBuffCirculateType type) { return Holds(buff, "CirculateAffectType", type); };
        if (repeats(HVBuffCirculateType::Hp)) {
            // The argument is a change of hit points: a loss of 20 stands there as -20 and counts
            // as 20 damage, times the repeats.
            outcome.Add({.Damage = -NumberIn(buff, "CirculateAffectArg1")}, RepeatsOf(buff));
        } else if (repeats(HVBuffCirculateType::TriggerSpellAffect)) {
            outcome.Add(OutcomeOfAffect(TextIn(buff, "CirculateAffectArg1"), level, depth), RepeatsOf(buff));
        } else if (repeats(HVBuffCirculateType::DeploySpell)) {
            const Row& spell = Lookup("Spell", TextIn(buff, "CirculateAffectArg1"), level);
            outcome.Add(OutcomeOf(Lookup("Skill", TextIn(spell, "SkillRef"), level), level, depth), RepeatsOf(buff));
        } else if (repeats(HVBuffCirculateType::Summon)) {
            outcome.CardId = TextIn(buff, "CirculateAffectArg1");
        }
        // Attached triggers count once, however often the buff repeats its own effect.
        for (const auto& id : Numbered(buff, "AttachSkillTrigger"))
            outcome.Add(OutcomeOfTrigger(id, level, depth));
        return outcome;
    }

    /// How many steps of a battle a countdown lasts: they count in floats, and so do we.
    static int StepsOf(double seconds) {
        int steps = 0;
        // Dividing the seconds by the length of a step could come out one step away, because the
        // rounding of floats adds up with each subtraction. Zero and negative times give 0 steps.
        for (auto left = static_cast<float>(seconds); left > 0; left -= BattleRules::WorldStepDeltaSec)
            ++steps;
        return steps;
    }

    /// How often a buff repeats its effect. What lasts as long as its holder counts once.
    static int RepeatsOf(const Row& buff) {
        const int steps = StepsOf(NumberIn(buff, "PeriodSecs"));
        const auto frequency = static_cast<float>(NumberIn(buff, "CirculateAffectFrequency"));
        if (steps == 0 || frequency <= 0) return 1;
        auto wait = static_cast<float>(NumberIn(buff, "CirculateAffectStart"));
        int count = 0;
        for (int step = 0; step < steps; ++step) {
            // A step either waits or strikes, not both. With a start of 0 and a frequency worth
            // four steps, steps 0, 5 and 10 strike, rounding aside, so a buff of 12 steps counts
            // 3.
            if (wait > 0) {
                wait -= BattleRules::WorldStepDeltaSec;
            } else {
                ++count;
                wait += frequency;
            }
        }
        return count;
    }

    static double LastBlowOf(const Row& attack) {
        double last = 0;
        // Zeros are passed over, as they may only fill up a group: 10, 15 and 0 give 15.
        for (const auto& damage : Numbered(attack, "AttackDamage"))
            last = damage == "0" ? last : std::stod(damage);
        return last;
    }

    /// How many attacks begin while a buff lasts.
    static double AttacksDuring(const Row& buff, double stepsOfAttack) {
        // 30 steps of a buff with 12 steps for an attack give 2.5, so 3 attacks begin. At least 1
        // comes back, since OutcomeOfAttack divides by it.
        return std::max(1.0, std::ceil(StepsOf(NumberIn(buff, "PeriodSecs")) / stepsOfAttack));
    }

    /// An attack, with what it leaves behind. Whoever still burns isn't set on fire again.
    Outcome OutcomeOfAttack(const Row& attack, int level) const {
        Outcome outcome{.Steps = static_cast<double>(StepsOf(NumberIn(attack, "AttackPeriod")))};
        for (const auto& damage : Numbered(attack, "AttackDamage"))
            outcome.Damage += std::stod(damage);
        for (const auto& id : Numbered(attack, "AttackSkill")) {
            // AddGroups writes "0" where a group has no skill.
            if (id == "0") continue;
            const Row& skill = Lookup("Skill", id, level);
            outcome.Add(OutcomeOf(skill, level, OnlyTheHit));
            // OnlyTheHit left the buffs out above, so they are added here, each shared among the
            // attacks that begin while it lasts. A fire that takes 60 in all and lasts for three
            // attacks adds 20 to each.
            for (const Row* buff : BuffsOf(skill, level))
                outcome.Add(OutcomeOfBuff(*buff, level, OnlyTheHit), 1 / AttacksDuring(*buff, outcome.Steps));
        }
        // Sucked is a part of the last blow and rounds down: 0.3 of 15 heals 4.
        outcome.Healing += std::floor(LastBlowOf(attack) * outcome.Sucked);
        return outcome;
    }

    std::vector<const Row*> AffectsOf(const Row& skill, HVSpellAffectType type, int level) const {
        // The pointers lead into _rows, so they hold only while the tables get no more rows.
        std::vector<const Row*> affects;
        for (const auto& id : Numbered(skill, "SpellAffectId")) {
            const Row& affect = Lookup("SpellAffect", id, level);
            if (Holds(affect, "SpellType", type)) affects.push_back(&affect);
        }
        return affects;
    }

    /// The buffs that a skill gives.
    std::vector<const Row*> BuffsOf(const Row& skill, int level) const {
        std::vector<const Row*> buffs;
        for (const Row* affect : AffectsOf(skill, HVSpellAffectType::Buff, level))
            buffs.push_back(&Lookup("Buff", TextIn(*affect, "Arg1"), level));
        return buffs;
    }

    /// What a unit's attacks do in a second, once it has warmed up and its target burns.
    Outcome AttacksPerSecond(const Row& unit, int level) const {
        const auto patterns = Numbered(unit, "AttackPattern");
        // Also the way out for an empty row, which DescribeUnits passes when a card brings no
        // other.
        if (patterns.empty()) return {};
        Outcome attacks = OutcomeOfAttack(Lookup("AttackPattern", patterns[0], level), level);
        for (const auto& id : Numbered(unit, "SkillTrigger")) {
            const Row& trigger = Lookup("SkillTrigger", id, level);
            const Row& skill = Lookup("Skill", TextIn(trigger, "SkillId"), level);
            if (Holds(trigger, "SkillTriggerType", HVSkillTriggerType::InitAttack)) {
                for (const Row* buff : BuffsOf(skill, level)) {
                    // Only the first effect of a buff is looked at.
                    if (!Holds(*buff, "AffectType1", HVBuffType::AttackDamage)) continue;
                    const double held = AttacksDuring(*buff, attacks.Steps);
                    // Stacks grow with every attack until old ones run out or the limit is
                    // reached. With 5 a stack, 3 attacks during the buff and a StackLimit of 2,
                    // each attack gains 10.
                    attacks.Damage += NumberIn(*buff, "AffectValue1") * std::min(held, NumberIn(*buff, "StackLimit"));
                }
            } else if (Holds(trigger, "SkillTriggerType", HVSkillTriggerType::Hit)) {
                for (const Row* change : AffectsOf(skill, HVSpellAffectType::ChangeAttackPattern, level)) {
                    const auto& last = patterns.at(std::stoul(TextIn(*change, "Arg1")));
                    const Outcome usual =
                        std::exchange(attacks, OutcomeOfAttack(Lookup("AttackPattern", last, level), level));
                    // The special attack takes the place of every nth usual one, and its steps are
                    // added too. For n = 3, a special one of 30 damage in 40 steps and two usual
                    // ones of 10 in 20 steps make 50 damage in 80 steps.
                    attacks.Add(usual, NumberIn(trigger, "SkillTriggerArg1") - 1);
                }
            } else if (Holds(trigger, "SkillTriggerType", HVSkillTriggerType::Time)) {
                const int cast = StepsOf(NumberIn(skill, "TotalCastTime"));  // it strikes nobody meanwhile
                const double wait = StepsOf(NumberIn(trigger, "SkillTriggerArg2"));
                // The wait's last step already begins the next cast: one less is left for attacks.
                if (cast > 0) attacks.Steps *= (wait + cast) / (wait - 1);
            }
        }
        const auto perSecond = [&](double points) {
            // Rounds to one decimal.
            return std::round(points * BattleRules::WorldStepHz / attacks.Steps * 10) / 10;
        };
        return {.Damage = perSecond(attacks.Damage), .Healing = perSecond(attacks.Healing)};
    }

    // Stands for all units of the card: the details show the numbers of the first, at the card's
    // own level.
    const Row& FirstUnitOf(const Row& card) const {
        return Lookup("Monster", TextIn(card, "MonsterId1"), static_cast<int>(NumberIn(card, "CardLv")));
    }

    void DescribeUnits(Row& card) {
        const int level = static_cast<int>(NumberIn(card, "CardLv"));
        const Row& unit = FirstUnitOf(card);

        const auto patterns = Numbered(unit, "AttackPattern");
        Outcome skills;
        // Starts at 1, as AttacksPerSecond begins with pattern 0, the usual attack.
        for (size_t i = 1; i < patterns.size(); ++i)  // a skill switches to these
            skills.Add(OutcomeOfAttack(Lookup("AttackPattern", patterns[i], level), level));
        double range = NumberIn(unit, patterns.empty() ? "AuraRadius" : "AttackRange");
        for (const auto& id : Numbered(unit, "SkillTrigger")) {
            skills.Add(OutcomeOfTrigger(id, level, WithAllThatFollows));
            // A unit without a range of its own shows the radius of the first triggered skill that
            // has one.
            if (range == 0) {
                const Row& trigger = Lookup("SkillTrigger", id, level);
                range = NumberIn(Lookup("Skill", TextIn(trigger, "SkillId"), level), "AffectRadius");
            }
        }
        if (!patterns.empty())
            skills.Healing += std::floor(skills.Sucked * LastBlowOf(Lookup("AttackPattern", patterns[0], level)));
        const Outcome perSecond = AttacksPerSecond(unit, level);
        const auto count = static_cast<double>(Numbered(card, "MonsterId").size());
        const std::string& broughtId = skills.CardId;
        // Without a brought card the row stays empty. Its numbers then are 0, and AddTips leaves
        // out their lines.
        const Row brought = broughtId.empty() ? Row() : FirstUnitOf(Lookup("MonsterCard", broughtId, level));
        // The lines appear in this order. "Hp" and "Dps" may come twice, the second time with the
        // card that the creature belongs to.
        AddTips(card, {{"Hp", NumberIn(unit, "HpMax")},
                       {"Dps", perSecond.Damage},
                       {"Hps", perSecond.Healing},
                       {"Hp", NumberIn(brought, "HpMax"), broughtId},
                       {"Dps", AttacksPerSecond(brought, level).Damage, broughtId},
                       {"SkillDamage", skills.Damage},
                       {"SkillHealing", skills.Healing},
                       {"Speed", NumberIn(unit, "MoveSpeed")},
                       {"Range", range},
                       {"Lifetime", NumberIn(unit, "ExistTime")},
                       {"Count", count > 1 ? count : 0}});
    }

    // Only a reference, so the defaults must outlive the maker; main declares them before it.
    const Json& _defaults;
    std::map<std::string, std::vector<Row>> _rows;
    std::map<std::string, Json> _looks;
    std::string _colour;  ///< of the card that is being added
};

Json ReadJson(const std::string& path) {
    const auto text = ReadFile(path);
    // The path is missing from the message because main puts it in front.
    if (!text) throw std::runtime_error("can't be read");
    return Json::Parse(*text);
}

}  // namespace

int main(int count, char** arguments) {
    if (count < 4) {
        std::cerr << "make_tables OUTPUT_FOLDER defaults.json CARDS.json...\n";
        return 2;
    }
    // Names what is being worked on, for the message in the catch below, so it must be set before
    // each step that can throw.
    std::string file = arguments[2];
    try {
        const Json defaults = ReadJson(file);
        TableMaker maker(defaults);
        // All files are read before any card is described, as a card may refer to entries of a
        // later file. Nothing is written until then, so an error in the cards leaves the old
        // tables untouched.
        for (int i = 3; i < count; ++i) {
            file = arguments[i];
            maker.AddCards(ReadJson(file));
        }
        file = "the cards' details";
        maker.DescribeCards();
        maker.Write(arguments[1]);
    } catch (const std::exception& error) {
        std::cerr << file << ": " << error.what() << "\n";
        return 1;
    }
}
