/*
 * Runs one pack's effects from the component's enabled state. Setting a pack obtains an effect
 * list, updates add scaled time and start the entries that are due, and disabling raises the stop
 * event and gives the list back. _playIndex divides the list: entries below it have started and
 * receive later changes directly, the others get the stored values in Play. Listeners and effects
 * can replace or drop the list midway, so the code works on a local copy and compares it with the
 * member.
 */
#include "media/effects/effect_player.h"

#include "engine/core/guard.h"
#include "media/effects/effect_manager.h"

namespace Tavro::Framework::EffectSystem {

void EffectPlayer::Describe(Engine::Type<EffectPlayer>& type) {
    type.Fields(TAVRO_MEMBERS(EffectPlayer, _fXPack, IsOnce, Offset, _layer, _scale, _playbackSpeed));
    type.Operation("SetHide", &EffectPlayer::SetHide);
}

void EffectPlayer::SetFXPack(Engine::Asset<EffectPack> fXPack) {
    // Comes before the release, because OnDisable does nothing once the list is gone.
    if (!fXPack) SetEnabled(false);
    ReleaseEffects();
    _fXPack = std::move(fXPack);
    if (_fXPack) _effectList = EffectManager::Instance()->PreLoadEffects(_fXPack);
}

void EffectPlayer::OnFXPackLoadFinish(Engine::Asset<EffectPack> fXPack) {
    fXPack ? SetFXPack(std::move(fXPack)) : Engine::SceneObject::Destroy(this);
}

void EffectPlayer::SetPosition(const Engine::Vec3&) {
    throw std::logic_error(Object().Name() + " can't set position.");
}
void EffectPlayer::SetRotation(const Engine::Quat&) {
    throw std::logic_error(Object().Name() + " can't set rotation.");
}

template <class Action>
void EffectPlayer::ForEachStarted(const Action& action) {
    // Without a list the index is 0, since ReleaseEffects resets both, so the list is not
    // dereferenced then.
    for (size_t i = 0; i < _playIndex; ++i)
        action(*_effectList->Effects[i]);
}

void EffectPlayer::SetScale(float scale) {
    // Written as a negation so that NaN is refused too.
    if (!(scale > 0)) return;
    _scale = scale;
    ForEachStarted([&](Effect& effect) { effect.SetScale(scale); });
}

void EffectPlayer::SetPlaybackSpeed(float playbackSpeed) {
    if (!(playbackSpeed > 0)) return;
    _playbackSpeed = playbackSpeed;
    ForEachStarted([&](Effect& effect) { effect.SetPlaybackSpeed(playbackSpeed); });
}

void EffectPlayer::SetLayer(int layer) {
    if (layer < 0) return;
    _layer = layer;
    ForEachStarted([&](Effect& effect) { effect.SetLayer(layer); });
}

void EffectPlayer::SetHide(bool isHide) {
    ForEachStarted([&](Effect& effect) { effect.SetHide(isHide); });
}

void EffectPlayer::OnEnable() {
    // Disabling gives the list up but keeps the pack, so enabling again needs a new list.
    if (_fXPack && !_effectList) _effectList = EffectManager::Instance()->PreLoadEffects(_fXPack);
}

void EffectPlayer::OnUpdate() {
    const std::shared_ptr<EffectList> list = _effectList;  // a listener or an effect may stop the player
    if (!list) return;
    const EffectPack& pack = *list->FXPack;
    PlayedTime += Foundation::Clock::Current().DeltaTime() * _playbackSpeed;
    // The end is tested first, so an entry whose delay reaches LifeTime doesn't start unless the
    // pack loops.
    if (!pack.IsLoop && PlayedTime >= pack.LifeTime) return SetEnabled(false);

    // Delays must ascend, as the loop ends at the first entry that isn't due. With delays 0, 0.1
    // and 0.5 and a PlayedTime of 0.2, two entries start in one frame.
    while (list == _effectList && _playIndex < list->Effects.size() &&
           PlayedTime >= pack.Attributes[_playIndex].DelayTime) {
        if (_playIndex == 0) Engine::RaiseGuarded(_onStart, *this);
        if (list != _effectList) return;
        // Advanced before Play: if the effect stops the player, the reset to 0 must stand.
        const size_t entry = _playIndex++;
        list->Effects[entry]->Play(Object(), Offset, _scale, _playbackSpeed, _layer, pack.Attributes[entry]);
    }
}

void EffectPlayer::OnDisable() {
    if (!_effectList) return;
    Stop();
    if (IsOnce) Engine::SceneObject::Destroy(this);
}

void EffectPlayer::Stop() {
    Engine::RaiseGuarded(_onStop, *this);
    ReleaseEffects();
}

void EffectPlayer::ReleaseEffects() {
    // Taken out first, so that a nested call finds no list and returns.
    const std::shared_ptr<EffectList> list = std::exchange(_effectList, nullptr);
    if (!list) return;
    _playIndex = 0;
    PlayedTime = 0;
    if (Engine::Game::Current().IsQuitting()) return;
    for (const auto& effect : list->Effects)
        effect->Stop(list->FXPack->IsFadeOut);
    if (EffectManager* effects = EffectManager::InstanceOrNull()) effects->StopEffects(list);
}

void TransformEffectPlayer::Stop() {
    EffectPlayer::Stop();
    if (IsOnce) ReturnHolder();
}

void TransformEffectPlayer::OnDestroy() {
    EffectPlayer::OnDestroy();
    ReturnHolder();
}

void TransformEffectPlayer::ReturnHolder() {
    EffectManager* effects = EffectManager::InstanceOrNull();
    // The exchange stands last, so the flag is cleared only when the holder really goes back. Stop
    // and OnDestroy both come here, and the second call does nothing.
    if (effects && !Engine::Game::Current().IsQuitting() && std::exchange(_hasHolder, false))
        effects->DestroyObject(Object());
}

}  // namespace Tavro::Framework::EffectSystem
