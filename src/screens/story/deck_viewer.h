#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/scene_event.h"
#include "records/card_records.h"

namespace Tavro::Engine {
class CanvasImage;
class LocalisedText;
class Rectangle;
class Text;
}  // namespace Tavro::Engine

// What stands between a section of the story and its battle.
namespace Tavro::Gameplay::Halvane {

class ArcadeModeHelper;
class BattleCard;
class UIUnit;

/// Shows the selected deck and what the picked section is about, whenever it is enabled.
class UIScenarioDeckViewer : public Engine::Component {
public:
    /// Without a selected deck it keeps what it showed.
    void RefreshDeck();
    void ReloadUI();
    void RefreshImage();
    void RefreshDesc();
    /// Selects the deck that stands so many places on in the player's list, round its ends.
    void SelectDeckBy(int places);
    /// Selects a deck of the chapter's profession. A player who has none gets the starting one.
    void TakeFittingDeck();
    /// Tells the deck editor which deck to open.
    void EditDeck();

    static void Describe(Engine::Type<UIScenarioDeckViewer>& type);

private:
    void OnCreate() override;
    void OnEnable() override { RefreshDeck(); }
    void OnDeckMade(HVCardAck ack);

    Engine::Ref<Engine::SceneObject> _listRoot;
    Engine::Ref<UIUnit> _cardPrefab;
    Engine::Ref<Engine::CanvasImage> _characterImage;
    Engine::Ref<Engine::Text> _descriptionText, _deckName;
    Engine::Ref<Engine::LocalisedText> _descriptionLoc;

    std::optional<int32_t> _newDeckId;  // of the deck that the server is asked to add
    HVDeckInfoData _deckInfo;
    std::vector<std::shared_ptr<BattleCard>> _dataList;
    std::vector<Engine::Ref<UIUnit>> _uiList;
};

/// Tells whether the selected deck is of the chapter's profession, at its start and whenever the decks change.
class ScenarioProfessionChecker : public Engine::Component {
public:
    Engine::Ref<Engine::LocalisedText> RestrictionText;
    Engine::SceneEvent<> OnMatch, OnMismatch;

    /// Says nothing without a selected deck.
    void CheckProfession();
    void TryUpdateRestrictionText();

    static void Describe(Engine::Type<ScenarioProfessionChecker>& type);

private:
    void OnCreate() override;
    void OnStart() override;

    int32_t _professionRestriction = 0;
};

/// Starts the battle of the picked section.
class ScenarioBattleEntry : public Engine::Component {
public:
    Engine::Ref<Halvane::ArcadeModeHelper> ArcadeModeHelper;

    void Go();

    static void Describe(Engine::Type<ScenarioBattleEntry>& type);
};

/// Gives a deck editor the room that the story's screens have more at their top.
class ScenarioCardEditorScaler : public Engine::Component {
public:
    Engine::Ref<Engine::Rectangle> Title, OnTopButton, ScrollList;

    static bool IsScenarioMode();
    void Rearrange();

    static void Describe(Engine::Type<ScenarioCardEditorScaler>& type);

private:
    void OnStart() override;
};

}  // namespace Tavro::Gameplay::Halvane
