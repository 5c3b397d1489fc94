/*
 * Turns lists of texts into typed arguments for skill triggers, spell affects and circulating
 * buffs. Each of the three public functions picks a structure by the given type, and for deploying
 * a card also by the first text. Make then creates that structure and calls the matching Read
 * overload, whose order of fields is the order expected of the texts. A missing or unreadable
 * argument ends the whole conversion with std::invalid_argument, so no half-filled structure is
 * returned. Types without a case give a default value, and their texts are not looked at.
 */
#include "simulation/arguments.h"

#include <cmath>
#include <stdexcept>

#include "foundation/format.h"
#include "foundation/text.h"
#include "records/battle_enums.h"

namespace Tavro::Gameplay::Halvane {
namespace {

using Texts = std::span<const std::string>;

// Converts the text at one position to the type of the field. Strings are taken as they are,
// spaces included, while numbers are trimmed first. Positions count from 0 but messages from 1, so
// a missing text at position 2 is reported as argument 3.
template <class T>
void ReadArgument(Texts texts, size_t position, T& value) {
    if (position >= texts.size()) {
        throw std::invalid_argument(Foundation::Format("Argument {0} is missing.", position + 1));
    }
    const std::string& text = texts[position];
    if constexpr (std::is_same_v<T, std::string>) {
        value = text;
    } else if constexpr (std::is_enum_v<T>) {
        // Enums are written as numbers and take the same path as integers. Whether the number
        // belongs to a named value is not checked, so an unknown one passes through to the switch
        // or comparison that uses it later.
        int32_t number = 0;
        ReadArgument(texts, position, number);
        value = static_cast<T>(number);
    } else if (!Foundation::ParseNumber(Foundation::Trim(text), value) || !std::isfinite(static_cast<float>(value))) {
        throw std::invalid_argument(Foundation::Format("Argument {0} is no number: \"{1}\".", position + 1, text));
    }
}

/// One text for each field, in order.
template <class... Fields>
void ReadArguments(Texts texts, Fields&... fields) {
    // The comma fold runs strictly from left to right, so the first field gets text 0, the second
    // text 1 and so on. Reordering the fields in a call therefore changes the data format. Surplus
    // texts are ignored.
    size_t position = 0;
    (ReadArgument(texts, position++, fields), ...);
}

void Read(Texts texts, HVSkillTriggerArgsOfHit& a) {
    ReadArguments(texts, a.AttackTimes);
    // The second text is optional: when it is absent EffectPrepare keeps its initial value,
    // whereas a missing AttackTimes throws.
    if (texts.size() > 1) a.EffectPrepare = texts[1];
}
void Read(Texts texts, HVSkillTriggerArgsOfTime& a) { ReadArguments(texts, a.CirculateStart, a.CirculateFrequency); }
void Read(Texts texts, HVSkillTriggerArgsOfOnHit& a) { ReadArguments(texts, a.CooldownTime, a.AttackTimes); }
void Read(Texts texts, HVSkillTriggerArgsOfOnDamage& a) { ReadArguments(texts, a.CooldownTime, a.AttackTimes); }
void Read(Texts texts, HVSkillTriggerArgsOfKill& a) { ReadArguments(texts, a.CooldownTime, a.KillTimes); }
void Read(Texts texts, HVSkillTriggerArgsOfHpBelowRatio& a) { ReadArguments(texts, a.Percent); }

void Read(Texts texts, HVSpellAffectArgsOfHpChange& a) { ReadArguments(texts, a.Amount); }
void Read(Texts texts, HVSpellAffectArgsOfBuff& a) { ReadArguments(texts, a.BuffId); }
void Read(Texts texts, HVSpellAffectArgsOfAuraBuff& a) { ReadArguments(texts, a.BuffId, a.TargetCampType); }
void Read(Texts texts, HVSpellAffectArgsOfBash& a) { ReadArguments(texts, a.Distance); }
void Read(Texts texts, HVSpellAffectArgsOfTakeTerritory& a) { ReadArguments(texts, a.Radius); }
void Read(Texts texts, HVSpellAffectArgsOfManaRecover& a) { ReadArguments(texts, a.Amount); }
void Read(Texts texts, HVSpellAffectArgsOfDeploySpellCard& a) {
    ReadArguments(texts, a.CardId, a.CardLevel, a.InitPosType, a.PosOffsetX, a.PosOffsetY, a.DelaySecs);
}
// The same six texts as for other spell cards, followed by a required seventh.
void Read(Texts texts, HVSpellAffectArgsOfDeploySpellCardOfDeployMonsterCard& a) {
    ReadArguments(texts, a.CardId, a.CardLevel, a.InitPosType, a.PosOffsetX, a.PosOffsetY, a.DelaySecs, a.AutoDeployId);
}
void Read(Texts texts, HVSpellAffectArgsOfSkillTrigger& a) { ReadArguments(texts, a.SkillTriggerId); }
void Read(Texts texts, HVSpellAffectArgsOfModelScale& a) { ReadArguments(texts, a.FinalScale); }
void Read(Texts texts, HVSpellAffectArgsOfUnlockTerritory& a) { ReadArguments(texts, a.TargetGrid); }
void Read(Texts texts, HVSpellAffectArgsOfBuffBacklash& a) { ReadArguments(texts, a.BuffId, a.SkillId); }
void Read(Texts texts, HVSpellAffectArgsOfChangeAttackPattern& a) { ReadArguments(texts, a.AttackPattern); }
void Read(Texts texts, HVSpellAffectArgsOfSuckingBlood& a) { ReadArguments(texts, a.SuckingRatio); }

void Read(Texts texts, HVBuffCirculateArgsOfHp& a) { ReadArguments(texts, a.HpVariety); }
void Read(Texts texts, HVBuffCirculateArgsOfSummon& a) { ReadArguments(texts, a.CardId, a.CardLevel, a.PosOffsetY); }
void Read(Texts texts, HVBuffCirculateArgsOfDeploySpell& a) {
    ReadArguments(texts, a.CardId, a.CardLevel, a.PosOffsetY, a.DelaySecs);
}
// Seven texts are required, and up to three skill trigger ids may follow.
void Read(Texts texts, HVBuffCirculateArgsOfDeploySpellOfDeployMonsterCard& a) {
    int32_t ignoreBorn = 0;
    ReadArguments(texts, a.CardId, a.CardLevel, a.PosOffsetY, a.DelaySecs, a.TransformCardId, a.HpMaxRatio, ignoreBorn);
    // The flag is read as a number, and nothing but 1 sets it; 0 and 2 both give false.
    a.IgnoreBornSkillTriggers = ignoreBorn == 1;
    // Only positions 7 to 9 are read, and the loop stops early if the list is shorter. Ids of zero
    // or below mark an unused place: 12, 0, 7 yields the two ids 12 and 7. A text that is no
    // number still throws.
    for (size_t position = 7; position < texts.size() && position < 10; ++position) {
        int32_t id = 0;
        ReadArgument(texts, position, id);
        if (id > 0) a.SkillTriggerIds.push_back(id);
    }
}
void Read(Texts texts, HVBuffCirculateArgsOfTriggerSpellAffect& a) { ReadArguments(texts, a.SpellAffectId); }

// The type of the structure selects the Read overload. A new overload has to stand above this
// template, since it is found by ordinary lookup from here. Each call starts with a new structure,
// which matters to the overload that appends ids.
template <class T>
T Make(Texts texts) {
    T arguments;
    Read(texts, arguments);
    return arguments;
}

// Looks ahead at the card id, which Make reads again later, to choose between two layouts. It
// throws on an empty list or an id that is no number, before any structure is made.
bool NamesDeployMonsterCard(Texts texts) {
    int32_t cardId = 0;
    ReadArgument(texts, 0, cardId);
    return cardId == static_cast<int32_t>(HVCardId::DeployMonsterCard);
}

}  // namespace

HVSkillTriggerArg MakeSkillTriggerArg(HVSkillTriggerType type, Texts texts) {
    switch (type) {
        case HVSkillTriggerType::Hit: return Make<HVSkillTriggerArgsOfHit>(texts);
        case HVSkillTriggerType::Time: return Make<HVSkillTriggerArgsOfTime>(texts);
        case HVSkillTriggerType::OnHit: return Make<HVSkillTriggerArgsOfOnHit>(texts);
        case HVSkillTriggerType::Kill: return Make<HVSkillTriggerArgsOfKill>(texts);
        case HVSkillTriggerType::OnDamage: return Make<HVSkillTriggerArgsOfOnDamage>(texts);
        case HVSkillTriggerType::HpBelowRatio: return Make<HVSkillTriggerArgsOfHpBelowRatio>(texts);
        default: return {};
    }
}

// Several types share one structure, for instance damage and healing, so the structure alone does
// not tell which of them was meant; the type has to be kept beside it.
HVSpellAffectArg MakeSpellAffectArg(HVSpellAffectType type, Texts texts) {
    switch (type) {
        case HVSpellAffectType::Damage:
        case HVSpellAffectType::Heal: return Make<HVSpellAffectArgsOfHpChange>(texts);
        case HVSpellAffectType::Buff:
        case HVSpellAffectType::CampBuff:
        case HVSpellAffectType::RemoveBuff: return Make<HVSpellAffectArgsOfBuff>(texts);
        case HVSpellAffectType::Bash: return Make<HVSpellAffectArgsOfBash>(texts);
        case HVSpellAffectType::TakeTerritory: return Make<HVSpellAffectArgsOfTakeTerritory>(texts);
        case HVSpellAffectType::AuraBuff: return Make<HVSpellAffectArgsOfAuraBuff>(texts);
        case HVSpellAffectType::ManaRecover: return Make<HVSpellAffectArgsOfManaRecover>(texts);
        case HVSpellAffectType::DeploySpellCard:
            // This must be decided before reading, because the longer layout demands an extra text
            // that other cards need not have.
            if (NamesDeployMonsterCard(texts)) {
                return Make<HVSpellAffectArgsOfDeploySpellCardOfDeployMonsterCard>(texts);
            }
            return Make<HVSpellAffectArgsOfDeploySpellCard>(texts);
        case HVSpellAffectType::RemoveSkillTrigger:
        case HVSpellAffectType::AttachSkillTrigger: return Make<HVSpellAffectArgsOfSkillTrigger>(texts);
        case HVSpellAffectType::ModelScale: return Make<HVSpellAffectArgsOfModelScale>(texts);
        case HVSpellAffectType::UnlockTerritory: return Make<HVSpellAffectArgsOfUnlockTerritory>(texts);
        case HVSpellAffectType::BuffBacklash: return Make<HVSpellAffectArgsOfBuffBacklash>(texts);
        case HVSpellAffectType::ChangeAttackPattern: return Make<HVSpellAffectArgsOfChangeAttackPattern>(texts);
        case HVSpellAffectType::SuckingBlood: return Make<HVSpellAffectArgsOfSuckingBlood>(texts);
        default: return {};
    }
}

HVBuffCirculateArg MakeBuffCirculateArg(HVBuffCirculateType type, Texts texts) {
    switch (type) {
        case HVBuffCirculateType::Hp: return Make<HVBuffCirculateArgsOfHp>(texts);
        case HVBuffCirculateType::Summon: return Make<HVBuffCirculateArgsOfSummon>(texts);
        case HVBuffCirculateType::DeploySpell:
            // The same choice as for spell affects, but with the buff's own layouts: four texts
            // for other cards, seven to ten for this one.
            if (NamesDeployMonsterCard(texts)) {
                return Make<HVBuffCirculateArgsOfDeploySpellOfDeployMonsterCard>(texts);
            }
            return Make<HVBuffCirculateArgsOfDeploySpell>(texts);
        case HVBuffCirculateType::TriggerSpellAffect: return Make<HVBuffCirculateArgsOfTriggerSpellAffect>(texts);
        default: return {};
    }
}

}  // namespace Tavro::Gameplay::Halvane
