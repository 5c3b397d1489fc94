#include "art/render/global_mix/mix_global_adjust.h"

#include <algorithm>

#include "art/render/quality/quality_state.h"
#include "art/render/time_ratio.h"

namespace Tavro::TechArt {

void MixSettings::Describe(Engine::Type<MixSettings>& type) {
    using Self = MixSettings;
    type.Fields(TAVRO_MEMBERS(Self, Duration, UseSceneColorAsTarget, UseEnvColor, EnvTargetWeightByTime, EnvTargetColor,
                              EnvTargetParam, UseSkyColor, SkyTargetWeightByTime, SkyTargetColor, SkyTargetParam,
                              UseModelColor, ModelTargetWeightByTime, ModelTargetColor, ModelTargetParam,
                              UseEffectColor, EffectTargetWeightByTime, EffectTargetColor, EffectTargetParam,
                              UseFogColor, FogTargetWeightByTime, FogTargetColor, FogTargetParam));
}

GlobalLook MixSettings::Targets() const {
    return {{{EnvTargetColor, EnvTargetParam},
             {SkyTargetColor, {SkyTargetParam, 0}},
             {ModelTargetColor, ModelTargetParam},
             {EffectTargetColor, {EffectTargetParam, 0}},
             {FogTargetColor, {FogTargetParam, 0}}}};
}

void MixGlobalAdjustManager::OnEnable() {
    _timeRatio = 0;
    _target = UseSceneColorAsTarget ? _scene : Targets();
    _steps.clear();
    if (UseEnvColor) _steps.push_back({EnvChannel, &EnvTargetWeightByTime});
    if (UseSkyColor) _steps.push_back({SkyChannel, &SkyTargetWeightByTime});
    if (UseModelColor) _steps.push_back({ModelChannel, &ModelTargetWeightByTime});
    if (UseEffectColor) _steps.push_back({EffectChannel, &EffectTargetWeightByTime});
    if (UseFogColor) _steps.push_back({FogChannel, &FogTargetWeightByTime});
}

void MixGlobalAdjustManager::OnDisable() { std::copy_n(_now.begin(), FogChannel, _old.begin()); }

void MixGlobalAdjustManager::OnUpdate() {
    _timeRatio += ShareOfFrame(Duration);
    if (_timeRatio > 1) SetEnabled(false);  // the channels still have their last turn
    for (const auto& [channel, weightByTime] : _steps) {
        const float weight = std::clamp(weightByTime->Evaluate(_timeRatio), 0.0f, 1.0f);
        _now[channel] = {glm::mix(_old[channel].Tint, _target[channel].Tint, weight),
                         glm::mix(_old[channel].Param, _target[channel].Param, weight)};
        Publish(channel, _now[channel]);
    }
}

void MixGlobalAdjustSender::Describe(Engine::Type<MixGlobalAdjustSender>& type) {
    using Self = MixGlobalAdjustSender;
    type.Inherit<MixSettings>();
    type.Fields(TAVRO_MEMBERS(Self, DelayTime));
    type.Operation("Initialize", &Self::Initialize);
}

Engine::Routine MixGlobalAdjustSender::SetupCtrl() {
    if (DelayTime > 0) co_await Engine::Seconds(DelayTime);
    Initialize();
}

void MixGlobalAdjustSender::Initialize() {
    const QualityState& state = QualityState::Current();
    if (!state.NowMixManager || !state.MixGlobalAdjustOn) return SetEnabled(false);
    RestartWith<MixSettings>(*state.NowMixManager, *this);
}

}  // namespace Tavro::TechArt
