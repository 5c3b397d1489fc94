#include <benchmark/benchmark.h>

#include "engine/animation/animator.h"
#include "engine/core/game.h"
#include "engine/core/template.h"
#include "engine/render/camera.h"
#include "engine/render/gles_backend.h"
#include "engine/render/render_system.h"
#include "support/paths.h"
#include "support/stage_props.h"
#include "support/thread_time.h"
#include "ui/input/ui_input_event_helper.h"

namespace Tavro::Engine {
namespace {

void Step(Game& game, Foundation::ManualClock& clock) {
    clock.AdvanceSeconds(1.0 / 60);
    game.Frame();
}

/// A whole frame of a full battlefield at 720 x 1280: forty skinned units that move, all in view, each with a canvas in
/// the world above its head; and, if asked for, a page full of widgets over it all. The main thread's own share stands
/// in the counter "main_ms".
void FortyUnits(benchmark::State& state) {
    Foundation::ManualClock clock;
    const Foundation::ClockScope clockScope(clock);
    Game game;
    RegisterStageProps(game.Types);
    game.Types.Add<Gameplay::Halvane::UIInputEventHelper>();  // of the page's dialogs
    game.Content.AddRoot(BinaryDir() / "content");
    game.Content.AddRoot(SourceDir() / "tests/gallery/content");
    game.System<RenderSystem>().SetBackend(OpenOffscreen());
    game.Assets.Load<Template>("gallery/stage")->Clone();
    constexpr std::array Models{"walker", "archer", "golem", "mage", "totem"};
    for (int i = 0; i < 40; ++i) {
        const int column = i % 5, row = i / 5;
        const bool ours = row < 4;
        const std::string model = std::string("models/") + Models[(i + row) % Models.size()];
        auto* unit = game.Assets.Load<Template>(model)->Clone();
        auto* machine = unit->AddComponent<Animator>();
        machine->SetMachine(game.Assets.Load<AnimatorAsset>("gallery/actor:" + model));
        machine->SetBool("IsMove", i % 3 == 0);
        machine->Speed = 0.8f + 0.01f * i;
        unit->SetPosition({column - 2, 0, row - 3.5f});
        unit->SetLocalEuler({0, ours ? 0 : 180, 0});
        game.Assets.Load<Template>(ours ? "gallery/teal" : "gallery/coral")->Clone(unit);
    }
    if (state.range(0) != 0) {
        game.Scenes.Load("KitGallery", LoadMode::Additive);
        for (int i = 0; i < 5; ++i)
            Step(game, clock);
        game.Scenes.FindObject("Paper")->SetActive(false);  // the page's own ground would hide the field
    }
    for (int i = 0; i < 5; ++i)
        Step(game, clock);

    const double before = ThreadMilliseconds();
    for (auto _ : state)
        Step(game, clock);
    state.counters["main_ms"] = benchmark::Counter(ThreadMilliseconds() - before, benchmark::Counter::kAvgIterations);
    const std::string name = state.range(0) != 0 ? "forty_units_and_canvas.png" : "forty_units.png";
    game.System<RenderSystem>().Capture().WritePng(BinaryDir() / "screenshots" / name);
}
BENCHMARK(FortyUnits)
    ->ArgName("canvas")
    ->Arg(0)
    ->Arg(1)
    ->Unit(benchmark::kMillisecond)
    ->MeasureProcessCPUTime()
    ->UseRealTime();

}  // namespace
}  // namespace Tavro::Engine
