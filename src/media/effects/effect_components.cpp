#include "media/effects/effect_components.h"

#include "media/effects/effect_manager.h"

namespace Tavro::Framework::EffectSystem {

void TransformEffectCreater::Describe(Engine::Type<TransformEffectCreater>& type) {
    type.Field("FXPack", &TransformEffectCreater::FXPack);
    type.Field("Offset", &TransformEffectCreater::Offset).Field("Rotation", &TransformEffectCreater::Rotation);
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
    type.Field("EffectName", &EffectTester::EffectName).Field("TestAttach", &EffectTester::TestAttach);
    type.Field("TestAsyncLoad", &EffectTester::TestAsyncLoad).Field("TestHide", &EffectTester::TestHide);
    type.Field("Offset", &EffectTester::Offset).Field("Scale", &EffectTester::Scale);
    type.Field("PlaybackSpeed", &EffectTester::PlaybackSpeed).Field("Layer", &EffectTester::Layer);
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
