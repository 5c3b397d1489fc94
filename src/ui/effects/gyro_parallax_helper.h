#pragma once

#include "ui/view/engine_names.h"

namespace Tavro::Gameplay::Core::UI {

/// Tilts a layer, and shifts it and two more, after the finger, the device's motion or the arrow keys.
class GyroParallaxHelper : public Component {
public:
    /// The front layer, else its own rectangle; and two that only move.
    Ref<Rectangle> LayerObject, LayerImage, LayerBackground;
    float UpdateSpeed = 10;
    /// The share of the tilt that is lost in each frame.
    float RecoverySpeedRatio = 0.2f;
    float RotationMax = 20;
    bool EnableRotation = true;
    /// Movement for a degree of tilt.
    float MoveRatioOfObject = 0, MoveRatioOfImage = 1.2f, MoveRatioOfBackground = 0.5f;

    bool UseTouch = true;
    float ForceOfTouch = 50;
    /// With the finger steering, the sensors never do.
    bool SkipWhenTouch = true;
    bool UseGyro = true;
    float ForceOfGyro = 3, GyroUpdateSpeed = 60;
    bool UseAcc = false;
    float ForceOfAcc = 100, FilterOfAcc = 50;
    bool UseArrowKey = true;
    float ForceOfArrowKey = 5;

    /// What it is heading for, in degrees.
    const Vec3& Tilt() const { return tarEulerAngles; }

    static void Describe(Type<GyroParallaxHelper>& type);

private:
    void OnStart() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnUpdate() override;

    void MoveLayers();
    /// Whether a finger is down.
    bool SteerByTouch();
    void SteerBySensors();
    void SteerByKeys();

    Vec2 initScreenPosOfObject{0};
    Vec2 initAnchoredPosOfObject{0}, initAnchoredPosOfImage{0}, initAnchoredPosOfBackground{0};
    Vec3 tarEulerAngles{0}, prevAccCache{0};
};

}  // namespace Tavro::Gameplay::Core::UI
