#include "engine/device/sensors.h"

#include "engine/core/game.h"
#include "engine/device/device.h"

namespace Tavro::Engine {

Sensors& Sensors::Current() { return Game::Current().System<Sensors>(); }

bool Sensors::HasGyroscope() const { return Device::Current().Profile().RotationRate.has_value(); }

void Sensors::SetGyroscopeEnabled(bool enabled) {
    _isGyroscopeEnabled = enabled;
    _nextSampleTime = 0;
}

Vec3 Sensors::RotationRate() {
    if (!_isGyroscopeEnabled) return Vec3(0);
    if (const double now = Foundation::Clock::Current().UnscaledTime(); now >= _nextSampleTime) {
        _sample = Device::Current().Profile().RotationRate.value_or(Vec3(0));
        _nextSampleTime = now + GyroscopeInterval;
    }
    return _sample;
}

Vec3 Sensors::Acceleration() const { return Device::Current().Profile().Acceleration; }

}  // namespace Tavro::Engine
