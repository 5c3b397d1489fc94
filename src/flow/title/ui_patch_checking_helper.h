#pragma once

#include "engine/core/type_registry.h"

namespace Tavro::Engine {
class Animator;
class Button;
}  // namespace Tavro::Engine

namespace Tavro::Gameplay::Halvane {

/// The title screen: at the very first start an introduction, then the title's animation, then the button that lets
/// the flow go on.
class UIPatchCheckingHelper : public Engine::Component {
public:
    /// The setting that is 1 once the introduction has been seen.
    static constexpr char IsFinishFirstTimeExecution[] = "HV_IsFinishFirstTimeExecution";

    // Called by the clips, at their ends.
    void OnWorldViewPlayFinish();
    void OnLogoAnimFinish();

    void OnTapToStart();

    static void Describe(Engine::Type<UIPatchCheckingHelper>& type);

private:
    void OnCreate() override;
    void OnStart() override;
    void PlayTitle();

    Engine::Ref<Engine::Animator> _animator;
    Engine::Ref<Engine::Animator> _worldViewAnimator;
    Engine::Ref<Engine::Button> _tapToStart;
    Engine::Ref<Engine::SceneObject> _dataCheckingText;
};

}  // namespace Tavro::Gameplay::Halvane
