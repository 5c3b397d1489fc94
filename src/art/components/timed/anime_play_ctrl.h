#pragma once

#include "art/components/motions/random_pose.h"
#include "art/phase_clock.h"

namespace Tavro::TechArt {

TAVRO_ENUM(PlayType, int32_t, ForceLoop, Once, CustomCount)

/// Replays an object by switching it off and on, so that all on it starts anew, maybe in another pose each time.
class AnimePlayCtrl final : public Engine::Component, public RandomPose {
public:
    float DelayTime = 0, Duration = 1;
    PlayType UserPlayType = PlayType::Once;
    int32_t PlayCount = 2;  // of CustomCount, with the first play
    Engine::Ref<Engine::SceneObject> TargetObj;
    bool UseRandomPosition = false, UseRandomRotation = false, UseRandomScale = false;

    static void Describe(Engine::Type<AnimePlayCtrl>& type);

private:
    void OnEnable() override;
    void OnDisable() override { _clock.Stop(*this); }
    void OnUpdate() override;

    void ApplyRandomTransform();

    PhaseClock _clock;
    PlayType _playType = PlayType::Once;
    int32_t _playCount = 0;  // that have ended
    std::vector<Step> _randomisers;
};

}  // namespace Tavro::TechArt
