/*
 * Times a frame of a stage with forty animated units, drawn without a window. The scene is built
 * and run for five frames before the timing, and the last picture is written to a file afterwards,
 * where one can see what was measured.
 */
#include <benchmark/benchmark.h>

#include "engine/animation/animator.h"
#include "engine/core/game.h"
#include "engine/core/template.h"
#include "engine/picture/camera.h"
#include "engine/picture/gles_backend.h"
#include "engine/picture/picture.h"
#include "support/paths.h"
#include "support/stage_props.h"

namespace Tavro::Engine {
namespace {

/// A whole frame of a full battlefield at 720 x 1280: forty skinned units, all in view, each with a bar above its head.
void FortyUnits(benchmark::State& state) {
    Foundation::ManualClock clock;
    const Foundation::ClockScope clockScope(clock);
    Game game;
    RegisterStageProps(game.Types);
    game.Content.AddRoot(BinaryDir() / "content");
    game.Content.AddRoot(SourceDir() / "tests/gallery/content");
    game.System<Picture>().SetBackend(OpenOffscreen());
    game.Assets.Load<Template>("gallery/stage")->Clone();
    constexpr std::array Models{"walker", "archer", "golem", "mage", "totem"};
    for (int i = 0; i < 40; ++i) {
        // Unit 23 gets column 3 and row 4: it stands at x 1, z 0.5 and, in the first row that
        // isn't ours, is turned by 180 degrees.
        const int column = i % 5, row = i / 5;
        const bool ours = row < 4;
        // Without adding the row, i % 5 would put the same model all down a column.
        const std::string model = std::string("models/") + Models[(i + row) % Models.size()];
        auto* unit = game.Assets.Load<Template>(model)->Clone();
        auto* machine = unit->AddComponent<Animator>();
        machine->SetMachine(game.Assets.Load<AnimatorAsset>("Animations/Unit:" + model));
        machine->SetBool("IsMove", i % 3 == 0);
        // From 0.8 to 1.19, so that the units don't move in step.
        machine->Speed = 0.8f + 0.01f * i;
        unit->SetPosition({column - 2, 0, row - 3.5f});
        unit->SetLocalEuler({0, ours ? 0 : 180, 0});
        game.Assets.Load<Template>(ours ? "gallery/teal" : "gallery/coral")->Clone(unit);
    }
    for (int i = 0; i < 5; ++i) {
        clock.AdvanceSeconds(1.0 / 60);
        game.Frame();
    }
    for (auto _ : state) {
        clock.AdvanceSeconds(1.0 / 60);
        game.Frame();
    }
    game.System<Picture>().Capture().WritePng(BinaryDir() / "screenshots/forty_units.png");
}
BENCHMARK(FortyUnits)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime();

}  // namespace
}  // namespace Tavro::Engine
