#pragma once

#include "engine/core/component.h"
#include "framework/message_cmd.h"

namespace Tavro::Gameplay::Halvane {

/// Stages the territory at both ends of the fight: it sweeps the starting rows, and celebrates a perfect win. No phase
/// waits for it.
class BattleFieldEffectController : public Engine::Component {
public:
    /// Of the last change. While one side locks cells, the row is the farthest that it has reached.
    uint8_t LatestChangeGridX = 0, LatestChangeGridZ = 0;

    void OnGridChangeAction(uint8_t x, uint8_t y, uint8_t index);

    static void Describe(Engine::Type<BattleFieldEffectController>&) {}

private:
    void OnCreate() override;
    /// From the middle column outwards, a cell of each side a frame.
    static Engine::Routine PlayOpeningAction();
    void PlayEndingAction() const;
};

}  // namespace Tavro::Gameplay::Halvane
