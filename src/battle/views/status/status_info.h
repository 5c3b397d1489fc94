#pragma once

#include <cstdint>

namespace Tavro::Engine {
class SceneObject;
}

namespace Tavro::Gameplay::Halvane {

enum class HVCamp : uint8_t;

/// What a status bar reads from its unit.
class IStatusInitable {
public:
    virtual ~IStatusInitable() = default;
    virtual HVCamp Camp() const = 0;
    virtual int Level() const = 0;
    virtual float MaxHP() const = 0;
    virtual float HP() const = 0;
    /// 0 for a unit that doesn't expire.
    virtual float MaxRemainTime() const = 0;
    virtual float RemainTime() const = 0;
    virtual bool ShieldActive() const = 0;
    virtual float Radius() const = 0;
    /// Where the bar hangs.
    virtual Engine::SceneObject& StatusAnchor() const = 0;
};

}  // namespace Tavro::Gameplay::Halvane
