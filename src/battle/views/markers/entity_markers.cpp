/*
 * Previews the units of monster and totem cards as faded models. CheckAvailable in the derived
 * markers accepts the card, shapes the area sprite and calls OpenModel, which makes the placement
 * helper and starts loading the models. OnRaycast needs that helper as soon as it gets a hit, so
 * OpenModel has to come first. From then on each raycast moves the whole object and sets the
 * models' alpha and shadows, until OnClose releases them.
 */
#include "battle/views/markers/entity_markers.h"

#include "battle/views/models/model_group_controller.h"
#include "engine/render/camera.h"
#include "engine/render/render_system.h"
#include "framework/message_cmd.h"
#include "simulation/catalogue/catalogue.h"
#include "tables/client_records.h"

namespace Tavro::Gameplay::Halvane {

using Engine::Vec3;

namespace {

constexpr int32_t TotemsWithLane[] = {500030100, 500050300};
// UnitGroup only views its arrays, so the totem's offsets need storage that outlives
// CheckAvailable.
constexpr float NoOffset[] = {0};

}  // namespace

void EntityUnitMarker::Describe(Engine::Type<EntityUnitMarker>& type) {
    type.Inherit<UnitBaseMarker>();
    type.Required(TAVRO_MEMBERS(EntityUnitMarker, _modelGroupController));
    type.Fields(TAVRO_MEMBERS(EntityUnitMarker, _fadeAlpha));
}

void EntityUnitMarker::OnCreate() {
    UnitBaseMarker::OnCreate();
    _modelGroupController->OnRefreshStatusAnchor = {this, &EntityUnitMarker::RefreshStatusAnchor};
}

void EntityUnitMarker::OpenModel(const HVMonsterCardData& card, const UnitGroup& units) {
    _deployHelper = DeployPosFactory::Create(card.DeployInitPosType, card.DeployTerritoryType);
    _units = units;
    ModelGroupInitData ghosts;
    for (size_t i = 0; i < units.UnitIds.size(); ++i) {
        // A unit whose data is absent or has no view columns gets no ghost, but it remains in
        // _units and so still takes part in the search for a place. The Y offsets lie on the
        // ground and go into z.
        const auto* look = dynamic_cast<const AttributeData::UnitViewColumns*>(
            HVUnitDataMgr::GetUnitData(units.UnitIds[i], units.UnitLvs[i]));
        if (look) ghosts.Models.emplace_back(look->ModelId, Vec3(units.PosXOffsets[i], 0, units.PosYOffsets[i]), 0.0f);
    }
    // Naming the class bypasses the totem's override, so only the ghosts are hidden and nothing
    // moves.
    EntityUnitMarker::OnRaycast(std::nullopt);  // unseen until the pointer is over the field
    StartRoutine(_modelGroupController->Init(std::move(ghosts)));
}

void EntityUnitMarker::OnClose() {
    _modelGroupController->Release();
    // The views are dropped along with the models, so a closed marker holds no pointers into the
    // card's data.
    _units = {};
}

void EntityUnitMarker::OnRaycast(const std::optional<Vec3>& hit) {
    if (hit) {
        Object().SetPosition(_deployHelper->GetPos(*hit, _units, UnitType()));
        Object().SetRotation(_deployHelper->GetRotation());
    }
    // Without a hit the object stays where it last was, and just the ghosts and their shadows
    // vanish.
    _modelGroupController->ForcedSetAlpha(hit ? _fadeAlpha : 0);
    _modelGroupController->ForcedSetShadowActive(hit.has_value());
}

void EntityUnitMarker::RefreshStatusAnchor(Engine::SceneObject& anchor) {
    const auto* camera = Engine::RenderSystem::Current().MainCamera();
    if (!camera) return;
    // Both points are projected first, so the offset is in screen units: an anchor at 340 above an
    // origin at 300 gives 40.
    MessageSystem::MessageCmd::SetNameOffset.BroadcastIfHeard(camera->WorldToScreen(anchor.Position()).y -
                                                              camera->WorldToScreen(Object().Position()).y);
}

// --- Monsters ---

void MonsterUnitMarker::OnCreate() {
    EntityUnitMarker::OnCreate();
    // Read before a card can stretch the sprite, because UpdateRootSprite goes back to this width.
    _spriteWidth = _rootSprite->Object().LocalScale().x;
}

bool MonsterUnitMarker::CheckAvailable(const HVCardData& data) {
    const auto* card = dynamic_cast<const HVMonsterCardData*>(&data);
    if (!card) return false;
    const UnitGroup units{card->MonsterIds, card->MonsterLvs, card->PosXOffsets, card->PosYOffsets};
    UpdateRootSprite(*card, units);
    OpenModel(*card, units);
    return true;
}

void MonsterUnitMarker::UpdateRootSprite(const HVMonsterCardData& card, const UnitGroup& units) {
    Engine::SceneObject& sprite = _rootSprite->Object();
    Vec3 scale = sprite.LocalScale(), position = sprite.LocalPosition();
    // Width and centre are reset first, since the card before may have left a strip behind.
    scale.x = _spriteWidth;
    position.x = 0;
    if (card.DeployInitPosType == HVDeployInitPosType::AtStart) {
        // Left and Right are distances to either side of the origin: 1 and 3 give a width of 4
        // centred at x = 1, which spans -1 to 3.
        const auto region = HVUnitFactory::GetUnitsDeployRegion(units);
        scale.x = region.Left + region.Right;
        position.x = (region.Right - region.Left) / 2;
    }
    sprite.SetLocalScale(scale);
    sprite.SetLocalPosition(position);
}

// --- Totems ---

void TotemUnitMarker::Describe(Engine::Type<TotemUnitMarker>& type) {
    type.Inherit<EntityUnitMarker>();
    type.Fields(TAVRO_MEMBERS(TotemUnitMarker, FixedRectanglePosition));
}

void TotemUnitMarker::OnCreate() {
    EntityUnitMarker::OnCreate();
    TintAsArea();
}

bool TotemUnitMarker::CheckAvailable(const HVCardData& data) {
    const auto* card = dynamic_cast<const HVMonsterCardData*>(&data);
    // The test for an empty list protects the reads of element 0 and the spans of one below; the
    // levels must be as long as the ids.
    if (!card || card->MonsterIds.empty()) return false;
    const auto* totem =
        dynamic_cast<const HVTotemData*>(HVUnitDataMgr::GetUnitData(card->MonsterIds[0], card->MonsterLvs[0]));
    if (!totem) return false;
    // The scale is a full width, so a radius of 3 becomes 6 on both ground axes.
    _rootSprite->Object().SetLocalScale({2 * totem->AuraRadius, 0.001f, 2 * totem->AuraRadius});
    _showsRectangle = std::ranges::count(TotemsWithLane, totem->Id) > 0;
    // Only the first unit is shown, with zero offsets, so that it stands in the middle of its
    // aura.
    OpenModel(*card, {std::span(card->MonsterIds).first(1), std::span(card->MonsterLvs).first(1), NoOffset, NoOffset});
    return true;
}

void TotemUnitMarker::OnRaycast(const std::optional<Vec3>& hit) {
    // The base call must come first, as it moves the object to the landing place whose x the lane
    // takes. The lane's y and z stay fixed: at x = 2, a fixed position of (0, 0, 5) becomes (2, 0,
    // 5).
    EntityUnitMarker::OnRaycast(hit);
    if (_showsRectangle && _rectangleSprite)
        _rectangleSprite->Object().SetPosition(FixedRectanglePosition + Vec3(Object().Position().x, 0, 0));
}

}  // namespace Tavro::Gameplay::Halvane
