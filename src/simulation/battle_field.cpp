/*
 * Runs a battle as a chain of ticks. Deploys for a tick go in first, then Step moves all state on
 * through a fixed sequence of phases, raises CurTick and decides whether the battle ends.
 * RunAndDump drives the same Step from a recorded command queue and hands back the text gathered
 * in DumpMsg. Digest folds the state between ticks into one number, so that two runs can be
 * compared. The order of phases and of units is part of the result, so changing either changes
 * battles.
 */
#include "simulation/battle_field.h"

#include <charconv>

#include "simulation/ai_machine.h"
#include "simulation/entity_unit.h"
#include "simulation/packed_records.h"
#include "simulation/physics_world.h"
#include "simulation/state_digest.h"

namespace Tavro::Gameplay::Halvane {

std::string ToText(const HVBattleField& battlefield) {
    return Foundation::Format("HVBattleField({0})", battlefield.BattleFieldUid);
}

// A dump run gets the null logger even when the caller passes a real one; the AI logger is chosen
// separately and does not depend on isDump.
HVBattleField::HVBattleField(std::shared_ptr<HVInitData> initData, int64_t battleFieldUid, bool recordReplay,
                             bool isDump, Foundation::ILogger* logger, Foundation::ILogger* aiLogger)
    : BattleFieldUid(battleFieldUid),
      OwnPlayerData(std::move(initData)),
      Logger(logger && !isDump ? logger : &Foundation::NullLogger::Default()),
      _rules(BattleRules::Get()),
      _recordReplay(recordReplay),
      _isDump(isDump),
      _worldGround(InitWorld()),
      _worldSky(InitWorld()),
      _aiLogger(aiLogger ? *aiLogger : Foundation::NullLogger::Default()) {
    ResetGrids();
    CalcGrid();
}

// Units are disposed in the body because members are destroyed only after it, so the physics
// worlds and the buff manager still exist while Dispose runs.
HVBattleField::~HVBattleField() {
    Logger->Debug("[{0}.Dispose]", *this);
    for (const auto& [uid, unit] : _unitMap)
        unit->Dispose();
    for (const auto& [uid, unit] : _unitMapTrash)
        unit->Dispose();
}

void HVBattleField::Step() {
    if (IsBattleEnd) {
        Logger->Debug("[HVBattleField.Step] _isBattleEnd");
        return;
    }
    // The count starts anew each tick, but _isRunaway is not reset here: once set, it outlasts the
    // tick.
    _affectsOfTick = 0;
    _nestedAffects = 0;  // an error may have ended the last ones half-way
    StepOfDelaySpellAction();
    StepOfUnitBehavior();
    _buffManager.CalcAllEntityBuff();
    _buffManager.CalcAllCampBuff();
    _buffManager.Step();
    StepOfAutoDeploy();
    StepOfMoveDir();
    StepOfMove();
    StepOfMissile();
    StepOfDamagePreprocess();
    StepOfHeal();
    StepOfDamage();
    StepOfUpdateHp();
    StepOfHpSkill();
    StepOfRemoveUnit();
    // Raised before the checks below, so they compare against the number of finished ticks.
    ++CurTick;

    // Only one branch runs per step, and territory comes first. A forced end asked for in the very
    // tick of the mana boost therefore waits for the next step.
    if (CalcGrid()) {
        OnBattleEnd(_winCountdownPlayer, true);
    } else if (CurTick == _rules.TickManaBoost) {
        Logger->Debug("[{0}.Step] TickManaBoost", *this);
        // The equality test lets this happen in a single tick, whereas the end test uses >= and so
        // holds in later ticks too if the battle goes on.
        _manaRegenFactor = _rules.ManaRegenFactorBoost;
    } else if (CurTick >= _rules.TickEnd) {
        Logger->Debug("[{0}.Step] TickEnd", *this);
        OnBattleEnd(CheckPlayerWin(), false);
    } else if (IsForceBattleEnd) {
        Logger->Debug("[{0}.Step] ForceEnd", *this);
        OnBattleEnd(Winner, false);
    }
}

HVAIMachine& HVBattleField::OwnAIMachine() {
    if (!_aiMachine) _aiMachine = std::make_unique<HVAIMachine>(*this, _aiLogger);
    return *_aiMachine;
}

void HVBattleField::StepOfUnitBehavior() {
    for (const auto& [uid, unit] : _unitMap)
        unit->Behave();
}

std::string HVBattleField::RunAndDump(std::string_view packText) {
    const HVDeployCmdQueue commands = Unpack<HVDeployCmdQueue>(packText);
    HVBattleField battlefield(nullptr, 0, false, true);
    while (!battlefield.IsBattleEnd) {
        // Commands go in before Step because Step raises CurTick: those of tick 0 are on the field
        // when the first Step runs.
        if (const auto* ofTick = commands.Query(battlefield.CurTick)) {
            for (const auto& command : *ofTick)
                battlefield.DeployByQueue(command);
        }
        battlefield.Step();
    }
    // A member of a local object is not moved by itself on return; without std::move the whole
    // text would be copied.
    return std::move(battlefield.DumpMsg);
}

std::string HVBattleField::DumpText(float value) {
    std::array<char, 32> text;
    // Adding 0 turns -0 into +0, so equal values give equal texts: -0.0f is written "0", not "-0".
    const float positive0 = value + 0.0f;
    const auto end = std::to_chars(text.begin(), text.end(), positive0, std::chars_format::general, 7).ptr;
    return {text.begin(), end};
}

HVUnitBase* HVBattleField::FindUnit(int32_t uid) const {
    const auto* unit = _unitMap.Find(uid);
    return unit ? unit->get() : nullptr;
}

// Null both for an unknown uid and for a unit that is no entity unit.
HVEntityUnit* HVBattleField::TryGetEntityUnit(int32_t uid) const {
    auto* unit = FindUnit(uid);
    return unit ? unit->AsEntityUnit() : nullptr;
}

uint64_t HVBattleField::Digest() const {
    StateDigest digest;
    digest.Add(CurTick);
    for (const auto& [uid, unit] : _unitMap)
        unit->AddTo(digest);
    for (const auto& missile : _missileList) {
        digest.Add(missile->TriggerSkill->Id);
        digest.Add(missile->TarUid);
        digest.Add(missile->TarPos);
        digest.Add(missile->SecsLeft);
    }
    for (const auto& damage : _damageList) {  // what low hit points triggered waits for the next tick
        digest.Add(damage.TarUid);
        digest.Add(damage.Damage);
    }
    for (const auto& deploy : _autoDeployList) {
        digest.Add(deploy.Card->CardId);
        digest.Add(deploy.DelaySecs);
        digest.Add(Vector2{deploy.PosX, deploy.PosY});
    }
    // A stored function has no value to compare, so a delayed action counts only by its remaining
    // seconds and its place in the list.
    for (const auto& delayer : _spellActionDelayList)
        digest.Add(delayer.DelaySecs);
    _buffManager.AddTo(digest);
    for (const HVGridValue value : _gridArray)
        digest.Add(value);
    digest.Add(_winCountdownPlayer);
    digest.Add(_winCountdownSecsRemain);
    digest.Add(IsBattleEnd);
    digest.Add(Winner);
    return digest.Value();
}

}  // namespace Tavro::Gameplay::Halvane
