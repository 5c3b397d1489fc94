#include "framework/routine_extension.h"

#include "foundation/clock.h"

namespace Tavro::Framework::BehaviourExtension {

using Engine::NextFrame;
using Engine::Wait;

Routine Execute(Routine routine, int64_t minMilliseconds) {
    const auto& clock = Foundation::Clock::Current();
    auto start = clock.Milliseconds();
    while (const Wait* wait = routine.Step()) {
        if (wait->For == Wait::Kind::NextFrame && clock.Milliseconds() - start < minMilliseconds) continue;
        co_await Wait(*wait);
        start = clock.Milliseconds();
    }
}

Routine Execute(Routine routine, std::function<void()> onFinish) {
    co_await routine;
    if (onFinish) onFinish();
}

Routine SequenceRoutines(std::vector<Routine> routines) {
    for (const Routine& routine : routines)
        co_await routine;
}

Routine ParallelRoutines(std::vector<Routine> routines) {
    for (;;) {
        bool advanced = false;
        for (Routine& routine : routines)
            advanced |= routine.Step() != nullptr;
        if (!advanced) co_return;
        co_await NextFrame();
    }
}

}  // namespace Tavro::Framework::BehaviourExtension
