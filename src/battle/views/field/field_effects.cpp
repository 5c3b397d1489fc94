/*
 * Turns battle messages into effects on the territory. The message before the fight starts a
 * routine that spreads over many frames, while the one after it plays the ending at once. In
 * between, each grid change is noted, and the ending uses the last noted cell as the place for its
 * second effect.
 */
#include "battle/views/field/field_effects.h"

#include <algorithm>

#include "battle/session/battle_agent.h"
#include "battle/session/modes/base_adapter.h"
#include "battle/views/effects/effects_factory.h"
#include "battle/views/field/battlefield_builder.h"
#include "battle/views/field/field_config.h"
#include "simulation/battle_field.h"

namespace Tavro::Gameplay::Halvane {

using EffectSystem::EffectsFactory;

void BattleFieldEffectController::OnCreate() {
    using MessageSystem::ReadyCollector;
    MessageSystem::MessageCmd::PreBattleFighting.AddListener(
        this, [this](const ReadyCollector&) { StartRoutine(PlayOpeningAction()); });
    MessageSystem::MessageCmd::PostBattleFighting.AddListener(this,
                                                              [this](const ReadyCollector&) { PlayEndingAction(); });
    HVBattleAgent::Instance().OnGridChangeEvent.Add(this, &BattleFieldEffectController::OnGridChangeAction);
}

void BattleFieldEffectController::OnGridChangeAction(uint8_t x, uint8_t y, uint8_t index) {
    // Player1 advances towards higher rows and Player2 towards lower ones, hence max and min. If
    // row 12 is noted and Player1 locks row 5, the row stays 12, but the column still becomes that
    // of the new change.
    if (index == BattleFieldBuilder::Player1Fixed) y = std::max(y, LatestChangeGridZ);
    if (index == BattleFieldBuilder::Player2Fixed) y = std::min(y, LatestChangeGridZ);
    LatestChangeGridX = x;
    LatestChangeGridZ = y;
}

Engine::Routine BattleFieldEffectController::PlayOpeningAction() {
    const Engine::Ref<BattleFieldBuilder> builder = BattleFieldBuilder::Instance();
    const auto& rules = BattleRules::Get();
    for (int32_t row = 0; row < rules.GridYInitNum; ++row) {
        // The builder is tested at each step because the routine resumes in later frames, when the
        // field may be gone; the remaining loops then run out without waiting.
        for (int32_t step = 0, offset = 0; builder && step < builder->GridX; ++step) {
            // The offset runs 0, 1, -1, 2, -2, so 5 columns are visited as 2, 1, 3, 0, 4, each
            // once.
            offset += step % 2 == 0 ? -step : step;
            const int32_t column = builder->GridX / 2 - offset;
            // Player1's cell is the other's mirror image in both column and row, so the two sweeps
            // look alike from either end.
            builder->PlayGridEffect(builder->GridX - 1 - column, row, BattleFieldBuilder::Player1);
            builder->PlayGridEffect(column, rules.GridYNum - 1 - row, BattleFieldBuilder::Player2);
            co_await Engine::NextFrame();
        }
    }
}

void BattleFieldEffectController::PlayEndingAction() const {
    const auto& adapter = BaseAdapter::Instance();
    if (!adapter.CheckPerfectWin()) return;
    const auto& config = BattleFieldBuilderConfig::Instance();
    const HVCamp winner = HVBattleAgent::Instance().BattleField()->Winner;
    const bool isOwn = adapter.CheckOwnSide(winner);
    const Engine::Quat advance = Engine::LookRotation({0, 0, winner == HVCamp::Player1 ? 1 : -1});

    EffectsFactory::PlayEffect(Engine::Vec3(0), advance,
                               isOwn ? config.PlayerPerfectWinFieldEffectName : config.EnemyPerfectWinFieldEffectName);
    const auto* builder = BattleFieldBuilder::Instance();
    // Without a builder or such a cell only this effect is dropped; the one for the whole field
    // has already been played.
    if (const auto last = builder ? builder->TryGetGridPosition(LatestChangeGridX, LatestChangeGridZ) : std::nullopt) {
        EffectsFactory::PlayEffect(
            *last, advance, isOwn ? config.PlayerPerfectWinBlockEffectName : config.EnemyPerfectWinBlockEffectName);
    }
}

}  // namespace Tavro::Gameplay::Halvane
