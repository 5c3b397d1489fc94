#pragma once

#include "art/render/post_effects/post_effect.h"
#include "art/render/timed_ctrl.h"

namespace Tavro::TechArt {

struct MirrorSettings {
    bool Loop = false;  // until somebody disables it
    float Duration = 1;

    static void Describe(Engine::Type<MirrorSettings>& type);
};

/// Swaps left and right for a while.
class PostEffectScreenMirror final : public PostEffect, public MirrorSettings {
public:
    PostEffectScreenMirror() : PostEffect("Hidden/PostEffect/ScreenMirror", MaterialLife::Always) {}
    static void Describe(Engine::Type<PostEffectScreenMirror>& type);

private:
    bool SetUp() override;
    void OnUpdate() override;

    bool _loops = false;
    float _timeRatio = 0;
};

/// Starts the scene's mirror, if the quality has one.
class ScreenMirror final : public TimedCtrl, public MirrorSettings {
public:
    float DelayTime = 0;

    static void Describe(Engine::Type<ScreenMirror>& type);

private:
    Engine::Routine SetupCtrl() override;
};

}  // namespace Tavro::TechArt
