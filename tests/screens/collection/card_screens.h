#pragma once

#include <gtest/gtest.h>

#include "battle/screens/cards/ui_card.h"
#include "battle/screens/cards/ui_card_unit.h"
#include "screens/decks/ui_deck_unit.h"
#include "services/agents/card_agent.h"
#include "support/game/lobby.h"

// What the tests of the screens of cards and decks share.
namespace Tavro::CardScreens {

using namespace Gameplay::Halvane;

/// The listed units of the group at that path.
template <class Group = UICardGroup>
auto Units(const WholeGame& game, std::string_view group) {
    auto units = Engine::Ref<Engine::SceneObject>(game.Find(group))->Get<Group>()->CardList();
    std::erase_if(units, [](const UIUnit* unit) { return !unit->Object().IsActiveSelf(); });
    return units;
}

inline const ICard& CardOn(const UIUnit* unit) { return *UICard::Of(*unit).CardData(); }

inline std::vector<int32_t> CardIds(const WholeGame& game, std::string_view group) {
    std::vector<int32_t> ids;
    for (const UIUnit* unit : Units(game, group))
        ids.push_back(CardOn(unit).ID);
    return ids;
}

inline Engine::Vec2 PlaceOf(const UIUnit* unit) {
    return Engine::CanvasToScreen(unit->Object(), Engine::Rectangle::Of(unit->Object()).WorldCenter());
}

/// Units have no names of their own, so it lends this one a name for the tap.
inline bool Tap(WholeGame& game, UIUnit* unit, const std::string& part = "") {
    const Engine::Ref<Engine::SceneObject> object = &unit->Object();
    const std::string name = object->Name();
    object->SetName("TappedUnit");
    const bool wasTapped = game.Tap(part.empty() ? "TappedUnit" : "TappedUnit/" + part);
    if (object) object->SetName(name);
    return wasTapped;
}

inline bool Shows(const UIUnit* unit, std::string_view part) {
    return unit->Object().FindRecursively(part)->IsActive();
}

/// After the link was lost, or both ends were restarted.
inline bool SignInAgain(WholeGame& game) {
    return game.RunUntilSettled("Login") && game.Tap("Enter") && EnterLobby(game);
}

}  // namespace Tavro::CardScreens
