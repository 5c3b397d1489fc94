#pragma once

#include "art/phase_clock.h"
#include "engine/core/type_registry.h"

namespace Tavro::TechArt {

/// Fastens an object to the main camera, shows it after a delay, and hides it again after a while.
class ObjToCamera final : public Engine::Component {
public:
    float DelayTime = 0, Duration = 3;
    bool KeepObjAfterDuration = false;
    Engine::Ref<Engine::SceneObject> ObjTransform;

    static void Describe(Engine::Type<ObjToCamera>& type);

private:
    void OnEnable() override;
    void OnUpdate() override;
    void OnDisable() override;
    void OnDestroy() override;

    void Show();

    Engine::Ref<Engine::SceneObject> _skillObj;  // once it is on the camera
    PhaseClock _clock;
};

}  // namespace Tavro::TechArt
