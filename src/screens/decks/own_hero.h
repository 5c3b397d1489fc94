#pragma once

#include "engine/core/component.h"

namespace Tavro::Gameplay::Halvane {

/// Makes the image of its object the hero of the player's selected deck.
class UIOwnHero : public Engine::Component {
public:
    static void Describe(Engine::Type<UIOwnHero>&) {}

private:
    void OnStart() override;
    void Show();
};

}  // namespace Tavro::Gameplay::Halvane
