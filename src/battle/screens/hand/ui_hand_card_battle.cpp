/*
 * Adds motion and sound to the slot-based hand by overriding its hooks for drags, clicks,
 * readiness and selection. Drawn cards are shown by throwaway copies of a template that fly to a
 * slot, fade on the way and are destroyed when their time is up. The two draw routines differ in
 * where the copies start and how long they take, and both end only when the longest flight is
 * over, so a caller that awaits them continues after the motion.
 */
#include "battle/screens/hand/ui_hand_card_battle.h"

#include "battle/screens/cards/ui_card.h"
#include "battle/screens/hand/card_tweens.h"
#include "engine/canvas/canvas_group.h"
#include "media/audio/audio_event_emitter.h"

namespace Tavro::Gameplay::Halvane {

void UIHandCardBattle::Describe(Engine::Type<UIHandCardBattle>& type) {
    using Self = UIHandCardBattle;
    type.Inherit<UIHandCardBase>();
    type.Fields(TAVRO_MEMBERS(Self, CardDragAudio, CardFinishAudio));
    type.Required(TAVRO_MEMBERS(Self, CardFlyTemplate, CardDrawTemplate));
    type.Fields(TAVRO_MEMBERS(Self, CardFlyTimeUnit, CardFlyEaseType, CardDrawTimeUnit, CardDrawEaseType));
}

// The base calls this only while a card is selected, so the index passed to the group isn't
// negative.
void UIHandCardBattle::DragStartAction(const Engine::Pointer&, ICard*) {
    if (const auto* unit = _cardGroup->GetCard(CurrentSelect())) RestartFaceTween(unit->Object(), "DragFade");
    if (CardDragAudio) CardDragAudio->Play();
}

// A selected unit gets neither the tween nor the sound when its energy suffices.
void UIHandCardBattle::ReadyAction(UIUnit* unit) {
    if (unit->IsSelected()) return;
    RestartFaceTween(unit->Object(), "Supply");
    if (CardFinishAudio) CardFinishAudio->Play();
}

void UIHandCardBattle::ClickAction(UIUnit* unit) {
    // One that a second finger taps during a drag isn't selected, and would stay up for good.
    if (unit->IsSelected()) RestartFaceTween(unit->Object(), "Selected");
}

// One tween serves both ways: forward when the unit is selected, backward when it loses the
// selection.
void UIHandCardBattle::SelectionChangeAction(UIUnit* unit) {
    PlayFaceTween(unit->Object(), "Selected", /*isForward=*/unit->IsSelected());
}

void UIHandCardBattle::OnCardMoveFinish() { RestartFaceTween(_nextCardUnit->Object(), "Supply"); }

Engine::Routine UIHandCardBattle::DrawCardAnim(CardList cards) {
    float delay = 0;
    for (const auto& card : cards) {
        // A card without a slot is left out here, whereas the overload with a starting point sends
        // it to the next card's place.
        if (!FaceAt(card->HandCardIndex)) continue;
        // Farther slots take longer: at 0.1 seconds per slot, slot 0 takes no time and slot 3
        // takes 0.3 seconds.
        const float seconds = static_cast<float>(card->HandCardIndex) * CardDrawTimeUnit;
        Fly(*CardDrawTemplate, card, _nextCardUnit->Object().Position(), seconds, CardDrawEaseType);
        // The flying card may be gone before its tween has told of its end.
        Engine::StartTween(this, {.Seconds = seconds}, [](float) {
        })->OnComplete.Add(this, &UIHandCardBattle::OnCardMoveFinish);
        delay = std::max(delay, seconds);
    }
    // The flights run side by side, so the wait is the longest of them and not their sum.
    co_await Engine::Seconds(delay);
}

Engine::Routine UIHandCardBattle::DrawCardAnim(CardList cards, Engine::Vec3 from) {
    for (const auto& card : cards)
        Fly(*CardFlyTemplate, card, from, CardFlyTimeUnit, CardFlyEaseType);
    const float delay = cards.empty() ? 0 : CardFlyTimeUnit;
    co_await Engine::Seconds(delay);
}

Engine::TweenHandle UIHandCardBattle::Fly(const Engine::SceneObject& model, const CardPtr& card,
                                          const Engine::Vec3& from, float seconds, Engine::Ease ease) {
    // The face is known only by its interface, and the cast reaches the component that has a
    // position. It gives null when there is no face, and the next card's unit stands in below.
    const auto* slot = dynamic_cast<const Engine::Component*>(FaceAt(card->HandCardIndex));
    const Engine::Vec3 to = (slot ? slot : _nextCardUnit.Get())->Object().Position();
    Engine::SceneObject& flying = *model.Clone(model.Parent());
    // The template may be inactive, and its copy would be too.
    flying.SetActive(true);
    if (auto* face = flying.GetInChildren<UICard>(/*includeInactive=*/true)) face->Show(card);
    RestartFaceTween(flying, "DrawMove");
    // The copy lives exactly as long as its flight, so nobody has to keep or release it.
    flying.DestroyAfter(seconds);
    return PlayCardMove(flying, from, to, seconds, ease);
}

Engine::TweenHandle UIHandCardBattle::PlayCardMove(Engine::SceneObject& card, const Engine::Vec3& from,
                                                   const Engine::Vec3& to, float moveTime, Engine::Ease ease) {
    using Engine::CanvasGroup;
    // The tween below is told only its target, so the card has to stand at its start before it
    // begins.
    card.SetPosition(from);
    auto* group = card.Get<CanvasGroup>();
    if (!group) group = card.AddComponent<CanvasGroup>();
    // Opacity reaches 0 with the same time and curve as the movement, so the card vanishes just as
    // it arrives. The handle returned is that of the movement.
    Engine::TweenTo(*group, &CanvasGroup::Alpha, &CanvasGroup::SetAlpha, 0, {.Seconds = moveTime, .Curve = ease});
    return Engine::TweenPosition(card, to, {.Seconds = moveTime, .Curve = ease});
}

}  // namespace Tavro::Gameplay::Halvane
