/*
 * Lets the player exchange a card of the deck for an available one by tap or drag, and plays the
 * movements that go with it. A tap raises an available unit, SetUse keeps its card's ID in
 * _pickID, and SetChangedCard notes the draggable face in _changedCard. Tap and drag then meet in
 * OnClickUsed: OnEndDrag calls it for the unit that OnDrag noted in _crossCardIndex. Swap
 * exchanges the list entries at once, but the grids are drawn anew only when the flight is over. A
 * _pickID above 0 means that a pick is under way, until CancelSetUse resets it.
 */
#include <algorithm>
#include <cmath>
#include <limits>

#include "battle/screens/cards/ui_card.h"
#include "engine/animation/tween_animation.h"
#include "engine/canvas/button.h"
#include "engine/canvas/canvas_group.h"
#include "engine/canvas/layout_group.h"
#include "engine/canvas/scroll_view.h"
#include "engine/canvas/toggle.h"
#include "flow/scenes/additive_scenes.h"
#include "framework/delay_do_helper.h"
#include "framework/message_cmd.h"
#include "framework/object_extension.h"
#include "screens/card_detail/card_info_link.h"
#include "screens/deck_editor/deck_editor.h"
#include "simulation/plane_geometry.h"
#include "simulation/spell_affect_range.h"
#include "ui/view/ui_safe_set.h"

namespace Tavro::Gameplay::Halvane {
namespace {

using Framework::DelayDoHelper;

/// The part of a card's unit that its tweens move.
constexpr char MovingPart[] = "Common_CardGroup";

void RestartTweens(const Engine::SceneObject* below, std::string_view id) {
    if (!below) return;
    for (auto* tween : below->GetAllInChildren<Engine::TweenAnimation>()) {
        if (tween->Id == id) tween->DoRestart(/*fromHere=*/false);
    }
}

// Unlike RestartTweens, this takes the tweens of the object itself, whatever their id, and none
// from its children.
void RewindTweens(const Engine::SceneObject* on) {
    if (!on) return;
    for (auto* tween : on->GetAll<Engine::TweenAnimation>())
        tween->DoRewind();
}

/// From where its object stands to the target, if there is one.
void RestartTowards(Engine::TweenAnimation* tween, Engine::SceneObject* target) {
    if (!tween) return;
    // A tween such as Shrink or Fade gets no target and keeps the end that it has.
    if (target) tween->EndTarget = target;
    tween->DoRestart(/*fromHere=*/true);
}

Engine::TweenAnimation* LastTween(const Engine::SceneObject& on, std::string_view id) {
    const auto tweens = Engine::TweenAnimation::Find(id, &on);
    return tweens.empty() ? nullptr : tweens.back();
}

/// The picked card is as large as those of the deck while it is over them.
constexpr char ShrinkTween[] = "Shrink";

// A duration of 0.5 and a delay of 0.25 make 0.75. A missing tween counts as 0, so what waits for
// it follows without delay.
float SecondsOf(const Engine::TweenAnimation* tween) { return tween ? tween->Duration + tween->Delay : 0; }

Engine::CanvasGroup& FadeGroupOf(Engine::SceneObject& object) {
    return *Framework::GameObjectExtension::GetOrAddComponent<Engine::CanvasGroup>(object);
}

void SetToggle(const UIUnit& unit, bool isOn) {
    // Silently, because a reported change would come back as another tap through OnToggleChanged.
    if (auto* toggle = unit.Object().Get<Engine::Toggle>()) toggle->SetIsOnSilently(isOn);
}

/// While its layout is off a list keeps its height, and its units their places in whatever order they are drawn.
void SetListLayout(const UICardGroup& list, bool isOn) {
    Engine::SceneObject& object = list.Object();
    auto& element = *Framework::GameObjectExtension::GetOrAddComponent<Engine::LayoutElement>(object);
    // The height has to be read before the layout and the fitter go off. A list 900 high keeps 900
    // while they are off; -1 hands the height back to them.
    element.SetPreferredSize({element.PreferredSize().x, isOn ? -1 : Engine::Rectangle::Of(object).Height()});
    if (auto* layout = object.Get<Engine::LayoutGroup>()) layout->SetEnabled(isOn);
    if (auto* fitter = object.Get<Engine::ContentFitter>()) fitter->SetEnabled(isOn);
}

}  // namespace

void UIDeckEditHelper::OnEnable() {
    namespace Cmd = MessageSystem::MessageCmd;
    // Each listener added here has its counterpart in OnDisable; one added without it would go on
    // hearing drags while the screen is disabled.
    Cmd::BeginDrag.AddListener(this, &UIDeckEditHelper::OnBeginDrag);
    Cmd::Dragging.AddListener(this, &UIDeckEditHelper::OnDrag);
    Cmd::EndDrag.AddListener(this, &UIDeckEditHelper::OnEndDrag);
}

void UIDeckEditHelper::OnDisable() {
    namespace Cmd = MessageSystem::MessageCmd;
    if (!Cmd::BeginDrag.HaveListener()) return;  // a change of scene has emptied the bus
    Cmd::BeginDrag.RemoveListener(this, &UIDeckEditHelper::OnBeginDrag);
    Cmd::Dragging.RemoveListener(this, &UIDeckEditHelper::OnDrag);
    Cmd::EndDrag.RemoveListener(this, &UIDeckEditHelper::OnEndDrag);
}

// ---- Taps

void UIDeckEditHelper::OnClick(UIUnit* unit) {
    MessageSystem::MessageCmd::IsOtherPlayerInfo.Clear();
    // Tapping the raised unit lowers it. This is worked out before CancelSetUse, which clears the
    // selection during a pick: with unit 3 raised, a tap on it would then raise it again.
    const int index = unit->Index == _ownCardGroup->CurrentSelect() ? -1 : unit->Index;
    CancelSetUse();
    if (_deckUsingCardGroup) _deckUsingCardGroup->SelectCard(-1);
    _ownCardGroup->SelectCard(index);
}

void UIDeckEditHelper::OnSelectUI(UIUnit* unit) {
    Engine::SceneObject& object = unit->Object();
    const bool isRaised = unit->IsSelected();
    // Goes off before the unit changes its place among the siblings, or the layout would move the
    // raised unit to the end of the list.
    SetListLayout(*_ownCardGroup, !isRaised);
    // The hidden template is the list's first child.
    object.SetSiblingIndex(isRaised ? std::numeric_limits<int>::max() : unit->Index);
    for (const char* name : {"Background", "buttons"})
        UISafeSet::SetActive(object.Find(name), isRaised);
    UICard::Of(*unit).SetCardSelected(isRaised);
    if (!isRaised) return RewindTweens(object.FindRecursively(MovingPart));
    SetToggle(*unit, false);
    RestartTweens(&object, "Start");
    // Background is handed over as the pop-up part, so that the scrolling leaves the larger room
    // below.
    AutoScrollVertical(unit, object.Find("Background"));
}

void UIDeckEditHelper::OnClickUsed(UIUnit* unit) {
    MessageSystem::MessageCmd::IsOtherPlayerInfo.Clear();
    // During a pick a tap on the deck means the exchange, not a selection.
    if (IsPicking()) return Swap(*unit);
    if (_ownCardGroup) _ownCardGroup->SelectCard(-1);
    _deckUsingCardGroup->SelectCard(unit->Index == _deckUsingCardGroup->CurrentSelect() ? -1 : unit->Index);
    const Engine::SceneObject* buttons = unit->Object().Find("buttons");
    // The button is pressed from here even if it is inactive, so a tap on the card does what its
    // first button does.
    if (auto* first = buttons ? buttons->GetInChildren<Engine::Button>(/*includeInactive=*/true) : nullptr)
        first->OnClick();
    AutoScrollVertical(unit, unit->Object().Find("Background"));
}

void UIDeckEditHelper::OnSelectUIUsed(UIUnit* unit) {
    SetToggle(*unit, unit->IsSelected());
    const Engine::SceneObject* part = unit->Object().FindRecursively(MovingPart);
    // RedrawDeckUnits also calls this without any change of selection, when a pick starts or ends.
    // Picking, the unselected units shake and a selected one rests. Without a pick, the unselected
    // ones rest and a selected one keeps its tweens as they are.
    if (IsPicking() && !unit->IsSelected()) {
        RestartTweens(part, "Shake");
    } else if (IsPicking() || !unit->IsSelected()) {
        RewindTweens(part);
    }
}

void UIDeckEditHelper::OnLackedToggleChanged(UIUnit* unit, bool isOn) {
    // Turned off at once, so that the toggle works like a button and the same card can be tapped
    // again.
    SetToggle(*unit, false);
    if (!isOn || !_cardInfoOpenHelper || !_cardInfoMessageHelper) return;
    if (_ownCardGroup) _ownCardGroup->SelectCard(-1);
    // Stays set until a tap in one of the other two lists, or OnDestroy, clears it.
    MessageSystem::MessageCmd::IsOtherPlayerInfo.Set();
    _cardInfoOpenHelper->DoForward();
    _cardInfoMessageHelper->SendMessage(unit);
    AutoScrollVertical(unit, /*popUp=*/nullptr);
}

// ---- The pick

void UIDeckEditHelper::SetUse(UIUnit* unit) {
    const auto* card = _availableGrid.ItemOf(unit);
    if (!card) return;
    _pickID = (*card)->ID;
    // Comes after _pickID is set, since OnSelectUIUsed asks IsPicking whether to shake the units.
    RedrawDeckUnits();
    SetScrolling(false);
    RewindTweens(_changeCardUI.Get());  // the last pick may still be fading out
    UISafeSet::SetActive(_changeCardUI, true);
    UISafeSet::SetActive(_changeCardMask, true);
    if (_changeCardMask) _changeCardMask->DoPlayForward();
}

void UIDeckEditHelper::SetChangedCard(UICard* face) {
    // The card is that of the raised unit, not one looked up by _pickID, so the unit must still be
    // raised at this point.
    const auto* card =
        _ownCardGroup ? _availableGrid.ItemOf(_ownCardGroup->GetCard(_ownCardGroup->CurrentSelect())) : nullptr;
    if (!face || !card) return;
    face->Show(*card);
    _changedCard = face;
    // PutChangedCardBack returns the face to this place, so it has to be noted while the face is
    // at rest, before a drag.
    _changedCardInitPos = face->Object().LocalPosition();
}

void UIDeckEditHelper::CancelSetUse() {
    if (!IsPicking()) return;
    SetScrolling(true);
    // Reset before RedrawDeckUnits, which would otherwise start the shaking again.
    _pickID = -1;
    _ownCardGroup->SelectCard(-1);
    RedrawDeckUnits();
    RestartTweens(_changeCardUI.Get(), "EndChangeCard");
    if (!_changeCardMask) return;
    _changeCardMask->DoPlayBackwards();
    // IsPicking is asked when the delay ends, not now: if a new pick has begun by then, the mask
    // stays.
    const auto hideMask = [this] { UISafeSet::SetActive(_changeCardMask, IsPicking()); };
    DelayDoHelper::DelayDoAction({this, hideMask}, SecondsOf(_changeCardMask.Get()));
}

void UIDeckEditHelper::RedrawDeckUnits() {
    if (!_deckUsingCardGroup) return;
    // The handler is called by hand because no selection has changed, only the state of the pick.
    for (UICardUnit* unit : _deckUsingCardGroup->CardList())
        unit->OnSelectionChange(unit);
}

void UIDeckEditHelper::SetScrolling(bool isOn) {
    if (!_scrollRect) return;
    if (!isOn) {
        // A running scroll would go on moving the content after the view has been set to the top
        // and locked.
        if (_autoScroll) _autoScroll->Kill();
        _scrollRect->SetVerticalPosition(1);
        UISafeSet::SetActive(_scrollRect->Object().GetInChildren<Engine::Scrollbar>(),
                             false);  // it shows its bar again
    }
    _scrollRect->SetEnabled(isOn);
}

void UIDeckEditHelper::Swap(UIUnit& slot) {
    const auto picked = std::ranges::find(_availablecards, _pickID, [](const auto& card) { return card->ID; });
    if (picked == _availablecards.end()) return CancelSetUse();
    // Units count from 1 and the list from 0, so unit 2 is entry 1. With 4, 7, 9 in the deck and
    // 12 picked, a tap on unit 2 gives 4, 12, 9, and 7 takes the place of 12 among the available
    // cards.
    std::swap(*picked, _usedcards.at(static_cast<size_t>(slot.Index - 1)));
    // Must run before the grids are redrawn and the pick ends, as it copies the two cards as they
    // still look.
    const float seconds = PlaySwap(slot);
    // The slot may be gone when the card lands, hence the reference and its test. FilterDeckCard
    // then draws the new lists and works out the average cost again.
    const auto land = [this, object = Engine::Ref<Engine::SceneObject>(&slot.Object())] {
        if (object) FadeGroupOf(*object).SetAlpha(1);
        FilterDeckCard();
    };
    DelayDoHelper::DelayDoAction({this, land}, seconds);
    CancelSetUse();
}

// A copy of the picked card flies into the slot, and one of the slot's card flies off and fades.
float UIDeckEditHelper::PlaySwap(UIUnit& slot) {
    // Without the face or its surroundings there is nothing to play, and 0 seconds lets the new
    // cards appear without a wait.
    if (!_changedCard || !_changeCardUI) return 0;
    Engine::SceneObject& floating = _changedCard->Object();
    // Ends the shaking first, so that the copy doesn't start out of place.
    RewindTweens(slot.Object().FindRecursively(MovingPart));
    Engine::SceneObject* leaving = slot.Object().Clone(_changeCardUI->Parent(), /*keepWorldPose=*/true);
    Engine::SceneObject* coming = floating.Clone(_changeCardUI->Parent(), /*keepWorldPose=*/true);
    // Made transparent rather than inactive, so the slot keeps its place in the list. The landing
    // in Swap makes it visible again.
    FadeGroupOf(slot.Object()).SetAlpha(0);
    // Hidden and put back only after the cloning: the coming copy has to be active and start where
    // the card was dropped. The leaving copy then flies to the face's resting place.
    floating.SetActive(false);
    PutChangedCardBack();

    auto* flight = coming->Get<Engine::TweenAnimation>();
    RestartTowards(flight, &slot.Object());
    RestartTowards(LastTween(*coming, ShrinkTween), nullptr);
    RestartTowards(LastTween(*leaving, "Move"), &floating);
    RestartTowards(LastTween(*leaving, "Fade"), nullptr);
    const float seconds = SecondsOf(flight);
    for (Engine::SceneObject* copy : {leaving, coming}) {
        // The copies lie over the list and must not catch taps meant for the units beneath.
        FadeGroupOf(*copy).SetTakesHits(false);
        DelayDoHelper::DelayDoAction({copy, [copy] { copy->Destroy(); }}, seconds);
    }
    return seconds;
}

// ---- Dragging

void UIDeckEditHelper::PutChangedCardBack() {
    // Callers make sure that _changedCard is set; it isn't tested here.
    _changedCard->Object().SetLocalPosition(_changedCardInitPos);
    if (auto* shrink = LastTween(_changedCard->Object(), ShrinkTween)) shrink->DoRewind();
}

void UIDeckEditHelper::OnBeginDrag(const Engine::Pointer&) {
    _crossCardIndex = -1;
    auto* shrink = IsPicking() && _changedCard ? LastTween(_changedCard->Object(), ShrinkTween) : nullptr;
    if (shrink) shrink->DoPlayForward();
}

void UIDeckEditHelper::OnDrag(const Engine::Pointer& pointer) {
    // Reset before the early return, so that no unit from an earlier move stays noted.
    _crossCardIndex = -1;
    if (!IsPicking() || !_changedCard || !_deckUsingCardGroup) return;  // the bus tells of every drag
    _changedCard->Object().SetPosition({pointer->Position, 0});
    const auto units = _deckUsingCardGroup->CardList();
    float best = std::numeric_limits<float>::max();
    for (const UICardUnit* unit : units) {
        const float distance =
            UIRectCross(Engine::Rectangle::Of(unit->Object()), Engine::Rectangle::Of(_changedCard->Object()));
        // Of the units that overlap the card the nearest wins, and on a tie the earlier one.
        // Results of -1, 900 and 400 choose the third.
        if (distance < 0 || distance >= best) continue;
        best = distance;
        _crossCardIndex = unit->Index;
    }
    // Every unit is set on each move, so the mark leaves the one that the card has left. An index
    // of -1 matches none.
    for (const UICardUnit* unit : units)
        UICard::Of(*unit).SetCardSelected(unit->Index == _crossCardIndex);
}

void UIDeckEditHelper::OnEndDrag(const Engine::Pointer&) {
    if (!_changedCard || !_deckUsingCardGroup) return;
    UICardUnit* unit = _deckUsingCardGroup->GetCard(std::exchange(_crossCardIndex, -1));
    // Dropped beside the deck, the card returns to its place and the pick goes on.
    if (!unit || !IsPicking()) return PutChangedCardBack();
    UICard::Of(*unit).SetCardSelected(false);
    OnClickUsed(unit);
}

// ---- Geometry

float UIDeckEditHelper::UIRectCross(const Engine::Rectangle& first, const Engine::Rectangle& second) {
    const auto cornersOf = [](const Engine::Rectangle& widget) {
        // The size is scaled to match the positions, which are in world units: 200 by 300 at a
        // scale of 0.5 is 100 by 150.
        const Engine::Vec2 size = widget.Size() * Engine::Vec2(widget.Object().LossyScale());
        const Engine::Vec3 centre = widget.Object().Position();
        return HVUtility::GetRectVertexes({centre.x, centre.y},
                                          {HVAffectRangeType::Rectangle, size.x, size.y, Vector2{0, 1}});
    };
    if (!HVSpellAffectRange::IsRectCrossed(cornersOf(first), cornersOf(second))) return -1;
    // Left squared, as the distances are only compared: 30 across and 40 up give 2500.
    const Engine::Vec3 way = first.Object().Position() - second.Object().Position();
    return glm::dot(way, way);
}

bool UIDeckEditHelper::UIRectContain(Engine::Rectangle& rectangle, const Engine::Vec2& point) {
    return UISafeSet::CheckRectContain(&rectangle, point);
}

void UIDeckEditHelper::AutoScrollVertical(UIUnit* unit, const Engine::SceneObject* popUp) {
    if (!unit || !_scrollRect || !_scrollRect->Content()) return;
    const auto view = _scrollRect->Viewport().WorldCorners();
    const float scale = _scrollRect->Object().LossyScale().y;
    const float y = unit->Object().Position().y, half = Engine::Rectangle::Of(unit->Object()).Height() / 2;
    // Positive when the unit with its margin sticks out over the top of the view; the next value
    // is negative when it sticks out at the bottom. With a view from 0 to 1000, scale 1, half 100
    // and y 80, a pop-up's 140 gives 80 - 240 = -160.
    const float above = y + scale * (half + _cardTopOffset) - view[1].y;
    const float below = y - scale * (half + (popUp ? _cardBottomOffset : _cardBoundaryOffset)) - view[0].y;
    // If the unit sticks out at both ends, the bottom decides.
    const float delta = below < 0 ? below : std::max(above, 0.0f);
    if (delta == 0) return;

    Engine::SceneObject& content = _scrollRect->Content()->Object();
    if (_autoScroll) _autoScroll->Kill();
    // A delta of -160 moves the content up by 160, which at a speed of 1000 takes 0.16 seconds. A
    // speed of 0 or less gives a duration of 0.
    _autoScroll = Engine::TweenPosition(content, content.Position() - Engine::Vec3(0, delta, 0),
                                        {_speed > 0 ? std::abs(delta) / _speed : 0});
}

}  // namespace Tavro::Gameplay::Halvane
