#include <benchmark/benchmark.h>

#include "records/battle_records.h"

namespace {

using namespace Tavro::Gameplay::Halvane;
using Tavro::Gameplay::Payload::PayloadSerializer;

/// What arrives every tenth of a second of a battle, at its busiest.
void TickThereAndBack(benchmark::State& state) {
    const HVDeployInfoData deploy{1, HVBattleCardInfoData{200020100, 7}, 1.5f, -3.25f, 0};
    const HVTickFullInfoData tick{
        77, {{1, 8, 8400}, {2, 3, 3100}}, HVTickInfoData{900, {deploy, deploy, deploy, deploy}}, {}};
    for (auto _ : state) {
        const auto bytes = PayloadSerializer::Serialize(tick);
        auto received = PayloadSerializer::Deserialize<HVTickFullInfoData>(bytes);
        benchmark::DoNotOptimize(received);
    }
}
BENCHMARK(TickThereAndBack);

}  // namespace
