#pragma once

#include <vector>

#include "engine/canvas/rectangle.h"
#include "engine/core/template.h"
#include "engine/render/particle_system.h"

namespace Tavro::Framework {

/// Tells the first pointer's taps from its drags, by how long it is held. Places are pixels of the screen.
class TouchEffectInput : public Engine::Component {
public:
    Engine::Event<const Engine::Vec3&> OnScreenTouch, OnScreenTouchMove;
    Engine::Event<> OnScreenTouchMoveEnd;

    static void Describe(Engine::Type<TouchEffectInput>& type) {
        type.Fields(TAVRO_MEMBERS(TouchEffectInput, _holdTimeLimit));
    }

private:
    void OnUpdate() override;

    bool _readyToClick = false;
    float _holdTime = 0, _holdTimeLimit = 0.2f;
};

/// Shows a burst for each tap and a trail behind a drag, on a canvas. A template has its particles on a child.
class TouchEffectManager : public Engine::Component {
public:
    static void Describe(Engine::Type<TouchEffectManager>& type);

private:
    void OnCreate() override;
    void OnDisable() override;

    void OnScreenTouch(const Engine::Vec3& point);
    void OnScreenTouchMove(const Engine::Vec3& point);
    void OnScreenTouchMoveEnd();
    /// The particles of a new copy, stopped.
    Engine::ParticleSystem* MakeEffect(const Engine::Template& effect);
    void Place(Engine::ParticleSystem& effect, const Engine::Vec3& point) const;

    Engine::Ref<TouchEffectInput> _touchEffectInput;
    Engine::Asset<Engine::Template> _effectPrefab, _dragEffectPrefab;
    Engine::Ref<Engine::SceneObject> _effectRoot;
    Engine::Ref<Engine::Rectangle> _canvasRectTrans;
    int _totalEffect = 5;

    Engine::Ref<Engine::ParticleSystem> _dragEffect;
    std::vector<Engine::Ref<Engine::ParticleSystem>> _effectList;
};

}  // namespace Tavro::Framework
