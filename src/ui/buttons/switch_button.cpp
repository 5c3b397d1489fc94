/*
 * Runs the next of a list of actions at each click; the helper also moves a text and a sprite on.
 * Each list has its own index, advanced by TakeTurn, so lists of different lengths wrap at their
 * own ends. OnStart shows a text and a sprite but runs no action, so at first the texts are one
 * step ahead: the first click runs action 0 and shows text 1.
 */
#include "ui/buttons/switch_button.h"

#include "engine/canvas/button.h"
#include "engine/canvas/canvas_image.h"
#include "engine/canvas/text.h"

namespace Tavro::Gameplay::Core::UI {

namespace {

/// Whose turn it is among so many; the index goes on to the next.
size_t TakeTurn(int& index, size_t count) {
    // The count must not be 0, as the remainder divides by it. An index outside the list starts
    // again at 0. With a count of 3, index 2 gives turn 2 and becomes 0.
    const size_t turn = static_cast<size_t>(index) < count ? static_cast<size_t>(index) : 0;
    index = static_cast<int>((turn + 1) % count);
    return turn;
}

}  // namespace

void SwitchButtonHelper::OnStart() {
    if (auto* button = Object().Get<Button>()) button->OnClick.Add(this, &SwitchButtonHelper::Click);
    SetText();
    SetSprite();
}

void SwitchButtonHelper::Click() {
    // The index moves on before the action runs, so an action that itself calls Click gets the
    // next one.
    if (!EventList.empty()) EventList[TakeTurn(EventIndex, EventList.size())].OnClick();
    SetText();
    SetSprite();
}

void SwitchButtonHelper::SetText() {
    if (TextList.empty()) return;
    const size_t shown = TakeTurn(TextIndex, TextList.size());
    for (size_t i = 0; i < TextList.size(); ++i) {
        // An empty reference still takes its turn, during which no text is shown.
        if (TextList[i]) TextList[i]->Object().SetActive(i == shown);
    }
}

void SwitchButtonHelper::SetSprite() {
    if (ImageTarget && !SpriteList.empty())
        ImageTarget->SetSprite(SpriteList[TakeTurn(SpriteIndex, SpriteList.size())]);
}

void SwitchButtonHelper::Describe(Type<SwitchButtonHelper>& type) {
    type.Fields(TAVRO_MEMBERS(SwitchButtonHelper, EventList, TextList, ImageTarget, SpriteList));
    type.Operation("Click", &SwitchButtonHelper::Click);
    type.Operation("SetText", &SwitchButtonHelper::SetText).Operation("SetSprite", &SwitchButtonHelper::SetSprite);
}

void UISwitchButton::OnStart() {
    if (auto* button = Object().Get<Button>()) button->OnClick.Add(this, &UISwitchButton::Click);
}

void UISwitchButton::Click() {
    if (!ClickList.empty()) ClickList[TakeTurn(currentBtn, ClickList.size())].OnClick();
}

void UISwitchButton::Describe(Type<UISwitchButton>& type) {
    type.Fields(TAVRO_MEMBERS(UISwitchButton, ClickList));
    type.Operation("Click", &UISwitchButton::Click);
}

}  // namespace Tavro::Gameplay::Core::UI
