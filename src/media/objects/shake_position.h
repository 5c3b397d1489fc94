#pragma once

#include "engine/core/scene_event.h"

namespace Tavro::Framework {

namespace ShakeUtility {

/// Swings the object about its local position, less each time, and back to it.
Engine::Routine StartShakePosition(Engine::Ref<Engine::SceneObject> object, Engine::Vec3 amount, float duration,
                                   int times, float delay);
/// Ends all its tweens and puts it there.
void StopShakePosition(Engine::SceneObject& object, const Engine::Vec3& position);

}  // namespace ShakeUtility

/// Shakes its object when it is enabled, and disables itself afterwards.
class ShakePositionController : public Engine::Component {
public:
    Engine::Vec3 Amount{1, 0, 0};
    float Duration = 0.5f;
    int Times = 10;
    float Delay = 0;
    /// Also when it is cut short.
    Engine::SceneEvent<> OnFinish;

    static void Describe(Engine::Type<ShakePositionController>& type);

private:
    void OnEnable() override;
    void OnDisable() override;
    Engine::Routine Shake();

    Engine::Vec3 _originPosition{0};
};

}  // namespace Tavro::Framework
