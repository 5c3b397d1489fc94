#pragma once

#include "art/render/post_effects/blur.h"
#include "art/render/timed_ctrl.h"

namespace Tavro::TechArt {

/// One pulse of depth of field at each enabling, whatever the quality. Disabled before its time is up, it leaves the
/// effect as it is.
class DofCtrl final : public TimedCtrl, public DofSettings {
public:
    float DelayTime = 0, Duration = 5;

    DofCtrl() { BlurSampleCount = 4; }
    /// Hands its settings to the effect again, and leaves that on or off.
    void SetupDof();
    static void Describe(Engine::Type<DofCtrl>& type);

private:
    Engine::Routine SetupCtrl() override;
    void CreatePostEffect();

    Engine::Ref<PostEffectDepthField> _artCtrl;
};

}  // namespace Tavro::TechArt
