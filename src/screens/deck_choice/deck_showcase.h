#pragma once

#include <optional>
#include <utility>

#include "engine/animation/tween_animation.h"
#include "engine/canvas/canvas_image.h"
#include "engine/canvas/text.h"
#include "ui/view/ui_base.h"

namespace Tavro::Gameplay::Halvane {

class UICardGroup;
class UIDeckUnit;
class UIUnit;
struct HVDeckInfoData;

/// The base of the screens from which a battle is entered, on the template "deck_choice/showcase": it shows the
/// selected deck with its name, figure, elements and cards, and says what a tapped card does. Each part may be missing.
class DeckShowcase : public UIHelper {
public:
    /// Shows the selected deck, and again whenever it changes.
    void Start() override;
    /// Changes nothing while the list lacks the selected deck.
    void UpdateDeck();
    /// Selects the deck at that place of the list.
    void SendDeckIDByIndex(int index);
    /// The image's parent is shown only while it has a sprite.
    static void SetSprite(Engine::Asset<Engine::Sprite> sprite, Engine::CanvasImage& image);

    static void Describe(Engine::Type<DeckShowcase>& type);

protected:
    /// Null outside the list.
    static const HVDeckInfoData* DeckAt(int index);
    static int DeckCount();

    /// The deck at _selectedDeckIndex is the one on show now. By default its cards go into _cardGroup.
    virtual void ShowCards(const HVDeckInfoData& deck);
    /// All faces that were asked for are there.
    virtual void ShowDecks();

    struct GroupLoad {
        UICardGroup* Group;
        const HVDeckInfoData* Deck;
    };
    /// Fills the groups, whose cards stay hidden until ShowDecks.
    void ReloadBattleCards(const std::vector<GroupLoad>& loads);
    static void SetDeckCardsActive(bool active, const UICardGroup& group);
    /// No card is selected, and its description slides out.
    void ClearCardSelection();

    Engine::Ref<Engine::SceneObject> _waitingUI;  // covers the cards while their faces load
    int _selectedDeckIndex = -1;
    std::optional<bool> _isForward;  // the way that the last change of deck went; none shows the figure at once
    bool _followsCardChanges = false;

private:
    void ReloadBattleCard(UICardGroup& group, const HVDeckInfoData& deck);
    void OnFinishCard();
    void ShowHeader(const HVDeckInfoData& deck);
    void ChangeCharacter();
    void SetSelectedCharacter();
    void AutoScrollCharacter(Engine::TweenAnimation& tween, bool isEntering, Foundation::Handler<void()> onComplete);
    void ChangeElement(const Engine::Ref<Engine::CanvasImage>& image, int elementIndex);
    void UpdateElement(const Engine::Ref<Engine::CanvasImage>& image, int elementIndex);
    void ClickCard(UIUnit* unit);

    Engine::Ref<UICardGroup> _cardGroup;
    Engine::Ref<Engine::TweenAnimation> _cardInfo;  // slides the description in
    Engine::Ref<Engine::Text> _cardName, _cardTips;
    Engine::Ref<UIDeckUnit> _deck;                // with "DeckName" and "Deck_Photo" below it
    Engine::Ref<Engine::SceneObject> _character;  // a child for each profession
    Engine::Ref<Engine::CanvasImage> _element1Image, _element2Image;

    std::pair<int32_t, int32_t> _leader{-1, 0};  // the deck and profession whose figure is on show
    int _cardCounter = 0;                        // faces that are still loading
    Engine::Ref<UICardGroup> _selectedCardGroup;
};

}  // namespace Tavro::Gameplay::Halvane
