/*
 * Collects the models, effects, sprites and sounds that a card can lead to, by following ids from
 * table to table. Monsters lead to attack patterns and skill triggers, these to skills, and skills
 * to spell affects, which can deploy further units and so begin again at the monsters. Names are
 * filed under the card that the walk carries along, not under the row they came from. The tables
 * must be loaded first, since a missing card row adds nothing and isn't logged.
 */
#include <algorithm>
#include <set>
#include <tuple>

#include "battle/views/effects/skill_effect_data.h"
#include "battle/views/preload/battle_preload_data.h"
#include "battle/views/settings/buff_effect_data.h"
#include "battle/views/settings/entity_effect_data.h"
#include "foundation/text.h"
#include "simulation/catalogue/catalogue_enums.h"
#include "tables/battle_rows.h"

namespace Tavro::Gameplay::Halvane {

namespace {

namespace Rows = AttributeData;

/// The first row of a loaded table with that id and level, or null.
template <class Row, class Columns>
const Row* FindLevelRow(int32_t Columns::*idColumn, int32_t Columns::*levelColumn, int32_t id, int32_t level) {
    const auto* table = Rows::BaseScriptableParser<Row>::Instance();
    if (!table) return nullptr;
    // The column pointers let one search serve all tables. Their class is a parameter of its own
    // because a pointer to an inherited member has the type of the base that declares it.
    const auto found = std::ranges::find_if(
        table->Data(), [&](const Row& row) { return row.*idColumn == id && row.*levelColumn == level; });
    return found == table->Data().end() ? nullptr : &*found;
}

/// The first setting of that id and level, or null; unlike the assets' own look-ups it says nothing of a miss.
template <class Setting>
const Setting* FindSilently(const std::vector<Setting>& settings, int32_t id, int32_t level) {
    return SettingTable<Setting>().Find(settings, id, level);
}

/// Follows one card through the tables, and enters every name that it meets. It takes no step twice, so it also ends
/// for a card that deploys itself.
class PreloadWalk {
public:
    explicit PreloadWalk(BattlePreloadData& data) : _data(data) {}

    // The card under which names are filed; the id and level passed beside it belong to the
    // current step.
    struct Card {
        int32_t Id, Level;
    };

    // Takes no note of its own visit. When a card deploys itself, this runs again, but its icon is
    // already listed and Visit turns its monsters away, so the walk ends.
    void PreloadMonsterCard(Card card) {
        const auto* row = MonsterCardRow(card);
        if (!row) return;
        _data.SetSprite(card.Id, card.Level, {row->IconId});
        PreloadMonsters(card, *row);
    }

    void PreloadSpellCard(Card card) {
        using Row = Rows::SpellAttrData;
        const Row* row = FindLevelRow<Row>(&Row::SpellId, &Row::SpellLv, card.Id, card.Level);
        if (!row) return;
        _data.SetSprite(card.Id, card.Level, {row->IconId});
        // From here a spell card shares the path of the monsters' skills.
        PreloadSkill(card, row->SkillRef, row->SpellLv);
    }

private:
    static const Rows::MonsterCardAttrData* MonsterCardRow(Card card) {
        using Row = Rows::MonsterCardAttrData;
        return FindLevelRow<Row>(&Row::CardId, &Row::CardLv, card.Id, card.Level);
    }

    void PreloadMonsters(Card card, const Rows::MonsterCardAttrData& row) {
        // Ids and levels are paired by place, and the shorter list decides: ids 11, 12 with the
        // single level 3 give only monster 11 at level 3.
        for (size_t i = 0; i < std::min(row.MonsterId.size(), row.MonsterLv.size()); ++i)
            PreloadMonster(card, row.MonsterId[i], row.MonsterLv[i]);
    }

    /// The row of a step that hasn't been taken yet; null when it has, or when the row is missing, which is logged.
    template <class Row, class Columns>
    const Row* Visit(std::string_view step, Card card, int32_t Columns::*idColumn, int32_t Columns::*levelColumn,
                     int32_t id, int32_t level) {
        // The step is part of the key because ids of different tables may coincide, and the card
        // because the same row must be walked again for another card. Noting it before the look-up
        // also means that a missing row is logged once per card in a walk. The set keeps only a
        // view of the step's name, so callers must pass a literal or other text that outlives the
        // walk.
        if (!_visited.emplace(step, card.Id, card.Level, id, level).second) return nullptr;
        const Row* row = FindLevelRow<Row>(idColumn, levelColumn, id, level);
        if (!row) {
            Framework::DebugLogger::LogError("[BattleCardPreloader.{0}] Can't Find Attribute Data! ID: {1} Level: {2}.",
                                             step, id, level);
        }
        return row;
    }

    void AddNamesOf(Card card, const auto& setting) {
        BattlePreloadData::Names effects, sounds;
        setting.GetPreloadEffectNames(effects);
        setting.GetPreloadAudioNames(sounds);
        _data.SetEffect(card.Id, card.Level, effects);
        _data.SetAudio(card.Id, card.Level, sounds);
    }

    void PreloadMonster(Card card, int32_t id, int32_t level) {
        using Row = Rows::MonsterAttrData;
        const Row* row = Visit<Row>("PreloadMonster", card, &Row::MonsterId, &Row::MonsterLv, id, level);
        if (!row) return;
        _data.SetModel(card.Id, card.Level, {row->ModelId});
        // A monster without an effect setting is no error; its patterns and triggers are still
        // followed.
        if (const auto* setting = FindSilently(EntityEffectData::Instance().MonsterEffectSettingList, id, level)) {
            _data.SetEffect(card.Id, card.Level, {setting->EffectHit});
            AddNamesOf(card, *setting);
        }
        for (const int32_t pattern : row->AttackPattern)
            PreloadAttackPattern(card, pattern, level);
        // Patterns, triggers, skills and affects have no level of their own here, and are looked
        // up at the level of the unit or spell that led to them.
        for (const int32_t trigger : row->SkillTrigger)
            PreloadSkillTrigger(card, trigger, level);
    }

    void PreloadAttackPattern(Card card, int32_t id, int32_t level) {
        using Row = Rows::AttackPatternAttrData;
        const Row* row = Visit<Row>("PreloadAttackPattern", card, &Row::PatternId, &Row::PatternLv, id, level);
        if (!row) return;
        for (const int32_t skill : row->AttackSkill) {
            if (skill != 0) PreloadSkill(card, skill, level);  // a plain blow has none
        }
    }

    void PreloadSkillTrigger(Card card, int32_t id, int32_t level) {
        using Row = Rows::SkillTriggerAttrData;
        if (const Row* row =
                Visit<Row>("PreloadSkillTrigger", card, &Row::SkillTriggerId, &Row::SkillTriggerLv, id, level))
            PreloadSkill(card, row->SkillId, level);
    }

    void PreloadSkill(Card card, int32_t id, int32_t level) {
        using Row = Rows::SkillAttrData;
        const Row* row = Visit<Row>("PreloadSkill", card, &Row::SkillId, &Row::SkillLv, id, level);
        if (!row) return;
        if (const auto* setting = FindSilently(SkillEffectData::Instance().SkillEffectSettingList, id, level))
            AddNamesOf(card, *setting);
        for (const int32_t affect : row->SpellAffectId)
            PreloadSpellAffect(card, affect, level);
    }

    void PreloadSpellAffect(Card card, int32_t id, int32_t level) {
        using Row = Rows::SpellAffectAttrData;
        const Row* row = Visit<Row>("PreloadSpellAffect", card, &Row::SpellAffectId, &Row::SpellAffectLv, id, level);
        if (!row) return;
        if (const auto* setting = FindSilently(SkillHitEffectData::Instance().SkillHitEffectList, id, level))
            _data.SetEffect(card.Id, card.Level, {setting->EffectHit});

        int32_t argumentId = 0, argumentLevel = 0;  // a missing one counts as 0
        const auto read = [row](size_t place, int32_t& number) {
            // False only for text that doesn't parse. With three arguments, place 6 succeeds and
            // leaves the number at 0.
            return place >= row->Arg.size() || Foundation::ParseNumber(row->Arg[place], number);
        };
        switch (static_cast<HVSpellAffectType>(row->SpellType)) {
            case HVSpellAffectType::Buff:
            case HVSpellAffectType::AuraBuff:
            case HVSpellAffectType::CampBuff:
                // The first argument is the buff's id; its level is that of the affect.
                if (!read(0, argumentId)) break;
                if (const auto* buff = FindSilently(BuffEffectData::Instance().BuffEffectList, argumentId, level))
                    _data.SetEffect(card.Id, card.Level, {buff->EffectName});
                break;
            case HVSpellAffectType::DeploySpellCard:
                // The id comes from place 6 and the level from place 1, so a deployed unit can
                // have another level than the skill. If either is not a number, nothing is
                // followed.
                if (read(6, argumentId) && read(1, argumentLevel)) PreloadAutoDeploy(card, argumentId, argumentLevel);
                break;
            default: break;
        }
    }

    void PreloadAutoDeploy(Card card, int32_t id, int32_t level) {
        using Row = Rows::AutoDeployAttrData;
        const Row* row = Visit<Row>("PreloadAutoDeploy", card, &Row::AutoDeployId, &Row::AutoDeployLv, id, level);
        if (!row) return;
        // The id is tried as a monster card first and as a single monster only if no such card
        // exists at this level.
        if (const auto* deployed = MonsterCardRow({row->DeployId, level})) {
            // If card 5 deploys card 9, this fills the entries of 9 itself, icon included, and the
            // next line files the names of 9's monsters under 5 as well.
            PreloadMonsterCard({row->DeployId, level});
            PreloadMonsters(card, *deployed);
        } else if (row->DeployId != 0) {  // otherwise the unit comes back as itself
            PreloadMonster(card, row->DeployId, level);
        }
        // Followed whichever way the unit was found, also when the deploy id is 0.
        for (const int32_t trigger : row->AttachSkillTrigger)
            PreloadSkillTrigger(card, trigger, level);
    }

    BattlePreloadData& _data;
    // Lives as long as one walk, so each card preloaded from outside starts with no steps taken.
    std::set<std::tuple<std::string_view, int32_t, int32_t, int32_t, int32_t>> _visited;
};

}  // namespace

void BattlePreloadData::PreloadMonsterCard(int32_t cardId, int32_t cardLv) {
    PreloadWalk(*this).PreloadMonsterCard({cardId, cardLv});
}

void BattlePreloadData::PreloadSpellCard(int32_t cardId, int32_t cardLv) {
    PreloadWalk(*this).PreloadSpellCard({cardId, cardLv});
}

void BattlePreloadData::RefreshPreloadData() {
    // Needed because the setters only add: names that the tables no longer lead to would otherwise
    // stay.
    ModelDatas = EffectDatas = SpriteDatas = AudioDatas = {};
    if (const auto* cards = Rows::MonsterCardSoParser::Instance()) {
        // A card already filled as another's deployment is walked again here, which adds no name
        // twice.
        for (const auto& row : cards->Data())
            PreloadMonsterCard(row.CardId, row.CardLv);
    }
    if (const auto* spells = Rows::SpellSoParser::Instance()) {
        for (const auto& row : spells->Data())
            PreloadSpellCard(row.SpellId, row.SpellLv);
    }
}

}  // namespace Tavro::Gameplay::Halvane
