#include "battle/views/markers/unit_base_marker.h"

#include <algorithm>
#include <map>
#include <utility>

#include "battle/session/hand/card_game_manager.h"
#include "battle/session/modes/base_adapter.h"
#include "battle/session/modes/ui_color.h"
#include "framework/message_cmd.h"
#include "simulation/catalogue/catalogue.h"
#include "tables/client_records.h"
#include "ui/cards/card.h"

namespace Tavro::Gameplay::Halvane {

using Engine::Pointer;
using Engine::PointerHit;
using Engine::Vec3;
namespace MessageCmd = MessageSystem::MessageCmd;

namespace {

auto& LiveMarkers() { return Engine::Game::Current().System<std::map<HVUnitType, Engine::Ref<UnitBaseMarker>>>(); }

/// A bubble or banner of the screen may stand between the finger and the ground.
Vec3 GroundUnder(const Engine::PointerEvent& pointer) {
    const auto isInWorld = [](const PointerHit& hit) { return hit.CameraDepth != PointerHit::Overlay; };
    const auto behind = std::ranges::find_if(pointer.Hits, isInWorld);
    return (isInWorld(pointer.Hit) || behind == pointer.Hits.end() ? pointer.Hit : *behind).WorldPosition;
}

}  // namespace

UnitBaseMarker* UnitBaseMarker::Instance(HVUnitType type) { return LiveMarkers()[type].Get(); }

void UnitBaseMarker::Describe(Engine::Type<UnitBaseMarker>& type) {
    type.Required(TAVRO_MEMBERS(UnitBaseMarker, _rootSprite));
    type.Fields(TAVRO_MEMBERS(UnitBaseMarker, _rectangleSprite));
}

void UnitBaseMarker::OnCreate() {
    MessageCmd::CardBeginDrag.AddListener(this, &UnitBaseMarker::OnDragStart);
    MessageCmd::CardDragging.AddListener(this, &UnitBaseMarker::OnDragging);
    MessageCmd::CardEndDrag.AddListener(this, &UnitBaseMarker::OnCardEndDrag);
    MessageCmd::OnClickHandCard.AddListener(this, &UnitBaseMarker::OnClickHandCard);
    MessageCmd::LimitDeployPosition.AddListener(this, &UnitBaseMarker::SetKeepPos);
    MessageCmd::PostBattleFighting.AddListener(
        this, [this](const MessageSystem::ReadyCollector&) { _deployMaskHelper.Close(); });
    LiveMarkers()[UnitType()] = this;
    BaseAdapter::Instance().GetMarkerPosition.Add(this, &UnitBaseMarker::GetMarkerPos);
}

Vec3 UnitBaseMarker::GetMarkerPos(HVUnitType type) const {
    return type == UnitType() ? Object().Position() * Vec3(1, 0, 1) : Vec3(0);
}

// --- A card's way ---

void UnitBaseMarker::OnClickHandCard(int id, int level) {
    if (const HVCardData* card = HVUnitDataMgr::GetCardData(id, level, /*isStrictMode=*/true)) return OpenMask(*card);
    Framework::DebugLogger::LogError("Can't find card data. id:{0}, level:{1}", id, level);
}

void UnitBaseMarker::OnDragStart(const Pointer& pointer, ICard* card) {
    if (!card) return;
    // Whoever hears first clears the field for all: a marker that closed later would close the new label.
    for (const auto& [type, marker] : LiveMarkers()) {
        if (marker && marker->_isActive && marker->_dragging != pointer) marker->Close();
    }
    _dragging = pointer;

    const HVCardData* data = HVUnitDataMgr::GetCardData(card->ID, 1, /*isStrictMode=*/true);
    _isActive = data && data->UnitType == UnitType() && CheckAvailable(*data);
    if (!_isActive) return;
    MessageCmd::SetNameOffset.BroadcastIfHeard(0.0f);
    OpenRootSprite(*data);
    OpenMask(*data);
}

void UnitBaseMarker::OnDragging(const Pointer& pointer, bool onPlayGround) {
    if (!_isActive || !_dragging) return;
    AreaSprite().SetEnabled(onPlayGround);
    (onPlayGround ? MessageCmd::ShowUnitMarker : MessageCmd::HideUnitMarker).BroadcastIfHeard();
    if (!onPlayGround) return OnRaycast(std::nullopt);

    Vec3 hit = GroundUnder(*pointer);
    if (_keepPos) pointer->Hit.WorldPosition = hit = {_keepPos->x, hit.y, _keepPos->y};
    OnRaycast(hit);
}

void UnitBaseMarker::OnCardEndDrag(const Pointer& pointer, ClickResult useResult) {
    // The waiting card has got its energy while the next one is dragged, whose marker must stay.
    if (_dragging && pointer == _waiting && pointer != _dragging) return;
    _dragging = nullptr;
    const bool hasWaited = pointer == std::exchange(_waiting, useResult == ClickResult::Cache ? pointer : nullptr);
    if (_isActive) OnDragEnd();
    if (useResult == ClickResult::Cache) return;
    Close();
    // After a miss the card is still selected, and after a wait maybe another one.
    if (useResult == ClickResult::Success && !hasWaited) _deployMaskHelper.Close();
}

void UnitBaseMarker::Close() {
    CloseRootSprite();
    _isActive = false;
    OnClose();
}

// --- What it shows ---

Engine::Renderer& UnitBaseMarker::AreaSprite() const {
    return _showsRectangle && _rectangleSprite ? *_rectangleSprite : *_rootSprite;
}

void UnitBaseMarker::TintAsArea() {
    for (const auto& sprite : {_rootSprite, _rectangleSprite}) {
        if (auto* material = sprite ? sprite->OwnMaterial() : nullptr)
            material->Set("_Color", UIColor::Instance().SpellAreaColor);
    }
}

void UnitBaseMarker::OpenMask(const HVCardData& card) {
    _deployMaskHelper.SetType(card.DeployInitPosType, card.DeployTerritoryType);
    _deployMaskHelper.Open();
}

void UnitBaseMarker::OpenRootSprite(const HVCardData& card) {
    AreaSprite().SetEnabled(false);  // it still stands where the last card went
    AreaSprite().Object().SetActive(true);
    const auto* look = dynamic_cast<const AttributeData::CardViewColumns*>(&card);
    MessageCmd::OpenUnitMarker.BroadcastIfHeard(look ? look->Name : "", card.Cost, &Object());
}

void UnitBaseMarker::CloseRootSprite() {
    _rootSprite->Object().SetActive(false);
    if (_rectangleSprite) _rectangleSprite->Object().SetActive(false);
    MessageCmd::CloseUnitMarker.BroadcastIfHeard();
}

}  // namespace Tavro::Gameplay::Halvane
