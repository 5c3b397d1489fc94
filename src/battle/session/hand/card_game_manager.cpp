#include "battle/session/hand/card_game_manager.h"

#include "battle/session/battle_agent.h"
#include "engine/input/input.h"
#include "engine/physics/physics_system.h"
#include "engine/render/camera.h"
#include "engine/render/render_system.h"
#include "framework/message_cmd.h"
#include "ui/cards/card.h"
#include "ui/game_system_config.h"

namespace Tavro::Gameplay::Halvane {

namespace MessageCmd = MessageSystem::MessageCmd;
using Engine::Pointer;

void CardGameManager::Init(IUIHandCard* handCardUI, IUIEnergy* energyUI, int32_t manaMax) {
    DeckController.Init(handCardUI);
    EnergyController.Init(energyUI, manaMax, /*speed=*/1, /*factor=*/1);

    const auto* owner = &_listening.emplace();
    MessageCmd::BeginDrag.AddListener(owner, [this](const Pointer& pointer) { OnBeginDrag(pointer); });
    MessageCmd::Dragging.AddListener(owner, [this](const Pointer& pointer) { OnDrag(pointer); });
    MessageCmd::EndDrag.AddListener(owner, [this](const Pointer& pointer) { OnEndDrag(pointer); });
    // A tap on the field is a whole drag of the selected card.
    MessageCmd::PointerDown.AddListener(owner, [this](const Pointer& pointer) {
        OnBeginDrag(pointer);
        OnDrag(pointer);
    });
    MessageCmd::ClickObj.AddListener(owner, [this](const Pointer& pointer) { OnEndDrag(pointer); });
    MessageCmd::PostBattleFighting.AddListener(owner, [this](const MessageSystem::ReadyCollector&) { OnFightEnd(); });
    if (energyUI) energyUI->OnValueChange.Add(owner, [this](int32_t) { OnValueChange(); });
}

void CardGameManager::Release() {
    _listening.reset();
    _cacheCard.reset();
    EnergyController.Release();
    DeckController.Release();
}

void CardGameManager::Restore(const CardList& cards, const CardList& handCards) {
    GameDeck()->RefreshCardDeck(cards, handCards);
    GameDeck()->Show();
    if (_cacheCard && _cacheCard->Card->HandCardIndex < 0) {
        const Drop gone = *std::exchange(_cacheCard, std::nullopt);
        MessageCmd::CardEndDrag.Broadcast(gone.Pointer, ClickResult::Fail);
    }
    Energy()->SetCurrentValue(HVBattleAgent::Instance().PlayerBattleInfoData()->FloatMana());
    MaskCards();
}

// --- Playing ---

bool CardGameManager::CheckUseCard(const ICard& card) const {
    const auto* status = HVBattleAgent::Instance().PlayerBattleInfoData();
    return status && static_cast<int32_t>(status->FloatMana()) >= card.Cost && card.HandCardIndex >= 0;
}

bool CardGameManager::CheckCacheCard(const ICard& card) const {
    const auto* status = HVBattleAgent::Instance().PlayerBattleInfoData();
    if (!status || !EnergyController.Energy || card.HandCardIndex < 0) return false;
    return std::trunc(status->FloatMana()) + EnergyController.Energy->SpeedFactor() >= static_cast<float>(card.Cost);
}

ClickResult CardGameManager::UseCard(CardPtr card, Pointer pointer) {
    _cacheCard.reset();
    const bool isAffordable = CheckUseCard(*card);
    if (!isAffordable && !CheckCacheCard(*card)) return ClickResult::Fail;
    Drop drop{card, std::move(pointer), TakeAim ? TakeAim(*card) : CardAim()};
    if (isAffordable) return Play(drop);
    _cacheCard = std::move(drop);
    return ClickResult::Cache;
}

ClickResult CardGameManager::Play(const Drop& drop) {
    const ICard& card = *drop.Card;
    if (!HVBattleAgent::Instance().PlayerBattleInfoData()->UseCard(card.HandCardIndex)) {
        Framework::DebugLogger::LogError(
            "[CardGameManager.UseCard] UseCard failed. ID: {0}, Level: {1}, Cost: {2}, HandCardIndex: {3}.", card.ID,
            card.Level, card.Cost, card.HandCardIndex);
        return ClickResult::Fail;
    }
    OnUseCard(drop.Card, drop.Aim);
    EnergyController.UseCard(card);
    DeckController.UseCard(drop.Card, *drop.Pointer);
    return ClickResult::Success;
}

void CardGameManager::OnValueChange() {
    MaskCards();
    if (!_cacheCard || !CheckUseCard(*_cacheCard->Card)) return;
    const Drop drop = *std::exchange(_cacheCard, std::nullopt);
    MessageCmd::CardEndDrag.Broadcast(drop.Pointer, Play(drop));
}

void CardGameManager::MaskCards() {
    auto* view = HandCardUI();
    if (!view) return;
    for (const auto& card : GameDeck()->Hand.Cards())
        view->SetMask(view->GetCardIndex(card), !CheckUseCard(*card), card->Cost);
}

// --- Dragging ---

CardPtr CardGameManager::SelectedCard() const {
    const auto* view = HandCardUI();
    return view ? view->GetCard(view->CurrentSelect()) : nullptr;
}

void CardGameManager::OnBeginDrag(const Pointer& pointer) {
    if (_dragging || !IsOneTouch(pointer->PointerId) || !HandCardUI()) return;
    for (const auto& object : pointer->Hovered) {
        const auto* face = object ? object->Get<IUICard>() : nullptr;
        if (!face) continue;
        if (_cacheCard && _cacheCard->Card == face->CardData()) return;  // it is as good as played
        HandCardUI()->Select(face->Index);
        break;
    }
    const CardPtr card = SelectedCard();
    if (!card || card->HandCardIndex < 0) return;
    _dragging = pointer;
    _currentPointerId = pointer->PointerId;
    MessageCmd::CardBeginDrag.Broadcast(pointer, card.get());
}

void CardGameManager::OnDrag(const Pointer& pointer) {
    if (_dragging) MessageCmd::CardDragging.Broadcast(pointer, IsOverField());
}

void CardGameManager::OnEndDrag(const Pointer& pointer) {
    if (IsOneTouch(pointer->PointerId)) _currentPointerId = 0;
    if (!_dragging) return;
    const CardPtr card = IsOverField() ? SelectedCard() : nullptr;
    const ClickResult result = card ? UseCard(card, pointer) : ClickResult::Fail;
    _dragging = nullptr;
    MessageCmd::CardEndDrag.Broadcast(pointer, result);
}

void CardGameManager::OnFightEnd() {
    if (HandCardUI()) HandCardUI()->Select(-1);
    const auto waiting = std::exchange(_cacheCard, std::nullopt);
    const Pointer held = std::exchange(_dragging, nullptr);
    if (waiting) MessageCmd::CardEndDrag.Broadcast(waiting->Pointer, ClickResult::Fail);
    if (held) MessageCmd::CardEndDrag.Broadcast(held, ClickResult::Fail);
}

bool CardGameManager::IsOverField() {
    const auto& config = GameSystemConfig::Instance();
    return Raycast(Engine::Input::Current().PointerPosition(), config.RayCastMaxDistance, config.LayerMask);
}

bool CardGameManager::Raycast(const Engine::Vec2& screenPosition, float maxDistance, Engine::LayerMask layerMask) {
    const auto* camera = Engine::RenderSystem::Current().MainCamera();
    if (!camera) return false;
    const Engine::Ray ray = camera->ScreenRay(screenPosition);
    auto& physics = Engine::Game::Current().System<Engine::PhysicsSystem>();
    return physics.RayCast(ray.Origin, ray.Direction, maxDistance, {.Layers = layerMask.Bits}).has_value();
}

// Nobody listens before a battle, after it, or in one that is only watched.
void ClickableObj::OnPointerDown(const Pointer& pointer) { MessageCmd::PointerDown.BroadcastIfHeard(pointer); }

void ClickableObj::OnPointerClick(const Pointer& pointer) { MessageCmd::ClickObj.BroadcastIfHeard(pointer); }

}  // namespace Tavro::Gameplay::Halvane
