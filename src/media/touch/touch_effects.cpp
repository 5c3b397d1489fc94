#include "media/touch/touch_effects.h"

#include <algorithm>
#include <limits>

#include "engine/canvas/canvas.h"
#include "engine/input/input.h"
#include "engine/render/render_system.h"

namespace Tavro::Framework {

using Engine::ParticleSystem;
using Engine::Vec3;

void TouchEffectInput::OnUpdate() {
    const Engine::Input& input = Engine::Input::Current();
    const Vec3 point(input.PointerPosition(), 0);
    if (input.PointerWentDown()) {
        _readyToClick = true;
        _holdTime = 0;
    }
    if (input.IsPointerDown()) {
        _holdTime += Foundation::Clock::Current().DeltaTime();
        if (_holdTime > _holdTimeLimit) _readyToClick = false;
        if (!_readyToClick) OnScreenTouchMove(point);
    }
    if (input.PointerWentUp()) std::exchange(_readyToClick, false) ? OnScreenTouch(point) : OnScreenTouchMoveEnd();
}

void TouchEffectManager::Describe(Engine::Type<TouchEffectManager>& type) {
    using Self = TouchEffectManager;
    type.Required(TAVRO_MEMBERS(Self, _touchEffectInput));
    type.Fields(TAVRO_MEMBERS(Self, _totalEffect, _effectPrefab, _dragEffectPrefab, _effectRoot, _canvasRectTrans));
}

void TouchEffectManager::OnCreate() {
    if (!_effectRoot) {
        _effectRoot = &Object();
        Object().SetSiblingIndex(std::numeric_limits<int>::max());
    }
    if (const Engine::Canvas* canvas = Engine::Canvas::Of(*_effectRoot); canvas && !_canvasRectTrans)
        _canvasRectTrans = &Engine::Rectangle::Of(canvas->Object());
    _touchEffectInput->OnScreenTouch.Add(this, &TouchEffectManager::OnScreenTouch);
    _touchEffectInput->OnScreenTouchMove.Add(this, &TouchEffectManager::OnScreenTouchMove);
    _touchEffectInput->OnScreenTouchMoveEnd.Add(this, &TouchEffectManager::OnScreenTouchMoveEnd);

    if (_effectPrefab) {
        for (int i = 0; i < _totalEffect; ++i)
            _effectList.emplace_back(MakeEffect(*_effectPrefab));
    } else {
        Engine::Console::Current().Error("[TouchEffectManager.Awake] _effectPrefab is null.");
    }
    if (_dragEffectPrefab) {
        _dragEffect = MakeEffect(*_dragEffectPrefab);
    } else {
        Engine::Console::Current().Error("[TouchEffectManager.Awake] _dragEffectPrefab is null.");
    }
}

ParticleSystem* TouchEffectManager::MakeEffect(const Engine::Template& effect) {
    Engine::SceneObject* copy = effect.Clone(_effectRoot.Get());
    copy->SetLocalScale(Vec3(1));
    copy->SetLocalPosition(Vec3(0));
    copy->SetLocalEuler(Vec3(0));
    auto* particles = copy->GetInChildren<ParticleSystem>(/*includeInactive=*/true);
    if (particles) particles->Stop();
    return particles;
}

void TouchEffectManager::Place(ParticleSystem& effect, const Vec3& point) const {
    const Engine::Vec2 size = _canvasRectTrans->Size();
    const float pointScaler = size.x / static_cast<float>(Engine::RenderSystem::Current().Size().x);
    effect.Object().Parent()->SetLocalPosition(point * pointScaler - Vec3(size / 2.0f, 0));
}

void TouchEffectManager::OnScreenTouch(const Vec3& point) {
    std::erase(_effectList, nullptr);
    const auto idle = std::ranges::find_if(_effectList, [](const auto& burst) { return !burst->IsAlive(); });
    Engine::Ref<ParticleSystem> burst = idle != _effectList.end() ? *idle : nullptr;
    if (!burst && _effectPrefab && std::ssize(_effectList) < _totalEffect)
        burst = _effectList.emplace_back(MakeEffect(*_effectPrefab));
    if (burst) {
        Place(*burst, point);
        burst->Play();
    }
    OnScreenTouchMoveEnd();
}

void TouchEffectManager::OnScreenTouchMove(const Vec3& point) {
    if (!_dragEffect) return;
    Place(*_dragEffect, point);
    if (!_dragEffect->IsPlaying()) _dragEffect->Play();
}

void TouchEffectManager::OnScreenTouchMoveEnd() {
    if (_dragEffect) _dragEffect->Stop();
}

void TouchEffectManager::OnDisable() {
    const auto putAway = [](const Engine::Ref<ParticleSystem>& effect) {
        if (effect) effect->Object().Parent()->SetLocalPosition(Vec3(99999));
    };
    std::ranges::for_each(_effectList, putAway);
    putAway(_dragEffect);
}

}  // namespace Tavro::Framework
