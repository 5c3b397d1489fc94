#include "media/effects/effect_components.h"

#include "media/effects/effect_manager.h"

namespace Tavro::Framework::EffectSystem {

void TransformEffectCreater::Describe(Engine::Type<TransformEffectCreater>& type) {
    type.Fields(TAVRO_MEMBERS(TransformEffectCreater, FXPack, Offset, Rotation));
}

void TransformEffectCreater::OnEnable() {
    EffectManager* effects = EffectManager::Instance();
    _effectPlayer =
        effects->CreateEffect(Object().ToWorld(Offset), Object().Rotation() * Engine::FromEuler(Rotation), FXPack);
    effects->StartEffect(_effectPlayer.Get());
}

void TransformEffectCreater::OnDisable() {
    if (EffectPlayer* player = std::exchange(_effectPlayer, nullptr).Get()) player->SetEnabled(false);
}

void EffectTester::Describe(Engine::Type<EffectTester>& type) {
    type.Fields(TAVRO_MEMBERS(EffectTester, EffectName, TestAttach, TestAsyncLoad, TestHide, Offset, Scale,
                              PlaybackSpeed, Layer));
}

EffectPlayer* EffectTester::Load() {
    EffectManager& effects = *EffectManager::Instance();
    if (TestAttach)
        return TestAsyncLoad ? effects.LoadEffectAsync(&Object(), EffectName)
                             : effects.LoadEffect(&Object(), EffectName);
    if (TestAsyncLoad) return effects.LoadEffectAsync(Object().Position(), Object().Rotation(), EffectName);
    return effects.LoadEffect(Object().Position(), Object().Rotation(), EffectName);
}

void EffectTester::OnEnable() {
    if (!_effectPlayer) _effectPlayer = Load();
    _effectPlayer->SetHide(false);
    OnUpdate();
    _effectPlayer->SetEnabled(true);
}

void EffectTester::OnUpdate() {
    if (!_effectPlayer) return;
    _effectPlayer->Offset = Offset;
    if (_effectPlayer->Scale() != Scale) _effectPlayer->SetScale(Scale);
    if (_effectPlayer->PlaybackSpeed() != PlaybackSpeed) _effectPlayer->SetPlaybackSpeed(PlaybackSpeed);
    if (_effectPlayer->Layer() != Layer) _effectPlayer->SetLayer(Layer);
}

void EffectTester::OnDisable() {
    if (!_effectPlayer) return;
    if (TestHide) return _effectPlayer->SetHide(true);
    _effectPlayer->SetEnabled(false);
    if (_effectPlayer->IsOnce) Engine::SceneObject::Destroy(std::exchange(_effectPlayer, nullptr).Get());
}

}  // namespace Tavro::Framework::EffectSystem
