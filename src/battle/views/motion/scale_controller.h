#pragma once

#include "engine/core/component.h"
#include "engine/core/curve.h"
#include "engine/core/routine.h"

namespace Tavro::Gameplay::Halvane {

/// Changes the uniform scale of an object, at once or along a curve.
class ScaleController : public Engine::Component {
public:
    /// A scale has ended, or was stopped or released.
    Engine::Event<> OnStop;

    /// The last one set at once, or where the last one started leads.
    float CurrentScale() const { return _currentScale; }

    Engine::Routine Init(float scale, Engine::Ref<Engine::SceneObject> target);
    void Release();

    void ChangeTo(float scale, Engine::SceneObject* target);
    void ChangeToCurrentScale();

    // The curve leads from 0 at the start scale to 1 at the end scale, and lasts until its last key. One that
    // interrupts another starts where that was heading.
    void Scale(float scale, const Engine::Curve& curve) { Scale(_currentScale, scale, curve); }
    void Scale(float startScale, float endScale, const Engine::Curve& curve) {
        Scale(&Object(), startScale, endScale, curve);
    }
    void Scale(Engine::SceneObject* target, float startScale, float endScale, const Engine::Curve& curve);
    void Stop();

    static void Describe(Engine::Type<ScaleController>&) {}

private:
    void OnUpdate() override;

    Engine::Ref<Engine::SceneObject> _target;
    Engine::Curve _curve;
    float _startScale = 0, _endScale = 0, _currentScale = 1;
    float _currentTime = 0;
    bool _isScaling = false;
};

}  // namespace Tavro::Gameplay::Halvane
