#include "flow/loaders/loader.h"

#include "foundation/clock.h"

namespace Tavro::Framework {

namespace {

/// A part that asks for the next frame this often within one slice is not working: it waits for something that only a
/// frame can bring.
constexpr int MostStepsOfASlice = 1000;

}  // namespace

Engine::Routine Loader::Load() {
    Progress = 0;
    co_await RunPart(OnPreLoad());
    co_await RunPart(OnLoad());
    co_await RunPart(OnPostLoad());
    Progress = 1;
    OnFinish.Notify(*this);
}

Engine::Routine Loader::RunPart(Engine::Routine part) {
    const auto& clock = Foundation::Clock::Current();
    int64_t sliceStart = clock.Milliseconds();
    int steps = 0;
    while (const Engine::Wait* wait = part.Step()) {
        const bool sliceLasts =
            ++steps < MostStepsOfASlice && clock.Milliseconds() - sliceStart < MaxElapsedMilliseconds;
        if (IsFullLoading && sliceLasts && wait->For == Engine::Wait::Kind::NextFrame) continue;
        co_await Engine::Wait(*wait);
        sliceStart = clock.Milliseconds();
        steps = 0;
    }
}

}  // namespace Tavro::Framework
