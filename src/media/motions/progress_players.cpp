#include "media/motions/progress_players.h"

#include <algorithm>
#include <cmath>

#include "foundation/clock.h"
#include "framework/debug_logger.h"

namespace Tavro::Framework::MotionSystem {

using Engine::Routine;
using Foundation::Clock;

void BaseProgressPlayer::Describe(Engine::Type<BaseProgressPlayer>& type) {
    type.Fields(TAVRO_MEMBERS(BaseProgressPlayer, IsLoop));
}

void BaseProgressPlayer::Init(InitProgressData data, bool isLoop, float progress) {
    if (data.Value <= 0) DebugLogger::LogWarning("[BaseProgressPlayer.Init] Value recommend more than 0!");
    if (data.Range <= 0) DebugLogger::LogWarning("[BaseProgressPlayer.Init] Range recommend more than 0!");
    IsLoop = isLoop;
    SetProgress(progress);
}

void BaseProgressPlayer::SetProgress(float progress) {
    _progress = std::clamp(progress, 0.0f, 1.0f);
    if (_progress == progress) return;
    if (IsLoop) {
        _progress = 1 - _progress;
    } else {
        Stop();
    }
}

Routine BaseProgressPlayer::Run(Hook hook) {
    if (hook) co_await hook();
}

Routine BaseProgressPlayer::RunProgress() {
    while (true) {
        const int64_t frame = Clock::Current().FrameCount();
        const int32_t differing = StateCache ^ State;
        int32_t reached = 0;  // the bit that the pass changes
        if (differing & Playing) {
            reached = Playing;
            const Routine hook = StateCache & Playing ? StartProgress() : StopProgress();
            co_await hook;
        } else if (State & Playing) {
            reached = differing;
            if (!differing) co_await UpdateProgress();
        }
        if (Clock::Current().FrameCount() == frame) co_await Engine::NextFrame();
        State ^= reached;
    }
}

Routine BaseProgressPlayer::UpdateProgress() {
    const float totalTime = TotalTime();
    if (!std::isfinite(totalTime)) {
        DebugLogger::LogWarning("[BaseProgressPlayer.UpdateProgress] TotalTime is not available!");
        co_return;
    }
    if (!(State & Poused)) SetProgress(Progress() + (totalTime > 0 ? Clock::Current().DeltaTime() / totalTime : 1));
    co_await Run(OnUpdateHook);
}

void TimeProgressPlayer::Describe(Engine::Type<TimeProgressPlayer>& type) {
    type.Inherit<BaseProgressPlayer>();
    type.Fields(TAVRO_MEMBERS(TimeProgressPlayer, Time, Range));
}

void TimeProgressPlayer::Init(InitProgressData data, bool isLoop, float progress) {
    BaseProgressPlayer::Init(data, isLoop, progress);
    Time = data.Value;
    Range = data.Range;
}

void SpeedProgressPlayer::Describe(Engine::Type<SpeedProgressPlayer>& type) {
    type.Inherit<BaseProgressPlayer>();
    type.Fields(TAVRO_MEMBERS(SpeedProgressPlayer, Speed, Range));
}

void SpeedProgressPlayer::Init(InitProgressData data, bool isLoop, float progress) {
    BaseProgressPlayer::Init(data, isLoop, progress);
    Speed = data.Value;
    Range = data.Range;
}

}  // namespace Tavro::Framework::MotionSystem
