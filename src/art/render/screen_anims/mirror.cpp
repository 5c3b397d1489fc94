/*
 * The controller waits out its delay, takes the mirror effect from the current quality state and
 * restarts it with its own settings. The effect adds up each frame's share of Duration and
 * disables itself once the sum passes 1; when looping, it runs until something else disables it.
 */
#include "art/render/screen_anims/mirror.h"

#include "art/render/quality/quality_state.h"
#include "art/render/time_ratio.h"

namespace Tavro::TechArt {

void MirrorSettings::Describe(Engine::Type<MirrorSettings>& type) {
    using Self = MirrorSettings;
    type.Fields(TAVRO_MEMBERS(Self, Loop, Duration));
}

void PostEffectScreenMirror::Describe(Engine::Type<PostEffectScreenMirror>& type) {
    type.Inherit<PostEffect>().Inherit<MirrorSettings>();
}

bool PostEffectScreenMirror::SetUp() {
    // The update reads this copy, so a change to Loop takes hold only at the next set-up.
    _loops = Loop;
    _timeRatio = 0;
    return true;
}

void PostEffectScreenMirror::OnUpdate() {
    if (_loops) return;
    _timeRatio += ShareOfFrame(Duration);
    if (_timeRatio > 1) SetEnabled(false);
}

void ScreenMirror::Describe(Engine::Type<ScreenMirror>& type) {
    using Self = ScreenMirror;
    type.Inherit<MirrorSettings>();
    type.Fields(TAVRO_MEMBERS(Self, DelayTime));
}

Engine::Routine ScreenMirror::SetupCtrl() {
    if (DelayTime > 0) co_await Engine::Seconds(DelayTime);
    if (const auto effect = QualityState::Current().EffectScreenMirror) RestartWith<MirrorSettings>(*effect, *this);
}

}  // namespace Tavro::TechArt
