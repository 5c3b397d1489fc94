#pragma once

#include <array>
#include <functional>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "foundation/enum_names.h"
#include "foundation/event.h"
#include "foundation/slot_map.h"
#include "records/battle_enums.h"
#include "records/battle_values.h"
#include "simulation/battle_rules.h"
#include "simulation/buff_manager.h"
#include "simulation/catalogue/catalogue_enums.h"
#include "simulation/command_queues.h"
#include "simulation/deploy_orders.h"
#include "simulation/guarded_call.h"
#include "simulation/missile.h"
#include "simulation/participants.h"
#include "simulation/skill_calls.h"

namespace Tavro::Gameplay::Halvane {

class HVAIMachine;
class HVEntityUnit;
class HVMonster;
class HVSpell;
class HVUnitBase;
class PhysicsWorld;
class StateDigest;

/// The world of one battle. It takes the deploys of each tick and then one Step; equal commands give equal battles on
/// every machine, to the last bit. Views follow the events and read; only the battle session deploys and steps.
class HVBattleField {
public:
    using UnitTable = Foundation::SlotMap<int32_t, std::shared_ptr<HVUnitBase>>;

    /// With `recordReplay` it keeps the commands in CmdQueue; with `isDump` it writes what happens to DumpMsg and logs
    /// nothing. The loggers must outlive the field; null drops what it says.
    explicit HVBattleField(std::shared_ptr<HVInitData> initData = nullptr, int64_t battleFieldUid = 0,
                           bool recordReplay = false, bool isDump = false, Foundation::ILogger* logger = nullptr,
                           Foundation::ILogger* aiLogger = nullptr);
    ~HVBattleField();
    HVBattleField(const HVBattleField&) = delete;
    HVBattleField& operator=(const HVBattleField&) = delete;

    /// One tick.
    void Step();
    /// Plays a recorded battle to its end and tells what happened. Throws when the text cannot be read.
    static std::string RunAndDump(std::string_view packText);

    // What the battle session may also write.

    int64_t BattleFieldUid;
    int32_t CurTick = 0;
    std::shared_ptr<HVInitData> OwnPlayerData;
    HVDeployCmdQueue CmdQueue;
    HVEmojiQueue EmojiQueue;
    std::string DumpMsg;
    Foundation::ILogger* Logger;
    bool WillEnd = true;
    bool IsForceBattleEnd = false;
    bool IsBattleEnd = false;
    /// It ended because a camp held enough territory for long enough.
    bool IsCallGame = false;
    /// No camp after a draw.
    HVCamp Winner = HVCamp::Obeserver;
    std::string ResultString;

    // What only the simulation changes.

    /// The units on the field, in the order in which each step visits them.
    const UnitTable& UnitMap() const { return _unitMap; }
    const std::vector<std::shared_ptr<HVMissile>>& MissileList() const { return _missileList; }
    int32_t GridP1() const { return _gridP1; }
    int32_t GridP2() const { return _gridP2; }
    /// The camp that holds enough territory to win soon, and the seconds until then.
    HVCamp WinCountdownPlayer() const { return _winCountdownPlayer; }
    float WinCountdownSecsRemain() const { return _winCountdownSecsRemain; }
    /// How fast energy refills now.
    int32_t ManaRegenFactor() const { return _manaRegenFactor; }
    HVBuffManager& OwnBuffManager() { return _buffManager; }
    /// Finds positions for the cards of a computer opponent.
    HVAIMachine& OwnAIMachine();
    /// Stands for the whole state: equal battles have equal digests after every tick.
    uint64_t Digest() const;

    // What views follow. Their errors are logged and go no further.

    /// Uid, unit and deploy seconds; of an auto deploy also its id.
    Foundation::Event<int32_t, HVUnitBase&, float> OnUnitDeployEvent;
    Foundation::Event<int32_t, HVUnitBase&, float, int32_t> OnUnitAutoDeployEvent;
    Foundation::Event<int32_t> OnUnitTimeoutEvent;
    Foundation::Event<int32_t> OnUnitDeadEvent;
    Foundation::Event<int32_t> OnUnitVanishEvent;
    Foundation::Event<int32_t> OnUnitTouchDownEvent;
    /// Uid, old and new scale, before it changes.
    Foundation::Event<int32_t, float, float> OnUnitModelScaleChangeEvent;
    Foundation::Event<HVGridPos, HVGridValue> OnGridChangeEvent;
    /// A camp shall get so much energy; the unit behind it may be null.
    Foundation::Event<HVCamp, float, HVEntityUnit*> OnPlayerManaChangeEvent;
    Foundation::Event<const std::shared_ptr<HVMissile>&> OnMissileEvent;

    // Deploys (battle_field_deploy.cpp).

    /// Puts the units of a card on the field; false, with the reason, when it can't be.
    bool Deploy(const HVDeployInfoTargetData& order, HVBattleAck& ack, bool isDebugUnits = false,
                bool isAutoDeploy = false);
    bool DeployByQueue(const HVDeployInfoData& command, bool isDebugUnits = false);
    bool DeployByQueue(const HVAutoDeployInfoData& command);
    /// Leaves a deploy to the ticks to come.
    void SetAutomaticDeploy(HVAutoDeployInfoData command) { _autoDeployList.push_back(std::move(command)); }
    std::shared_ptr<const HVAutoDeployMonsterCustomData> GenAutoDeployCustomData(const HVSpellAffectData& affect,
                                                                                 HVEntityUnit* unit);
    void SetUnitIsDebug(int32_t uid, bool isDebug);

    // Territory (battle_field_grid.cpp).

    /// The cell under a position, or the nearest one. False when the position lies on the lower border of a cell.
    static bool GetGridByPos(Vector2 position, HVGridPos& cell);
    static Vector2 GetPosByGrid(HVGridPos cell);
    static bool IsGridPosValid(HVGridPos cell) { return BattleRules::Get().IsGridPosValid(cell); }
    HVGridValue GetGridValue(HVGridPos cell) const { return _gridArray[_rules.CellIndex(cell)]; }
    HVGridValue GetGridValueByPos(Vector2 position) const;
    static HVCamp GetGridCampByGridValue(HVGridValue value);
    HVCamp GetGridCampByGridPos(HVGridPos cell) const { return GetGridCampByGridValue(GetGridValue(cell)); }
    HVCamp GetGridCampByPos(Vector2 position) const { return GetGridCampByGridValue(GetGridValueByPos(position)); }
    static float CalcGridNumPercent(int32_t count);
    /// Takes the ground under a monster, or sees that it reached its end line.
    void TakeTerritory(HVMonster& monster);
    void SetRangeGrid(Vector2 centre, std::span<const Vector2> cover, float scale, HVCamp camp, bool isTouchdown);

    // Units that leave (battle_field_removal.cpp).

    void SetVanish(const HVUnitBase& unit);
    void SetDead(const HVUnitBase& unit);
    void SetTouchDown(const HVUnitBase& unit);
    void SetTimeout(const HVUnitBase& unit);
    bool IsTouchingDown(int32_t uid) const;

    // The end (battle_field_end.cpp).

    void OnBattleEnd(HVCamp winner, bool isCallGame);
    /// Ends the battle with the next step that allows it.
    void OnForceBattleEnd(HVCamp winner);
    /// Forbids the end, for battles that follow a script.
    void SetWillEnd(bool willEnd) { WillEnd = willEnd; }
    /// The camp with more cells.
    HVCamp CheckPlayerWin() const;
    /// The length of a whole battle in seconds.
    static float GetTickEndTime();

    // Movement (battle_field_movement.cpp).

    PhysicsWorld& GetWorld(bool isGround) { return isGround ? *_worldGround : *_worldSky; }

    // Fighting (battle_field_skills.cpp, battle_field_damage.cpp).

    /// The monster or totem of that uid, or null.
    HVEntityUnit* TryGetEntityUnit(int32_t uid) const;
    /// The unit of that uid, or null.
    HVUnitBase* FindUnit(int32_t uid) const;
    /// The nearest enemy in search range that the unit can attack, or null.
    HVEntityUnit* SearchNearestEnemy(const HVEntityUnit& unit, bool skipFullHP) const;
    void CommitAttack(int32_t tarUid, int32_t damage, HVEffectSourceType srcType, int32_t srcId, int32_t srcLv,
                      int32_t srcUid, bool isMelee, bool triggerSrcEntitySkill, bool triggerTarEntitySkill);
    void CommitDamage(int32_t uid, int32_t damage, HVEffectSourceType srcType, bool allowTriggerSkill, int32_t srcId,
                      int32_t srcLv, int32_t srcUid);
    void CommitHeal(int32_t uid, int32_t healVal, HVEffectSourceType srcType, int32_t srcId, int32_t srcLv,
                    int32_t srcUid);
    void CommitSkill(const SkillCall& call, float delaySecs = 0.0f);
    /// A spell casts its skill once.
    void OnSpell(HVSpell& spell, Vector2 dir);

    // Spell affects (battle_field_affects.cpp, battle_field_unit_affects.cpp, battle_field_camp_affects.cpp).

    void CommitSpellAffect(int32_t spellAffectId, int32_t spellAffectLv, const SpellAffectCall& call,
                           float delaySecs = 0.0f);
    /// Whether an affect may hit the unit. Select mode is for whoever picks a target for a player.
    bool IsValidSpellAffectTarget(bool isSelectMode, const HVSpellAffectData& affect, bool isSingle, int32_t srcUnitUid,
                                  HVCamp srcCamp, const HVEntityUnit& unit, bool searchSubmitCamp) const;

private:
    /// Why a unit leaves the field; of several reasons the first one counts.
    enum class Leaving { Vanish, Dead, TouchDown, Timeout };
    static constexpr size_t LeavingKinds = 4;
    using UidSet = Foundation::SlotSet<int32_t>;

    struct HVSpellActionDelayer {
        float DelaySecs;
        std::function<void()> DelayAction;
    };

    template <class... E, class... A>
    void Raise(const Foundation::Event<E...>& event, A&&... arguments) const {
        if (!event.IsEmpty()) HVUtility::TryMethod(*Logger, [&] { event(arguments...); });
    }
    template <class... A>
    void Dump(Foundation::FormatText<sizeof...(A)> format, const A&... arguments) {
        if (_isDump) DumpMsg += Foundation::Format(format, arguments...);
    }

    /// A number as dumps write it: with seven digits at most.
    static std::string DumpText(float value);

    // The steps of a tick, in their order.
    void StepOfDelaySpellAction();
    void StepOfUnitBehavior();
    void StepOfAutoDeploy();
    void StepOfMoveDir();
    void StepOfMove();
    void StepOfMissile();
    void StepOfDamagePreprocess();
    void StepOfHeal();
    void StepOfDamage();
    void StepOfUpdateHp();
    void StepOfHpSkill();
    void StepOfRemoveUnit();

    // Deploys.
    bool DeployUnits(HVDeployInfoGenMultipleUnitData order, HVBattleAck& ack, bool isDebugUnits, bool isAutoDeploy);
    void SetEntityUnitCustomDataExchange(const HVEntityUnit& unit);
    void TryAdjustEntityUnitCustomData(HVDeployInfoGenSingleUnitData& order, int32_t srcUid) const;
    static void TryAdjustEntityUnitHp(HVEntityUnit& unit, const HVAutoDeployMonsterCustomData& inherited);
    void TryGetEntityUnitExchangeBuffs(HVEntityUnit& unit, int32_t srcUid);
    static void TryAdjustEntityUnitSkillTriggers(HVEntityUnit& unit, const HVAutoDeployMonsterCustomData* inherited);

    // Territory.
    void ResetGrids();
    bool CalcGrid();
    /// Runs the action for the cell under each point of a cover; points on the border of a cell don't count.
    template <class Action>
    void SetGridByAction(Vector2 centre, std::span<const Vector2> cover, float scale, const Action& action) {
        for (const Vector2 offset : cover) {
            HVGridPos cell;
            if (_rules.GetGridByPos(centre + offset * scale, cell)) action(cell);
        }
    }
    void SetGrid(HVGridPos cell, HVCamp camp, bool isSetLineGrid, bool allowUnfix);
    void ChangeLineGrid(int32_t column, HVGridValue value, bool allowUnfix);
    void ChangeSingleGrid(HVGridPos cell, HVGridValue value, bool allowUnfix);
    void UnfixLineGrid(HVGridPos cell, HVCamp camp);

    // Movement.
    static std::unique_ptr<PhysicsWorld> InitWorld();
    static void BuildWall(PhysicsWorld& world, Vector2 centre, float width, float height);

    // Units that leave.
    UidSet& PreSet(Leaving kind) { return _leavingPreSets[static_cast<size_t>(kind)]; }
    const UidSet& PreSet(Leaving kind) const { return _leavingPreSets[static_cast<size_t>(kind)]; }
    bool IsMarkedBefore(int32_t uid, size_t kind) const;
    void StepOfVanish(int32_t uid);
    void StepOfDead(int32_t uid);
    void StepOfTouchDown(int32_t uid);
    void StepOfTimeout(int32_t uid);
    bool RemoveUnit(int32_t uid);

    // Fighting.
    void OnSpellActionDelay(float delaySecs, std::function<void()> action);
    void OnSkill(const SkillCall& call);
    void OnNormalSkill(const SkillCall& call);
    void OnMissileSkill(const SkillCall& call);
    void Land(const HVMissile& missile);
    HVEntityUnit* TargetOf(int32_t uid, std::string_view error) const;
    int32_t& PendingHp(const HVEntityUnit& unit);
    void RewardKiller(int32_t uid);

    // Spell affects.
    void OnSpellAffect(const HVSpellAffectData& affect, const SpellAffectCall& call);
    std::vector<HVEntityUnit*> GetAffectTargets(const HVSpellAffectData& affect, const SpellAffectCall& call,
                                                bool isFatalSickle) const;
    void OnSpellAffectOfEntityUnits(const HVSpellAffectData& affect, const SpellAffectCall& call);
    bool ApplyAffect(const HVSpellAffectData& affect, const SpellAffectCall& call, HVEntityUnit& target);
    bool Bash(const HVSpellAffectData& affect, const SpellAffectCall& call, HVEntityUnit& target);
    bool Taunt(const SpellAffectCall& call, HVEntityUnit& target);
    void DeployBeside(const HVSpellAffectData& affect, const SpellAffectCall& call, HVEntityUnit& target);
    bool Approach(HVEntityUnit& target);
    void StrikeBack(const HVSpellAffectArgsOfBuffBacklash& argument, HVEntityUnit& target);
    void OnSpellAffectOfCamps(const HVSpellAffectData& affect, const SpellAffectCall& call);
    void UnlockTerritory(HVTargetCampType targetGrid, const SpellAffectCall& call, HVCamp camp);

    // Tables may let a thing bring about its like without end: a kill that kills, a unit that calls such units. That
    // must not take the players' machines down. Battles that end by themselves stay far below these limits.
    static constexpr int32_t MaxAffectsPerTick = 10000;
    static constexpr int32_t MaxNestedAffects = 100;
    /// Each further unit costs more than the one before: they stand in each other's way.
    static constexpr size_t MaxUnits = 300;
    /// For the rest of the battle affects and auto deploys do nothing.
    void StopRunaway(int32_t affectId);

    const BattleRules& _rules;
    const bool _recordReplay;
    const bool _isDump;

    std::unique_ptr<PhysicsWorld> _worldGround;
    std::unique_ptr<PhysicsWorld> _worldSky;
    UnitTable _unitMap;
    UnitTable _unitMapTrash;  ///< units that left, until the battle is over: others may still refer to them
    int32_t _unitUidPtr = 0;  ///< the last uid given

    std::vector<HVGridValue> _gridArray;  ///< column by column
    std::array<int32_t, 5> _gridCountMap{};
    int32_t _gridP1 = 0;
    int32_t _gridP2 = 0;
    HVCamp _winCountdownPlayer = HVCamp::Obeserver;
    float _winCountdownSecsRemain = 0.0f;
    int32_t _manaRegenFactor = BattleRules::ManaRegenFactorNormal;

    std::vector<std::shared_ptr<HVMissile>> _missileList;
    std::vector<HVDamageData> _damageList;
    std::vector<HVDamageData> _healList;
    Foundation::SlotMap<int32_t, int32_t> _hpUpdateDict;
    std::array<UidSet, LeavingKinds> _leavingPreSets;  ///< the units marked to leave, in the order of their marks
    std::vector<HVAutoDeployInfoData> _autoDeployList;
    std::vector<HVSpellActionDelayer> _spellActionDelayList;
    int32_t _affectsOfTick = 0;
    int32_t _nestedAffects = 0;  ///< how many brought about the one that works now
    bool _isRunaway = false;
    Foundation::SlotMap<int32_t, std::shared_ptr<const HVAutoDeployMonsterCustomData>> _customDataOnEntityUnitExchange;

    HVBuffManager _buffManager{*this};
    Foundation::ILogger& _aiLogger;
    std::unique_ptr<HVAIMachine> _aiMachine;  ///< made when it is first asked
};
std::string ToText(const HVBattleField& battlefield);

}  // namespace Tavro::Gameplay::Halvane
