#pragma once

#include "engine/core/math.h"

namespace Tavro::Engine {

/// The gyroscope and the accelerometer. They read what the device's profile says.
class Sensors {
public:
    /// The running game's.
    static Sensors& Current();

    bool HasGyroscope() const;
    void SetGyroscopeEnabled(bool enabled);
    /// Seconds from one sample to the next.
    float GyroscopeInterval = 1.0f / 60;

    /// The latest sample, in radians a second about each axis; zero while the gyroscope is off.
    Vec3 RotationRate();
    /// In multiples of gravity.
    Vec3 Acceleration() const;

private:
    bool _isGyroscopeEnabled = false;
    Vec3 _sample{0};
    double _nextSampleTime = 0;
};

}  // namespace Tavro::Engine
