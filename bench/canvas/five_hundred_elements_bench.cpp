/*
 * Times one frame of a canvas page while a given thing changes in it. Page builds a game of its
 * own with a manual clock and lets it run for four frames; each benchmark then hands Run a change,
 * which Run applies before each frame, within the timing. Beside the time, Run reports how many
 * layouts and paints fell on a frame, so a slower figure can be traced to more work.
 */
#include <benchmark/benchmark.h>

#include "engine/canvas/canvas_image.h"
#include "engine/canvas/canvas_system.h"
#include "engine/canvas/layout_group.h"
#include "engine/canvas/text.h"
#include "foundation/clock.h"
#include "support/paths.h"

namespace Tavro::Engine {
namespace {

/// A list of 125 rows, each a box with an icon, a name and a number in a layout: 500 graphics.
struct Page {
    // Members are built in this order and destroyed in reverse, so the clock and its scope are
    // there before Game and outlast it.
    Foundation::ManualClock Clock;
    Foundation::ClockScope Scope{Clock};
    Engine::Game Game;
    std::vector<Text*> Numbers;
    SceneObject* Content;

    Page() {
        Game.Content.AddRoot(BinaryDir() / "content");
        auto* canvas = SceneObject::Create("Canvas");
        canvas->AddComponent<Rectangle>();
        canvas->AddComponent<Canvas>();
        Content = SceneObject::Create("Content", canvas);
        Content->AddComponent<Rectangle>()->SetSize({700, 1200});
        Content->AddComponent<GridLayout>()->SetCellSize({130, 44});
        for (int i = 0; i < 125; ++i) {
            auto* row = SceneObject::Create("Row", Content);
            row->AddComponent<Rectangle>();
            row->AddComponent<CanvasImage>()->SetSprite(Game.Assets.Load<Sprite>("ui/art/round"));
            row->AddComponent<HorizontalLayout>();
            // The widths 40, 50 and 40 make up the 130 of the grid's cell.
            Add<CanvasImage>(row, {40, 40})->SetSprite(Game.Assets.Load<Sprite>("ui/art/circle"));
            Add<Text>(row, {50, 40})->SetContent("卡牌" + std::to_string(i));
            Numbers.push_back(Add<Text>(row, {40, 40}));
            Numbers.back()->SetContent(std::to_string(i));
        }
        // Run reads its starting counts after these frames, so the page's first layouts and paints
        // don't enter the figures.
        for (int i = 0; i < 4; ++i)
            Frame();
    }

    template <class T>
    T* Add(SceneObject* row, const Vec2& size) {
        auto* object = SceneObject::Create("Part", row);
        object->AddComponent<Rectangle>()->SetSize(size);
        return object->AddComponent<T>();
    }
    void Frame() {
        Clock.AdvanceSeconds(1.0 / 60);
        Game.Frame();
    }
    void Report(benchmark::State& state, int layouts, int paints) {
        const auto frames = static_cast<double>(state.iterations());
        // The counts run on since the game was made, so what was there before the loop is taken
        // off: from 8 to 308 over 300 frames gives 1.
        state.counters["layouts"] = (Game.System<LayoutQueue>().RunCount() - layouts) / frames;
        state.counters["paints"] = (Game.System<CanvasSystem>().PaintCount() - paints) / frames;
    }

    template <class Change>
    void Run(benchmark::State& state, Change change) {
        const int layouts = Game.System<LayoutQueue>().RunCount(), paints = Game.System<CanvasSystem>().PaintCount();
        int frame = 0;
        for (auto _ : state) {
            change(++frame);
            Frame();
        }
        Report(state, layouts, paints);
    }
};

void NothingChanges(benchmark::State& state) {
    Page().Run(state, [](int) {});
}
BENCHMARK(NothingChanges)->Unit(benchmark::kMicrosecond);

void OneNumberChanges(benchmark::State& state) {
    Page page;
    // The text differs from that of the frame before, also where 99 is followed by 0, so no frame
    // passes without a change.
    page.Run(state, [&](int frame) { page.Numbers[7]->SetContent(std::to_string(frame % 100)); });
}
BENCHMARK(OneNumberChanges)->Unit(benchmark::kMicrosecond);

void EverythingMoves(benchmark::State& state) {
    Page page;
    // Moves just the rows' common parent, by 1 a frame up to 49 and then back to 0.
    page.Run(state, [&](int frame) { page.Content->SetLocalPosition({frame % 50, 0, 0}); });
}
BENCHMARK(EverythingMoves)->Unit(benchmark::kMicrosecond);

void ARowIsSwitched(benchmark::State& state) {
    Page page;
    // Frame 1 switches the row off and frame 2 on again, so each frame brings a change.
    page.Run(state, [&](int frame) { page.Content->Child(60)->SetActive(frame % 2 == 0); });
}
BENCHMARK(ARowIsSwitched)->Unit(benchmark::kMicrosecond);

/// Forty bars in the world, each a canvas of its own with three graphics, that follow their moving units.
void FortyWorldBars(benchmark::State& state) {
    Page page;
    // The list loses its canvas first, so that the bars' canvases are the ones left to measure.
    SceneObject::DestroyNow(page.Content->Parent()->Get<Canvas>());
    std::vector<SceneObject*> units;
    for (int i = 0; i < 40; ++i) {
        units.push_back(SceneObject::Create("Unit"));
        auto* bar = SceneObject::Create("Bar", units.back());
        bar->AddComponent<Rectangle>()->SetSize({100, 20});
        bar->AddComponent<Canvas>()->SetMode(CanvasMode::World);
        page.Add<CanvasImage>(bar, {100, 20});
        page.Add<CanvasImage>(bar, {90, 10});
        page.Add<Text>(bar, {90, 20})->SetContent("12");
    }
    page.Run(state, [&](int frame) {
        // x climbs from 0.01 to 0.99 and falls back to 0; the bars are children and go along
        // without being touched.
        for (auto* unit : units)
            unit->SetLocalPosition({0.01f * static_cast<float>(frame % 100), 0, 5});
    });
}
BENCHMARK(FortyWorldBars)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace Tavro::Engine
