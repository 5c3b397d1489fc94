/*
 * Freezes a frame and shows it on a surface beside an animation. The controller steps through its
 * states with a member pointer: it waits out a delay, switches on the sender and both objects, and
 * hides the objects after the duration. The sender captures through its material while rendering,
 * hands the picture to the target renderer in a later update and disables itself, so each new
 * capture needs a new enabling.
 */
#include "art/render/screen_anims/screen_shot.h"

#include "art/render/post_effects/post_effect_fn.h"
#include "engine/core/scene_object.h"
#include "foundation/clock.h"

namespace Tavro::TechArt {

void ScreenShotSender::Describe(Engine::Type<ScreenShotSender>& type) {
    using Self = ScreenShotSender;
    type.Fields(TAVRO_MEMBERS(Self, FixScreenShader, AdjustScreenTfm, TargetScreenRender));
}

void ScreenShotSender::OnEnable() {
    _on = false;
    // Hidden until the new capture is in place, so that the former one does not show.
    if (TargetScreenRender) TargetScreenRender->SetEnabled(false);
    const bool isUsable = PostEffectFn::CheckPostEffectValid(FixScreenShader);
    _workMat = isUsable ? std::make_shared<Engine::Material>(FixScreenShader) : nullptr;
    if (!PostEffectFn::CheckValid({&_workMat, 1})) SetEnabled(false);
}

void ScreenShotSender::OnRenderImage(const Engine::Asset<Engine::Texture>& source,
                                     const Engine::DrawTarget& destination) {
    const glm::ivec2 size(source->Width(), source->Height());
    // The factor is 1 at 16:9, as 1920 * 0.5625 / 1080 = 1; a frame of 1024 x 768 gives 0.75.
    if (AdjustScreenTfm)
        AdjustScreenTfm->SetLocalScale({static_cast<float>(size.x) * 0.5625f / static_cast<float>(size.y), 1, 1});
    _capture = Engine::WorkImage(size);
    Engine::Blit(source.get(), _capture.Whole(), *_workMat);
    _on = true;
    Engine::Blit(*source, destination);
}

void ScreenShotSender::OnUpdate() {
    // An update may come before the first render, when there is no capture yet.
    if (!_on) return;
    if (TargetScreenRender) {
        if (Engine::Material* material = TargetScreenRender->OwnMaterial()) material->Set("_MainTex", _capture.Get());
        TargetScreenRender->SetEnabled(true);
    }
    // The capture is kept after this, because the renderer goes on showing it.
    SetEnabled(false);
}

void ScreenShotCtrl::Describe(Engine::Type<ScreenShotCtrl>& type) {
    using Self = ScreenShotCtrl;
    type.Fields(TAVRO_MEMBERS(Self, DelayTime, Duration, TargetScreenShotSender, TargetScreenShotObj, TargetAnimeObj));
}

void ScreenShotCtrl::OnEnable() {
    if (!TargetScreenShotObj || !TargetAnimeObj) return;
    _timeCount = 0;
    HideBoth();
    _runUpdateNow = &ScreenShotCtrl::Play_Delay;
}

void ScreenShotCtrl::Play_Delay() {
    _timeCount += Foundation::Clock::Current().DeltaTime();
    if (_timeCount <= DelayTime) return;
    if (TargetScreenShotObj) TargetScreenShotObj->SetActive(true);
    if (TargetScreenShotSender) TargetScreenShotSender->SetEnabled(true);
    if (TargetAnimeObj) TargetAnimeObj->SetActive(true);
    // Counting starts again, so Duration runs from here and not from the enabling.
    _timeCount = 0;
    _runUpdateNow = &ScreenShotCtrl::Play_Duration;
}

void ScreenShotCtrl::Play_Duration() {
    _timeCount += Foundation::Clock::Current().DeltaTime();
    if (_timeCount <= Duration) return;
    HideBoth();
    _runUpdateNow = &ScreenShotCtrl::DisableUpdate;
}

void ScreenShotCtrl::HideBoth() {
    if (TargetScreenShotObj) TargetScreenShotObj->SetActive(false);
    if (TargetAnimeObj) TargetAnimeObj->SetActive(false);
}

}  // namespace Tavro::TechArt
