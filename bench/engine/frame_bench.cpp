#include <benchmark/benchmark.h>

#include <memory>

#include "engine/core/game.h"
#include "engine/core/template.h"

namespace Tavro::Engine {

namespace {

/// A small piece of work, as most components do each frame.
class Worker : public Component {
public:
    static void Describe(Type<Worker>&) {}
    void Work() { _value = _value * 0.99f + 1; }
    float Value() const { return _value; }

private:
    void OnUpdate() override { Work(); }
    float _value = 0;
};

class Idler : public Component {
public:
    static void Describe(Type<Idler>&) {}
};

class Holder : public Component {
public:
    static void Describe(Type<Holder>& type) { type.Field("worker", &Holder::_worker); }

private:
    Ref<Worker> _worker;
};

constexpr int Count = 10'000;

class Stage {
public:
    Stage() {
        for (int i = 0; i < Count; ++i)
            Workers.push_back(SceneObject::Create("worker")->AddComponent<Worker>());
    }
    Foundation::ManualClock Clock;
    Foundation::ClockScope Scope{Clock};
    Engine::Game Game;
    std::vector<Worker*> Workers;
};

}  // namespace

/// The components' own work, in a plain loop: what the frames below have to be compared with.
void WorkWithoutFrames(benchmark::State& state) {
    Stage stage;
    for (auto _ : state) {
        for (Worker* worker : stage.Workers)
            worker->Work();
        benchmark::ClobberMemory();
    }
}
BENCHMARK(WorkWithoutFrames)->Unit(benchmark::kMicrosecond);

void FrameOfTenThousandUpdates(benchmark::State& state) {
    Stage stage;
    for (auto _ : state) {
        stage.Clock.AdvanceSeconds(1.0 / 64);
        stage.Game.Frame();
    }
}
BENCHMARK(FrameOfTenThousandUpdates)->Unit(benchmark::kMicrosecond);

/// Components that override no hook of the frame cost nothing in it.
void FrameWithTenThousandIdlersMore(benchmark::State& state) {
    Stage stage;
    for (Worker* worker : stage.Workers)
        worker->Object().AddComponent<Idler>();
    for (auto _ : state) {
        stage.Clock.AdvanceSeconds(1.0 / 64);
        stage.Game.Frame();
    }
}
BENCHMARK(FrameWithTenThousandIdlersMore)->Unit(benchmark::kMicrosecond);

/// A list unit of twenty objects, as screens clone them by the dozen.
void CloneTwentyObjects(benchmark::State& state) {
    Stage stage;
    stage.Game.Types.Add<Worker, Holder>();
    std::string children;
    for (int i = 0; i < 19; ++i)
        children += std::string(i ? "," : "") + R"({"name": "Child", "Worker": {}, "Holder": {"worker": "."}})";
    stage.Game.Content.Provide("Unit.json", R"({"name": "Unit", "Worker": {}, "children": [)" + children + "]}");
    const auto unit = stage.Game.Assets.Load<Template>("Unit");
    for (auto _ : state) {
        SceneObject* copy = unit->Clone();
        benchmark::DoNotOptimize(copy);
        state.PauseTiming();
        copy->DestroyNow();
        stage.Clock.AdvanceSeconds(1.0 / 64);
        stage.Game.Frame();
        state.ResumeTiming();
    }
}
BENCHMARK(CloneTwentyObjects)->Unit(benchmark::kMicrosecond);

}  // namespace Tavro::Engine
