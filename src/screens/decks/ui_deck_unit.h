#pragma once

#include <string>

#include "engine/core/scene_event.h"
#include "ui/lists/ui_group.h"

namespace Tavro::Framework {

class SceneAdditiveHelper;

}  // namespace Tavro::Framework

namespace Tavro::Gameplay::Halvane {

struct HVDeckInfoData;

/// The slot of a deck, or an empty one that offers a new deck: the template "cards/deck_unit".
class UIDeckUnit : public UIUnit {
public:
    /// Its toggle has changed while it holds a deck.
    Engine::SceneEvent<> OnToggleOn, OnToggleOff;
    Engine::SceneEvent<> OnSelectDeck;
    Engine::Event<UIUnit*> OnEditClick, OnSetSelected;
    /// Its toggle has changed while it is empty.
    Engine::Event<UIUnit*, Framework::SceneAdditiveHelper*> OnCreateDeck;

    /// The way to the screen that creates a deck.
    Engine::Ref<Framework::SceneAdditiveHelper> CreateDeckHelper;
    Engine::Ref<Engine::Text> DeckIndexText, DeckNameText, DeckCreateText;
    /// For the screens to show: the deck that is selected, and the one in use.
    Engine::Ref<Engine::CanvasImage> SelectedImage, UsingImage;
    Engine::Ref<Engine::CanvasImage> ProfessionImage, Element1Image, Element2Image;

    bool HasDeck() const { return _hasDeck; }
    void SetInitUI(bool hasDeck);
    /// Its Index becomes the deck's id + 1.
    void SetDeckInfo(const HVDeckInfoData& deckInfo);
    /// The name of a profession's picture; empty for a number that is none.
    static std::string GetProfessionImage(int profession, bool isEditing);

    void EditClick() { OnEditClick(this); }
    void MorvicRestart() { OnSetSelected(this); }
    /// It comes to stand above its siblings, which no layout moves from then on.
    void OnToggleValueChanged(bool isOn);

    static void Describe(Engine::Type<UIDeckUnit>& type);

private:
    void OnCreate() override;

    bool _hasDeck = false;
};

class UIDeckGroup : public UIGroup<UIDeckUnit> {
public:
    static void Describe(Engine::Type<UIDeckGroup>& type) { type.Inherit<UIGroup>(); }
};

}  // namespace Tavro::Gameplay::Halvane
