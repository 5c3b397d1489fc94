/*
 * Shows one deck slot and passes its clicks on as events. SetInitUI decides whether the slot holds
 * a deck and which parts are visible, and SetDeckInfo then fills in number, name and pictures. The
 * toggle reads the state that SetInitUI left: a filled slot reports on or off, an empty one asks
 * for a new deck.
 */
#include "screens/decks/ui_deck_unit.h"

#include "engine/canvas/canvas_image.h"
#include "engine/canvas/layout_group.h"
#include "engine/canvas/text.h"
#include "flow/scenes/additive_scenes.h"
#include "records/card_records.h"
#include "ui/pictures/set_picture.h"
#include "ui/view/ui_safe_set.h"

namespace Tavro::Gameplay::Halvane {

// An Index above 0 has been set already and wins over the place among the siblings.
void UIDeckUnit::OnCreate() {
    // The hidden template is the group's first child, so that places count from 1.
    UISafeSet::SetText(DeckIndexText, Index > 0 ? Index : Object().SiblingIndex());
}

// Has to be called for a slot to count as filled, since SetDeckInfo leaves _hasDeck alone. The
// name and the first element are switched through their parents, so whatever else stands under
// those goes with them.
void UIDeckUnit::SetInitUI(bool hasDeck) {
    _hasDeck = hasDeck;
    UISafeSet::SetActive(ProfessionImage, hasDeck);
    UISafeSet::SetParentActive(DeckNameText, hasDeck);
    UISafeSet::SetParentActive(Element1Image, hasDeck);
    UISafeSet::SetActive(DeckCreateText, !hasDeck);
}

void UIDeckUnit::SetDeckInfo(const HVDeckInfoData& deckInfo) {
    Index = deckInfo.DeckId + 1;
    UISafeSet::SetText(DeckIndexText, Index);
    UISafeSet::SetText(DeckNameText, deckInfo.DeckName);
    Core::UI::SetProfessionPictures(deckInfo.Profession, ProfessionImage, Element1Image, Element2Image);
}

// Profession 3 gives "100000003", or "100000003_DeckEditor" for the editor. Numbers outside 1 to
// 10 give an empty name.
std::string UIDeckUnit::GetProfessionImage(int profession, bool isEditing) {
    if (profession < 1 || profession > 10) return {};
    return std::to_string(100000000 + profession) + (isEditing ? "_DeckEditor" : "");
}

void UIDeckUnit::OnToggleValueChanged(bool isOn) {
    if (Engine::SceneObject* parent = Object().Parent()) {
        // The layout is switched off before the order changes, as it would otherwise arrange the
        // units anew by their new places.
        if (auto* layout = parent->Get<Engine::LayoutGroup>()) layout->SetEnabled(false);
        Object().SetSiblingIndex(static_cast<int>(parent->ChildCount()));
    }
    if (_hasDeck) {
        (isOn ? OnToggleOn : OnToggleOff)();
    } else {
        // isOn plays no part here: switching an empty slot off asks for a new deck just as
        // switching it on does.
        OnCreateDeck(this, CreateDeckHelper.Get());
    }
}

void UIDeckUnit::Describe(Engine::Type<UIDeckUnit>& type) {
    using Self = UIDeckUnit;
    type.Inherit<UIUnit>();
    type.Fields(TAVRO_MEMBERS(Self, OnToggleOn, OnToggleOff, OnSelectDeck, CreateDeckHelper, DeckIndexText,
                              DeckNameText, DeckCreateText, SelectedImage, UsingImage, ProfessionImage, Element1Image,
                              Element2Image));
    type.Operation("EditClick", &Self::EditClick).Operation("MorvicRestart", &Self::MorvicRestart);
    type.Operation("OnToggleValueChanged", &Self::OnToggleValueChanged);
}

}  // namespace Tavro::Gameplay::Halvane
