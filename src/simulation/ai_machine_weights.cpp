// The search of the deploy planner: where would an area cover most of those whom it is meant for?

#include <algorithm>
#include <cmath>

#include "simulation/ai_machine.h"
#include "simulation/battle_field.h"
#include "simulation/camp_rules.h"
#include "simulation/catalogue/catalogue.h"
#include "simulation/entity_unit.h"

namespace Tavro::Gameplay::Halvane {
namespace {

// Rounds down to a whole sample index counted from the field's centre, for the low edge of an
// area. Flooring before the cast matters below zero: -1.3 becomes -2.6 and then -3, whereas
// truncation alone would give -2 and pull the edge inwards.
int32_t FloorSample(float position) {
    return TruncateToInt(std::floor(position * static_cast<float>(HVAIMachine::SAMPLE_COUNT)));
}
// The counterpart for the high edge: 1.3 becomes 2.6 and then 3. Together the two round an area
// outwards, so no sample inside it is lost at the borders.
int32_t CeilSample(float position) {
    return TruncateToInt(std::ceil(position * static_cast<float>(HVAIMachine::SAMPLE_COUNT)));
}

bool Has(std::span<const HVCamp> camps, HVCamp camp) { return std::ranges::find(camps, camp) != camps.end(); }

}  // namespace

// Areas are drawn around the victims rather than around candidate places: a place reaches a unit
// when it lies in the same shape centred on that unit. Each unit raises the samples in its shape
// by one, so a sample's weight tells how often a skill, aura or attack would reach someone from
// there. On false the order keeps its position and target.
bool HVAIMachine::CalcBestDeployPositionOfSkills(HVDeployInfoTargetData& order, const SkillTimes& skills,
                                                 const TotemReach* totem) {
    // The map and the list of best places are members and still hold the previous search, so they
    // have to be emptied before anything is weighed.
    ClearDeployPositionWeightMap();
    const float auraRadius = totem ? totem->AuraRadius : 0.0f;
    for (const auto& [skill, secs] : skills) {
        Debug("[{0}.CalcBestDeployPositionOfSkills] Calc Skill = {1}, DeploySecs = {2}", skill->Id, secs);
        const bool isSingleTarget = skill->OwnRangeType == HVAffectRangeType::SingleTarget;

        std::vector<const HVEntityUnit*> units;
        // Units are looked up only if something below will use them: a target to pick, an aura or
        // an area. A single-target spell always passes here, which the pick further down relies
        // on.
        if (isSingleTarget || auraRadius > 0.0f || skill->AffectRadius > 0.0f) {
            std::vector<AffectUnitFilterData> filters;
            for (const int32_t id : skill->SpellAffectIds) {
                if (const auto* affect = HVUnitDataMgr::GetSpellAffectData(id, skill->Level)) {
                    filters.push_back({affect->TargetType, affect->TargetMilitaryType, affect->TargetUnitType});
                }
            }
            // A spell counts only camps at which all its affects aim, a totem those at which at
            // least one does. If one affect aims at camp A and another at A and B, the spell keeps
            // A and the totem keeps both.
            const auto camps = JudgeAffectCamps(
                order.OwnCamp, filters, totem ? AffectCampFilterMode::Union : AffectCampFilterMode::Intersection);
            // Concealment protects enemies only from being picked as the one target of a spell;
            // areas and totems still count them.
            units = FilterAffectUnits(order.OwnCamp, camps, filters, !totem && isSingleTarget);
            if (units.empty()) {
                Debug("[{0}.CalcBestDeployPositionOfSkills] No AffectUnit Target, Skip Judgement");
                continue;
            }
            Debug("[{0}.CalcBestDeployPositionOfSkills] AffectCamps.Count = {1}", camps.size());
        }

        if (isSingleTarget && !totem) {
            // The list cannot be empty here, since an empty one has already skipped the skill, so
            // the random index has at least one unit to fall on. The spell is settled at once,
            // without the map and without looking at later skills.
            const auto* target = units[static_cast<size_t>(_random.Below(static_cast<int32_t>(units.size())))];
            order.PosX = target->GetPos().X;
            order.PosY = target->GetPos().Y;
            order.TargetUid = target->Uid;
            Debug("[{0}.CalcBestDeployPositionOfSkills] SingleTarget Uid = {1}", order.TargetUid);
            return true;
        }
        // A totem's single-target skill has no area of its own to weigh; its units matter only for
        // the aura below.
        if (!isSingleTarget) {
            if (skill->AffectRadius == 0.0f) {
                Debug("[{0}.CalcBestDeployPositionOfSkills] Deploy directly with no target");
                continue;
            }
            WeighSkill(order, *skill, secs, totem != nullptr, units);
        }
        if (auraRadius > 0.0f) {
            Debug("[{0}.CalcBestDeployPositionOfSkills] SetDeployPositionWeights of AffectRange = {1}", auraRadius);
            for (const auto* unit : units)
                SetDeployPositionWeights(auraRadius, totem->FutureSecs, *unit);
        }
    }
    // This has to wait until all skills are weighed, because a later skill can still raise the
    // maximum and start the list of best places anew.
    if (totem) KeepTotemPositions(order, *totem);
    return ChoosePosition(order);
}

void HVAIMachine::WeighSkill(const HVDeployInfoTargetData& order, const HVSkillData& skill, float secs, bool isTotem,
                             std::span<const HVEntityUnit* const> units) {
    // The missile's flight is added to the delay, so that victims are expected where they will be
    // on impact. The check for a positive speed also keeps the divisions below from dividing by
    // zero. As secs is a copy, the addition holds for this skill alone.
    if (skill.ShiftSpeed > 0.0f) {
        if (skill.ShiftType == HVMissileType::FromBehind) {
            // The final place is not known yet, so the position already in the order serves to
            // estimate the flight. A distance of 12 at a speed of 6 adds 2 seconds.
            const Vector2 start = BattleRules::Get().MoveInfo(order.OwnCamp).MissileStartPos;
            secs += Distance(start, {order.PosX, order.PosY}) / skill.ShiftSpeed;
        } else if (skill.ShiftType == HVMissileType::FromSky) {
            secs += BattleRules::MissileFromSkyHeight / skill.ShiftSpeed;
        }
    }
    for (const auto* unit : units) {
        const bool isTotemUnit = unit->EntityUnitData->UnitType == HVUnitType::Totem;
        // A totem with exactly secs left counts as gone too. Units of other types are not checked
        // for their remaining time.
        if (isTotemUnit && unit->ExistRemainTime() <= secs) continue;  // it will be gone
        SetDeployPositionWeights(order, skill, secs, isTotem, *unit);
    }
}

// Adds the weight of the totem's attack and then strikes unsuitable places from the list of the
// best. The maximum itself stays, so places of lower weight do not move up, and the list may end
// up empty, which ChoosePosition takes as a refusal.
void HVAIMachine::KeepTotemPositions(const HVDeployInfoTargetData& order, const TotemReach& totem) {
    std::vector<const HVEntityUnit*> enemies;
    if (totem.AttackRadius > 0.0f) {
        Debug("[{0}.CalcBestDeployPositionOfSkills] SetDeployPositionWeights of AttackRange = {1}", totem.AttackRadius);
        std::vector<AffectUnitFilterData> filters;
        for (const auto* unit : totem.Units) {
            // The blocking totem is weighed against monsters of all military types, whatever its
            // own data names as its targets.
            const auto militaryType = unit->Id == BlockingUnitId ? HVMilitaryType::All : unit->TargetMilitaryType;
            filters.push_back({HVTargetCampType::Enemy, militaryType, HVUnitType::Monster});
        }
        const auto camps = JudgeAffectCamps(order.OwnCamp, filters, AffectCampFilterMode::Union);
        enemies = FilterAffectUnits(order.OwnCamp, camps, filters, false);
        for (const auto* enemy : enemies)
            SetDeployPositionWeights(totem.AttackRadius, totem.FutureSecs, *enemy);
    }
    // The owner check applies to all totems, the check against the enemies only to those that
    // belong in front. Without an attack radius the list of enemies handed to it is empty.
    std::erase_if(DeployPositionWeightMaxList, [&](Sample sample) {
        return !CheckDeployPositionOwner(order, sample) || (totem.ForceFront && !CheckForceFront(enemies, sample));
    });
}

// Draws one of the equally good places at random. The order is written only after the checks have
// passed, so a refusal leaves it as it was.
bool HVAIMachine::ChoosePosition(HVDeployInfoTargetData& order) {
    // A single best place is never taken: the opponent would be too exact.
    if (DeployPositionWeightMax < 1 || DeployPositionWeightMaxList.size() < 2) {
        Debug("[{0}.CalcBestDeployPositionOfSkills] Invalid Best Pos, Cancel Deploy");
        return false;
    }
    const auto count = static_cast<int32_t>(DeployPositionWeightMaxList.size());
    const Sample best = DeployPositionWeightMaxList[static_cast<size_t>(_random.Below(count))];
    Debug("[{0}.CalcBestDeployPositionOfSkills] Map[{1},{2}] = {3}", best.X, best.Y, DeployPositionWeightMax);
    const Vector2 position = GetRealPos(best);
    order.PosX = position.X;
    order.PosY = position.Y;
    Debug("[{0}.CalcBestDeployPositionOfSkills] Deploy.Pos = ({1},{2})", order.PosX, order.PosY);
    PrintUnitTest();
    return true;
}

// The first filter fills the list in both modes; later ones either narrow it or add to it. Without
// filters no camp results, and FilterAffectUnits then finds nobody. No camp is listed twice.
std::vector<HVCamp> HVAIMachine::JudgeAffectCamps(HVCamp srcCamp, std::span<const AffectUnitFilterData> filters,
                                                  AffectCampFilterMode mode) {
    std::vector<HVCamp> camps;
    for (size_t i = 0; i < filters.size(); ++i) {
        const auto aimedAt = HVUtility::JudgeSpellTargetCamps(filters[i].TargetType, srcCamp);
        if (i > 0 && mode == AffectCampFilterMode::Intersection) {
            std::erase_if(camps, [&](HVCamp camp) { return !Has(aimedAt, camp); });
            continue;
        }
        for (const HVCamp camp : aimedAt) {
            if (!Has(camps, camp)) camps.push_back(camp);
        }
    }
    return camps;
}

// The returned pointers refer to units of the battlefield and are meant for use within the same
// search, not for keeping.
std::vector<const HVEntityUnit*> HVAIMachine::FilterAffectUnits(HVCamp srcCamp, std::span<const HVCamp> camps,
                                                                std::span<const AffectUnitFilterData> filters,
                                                                bool isSingleTarget) const {
    std::vector<const HVEntityUnit*> units;
    if (camps.empty()) {
        Debug("[{0}.FilterAffectUnits] No AffectCamp Target");
        return units;
    }
    for (const auto& [uid, other] : _battlefield.UnitMap()) {
        const auto* unit = other->AsEntityUnit();
        if (!unit || !Has(camps, unit->OwnCamp)) continue;
        // Concealment counts only against the other side; units of the caster's own camp can still
        // be picked.
        const bool isConcealed = unit->BuffValue(HVBuffType::ConcealFlag) != 0 && unit->OwnCamp != srcCamp;
        if (isSingleTarget && isConcealed) continue;
        if (IsAffected(*unit, filters)) units.push_back(unit);
    }
    return units;
}

// One and the same filter must accept both the unit type and the military type. A unit that suits
// the first filter only by type and the second only by military type is not affected.
bool HVAIMachine::IsAffected(const HVEntityUnit& unit, std::span<const AffectUnitFilterData> filters) const {
    const auto& data = *unit.EntityUnitData;
    const bool isAffected = std::ranges::any_of(filters, [&](const auto& filter) {
        return HVUtility::CanAttackWithUnitType(filter.TargetUnitType, data.UnitType) &&
               HVUtility::CanAttackWithMilitaryType(filter.TargetMilitaryType, data.MilitaryType);
    });
    if (isAffected) {
        Debug("[{0}.CalcBestDeployPositionOfSpell] AffectUnit.Uid = {1}", unit.Uid);
    } else {
        Debug("[{0}.CalcBestDeployPositionOfSpell] Skip Uid = {1}, UnitType = {2}, IsGround = {3}", unit.Uid,
              data.UnitType, data.IsGround());
    }
    return isAffected;
}

void HVAIMachine::SetDeployPositionWeights(const HVDeployInfoTargetData& order, const HVSkillData& skill, float secs,
                                           bool isTotem, const HVEntityUnit& target) {
    const Vector2 speed = target.DirSpeed;
    Debug("[{0}.SetDeployPositionWeights] targetPos = ({1} , {2}) targetSpeed = ({3} , {4}) , deploySecs = {5}",
          target.GetPos().X, target.GetPos().Y, speed.X, speed.Y, secs);
    if (!isTotem) {
        const auto* spell =
            dynamic_cast<const HVSpellData*>(HVUnitDataMgr::GetUnitData(order.DeployId, order.DeployLevel));
        // A channelled spell works over a stretch of time, so its victims are expected at the
        // middle of it: 6 pulses of 0.5 seconds last 3 seconds and add 1.5.
        if (spell) secs += static_cast<float>(spell->ChannelNum) * spell->ChannelPeriod * 0.5f;
    }
    // The unit is assumed to keep its present course and speed. From (2, -4) at a speed of (0,
    // 1.5) it is expected at (2, -1) after 2 seconds. If that lies off the field, the unit adds no
    // weight at all.
    const Vector2 futurePos = target.GetPos() + speed * secs;
    if (!IsOnField(futurePos)) return;
    if (skill.OwnRangeType == HVAffectRangeType::Circle) {
        SetDeployPositionWeightsOfCircle(skill.AffectRadius, futurePos);
    } else if (skill.OwnRangeType == HVAffectRangeType::Rectangle) {
        if (order.DeployId == static_cast<int32_t>(HVCardId::Tsunami)) {
            SetDeployPositionWeightsOfTsunami(skill, futurePos, order, speed);
        } else {
            SetDeployPositionWeightsOfRect(skill, futurePos);
        }
    }
}

void HVAIMachine::SetDeployPositionWeights(float range, float secs, const HVEntityUnit& target) {
    const Vector2 speed = target.DirSpeed;
    Debug(
        "[{0}.SetDeployPositionWeights] targetPos = ({1} , {2}) targetSpeed = ({3} , {4}) , deploySecs = {5}, affectRange = {6}",
        target.GetPos().X, target.GetPos().Y, speed.X, speed.Y, secs, range);
    const Vector2 futurePos = target.GetPos() + speed * secs;
    if (IsOnField(futurePos)) SetDeployPositionWeightsOfCircle(range, futurePos);
}

// The field is centred on the origin and its edges belong to it: a GridXNum of 10 admits X from -5
// to 5.
bool HVAIMachine::IsOnField(Vector2 futurePos) const {
    const auto& rules = BattleRules::Get();
    if (std::abs(futurePos.X) <= static_cast<float>(rules.GridXNum) * 0.5f &&
        std::abs(futurePos.Y) <= static_cast<float>(rules.GridYNum) * 0.5f) {
        return true;
    }
    Debug("[{0}.SetDeployPositionWeights] futurePos is out of range");
    return false;
}

void HVAIMachine::SetDeployPositionWeightsOfCircle(float radius, Vector2 position) {
    Debug("[{0}.SetDeployPositionWeightsOfCircle] deployPos = ({1} , {2})", position.X, position.Y);
    const SampleRange range{FloorSample(position.X - radius), CeilSample(position.X + radius),
                            FloorSample(position.Y - radius), CeilSample(position.Y + radius)};
    Debug("[{0}.SetDeployPositionWeightsOfCircle] TestRange x = [{1} , {2}] y = [{3} , {4}]", range.Left, range.Right,
          range.Bottom, range.Top);
    // The rounded box is only a first selection; the distance check inside the loops cuts the
    // circle out of it. With a radius of 1 around X = 0.3 the columns run from -2 to 3, yet column
    // 3 lies at 1.5, 1.2 away, and gets nothing.
    const auto [left, right, bottom, top] = OnMap(range);
    for (int32_t x = left; x <= right; ++x) {
        for (int32_t y = bottom; y < top; ++y) {
            const double dx = static_cast<float>(x) * SAMPLE_SIZE - position.X;
            const double dy = static_cast<float>(y) * SAMPLE_SIZE - position.Y;
            if (std::sqrt(dx * dx + dy * dy) <= radius) RaisePositionWeights(x, y);
        }
    }
}

void HVAIMachine::SetDeployPositionWeightsOfRect(const HVSkillData& skill, Vector2 position) {
    Debug("[{0}.SetDeployPositionWeightsOfRect] deployPos = ({1} , {2})", position.X, position.Y);
    // For a rectangle the two radii are full side lengths, along X and along Y, and are therefore
    // halved. Sides of 3 and 2 around (1, 0) give columns -1 to 5 and rows from -2 up to, but not
    // including, 2.
    const float a = skill.AffectRadius * 0.5f;
    const float b = skill.AffectRadius2 * 0.5f;
    RaiseRange({FloorSample(position.X - a), CeilSample(position.X + a), FloorSample(position.Y - b),
                CeilSample(position.Y + b)},
               "[{0}.SetDeployPositionWeightsOfRect] TestRange x = [{1} , {2}] y = [{3} , {4}]");
}

void HVAIMachine::SetDeployPositionWeightsOfTsunami(const HVSkillData& skill, Vector2 position,
                                                    const HVDeployInfoTargetData& order, Vector2 targetSpeed) {
    Debug("[{0}.SetDeployPositionWeightsOfTsunami] deployPos = ({1} , {2})", position.X, position.Y);
    const float a = skill.AffectRadius * 0.5f;
    const float b = skill.AffectRadius2 * 0.5f;
    float low = position.Y - b;
    float high = position.Y + b;
    const auto* wave = dynamic_cast<const HVSpellData*>(HVUnitDataMgr::GetUnitData(order.DeployId, order.DeployLevel));
    // Without spell data for the card the area stays a plain rectangle. Otherwise it is stretched
    // along Y on one side only, chosen by the camp; its width never changes.
    if (wave) {
        const auto pulses = static_cast<float>(wave->ChannelNum);
        const float flight = targetSpeed.Y * (pulses * wave->ChannelPeriod);
        const float way = wave->ChannelSpeed * pulses;
        // With high at 1, a target speed of 0.5, 4 pulses of 1 second and a ChannelSpeed of 2,
        // flight is 2 and way is 8, so high becomes 11.
        if (order.OwnCamp == HVCamp::Player2) high = high + flight + way;
        if (order.OwnCamp == HVCamp::Player1) low = low - flight - way;
    }
    RaiseRange({FloorSample(position.X - a), CeilSample(position.X + a), FloorSample(low), CeilSample(high)},
               "[{0}.SetDeployPositionWeightsOfTsunami] TestRange x = [{1} , {2}] y = [{3} , {4}]");
}

void HVAIMachine::RaiseRange(const SampleRange& range, std::string_view message) {
    Debug(message, range.Left, range.Right, range.Bottom, range.Top);
    const auto [left, right, bottom, top] = OnMap(range);
    for (int32_t x = left; x <= right; ++x) {
        for (int32_t y = bottom; y < top; ++y)
            RaisePositionWeights(x, y);
    }
}

// Right is inclusive and Top is not, hence the extra -1 for the columns alone. With 10 columns and
// 10 rows around a centre at 5, Right is held to 4 and Top to 5, so the last index in both
// directions is 9. A range wholly off the map ends up reversed, and the loops over it do not run.
HVAIMachine::SampleRange HVAIMachine::OnMap(const SampleRange& range) const {
    return {std::max(range.Left, -SAMPLE_CENTER_X), std::min(range.Right, _columns - 1 - SAMPLE_CENTER_X),
            std::max(range.Bottom, -SAMPLE_CENTER_Y), std::min(range.Top, _rows - SAMPLE_CENTER_Y)};
}

// Expects coordinates already cut by OnMap, as the index is not checked here. Weights grow by one
// at a time, so a sample enters the current list once at most. If A and B both reach 1 the list is
// A, B; when A reaches 2 it is A alone, and B joins again on reaching 2.
void HVAIMachine::RaisePositionWeights(int32_t x, int32_t y) {
    const Sample sample{x + SAMPLE_CENTER_X, y + SAMPLE_CENTER_Y};
    const int32_t weight = ++DeployPositionWeightsMap[static_cast<size_t>(sample.X * _rows + sample.Y)];
    if (weight > DeployPositionWeightMax) {
        DeployPositionWeightMaxList.clear();
        DeployPositionWeightMax = weight;
    }
    if (weight == DeployPositionWeightMax) DeployPositionWeightMaxList.push_back(sample);
}

// All three belong together: an old maximum left standing would keep the samples of the new search
// out of the list.
void HVAIMachine::ClearDeployPositionWeightMap() {
    std::ranges::fill(DeployPositionWeightsMap, 0);
    DeployPositionWeightMax = 0;
    DeployPositionWeightMaxList.clear();
}

void HVAIMachine::PrintUnitTest() const {
    // Leaves early because building the text for the whole map would be wasted if the logger drops
    // it.
    if (!_logger.Passes(Foundation::LogLevel::Debug)) return;
    Debug("[{0}.PrintUnitTest]");
    for (int32_t x = 0; x < _columns; ++x) {
        std::string weights;
        for (int32_t y = 0; y < _rows; ++y) {
            if (y > 0) weights += ", ";
            weights += std::to_string(DeployPositionWeightsMap[static_cast<size_t>(x * _rows + y)]);
        }
        _logger.Debug("[{0}]", weights);
    }
}

// Undoes the shift of RaisePositionWeights: the centre sample gives 0, and one 3 further along
// gives 1.5.
Vector2 HVAIMachine::GetRealPos(Sample sample) const {
    return {static_cast<float>(sample.X - SAMPLE_CENTER_X) * SAMPLE_SIZE,
            static_cast<float>(sample.Y - SAMPLE_CENTER_Y) * SAMPLE_SIZE};
}

}  // namespace Tavro::Gameplay::Halvane
