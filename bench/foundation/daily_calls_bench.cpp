// The calls that every other part makes a hundred times a second.
#include <benchmark/benchmark.h>

#include "foundation/log.h"
#include "foundation/manual_task_scheduler.h"
#include "foundation/message_manager.h"

namespace Tavro::Foundation {

namespace {

constexpr Gameplay::MessageSystem::Message<float> RemainTime{"BrocastRemainTime"};

/// Keeps nothing; only its level counts.
class QuietLogger final : public LoggerBase {
public:
    explicit QuietLogger(LogLevel level) : LoggerBase(level) {}

private:
    // Takes the text's address and writes nothing, so the figures hold the making of a line and
    // not its output.
    void OnLogDebug(std::string_view text) override { benchmark::DoNotOptimize(text.data()); }
    void OnLogInfo(std::string_view text) override { benchmark::DoNotOptimize(text.data()); }
    void OnLogWarn(std::string_view text) override { benchmark::DoNotOptimize(text.data()); }
    void OnLogError(std::string_view text) override { benchmark::DoNotOptimize(text.data()); }
};

void MillionBroadcasts(benchmark::State& state) {
    float sum = 0;
    const Gameplay::MessageSystem::MessageHandler<float> handler([&](float value) { sum += value; });
    RemainTime.AddListener(handler);
    for (auto _ : state) {
        for (int i = 0; i < 1'000'000; ++i)
            RemainTime.Broadcast(1.0f);
    }
    benchmark::DoNotOptimize(sum);
    // RemainTime outlives this function, while the handler refers to the local sum; it has to be
    // taken off before both are gone.
    RemainTime.RemoveListener(handler);
}
BENCHMARK(MillionBroadcasts)->Unit(benchmark::kMillisecond);

void LevelTestAlone(benchmark::State& state) {
    QuietLogger logger(LogLevel::Warn);
    const ILogger* log = &logger;
    // Hides from the compiler what log points at, so that it can't work out the answer in advance
    // and drop the test.
    benchmark::DoNotOptimize(log);
    for (auto _ : state)
        benchmark::DoNotOptimize(log->Passes(LogLevel::Debug));
}
BENCHMARK(LevelTestAlone);

// The same call as in LogThatPasses, but a Debug line against a level of Warn; the gap between the
// two is what a passing line costs on top.
void LogBelowTheLevel(benchmark::State& state) {
    QuietLogger logger(LogLevel::Warn);
    ILogger* log = &logger;
    benchmark::DoNotOptimize(log);
    const std::string name = "a unit with quite a long name, as they are";
    for (auto _ : state)
        log->Debug("{0} moves to {1:0.00}, {2:0.00}", name, 1.5f, 2.5f);
}
BENCHMARK(LogBelowTheLevel);

void LogThatPasses(benchmark::State& state) {
    QuietLogger logger(LogLevel::Debug);
    ILogger* log = &logger;
    const std::string name = "a unit with quite a long name, as they are";
    for (auto _ : state)
        log->Debug("{0} moves to {1:0.00}, {2:0.00}", name, 1.5f, 2.5f);
}
BENCHMARK(LogThatPasses);

void PeekWithManyTasks(benchmark::State& state) {
    ManualTaskScheduler scheduler;
    // The second argument rises with each task, from 10'000 up to 19'999 in the larger run.
    for (int i = 0; i < state.range(0); ++i)
        scheduler.Schedule(Task([] {}), 10'000 + i);
    for (auto _ : state)
        benchmark::DoNotOptimize(scheduler.Peek());
}
// One task against ten thousand shows whether Peek grows dearer with the number waiting.
BENCHMARK(PeekWithManyTasks)->Arg(1)->Arg(10'000);

}  // namespace

}  // namespace Tavro::Foundation
