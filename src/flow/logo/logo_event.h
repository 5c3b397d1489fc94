#pragma once

#include "flow/states/load_multi_scene_event.h"

namespace Tavro::Gameplay::Core {

/// The state that shows the logos: it loads their scene, and ends when the LogoPlayer there has finished.
class LogoEvent : public LoadMultiSceneEvent {
public:
    void OnStateEnter(Engine::Animator&, const Engine::AnimatorStateInfo&, int) override;
    void OnStateExit(Engine::Animator&, const Engine::AnimatorStateInfo&, int) override { _isCurrent = false; }

    static void Describe(Engine::Type<LogoEvent>& type);

private:
    void WaitForPlayer();
    void Finish();

    bool _skipLogo = false;
    bool _isCurrent = false;
};

}  // namespace Tavro::Gameplay::Core
