#include "media/effects/effect_manager.h"

#include "engine/core/guard.h"
#include "framework/scene_object_pool.h"

namespace Tavro::Framework::EffectSystem {

using Engine::Asset;
using Engine::Quat;
using Engine::SceneObject;
using Engine::Vec3;
using Foundation::Clock;

void EffectManager::OnCreate() {
    Singleton::OnCreate();
    if (!IsInstance()) return;
    Effect::Register();
    EffectWithProjectorAnime::Register();
    StartRoutine(AsyncLoadEffects());
    StartRoutine(AsnycDestroyEffects());
}

EffectPlayer* EffectManager::LoadEffect(SceneObject* refObject, const std::string& name, const Arguments& objs) {
    return refObject ? LoadAtOnce(*refObject->AddComponent<EffectPlayer>(), name, objs) : nullptr;
}

EffectPlayer* EffectManager::LoadEffect(const Vec3& position, const Quat& rotation, const std::string& name,
                                        const Arguments& objs) {
    return LoadAtOnce(*CreatePlayerAt(position, rotation, name), name, objs);
}

EffectPlayer* EffectManager::LoadEffectAsync(SceneObject* refObject, const std::string& name, const Arguments& objs) {
    return refObject ? LoadAsync(*refObject->AddComponent<EffectPlayer>(), name, objs) : nullptr;
}

EffectPlayer* EffectManager::LoadEffectAsync(const Vec3& position, const Quat& rotation, const std::string& name,
                                             const Arguments& objs) {
    return LoadAsync(*CreatePlayerAt(position, rotation, Foundation::TypeName<TransformEffectPlayer>() + "-" + name),
                     name, objs);
}

EffectPlayer* EffectManager::CreateEffect(SceneObject* refObject, Asset<EffectPack> fXPack) {
    if (!refObject) return nullptr;
    auto* player = refObject->AddComponent<EffectPlayer>();
    player->SetFXPack(std::move(fXPack));
    return player;
}

EffectPlayer* EffectManager::CreateEffect(const Vec3& position, const Quat& rotation, Asset<EffectPack> fXPack) {
    if (!fXPack) return nullptr;
    EffectPlayer* player = CreatePlayerAt(position, rotation, fXPack->Name);
    player->SetFXPack(std::move(fXPack));
    return player;
}

EffectPlayer* EffectManager::CreatePlayerAt(const Vec3& position, const Quat& rotation, const std::string& holderName) {
    SceneObject* holder = CreateObject(holderName);
    holder->SetPosition(position);
    holder->SetRotation(rotation);
    return holder->AddComponent<TransformEffectPlayer>();
}

EffectPlayer* EffectManager::LoadAtOnce(EffectPlayer& player, const std::string& name, const Arguments& objs) {
    player.OnFXPackLoadFinish(_loadFXPackDelegate ? _loadFXPackDelegate(name, objs) : DefaultLoadFXPack(name));
    return &player;
}

EffectPlayer* EffectManager::LoadAsync(EffectPlayer& player, const std::string& name, const Arguments& objs) {
    if (!_loadFXPackAsyncDelegate) return LoadAtOnce(player, name, objs);
    _loadFXPackAsyncDelegate(
        name,
        [waiting = Engine::Ref<EffectPlayer>(&player)](Asset<EffectPack> pack) {
            if (waiting) waiting->OnFXPackLoadFinish(std::move(pack));
        },
        objs);
    return &player;
}

Asset<EffectPack> EffectManager::DefaultLoadFXPack(const std::string& name) {
    const std::string& folder = EffectConfig::Instance().FXPackPath;
    auto pack = Engine::AssetTable::Current().Load<EffectPack>(folder + "/" + name);
    if (!pack) DebugLogger::LogWarning("Effect [{0}] is not exists in {1}", name, folder);
    return pack;
}

void EffectManager::StartEffect(EffectPlayer* effectPlayer) {
    if (effectPlayer) effectPlayer->SetEnabled(true);
}

void EffectManager::StopEffect(EffectPlayer* effectPlayer) {
    if (effectPlayer) effectPlayer->SetEnabled(false);
}

std::shared_ptr<EffectList> EffectManager::PreLoadEffects(Asset<EffectPack> fXPack) {
    return _loadingEffectList.emplace_back(std::make_shared<EffectList>(EffectList{std::move(fXPack)}));
}

void EffectManager::StopEffects(std::shared_ptr<EffectList> effectList) {
    effectList->DestroyTime = Clock::Current().Time();
    _destroyingEffectList.push_back(std::move(effectList));
}

Engine::Routine EffectManager::AsyncLoadEffects() {
    while (true) {
        co_await Engine::NextFrame();
        const int64_t end = Clock::Current().Milliseconds() + _maxCoroutineMilliseconds;
        while (!_loadingEffectList.empty() && Clock::Current().Milliseconds() <= end) {
            const std::shared_ptr<EffectList> list = _loadingEffectList.front();
            const auto& attributes = list->FXPack->Attributes;
            if (list->Effects.size() < attributes.size()) {
                const EffectPack::Attribute& attribute = attributes[list->Effects.size()];
                Effect& effect = *list->Effects.emplace_back(EffectFactory::CreateEffect());
                Engine::Guard(this, [&] {
                    effect.Initialize(CreateEffectObject(attribute.Effect), CreateAudio(attribute.Audio));
                });
            }
            if (list->Effects.size() < attributes.size()) continue;
            list->IsLoading = false;
            _loadingEffectList.pop_front();
        }
    }
}

Engine::Routine EffectManager::AsnycDestroyEffects() {
    while (true) {
        co_await Engine::NextFrame();
        const int64_t end = Clock::Current().Milliseconds() + _maxCoroutineMilliseconds;
        while (!_destroyingEffectList.empty() && Clock::Current().Milliseconds() <= end) {
            const std::shared_ptr<EffectList> list = _destroyingEffectList.front();
            if (list->IsLoading || (list->FXPack->IsFadeOut && Clock::Current().Time() - list->DestroyTime < _fadeTime))
                break;
            _destroyingEffectList.pop_front();
            for (auto& effect : std::exchange(list->Effects, {}))
                Engine::Guard(this, [&] { DestroyEffect(std::move(effect)); });
        }
    }
}

SceneObject* EffectManager::CreateObject(const std::string& name) {
    const auto holder = SceneObjectPool::Spawn();
    holder->SetName(name);
    holder->SetParent(&Object());
    holder->SetLocalScale(Vec3(1));
    holder->SetActive(true);
    return holder.Get();
}

void EffectManager::DestroyObject(SceneObject& object) {
    if (object.IsActive() && IsEnabled()) StartRoutine(DespawnLater(&object));
}

Engine::Routine EffectManager::DespawnLater(Engine::Ref<SceneObject> object) {
    co_await Engine::Seconds(_fadeTime);
    SceneObjectPool::Despawn(object);
}

SceneObject* EffectManager::CreateEffectObject(const Asset<Engine::Template>& effectTemplate) {
    if (!effectTemplate) return nullptr;
    SceneObject* object =
        _createEffectObjectDelegate ? _createEffectObjectDelegate(effectTemplate) : effectTemplate->Clone();
    if (object) object->SetActive(false);
    return object;
}

void EffectManager::DestroyEffectObject(SceneObject& object) {
    _destroyEffectObjectDelegate ? _destroyEffectObjectDelegate(object) : object.Destroy();
}

IAudio* EffectManager::CreateAudio(const std::string& name) {
    return !name.empty() && _createAudioDelegate ? _createAudioDelegate(name) : nullptr;
}

void EffectManager::DestroyAudio(IAudio* audio) {
    if (audio && _destroyAudioDelegate) _destroyAudioDelegate(audio);
}

void EffectManager::DestroyEffect(std::unique_ptr<Effect> effect) {
    effect->Restore();
    if (effect->EffectObject) DestroyEffectObject(*effect->EffectObject);
    DestroyAudio(effect->Audio.Get());
    EffectFactory::DestroyEffect(std::move(effect));
}

}  // namespace Tavro::Framework::EffectSystem
