/*
 * Generates a catalogue of random patterns, skills, triggers, buffs, units and spells, and stores
 * it through BattleContent. MakeAll sets the order: units hold pointers to patterns and triggers,
 * so these come first, while skills, buffs and triggers name each other by id and may point to
 * rows not yet made. The choices are limited in several places so that skills, triggers and
 * summoned helpers cannot set each other off without end.
 */
#include "support/battle/random_content.h"

#include "foundation/format.h"
#include "foundation/random.h"
#include "support/battle/battle_content.h"

namespace Tavro::Gameplay::Halvane {

namespace {

// Numbers of things; each kind counts its ids from its own thousand.
constexpr int32_t Skills = 60;
constexpr int32_t Buffs = 40;
constexpr int32_t Triggers = 40;
constexpr int32_t Patterns = 10;
// With the counts above, skills are 1000 to 1059, buffs 2000 to 2039, triggers 3000 to 3039 and
// patterns 4000 to 4009.
constexpr int32_t FirstSkill = 1000, FirstBuff = 2000, FirstTrigger = 3000, FirstPattern = 4000;
/// A short-lived monster without triggers: what skills and buffs deploy.
constexpr int32_t Helper = 100;
/// Skills up to here call nothing else, so that whatever casts them comes to an end.
constexpr int32_t PlainSkills = 20;

// All draws share one generator, so a draw added or moved anywhere changes everything made after
// it for that seed.
class Maker {
public:
    // The content is held by reference and must outlive the maker.
    Maker(BattleContent& content, uint64_t seed) : _content(content), _random(seed) {}

    void MakeAll() {
        for (int32_t i = 0; i < Patterns; ++i)
            MakePattern(FirstPattern + i);
        // Keeps AddMonster's defaults but for its lifetime, which MakeBuff relies on being shorter
        // than 6. Its id lies clear of the units and spells, 1 to 30.
        _content.AddMonster(Helper, [](auto& unit) { unit.ExistTime = 5.0f; });
        for (int32_t i = 0; i < Skills; ++i)
            MakeSkill(FirstSkill + i);
        for (int32_t i = 0; i < Triggers; ++i)
            MakeTrigger(FirstTrigger + i);
        for (int32_t i = 0; i < Buffs; ++i)
            MakeBuff(FirstBuff + i);
        // From here on patterns and triggers must be in the catalogue, because MakeUnit fetches
        // pointers to them.
        for (int32_t id = 1; id <= 16; ++id)
            _content.AddMonster(id, [this](auto& unit) { MakeUnit(unit); });
        for (int32_t id = 17; id <= 20; ++id) {
            _content.AddTotem(id, [this](auto& unit) {
                MakeUnit(unit);
                // Replaces the lifetime drawn in MakeUnit, which is mostly -1, so that totems get
                // a limited one.
                unit.ExistTime = Real(3.0f, 30.0f);
            });
        }
        for (int32_t id = 21; id <= 30; ++id)
            _content.AddSpell(id, [this](auto& spell) { MakeSpell(spell); });
    }

private:
    // Both ends are included: Whole(1, 3) asks for Range(1, 4) and gives 1, 2 or 3.
    int32_t Whole(int32_t low, int32_t high) { return _random.Range(low, high + 1); }
    float Real(float low, float high) { return _random.Range(low, high); }
    // Below(100) gives 0 to 99, so Chance(70) holds for 0 to 69, Chance(0) never and Chance(100)
    // always.
    bool Chance(int32_t percent) { return _random.Below(100) < percent; }
    template <class E>
    E Any() {
        // Picks from the enum's listed entries and not from a span of numbers, so gaps in the
        // numbering do no harm and new entries join in by themselves.
        const auto entries = Foundation::EnumEntries<E>();
        return static_cast<E>(entries[static_cast<size_t>(_random.Below(static_cast<int32_t>(entries.size())))].Value);
    }
    static std::string Text(int32_t value) { return std::to_string(value); }
    static std::string Text(float value) { return Foundation::TextOf(value); }

    void MakePattern(int32_t id) {
        const auto hits = static_cast<size_t>(Whole(1, 3));
        std::vector<float> times;
        std::vector<int32_t> damages, skills;
        // Drawn before the hits, as it is the upper bound of their times.
        const float period = Real(0.5f, 2.0f);
        for (size_t i = 0; i < hits; ++i) {
            // The times aren't sorted: a later entry may hit earlier in the period than the one
            // before it.
            times.push_back(Real(0.0f, period));
            damages.push_back(Chance(70) ? Whole(1, 20) : 0);
            // Only plain skills, 1000 to 1019, since attacks repeat for as long as the unit
            // fights.
            skills.push_back(FirstSkill + Whole(0, PlainSkills - 1));
        }
        _content.AddPattern(id, period, times, damages, skills);
    }

    std::vector<std::string> ArgumentsOf(HVSpellAffectType type) {
        using enum HVSpellAffectType;
        // The number and order of the texts must suit what MakeSpellAffectArg reads for the type.
        // The braces are evaluated from left to right, so the draws inside them keep their order.
        switch (type) {
            case Damage:
            case Heal: return {Text(Whole(0, 30))};
            case HVSpellAffectType::Buff:
            case CampBuff:
            case RemoveBuff: return {Text(FirstBuff + Whole(0, Buffs - 1))};
            case Bash: return {Text(Real(0.5f, 4.0f))};
            case TakeTerritory: return {Text(Whole(0, 3))};
            case AuraBuff: return {Text(FirstBuff + Whole(0, Buffs - 1)), Text(Whole(1, 4))};
            case ManaRecover: return {Text(Whole(-3, 3))};
            // The card deployed is always the Helper's, whatever the seed, so a summons brings no
            // unit with triggers.
            case DeploySpellCard:
                return {
                    Text(Helper),          Text(1), Text(Whole(0, 4)), Text(Real(-2.0f, 2.0f)), Text(Real(-2.0f, 2.0f)),
                    Text(Real(1.0f, 3.0f))};
            case RemoveSkillTrigger:
            case AttachSkillTrigger: return {Text(FirstTrigger + Whole(0, Triggers - 1))};
            case ModelScale: return {Text(Real(0.5f, 1.5f))};
            case UnlockTerritory: return {Text(Whole(0, 5))};
            // The skill named here is a plain one, so a backlash doesn't lead to further summons
            // or triggers.
            case BuffBacklash:
                return {Text(FirstBuff + Whole(0, Buffs - 1)), Text(FirstSkill + Whole(0, PlainSkills - 1))};
            case ChangeAttackPattern: return {Text(Whole(-1, 2))};
            case SuckingBlood: return {Text(Real(0.1f, 1.0f))};
            // The remaining types get no arguments; a new type that needs some has to be given a
            // case above.
            default: return {};
        }
    }

    void MakeSkill(int32_t id) {
        constexpr HVSpellAffectType Plain[] = {HVSpellAffectType::Damage, HVSpellAffectType::Heal,
                                               HVSpellAffectType::Buff, HVSpellAffectType::Bash,
                                               HVSpellAffectType::SuckingBlood};
        // Ids 1000 to 1019 choose among the five plain types, those from 1020 on among all types.
        // The 5 must match the length of Plain.
        const auto type = id < FirstSkill + PlainSkills ? Plain[_random.Below(5)] : Any<HVSpellAffectType>();
        // By the time this runs the affect's argument is already built for the type, so the type
        // must stay as it is here.
        _content.AddSkill(id, type, ArgumentsOf(type), [this](HVSkillData& skill, HVSpellAffectData& affect) {
            skill.OwnRangeType = Any<HVAffectRangeType>();
            skill.AffectRadius = Real(0.5f, 4.0f);
            // For a fan the second radius is on another scale, 10 to 180, than for the other
            // shapes.
            skill.AffectRadius2 = skill.OwnRangeType == HVAffectRangeType::Fan ? Real(10.0f, 180.0f) : Real(0.5f, 4.0f);
            skill.AffectPosition = Any<HVAffectPosition>();
            if (Chance(40)) {
                skill.ShiftType = Any<HVMissileType>();
                skill.ShiftSpeed = Real(2.0f, 30.0f);
            }
            // One delay, because the skill has one affect.
            if (Chance(30)) skill.SpellAffectDelaySecs = {Real(0.0f, 2.0f)};
            if (Chance(30)) {
                skill.TotalCastTime = Real(0.1f, 1.0f);
                // Bounded by the cast time just drawn, so the affect never falls after the end of
                // the cast.
                skill.OnAffectSecs = Real(0.0f, skill.TotalCastTime);
            }
            affect.TargetType = Any<HVTargetCampType>();
            affect.TargetMilitaryType = Chance(70) ? HVMilitaryType::All : Any<HVMilitaryType>();
            affect.TargetUnitType = Chance(70) ? HVUnitType::All : Any<HVUnitType>();
            if (affect.AffectType == HVSpellAffectType::DeploySpellCard) {  // or helpers would call ever more helpers
                // Overrides the type drawn above. The Helper is a monster, so Totem or None keeps
                // it from being a target of this affect.
                affect.TargetUnitType = Chance(50) ? HVUnitType::Totem : HVUnitType::None;
            }
        });
    }

    void MakeTrigger(int32_t id) {
        const auto type = Any<HVSkillTriggerType>();
        // Drawn for every type, even those that don't use it; four types take it as their first
        // argument.
        const std::string cooldown = Text(Real(0.5f, 3.0f));
        std::vector<std::string> arguments;
        if (type == HVSkillTriggerType::Hit) arguments = {Text(Whole(0, 4))};
        if (type == HVSkillTriggerType::HpBelowRatio) arguments = {Text(Whole(10, 90))};
        if (type == HVSkillTriggerType::Time) arguments = {cooldown, Text(Real(0.5f, 5.0f))};
        if (type == HVSkillTriggerType::OnHit || type == HVSkillTriggerType::OnDamage ||
            type == HVSkillTriggerType::Kill) {
            arguments = {cooldown, Text(Whole(1, 3))};
        }
        // These types may cast any skill, 1000 to 1059, including those that summon or attach
        // triggers. The others are held to the plain ones, 1000 to 1019, so that one cast doesn't
        // lead on to the next.
        const bool mayCallMore = type == HVSkillTriggerType::Time || type == HVSkillTriggerType::DeployDone ||
                                 type == HVSkillTriggerType::Hit || type == HVSkillTriggerType::Death ||
                                 type == HVSkillTriggerType::OnHit;
        _content.AddTrigger(id, type, arguments, Any<HVTargetCampType>(),
                            FirstSkill + Whole(0, (mayCallMore ? Skills : PlainSkills) - 1));
    }

    void MakeBuff(int32_t id) {
        auto type = Any<HVBuffType>();
        // Count is among the enum's entries, so Any can return it, but it is no kind of buff;
        // AttackDamage takes its place and thus its share of the draws.
        if (type == HVBuffType::Count) type = HVBuffType::AttackDamage;
        _content.AddBuff(id, type, Whole(-50, 80), [this](HVBuffData& buff) {
            buff.PeriodSecs = Real(0.1f, 8.0f);
            buff.StackLimit = Whole(-1, 3);
            buff.IsBuff = Chance(50);
            buff.CanInherit = Chance(50);
            // A plain skill, so the end of a buff starts no new chain.
            if (Chance(20)) buff.FinalAffect = {FirstSkill + Whole(0, PlainSkills - 1)};
            if (Chance(20)) buff.AttachSkillTrigger = {FirstTrigger + Whole(0, Triggers - 1)};
            if (Chance(20)) buff.AffectImmunity = {FirstSkill + Whole(0, Skills - 1)};
            if (Chance(40)) {
                buff.CirculateAffectStart = Real(0.0f, 1.0f);
                buff.CirculateAffectFrequency = Real(0.5f, 2.0f);
                switch (_random.Below(3)) {
                    case 0: buff.CirculateAffectArgs = HVBuffCirculateArgsOfHp{Whole(-8, 3)}; break;
                    case 1:
                        // Replaces the start of 0 to 1 drawn above. A Helper lives for 5, so one
                        // that gets this buff is gone before the first summons at 6.
                        buff.CirculateAffectStart = 6.0f;  // helpers don't live to call further ones
                        buff.CirculateAffectArgs = HVBuffCirculateArgsOfSummon{Helper, 1, Real(-1.0f, 1.0f)};
                        break;
                    default:
                        // Skills 1000 to 1009, which lie within the plain ones.
                        buff.CirculateAffectArgs = HVBuffCirculateArgsOfTriggerSpellAffect{FirstSkill + Whole(0, 9)};
                }
            }
        });
    }

    // Serves monsters and totems alike through their common base, and runs as the change of
    // AddMonster or AddTotem, on top of their defaults.
    void MakeUnit(HVEntityUnitData& unit) {
        unit.HpMax = Whole(20, 400);
        unit.Radius = Real(0.2f, 0.8f);
        // Comes to between one and two times Radius: a Radius of 0.4 gives 0.4 to 0.8.
        if (Chance(15)) unit.Radius2 = Real(0.5f, 1.0f) * unit.Radius * 2.0f;
        unit.MoveSpeed = Real(0.3f, 2.0f);
        unit.ExistTime = Chance(20) ? Real(5.0f, 60.0f) : -1.0f;
        unit.MilitaryType = Chance(70) ? HVMilitaryType::Ground : HVMilitaryType::Sky;
        unit.SearchRange = Real(1.0f, 5.0f);
        // Never shorter than the search range, while the attack range below never exceeds it, so
        // attack, search and chase keep their order.
        unit.ChaseRange = unit.SearchRange + Real(0.0f, 2.0f);
        unit.AttackRange = Real(0.1f, unit.SearchRange);
        unit.AuraRadius = Real(0.5f, 4.0f);
        unit.TerritoryRange = Real(0.0f, 2.0f);
        unit.TargetUnitType = HVUnitType::All;
        unit.TargetMilitaryType = HVMilitaryType::All;
        unit.TargetCampType = Chance(90) ? HVTargetCampType::Enemy : HVTargetCampType::Friend;
        // Drops pattern 1, which AddMonster put in by default, so that only random patterns
        // remain.
        unit.AttackPatternDatas.clear();
        // The count is drawn once, before the loop. The same pattern may be picked twice.
        for (int32_t i = Whole(1, 2); i > 0; --i)
            unit.AttackPatternDatas.push_back(
                HVUnitDataMgr::GetAttackPatternData(FirstPattern + Whole(0, Patterns - 1), 1));
        for (int32_t i = Whole(0, 3); i > 0; --i)
            unit.SkillTriggerDatas.push_back(
                HVUnitDataMgr::GetSkillTriggerData(FirstTrigger + Whole(0, Triggers - 1), 1));
    }

    void MakeSpell(HVSpellData& spell) {
        // AddSpell copies this to the spell's card after this method returns.
        spell.SkillRef = FirstSkill + Whole(0, Skills - 1);
        if (Chance(50)) return;
        spell.ChannelNum = Whole(1, 5);
        // Whole tenths from 0.1 to 1.0.
        spell.ChannelPeriod = static_cast<float>(Whole(1, 10)) * 0.1f;
        spell.ChannelDir = Any<HVSpellChannelDirType>();
        spell.ChannelSpeed = Real(0.0f, 2.0f);
    }

    BattleContent& _content;
    Foundation::Random _random;
};

}  // namespace

// The maker ends with this call, but its rows stay in the catalogue. The content's constructor
// must have run before, for the Helper uses pattern 1.
void AddRandomContent(BattleContent& content, uint64_t seed) { Maker(content, seed).MakeAll(); }

}  // namespace Tavro::Gameplay::Halvane
