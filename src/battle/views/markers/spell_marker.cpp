/*
 * Previews a spell card by moving its area over the field and lighting the units it would reach.
 * CheckAvailable turns the card into a range and a summary of its affects; each hit in OnRaycast
 * then moves the marker and runs Highlight over the views gathered from the spawn and despawn
 * messages. For a single-target spell Highlight also stores the nearest unit's Uid, which
 * BaseAdapter fetches through GetSingleTarget. A present _spellRange marks a running drag, and
 * OnDragEnd empties it.
 */
#include "battle/views/markers/spell_marker.h"

#include <limits>

#include "battle/session/battle_agent.h"
#include "battle/session/modes/base_adapter.h"
#include "battle/views/field/field_config.h"
#include "battle/views/units/entity_unit.h"
#include "framework/message_cmd.h"
#include "simulation/battle_field.h"
#include "simulation/catalogue/catalogue.h"
#include "simulation/entity_unit.h"
#include "simulation/unit_factory.h"
#include "tables/client_records.h"

namespace Tavro::Gameplay::Halvane {

using Engine::Vec3;

namespace {

void Light(EntityUnit& view) { view.SwitchRendererState(RendererState::InSpellRange, RendererState::None); }

void Unlight(EntityUnit& view) {
    view.SwitchRendererState(RendererState::Default,
                             RendererState::OnHit | RendererState::OnGlow | RendererState::InSpellRange);
}

/// Two kinds of target make `both`; a kind that is neither counts for nothing.
template <class Kind>
void Widen(Kind& sum, Kind kind, Kind one, Kind other, Kind both) {
    // From None the first known kind is taken as it is, a repeat changes nothing, and a different
    // one gives `both`: Ground, Ground, Sky leads to Ground, Ground, All. Once reached, `both`
    // stays.
    if (kind == one || kind == other || kind == both) sum = sum == Kind::None || sum == kind ? kind : both;
}

}  // namespace

// Merges a skill's affects into one, so that a unit can be tested once instead of once per affect.
// The result is empty if no id leads to data.
std::optional<HVSpellAffectData> SummariseAffects(const HVSkillData& skill) {
    std::optional<HVSpellAffectData> sum;
    for (const int32_t id : skill.SpellAffectIds) {
        const HVSpellAffectData* affect = id > 0 ? HVUnitDataMgr::GetSpellAffectData(id, skill.Level) : nullptr;
        if (!affect) continue;
        if (!sum) {
            // The first usable affect supplies the id, the buff flag, the type and the argument;
            // later ones only widen the target kinds.
            sum.emplace();
            sum->SourceType = HVEffectSourceType::SpellAffect;
            sum->Id = id;
            sum->IsBuff = affect->IsBuff;
            sum->AffectType = affect->AffectType;
            sum->Arg = affect->Arg;
        }
        Widen(sum->TargetUnitType, affect->TargetUnitType, HVUnitType::Monster, HVUnitType::Totem, HVUnitType::All);
        Widen(sum->TargetMilitaryType, affect->TargetMilitaryType, HVMilitaryType::Ground, HVMilitaryType::Sky,
              HVMilitaryType::All);
        Widen(sum->TargetType, affect->TargetType, HVTargetCampType::Enemy, HVTargetCampType::Friend,
              HVTargetCampType::Both);
    }
    return sum;
}

void SpellUnitMarker::OnCreate() {
    UnitBaseMarker::OnCreate();
    TintAsArea();
    _playerCamp = HVBattleAgent::Instance().PlayerCamp();
    MessageSystem::MessageCmd::SpawnUnitModel.AddListener(this, &SpellUnitMarker::RegisterEntity);
    MessageSystem::MessageCmd::DespawnUnitModel.AddListener(this, &SpellUnitMarker::UnregisterEntity);
    BaseAdapter::Instance().GetSingleSkillTarget = {this, &SpellUnitMarker::GetSingleTarget};
}

// --- The area ---

bool SpellUnitMarker::CheckAvailable(const HVCardData& data) {
    // Cleared ahead of the early return, so that a refused card doesn't keep the target of the one
    // before.
    _targetUid = 0;
    const auto* card = dynamic_cast<const HVSpellCardClientData*>(&data);
    const HVSkillData* skill = card ? HVUnitDataMgr::GetSkillData(card->SkillRef, card->Level) : nullptr;
    if (!skill) return false;
    _deployType = card->DeployInitPosType;
    _isSingleTarget = skill->OwnRangeType == HVAffectRangeType::SingleTarget;
    _affectData = SummariseAffects(*skill);

    const float forward = BattleRules::Get().MoveInfo(_playerCamp).YSpeedFactor;
    const float travel = static_cast<float>(card->ChannelNum) * card->ChannelSpeed;
    // A single-target skill searches a circle of AffectRadius for candidates, and Highlight picks
    // one of them.
    _spellRange = HVSpellAffectRange{_isSingleTarget ? HVAffectRangeType::Circle : skill->OwnRangeType,
                                     skill->AffectRadius, skill->AffectRadius2, Vector2{0, forward}};
    _showsRectangle = skill->AffectRadius2 > 0 || travel > 0;
    if (_showsRectangle) {
        // The travel lengthens the rectangle: ChannelNum 3 at ChannelSpeed 2 adds 6 to an
        // AffectRadius2 of 4, making 10. With a forward of 1 the sprite's centre moves 5 ahead,
        // which leaves its near edge at the marker.
        _spellRange->OwnRangeType = HVAffectRangeType::Rectangle;
        _spellRange->Arg2 += travel;
        AreaSprite().Object().SetLocalScale({_spellRange->Arg1, _spellRange->Arg2, 0});
        AreaSprite().Object().SetLocalPosition({0, 0.001f, forward * _spellRange->Arg2 / 2});
    } else {
        AreaSprite().Object().SetLocalScale({2 * skill->AffectRadius, 0.001f, 2 * skill->AffectRadius});
    }
    return true;
}

void SpellUnitMarker::OnRaycast(const std::optional<Vec3>& hit) {
    if (!hit) return;
    const Engine::Vec2 half = BattleFieldBuilderConfig::Instance().BattleAreaSize * 0.5f;
    // The field is centred on the origin and half.y bounds z: on a field 18 wide, a hit at x = 11
    // is pulled back to 9.
    Vec3 place(std::clamp(hit->x, -half.x, half.x), hit->y, std::clamp(hit->z, -half.y, half.y));
    // The search changes x and z in place, so it has to run before the position is set.
    if (_deployType == HVDeployInitPosType::AtStart)
        HVUnitFactory::FindAvailableDeployPos(place.x, place.z, _deployType, _playerCamp, HVUnitFactory::Region());
    Object().SetPosition(place);
    Highlight();  // the card may be dropped before the next update
}

void SpellUnitMarker::OnDragEnd() {
    // The exchange empties the range and tells whether there was one, so a second call does
    // nothing and a late Highlight can't light the units again.
    if (!std::exchange(_spellRange, std::nullopt)) return;
    for (const auto& view : _battleFieldEntity) {
        if (view) Unlight(*view);
    }
}

// --- The targets ---

void SpellUnitMarker::RegisterEntity(EntityUnit* unit) { _battleFieldEntity.emplace_back(unit); }

void SpellUnitMarker::UnregisterEntity(EntityUnit* unit) {
    unit->SwitchRendererState(RendererState::Default, static_cast<RendererState>(0xFFFE));
    // References that have lapsed are swept out along with the unit itself.
    std::erase_if(_battleFieldEntity, [unit](const auto& listed) { return !listed || listed.Get() == unit; });
}

bool SpellUnitMarker::IsValidTarget(const HVEntityUnit& unit) const {
    // A totem is also over once its time has run out, even with Hp left.
    const bool isOver = unit.Hp < 1 || (unit.UnitData->UnitType == HVUnitType::Totem && unit.ExistRemainTime() <= 0);
    // An empty summary makes each unit invalid, and testing it here comes before it is
    // dereferenced below.
    return !isOver && _affectData &&
           HVBattleAgent::Instance().BattleField()->IsValidSpellAffectTarget(
               /*isSelectMode=*/true, *_affectData, _isSingleTarget, /*srcUnitUid=*/0, _playerCamp, unit,
               /*searchSubmitCamp=*/false);
}

void SpellUnitMarker::Highlight() {
    if (!_spellRange) return;
    // With the area sprite disabled no unit counts as reached, so the loop only puts out lights.
    const bool showSpellArea = AreaSprite().IsEnabled();
    // The sprite's position is used rather than the marker's, because a rectangle's centre lies
    // ahead of the marker.
    const Vec3 centre = AreaSprite().Object().Position();
    const Vector2 point{centre.x, centre.z};

    _targetUid = 0;
    EntityUnit* nearest = nullptr;
    float nearestDistance = std::numeric_limits<float>::infinity();
    for (const auto& view : _battleFieldEntity) {
        const HVEntityUnit* unit = view ? view->Entity() : nullptr;
        if (!unit) continue;
        const bool isReached = showSpellArea && IsValidTarget(*unit) && _spellRange->InRange(*unit, point);
        // An area spell lights what it reaches at once, and _targetUid stays 0.
        if (isReached && !_isSingleTarget) {
            Light(*view);
            continue;
        }
        Unlight(*view);
        // A single-target spell unlights each unit here and lights the winner after the loop,
        // since a nearer one may still follow. A unit out of reach gets the current best distance,
        // which fails the strict comparison. Ties go to the one listed first: with distances 5, 3
        // and 3 the second unit wins.
        const float distance = isReached ? unit->DistBetweenEntityUnit(point, unit->GetPos(), 0, 0) : nearestDistance;
        if (distance < nearestDistance) {
            nearestDistance = distance;
            nearest = view.Get();
            _targetUid = unit->Uid;
        }
    }
    if (nearest) Light(*nearest);
}

int32_t SpellUnitMarker::GetSingleTarget() const {
    // The unit may have left the field since the last Highlight, so it is looked up again; 0
    // stands for no target.
    return HVBattleAgent::Instance().BattleField()->FindUnit(_targetUid) ? _targetUid : 0;
}

}  // namespace Tavro::Gameplay::Halvane
