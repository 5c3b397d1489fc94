/*
 * Turns finger, motion sensors and arrow keys into one target tilt, tarEulerAngles, and lets up to
 * three layers ease towards it. OnStart records where the layers rest, and MoveLayers measures
 * each shift from there, so errors don't add up. In each frame the layers move first, by the tilt
 * of the frame before; then the tilt decays, takes the new input and is clamped.
 */
#include "ui/effects/gyro_parallax_helper.h"

#include <algorithm>
#include <cmath>

#include "engine/canvas/canvas.h"
#include "engine/device/sensors.h"
#include "engine/input/input.h"
#include "engine/render/render_system.h"

namespace Tavro::Gameplay::Core::UI {

using Engine::Sensors;

void GyroParallaxHelper::OnStart() {
    if (!LayerObject) LayerObject = &Rectangle::Of(Object());
    tarEulerAngles = LayerObject->Object().LocalEuler();
    initAnchoredPosOfObject = LayerObject->Position();
    if (LayerImage) initAnchoredPosOfImage = LayerImage->Position();
    if (LayerBackground) initAnchoredPosOfBackground = LayerBackground->Position();
    // Without this first reading, the first change would be measured from zero and gravity would
    // count as a jolt.
    if (UseAcc) prevAccCache = Sensors::Current().Acceleration();
    UseGyro = UseGyro && Sensors::Current().HasGyroscope();
    // The anchored position counts from the anchor, so the anchor's place on the screen is added:
    // with an anchor of 0.5 on a screen 1920 wide, that is 960.
    initScreenPosOfObject =
        initAnchoredPosOfObject + Vec2(Engine::RenderSystem::Current().Size()) * LayerObject->AnchorMin();
}

void GyroParallaxHelper::OnEnable() {
    if (!UseGyro) return;
    Sensors::Current().SetGyroscopeEnabled(true);
    Sensors::Current().GyroscopeInterval = 1 / GyroUpdateSpeed;
}

void GyroParallaxHelper::OnDisable() { Sensors::Current().SetGyroscopeEnabled(false); }

void GyroParallaxHelper::OnUpdate() {
    MoveLayers();
    // The loss is per frame, not per second: at a ratio of 0.2, a tilt of 10 goes to 8, then 6.4.
    tarEulerAngles *= 1 - RecoverySpeedRatio;
    const bool isTouched = UseTouch && SteerByTouch();
    // With UseTouch and SkipWhenTouch both on, the sensors stay out even while no finger is down.
    // With SkipWhenTouch off, they steer in the frames without a finger.
    if (!UseTouch || (!SkipWhenTouch && !isTouched)) SteerBySensors();
    if (UseArrowKey) SteerByKeys();
    tarEulerAngles = {glm::clamp(Vec2(tarEulerAngles), -RotationMax, RotationMax), tarEulerAngles.z};
}

void GyroParallaxHelper::MoveLayers() {
    // A turn about y shifts the layers sideways and a turn about x shifts them vertically, hence
    // the swapped axes.
    const Vec2 offset(tarEulerAngles.y, -tarEulerAngles.x);
    const float part = Foundation::Clock::Current().DeltaTime() * UpdateSpeed;
    const auto follow = [&](const Ref<Rectangle>& layer, const Vec2& home, float ratio) {
        if (layer) layer->SetPosition(Engine::Lerp(layer->Position(), home + offset * ratio, part));
    };
    if (EnableRotation && LayerObject) {
        SceneObject& front = LayerObject->Object();
        front.SetLocalRotation(Engine::Lerp(front.LocalRotation(), Engine::FromEuler(tarEulerAngles), part));
    }
    follow(LayerObject, initAnchoredPosOfObject, MoveRatioOfObject);
    follow(LayerImage, initAnchoredPosOfImage, MoveRatioOfImage);
    follow(LayerBackground, initAnchoredPosOfBackground, MoveRatioOfBackground);
}

bool GyroParallaxHelper::SteerByTouch() {
    const auto& input = Engine::Input::Current();
    if (!input.IsPointerDown()) return false;
    // Both axes are divided by the width, so equal distances tilt equally. A finger a quarter of
    // the width to the right gives -0.25 * 50 = -12.5 degrees about y.
    const Vec2 away = (input.PointerPosition() - initScreenPosOfObject) /
                      static_cast<float>(Engine::RenderSystem::Current().Size().x);
    tarEulerAngles.x = away.y * ForceOfTouch;
    tarEulerAngles.y = -away.x * ForceOfTouch;
    return true;
}

void GyroParallaxHelper::SteerBySensors() {
    if (UseAcc && UseGyro) {
        Engine::Console::Current().Error("Use Acceralator 'or' Gyro only");
    } else if (UseAcc) {
        const Vec3 reading = Sensors::Current().Acceleration();
        // Truncation drops small noise: with a filter of 50, changes below 0.02 become 0, and 0.03
        // becomes 0.02, which tilts by 2 degrees at a force of 100.
        const Vec3 change = glm::trunc((reading - std::exchange(prevAccCache, reading)) * FilterOfAcc) / FilterOfAcc;
        tarEulerAngles += Vec3(change.y, change.x, 0) * ForceOfAcc;
    } else if (UseGyro) {
        tarEulerAngles += Vec3(Vec2(Sensors::Current().RotationRate()), 0) * ForceOfGyro;
    }
}

void GyroParallaxHelper::SteerByKeys() {
    using Engine::Key;
    const auto held = [](Key key) { return Engine::Input::Current().IsKeyDown(key) ? 1.0f : 0.0f; };
    // Opposite keys cancel out. With the default values a held key settles at RotationMax, since
    // 20 * 0.8 + 5 = 21 is clamped to 20.
    tarEulerAngles += Vec3(held(Key::Up) - held(Key::Down), held(Key::Left) - held(Key::Right), 0) * ForceOfArrowKey;
}

void GyroParallaxHelper::Describe(Type<GyroParallaxHelper>& type) {
    using Self = GyroParallaxHelper;
    type.Fields(TAVRO_MEMBERS(Self, LayerObject, LayerImage, LayerBackground, UpdateSpeed, RecoverySpeedRatio,
                              RotationMax, EnableRotation, MoveRatioOfObject, MoveRatioOfImage, MoveRatioOfBackground,
                              UseTouch, ForceOfTouch, SkipWhenTouch, UseGyro, ForceOfGyro, GyroUpdateSpeed, UseAcc,
                              ForceOfAcc, FilterOfAcc, UseArrowKey, ForceOfArrowKey));
}

}  // namespace Tavro::Gameplay::Core::UI
