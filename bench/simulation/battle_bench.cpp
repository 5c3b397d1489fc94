/*
 * Times the battle simulation without drawing. One benchmark steps a crowded field and, after each
 * step, moves a copy of its bodies by the same velocities in plain physics worlds, so that the two
 * costs can be set against each other. The other plays a random battle once, untimed, and then
 * times fresh fields that repeat its recorded commands.
 */
#include <benchmark/benchmark.h>

#include <chrono>

#include "simulation/behaviour_tree.h"
#include "simulation/catalogue/game_parameters.h"
#include "simulation/monster.h"
#include "simulation/physics_world.h"
#include "support/battle/battle_content.h"
#include "support/battle/random_battle.h"
#include "support/paths.h"
#include "tables/battle_data.h"

namespace Tavro::Gameplay::Halvane {
namespace {

using Clock = std::chrono::steady_clock;

// The catalogues are shared by the whole process, so a benchmark empties them before it loads its
// own content; otherwise rows of an earlier one would remain.
void ClearContent() {
    HVUnitDataMgr::Clear();
    HVAiDataMgr::Clear();
    HVParameterAttrDataPostLoader::Clear();
}

/// What a tick costs beside the physics in it: forty monsters that meet, chase and fight but never die, against the
/// same bodies moved the same way in two worlds without a battle.
void TickOfFortyUnits(benchmark::State& state) {
    ClearContent();
    BattleContent content;
    content.AddSkill(1, HVSpellAffectType::Heal, {"1"});
    const auto* trigger = content.AddTrigger(1, HVSkillTriggerType::Time, {"1", "2"});
    content.AddMonster(1, [&](auto& unit) {
        unit.HpMax = 1'000'000'000;
        unit.Radius = 0.35f;
        unit.SkillTriggerDatas = {trigger};
    });
    content.AddCard(1, HVUnitType::Monster, [](auto& card) { card.DeployInitPosType = HVDeployInitPosType::NoLimit; });

    HVBattleField field;
    field.SetWillEnd(false);
    PhysicsWorld ground, sky;
    // Holds pointers into the field, which stay good only while no unit is removed; the huge HpMax
    // above sees to that.
    std::vector<std::pair<PhysicsBody, const HVEntityUnit*>> bodies;
    for (int i = 0; i < 40; ++i) {
        HVDeployInfoData command;
        command.OwnCamp = static_cast<uint8_t>(1 + i % 2);
        command.Card = {1, 1};
        // Two opposing units share a column, ten columns make a row, and each camp gets two rows.
        // For i = 23 that is camp 2 at x = 1 - 4.5 = -3.5 and y = 1 + 1 = 2.
        command.PosX = static_cast<float>(i / 2 % 10) - 4.5f;
        command.PosY = (i % 2 == 0 ? -1.0f : 1.0f) * static_cast<float>(1 + i / 20);
        field.DeployByQueue(command);
        const auto* unit = field.TryGetEntityUnit(i + 1);
        bodies.emplace_back(BodyGenerator::Gen(ground, unit->GetPos(), unit->EntityUnitData->Radius), unit);
    }

    Clock::duration whole{}, bare{};
    for (auto _ : state) {
        const auto start = Clock::now();
        field.Step();
        const auto middle = Clock::now();
        // Copying the velocities falls after the middle reading, so it counts towards the bare
        // physics.
        for (auto& [body, unit] : bodies)
            body.SetVelocity(unit->DirSpeed);
        ground.Step();
        sky.Step();
        whole += middle - start;
        bare += Clock::now() - middle;
    }
    state.counters["tick_us"] =
        std::chrono::duration<double, std::micro>(whole).count() / static_cast<double>(state.iterations());
    state.counters["times_bare_physics"] = static_cast<double>(whole.count()) / static_cast<double>(bare.count());
}
BENCHMARK(TickOfFortyUnits)->MinTime(2.0);

/// Coming back into a battle, or looking at its replay, runs it again: three minutes with the game's own cards.
void RerunOfWholeBattle(benchmark::State& state) {
    constexpr int Ticks = 1800;
    ClearContent();
    AttributeData::LoadGameData(BinaryDir() / "content/tables");
    RandomBattle battle(static_cast<uint64_t>(state.range(0)));
    battle.Field.SetWillEnd(false);
    for (int tick = 0; tick < Ticks; ++tick)
        battle.Step();
    for (auto _ : state) {
        HVBattleField field;
        field.SetWillEnd(false);
        while (field.CurTick < Ticks) {
            // Commands must be given before the step of the tick they were recorded under, and in
            // their order, for the rerun to follow the same course. A tick without commands yields
            // null.
            if (const auto* ofTick = battle.Field.CmdQueue.Query(field.CurTick)) {
                for (const auto& command : *ofTick)
                    field.DeployByQueue(command);
            }
            field.Step();
        }
    }
}
BENCHMARK(RerunOfWholeBattle)->DenseRange(1, 3)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Tavro::Gameplay::Halvane
