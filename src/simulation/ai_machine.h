#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <utility>
#include <vector>

#include "foundation/log.h"
#include "foundation/random.h"
#include "simulation/catalogue/catalogue_records.h"
#include "simulation/deploy_orders.h"

namespace Tavro::Gameplay::Halvane {

class HVBattleField;
class HVEntityUnit;

/// The computer opponent's eye for positions: it is given a card and decides where it goes, by weighing how many units
/// its skills would reach from each place. What it chooses enters the battle as an order like any other; nothing else
/// of it touches the simulation.
class HVAIMachine {
public:
    static constexpr float SAMPLE_SIZE = 0.5f;
    static constexpr int32_t SAMPLE_COUNT = 2;  ///< in a unit of length
    /// How much further a totem looks ahead with each try.
    static constexpr float TOTEM_FUTURE_SECS_DIVISION = 0.1f;

    /// The field and the logger must outlive the planner.
    explicit HVAIMachine(const HVBattleField& battlefield,
                         Foundation::ILogger& logger = Foundation::NullLogger::Default(),
                         Foundation::Random random = {});

    /// Gives the order the best position, and a single-target spell its target. False when the card had better not be
    /// played now. Monsters stay where the order puts them.
    bool CalcBestDeployPosition(HVDeployInfoTargetData& order);
    /// Gives a single-target spell without a target the nearest unit in its reach.
    void CalcBestSpellSingleTarget(HVDeployInfoTargetData& order) const;

private:
    /// A totem that stands in everybody's way, on the ground and in the air.
    static constexpr int32_t BlockingUnitId = 500030200;

    /// A place in the map of weights.
    struct Sample {
        int32_t X = 0;
        int32_t Y = 0;
    };
    /// Samples, counted from the field's centre: from Left to Right, and from Bottom up to, but not including, Top.
    struct SampleRange {
        int32_t Left, Right, Bottom, Top;
    };
    /// A skill, and the seconds until it takes effect.
    using SkillTimes = std::vector<std::pair<const HVSkillData*, float>>;

    /// How the camps of several affects combine.
    enum class AffectCampFilterMode { Intersection, Union };
    struct AffectUnitFilterData {
        HVTargetCampType TargetType{};
        HVMilitaryType TargetMilitaryType{};
        HVUnitType TargetUnitType{};
    };

    /// What the units of a totem card reach besides their skills.
    struct TotemReach {
        std::vector<const HVEntityUnitData*> Units;
        float AuraRadius = 0.0f;
        float AttackRadius = 0.0f;
        float FutureSecs = 0.0f;  ///< how far ahead its victims are expected
        bool ForceFront = false;  ///< it belongs before the enemy
    };

    bool CalcBestDeployPositionOfTotem(HVDeployInfoTargetData& order, const HVMonsterCardData& card);
    bool CalcBestDeployPositionOfSpell(HVDeployInfoTargetData& order, const HVSpellCardData& card);
    TotemReach ReachOf(const HVMonsterCardData& card) const;
    SkillTimes SkillsOf(const HVMonsterCardData& card, const TotemReach& reach) const;

    /// The search itself; without a totem's reach it is for a spell.
    bool CalcBestDeployPositionOfSkills(HVDeployInfoTargetData& order, const SkillTimes& skills,
                                        const TotemReach* totem);
    void WeighSkill(const HVDeployInfoTargetData& order, const HVSkillData& skill, float secs, bool isTotem,
                    std::span<const HVEntityUnit* const> units);
    void KeepTotemPositions(const HVDeployInfoTargetData& order, const TotemReach& totem);
    bool ChoosePosition(HVDeployInfoTargetData& order);

    /// The camps at which the filters aim together.
    static std::vector<HVCamp> JudgeAffectCamps(HVCamp srcCamp, std::span<const AffectUnitFilterData> filters,
                                                AffectCampFilterMode mode);
    /// The units of those camps that one of the filters admits.
    std::vector<const HVEntityUnit*> FilterAffectUnits(HVCamp srcCamp, std::span<const HVCamp> camps,
                                                       std::span<const AffectUnitFilterData> filters,
                                                       bool isSingleTarget) const;
    bool IsAffected(const HVEntityUnit& unit, std::span<const AffectUnitFilterData> filters) const;

    /// Weighs an area around where the unit will be by then.
    void SetDeployPositionWeights(const HVDeployInfoTargetData& order, const HVSkillData& skill, float secs,
                                  bool isTotem, const HVEntityUnit& target);
    void SetDeployPositionWeights(float range, float secs, const HVEntityUnit& target);
    void SetDeployPositionWeightsOfCircle(float radius, Vector2 position);
    void SetDeployPositionWeightsOfRect(const HVSkillData& skill, Vector2 position);
    /// The great wave rolls on, so it may start far before its victims.
    void SetDeployPositionWeightsOfTsunami(const HVSkillData& skill, Vector2 position,
                                           const HVDeployInfoTargetData& order, Vector2 targetSpeed);
    void RaiseRange(const SampleRange& range, std::string_view message);
    /// The part of the range that lies on the map.
    SampleRange OnMap(const SampleRange& range) const;
    void RaisePositionWeights(int32_t x, int32_t y);
    void ClearDeployPositionWeightMap();
    void PrintUnitTest() const;

    Vector2 GetRealPos(Sample sample) const;
    bool IsOnField(Vector2 futurePos) const;
    bool CheckDeployPositionOwner(const HVDeployInfoTargetData& order, Sample sample) const;
    bool CheckForceFront(std::span<const HVEntityUnit* const> units, Sample sample) const;

    template <class... A>
    void Debug(std::string_view format, const A&... arguments) const {
        _logger.Debug(format, "HVAIMachine", arguments...);
    }

    const HVBattleField& _battlefield;
    Foundation::ILogger& _logger;
    Foundation::Random _random;

    const int32_t _columns, _rows;                   ///< of the map
    const int32_t SAMPLE_CENTER_X, SAMPLE_CENTER_Y;  ///< the sample of the field's centre
    std::vector<int32_t> DeployPositionWeightsMap;   ///< column by column
    int32_t DeployPositionWeightMax = 0;
    std::vector<Sample> DeployPositionWeightMaxList;  ///< the best places, in the order in which they became so
};

}  // namespace Tavro::Gameplay::Halvane
