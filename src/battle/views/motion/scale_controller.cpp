/*
 * Sets an object's uniform scale at once, or blends it from a start to an end value over the
 * frames of a curve. The current scale holds the end value from the moment a blend starts, not the
 * value shown on the way.
 */
#include "battle/views/motion/scale_controller.h"

#include "engine/core/scene_object.h"
#include "foundation/clock.h"

namespace Tavro::Gameplay::Halvane {

Engine::Routine ScaleController::Init(float scale, Engine::Ref<Engine::SceneObject> target) {
    ChangeTo(scale, target.Get());
    co_await Engine::NextFrame();
}

void ScaleController::Release() {
    Stop();
    _startScale = _endScale = _currentScale = 1;
    _curve = {};
    _currentTime = 0;
    _target = nullptr;
}

void ScaleController::ChangeTo(float scale, Engine::SceneObject* target) {
    if (!target) return;
    _target = target;
    _currentScale = scale;
    ChangeToCurrentScale();
}

void ScaleController::ChangeToCurrentScale() {
    if (_target) _target->SetLocalScale(Engine::Vec3(_currentScale));
}

void ScaleController::Scale(Engine::SceneObject* target, float startScale, float endScale, const Engine::Curve& curve) {
    // Must read the current scale before the next line overwrites it.
    _startScale = _isScaling ? _currentScale : startScale;
    _endScale = _currentScale = endScale;
    _currentTime = 0;
    _target = target;
    _curve = curve;
    _isScaling = true;
}

void ScaleController::Stop() {
    // Cleared before the event, so a listener may start the next scale from within it.
    _isScaling = false;
    OnStop();
}

void ScaleController::OnUpdate() {
    if (!_isScaling || !_target) return;
    // Tested before time advances: with a length of 0.5 and frames of 0.2, the curve is read at
    // 0.2, 0.4 and 0.6, and the fourth frame stops.
    if (_currentTime >= _curve.Length()) return Stop();
    _currentTime += Foundation::Clock::Current().DeltaTime();
    _target->SetLocalScale(Engine::Vec3(_startScale + (_endScale - _startScale) * _curve.Evaluate(_currentTime)));
}

}  // namespace Tavro::Gameplay::Halvane
