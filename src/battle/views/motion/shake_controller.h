#pragma once

#include "engine/core/component.h"
#include "engine/core/math.h"

namespace Tavro::Gameplay::Halvane {

struct ShakeSettings {
    float Duration = 1;
    Engine::Vec3 Strength{1};
    int Vibrato = 10;
    float Randomness = 90;
    bool FadeOut = true;
    bool IgnoreXAxis = false, IgnoreYAxis = false, IgnoreZAxis = false;
};

/// What a shake controller is bound to.
class IShakeInitable {
public:
    virtual ~IShakeInitable() = default;
    virtual Engine::Vec3 BasePosition() const = 0;
    virtual Engine::Quat BaseRotation() const = 0;
};

/// Makes the offset of a shake, which its owner adds to a pose. It shakes also while it is bound to nothing.
class ShakeController : public Engine::Component, public ShakeSettings {
public:
    Engine::Ref<IShakeInitable> Shakeable;
    Engine::Vec3 ShakePosition{0};
    Engine::Quat ShakeRotation{1, 0, 0, 0};

    void Init(IShakeInitable& shakeable);
    void Release();
    bool IsReady() const { return static_cast<bool>(Shakeable); }

    /// With its own settings. A shake that still runs goes on beside the new one.
    void Shake() { Shake(*this); }
    void Shake(const ShakeSettings& settings);

    static void Describe(Engine::Type<ShakeController>& type);
};

}  // namespace Tavro::Gameplay::Halvane
