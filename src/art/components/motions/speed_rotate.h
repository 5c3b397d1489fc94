#pragma once

#include "engine/core/curve.h"
#include "engine/core/type_registry.h"

namespace Tavro::TechArt {

/// Turns its object at a speed that follows a curve. After a pause it goes on from the angle that it had reached.
class SpeedRotate final : public Engine::Component {
public:
    float Duration = 5;
    bool Loop = true;
    Engine::Curve SpeedByTime;  // degrees a second
    float SpeedScale = 1;
    Engine::Vec3 RotateAxis{1, 0, 0};

    static void Describe(Engine::Type<SpeedRotate>& type);

private:
    void OnEnable() override;
    void OnDisable() override { _rotStart = _rotNow; }
    void OnUpdate() override;

    bool _loops = true;
    float _timeCount = 0, _rotNow = 0, _rotStart = 0;
};

}  // namespace Tavro::TechArt
