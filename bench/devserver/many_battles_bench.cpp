/*
 * Lets pairs of fighters play ranked battles on a devserver process and works out how late its
 * ticks were sent. One thread updates all fighters in turn; each BusyFighter answers the server's
 * events and notes a start time for each tick. Once all have their battle's result, a fighter's
 * times are compared with its own earliest one and reported as median, 99th percentile and worst.
 */
#include <benchmark/benchmark.h>

#include <algorithm>
#include <thread>

#include "records/battle_payloads.h"
#include "records/battle_records.h"
#include "records/match_records.h"
#include "support/servers/server_process.h"
#include "support/temporary_folder.h"

namespace {

using namespace Tavro::DevServer;
using namespace Tavro::Foundation;
using namespace Tavro::Gameplay::Halvane;
using Tavro::Gameplay::Payload::RecordPayload;

/// Plays a card every few seconds, and notes when each tick left the server.
class BusyFighter {
public:
    BusyFighter(const ServerProcess& servers, int number)
        : Client(servers, Format("Player {0}", number)), _chance(static_cast<uint64_t>(number)) {
        Client.On(Battles, BattleCode::EventInitInfo,
                  [this](const Params&) { Client.Send(Battles, BattleCode::ReqClientLoadDone); });
        Client.On(Battles, BattleCode::EventTickSync, [this](const Params& parameters) { OnTick(parameters); });
        Client.On(Battles, BattleCode::EventBattleResult, [this](const Params&) { IsDone = true; });
    }

    RemotePlayer Client;
    /// For each tick, when it left less 100 ms for each before it: the least of these is a tick on time.
    std::vector<int64_t> Starts;
    // Stays true once the result is in, so a second iteration would end at once; the benchmark
    // runs a single one.
    bool IsDone = false;

private:
    static constexpr auto Battles = SubsystemCategory::HVBattleSystem;

    void OnTick(const Params& parameters) {
        std::optional<HVTickFullInfoData> news;
        RecordPayload<HVTickFullInfoData>::ParsePayload(parameters, news);
        const int32_t tick = news->TickData->Tick;
        // If tick 3 left at 5320 ms and tick 4 at 5445 ms, this notes 5020 and 5045: tick 4 was 25
        // ms later than its turn.
        Starts.push_back(news->TickTime.Ticks() / TimeSpan::PerMillisecond - 100 * tick);
        // One tick in twenty on average, so at ten ticks a second a card about every two seconds.
        if (_chance.Below(20) == 0)
            Client.Send(Battles, BattleCode::ReqDeploy,
                        HVBattlePayload::ReqDeploy::Create(_chance.Below(4), _chance.Range(-400, 400), 0, 0,
                                                           news->BattlefieldUid, tick));
    }

    Random _chance;
};

/// How late the ticks of so many whole ranked battles leave the program devserver, with all fighters on real sockets.
void BattlesAtOnce(benchmark::State& state) {
    const TemporaryFolder data;
    const ServerProcess servers(data.Path());
    // Held by pointer, since the handlers keep each fighter's address while the vector grows.
    std::vector<std::unique_ptr<BusyFighter>> fighters;
    const auto update = [&fighters] {
        for (const auto& fighter : fighters)
            fighter->Client.Update();
    };
    for (int number = 0; number < 2 * state.range(0); ++number) {
        fighters.push_back(std::make_unique<BusyFighter>(servers, number));
        update();
    }
    for (auto _ : state) {
        for (const auto& fighter : fighters)
            fighter->Client.Send(SubsystemCategory::HVMatchSystem, MatchCode::ReqMatchRank);
        while (!std::ranges::all_of(fighters, &BusyFighter::IsDone)) {
            update();
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
        }
    }

    std::vector<double> late;
    for (const auto& fighter : fighters) {
        // Battles can begin at different times, so each fighter is its own measure; Starts must
        // hold at least one tick.
        const int64_t onTime = std::ranges::min(fighter->Starts);
        for (const int64_t start : fighter->Starts)
            late.push_back(static_cast<double>(start - onTime));
    }
    std::ranges::sort(late);
    state.counters["ticks"] = static_cast<double>(late.size());
    state.counters["late_ms_median"] = late[late.size() / 2];
    // Of 1000 sorted values this takes index 990; the index stays below the size for any count
    // above 0.
    state.counters["late_ms_99"] = late[late.size() * 99 / 100];
    state.counters["late_ms_worst"] = late.back();
}
BENCHMARK(BattlesAtOnce)->Arg(100)->Iterations(1)->Unit(benchmark::kSecond);

}  // namespace
