#pragma once

#include <any>
#include <deque>
#include <functional>
#include <memory>
#include <vector>

#include "framework/singleton.h"
#include "media/effects/effect.h"
#include "media/effects/effect_player.h"

namespace Tavro::Framework::EffectSystem {

/// The effects of one playing pack, one for each entry as far as they are made.
struct EffectList {
    Engine::Asset<EffectPack> FXPack;
    std::vector<std::unique_ptr<Effect>> Effects;
    bool IsLoading = true;
    double DestroyTime = 0;  // game time of its stop
};

/// The effect-pack service. It makes the effects of packs, and releases them, for some milliseconds of each frame. The
/// players that it hands out are disabled: `StartEffect(LoadEffect(unit, "Hit"))`.
class EffectManager : public Singleton<EffectManager> {
public:
    /// What a caller passes on to the loader of packs.
    using Arguments = std::vector<std::any>;
    using OnPackLoaded = Foundation::Handler<void(Engine::Asset<EffectPack>)>;

    using LoadFXPackDelegate = std::function<Engine::Asset<EffectPack>(const std::string& name, const Arguments&)>;
    using LoadFXPackAsyncDelegate = std::function<void(const std::string& name, OnPackLoaded, const Arguments&)>;
    using CreateEffectObjectDelegate = std::function<Engine::SceneObject*(const Engine::Asset<Engine::Template>&)>;
    using DestroyEffectObjectDelegate = std::function<void(Engine::SceneObject&)>;
    using CreateAudioDelegate = std::function<IAudio*(const std::string& name)>;
    using DestroyAudioDelegate = std::function<void(IAudio*)>;

    /// Particles follow the scale of their object; else their sizes and speeds are multiplied.
    bool UseParticleTransform = true;

    // A player on an object, or on a holder of its own at a place in the world. One whose pack is missing removes
    // itself.
    EffectPlayer* LoadEffect(Engine::SceneObject* refObject, const std::string& name, const Arguments& objs = {});
    EffectPlayer* LoadEffect(const Engine::Vec3& position, const Engine::Quat& rotation, const std::string& name,
                             const Arguments& objs = {});
    EffectPlayer* LoadEffectAsync(Engine::SceneObject* refObject, const std::string& name, const Arguments& objs = {});
    EffectPlayer* LoadEffectAsync(const Engine::Vec3& position, const Engine::Quat& rotation, const std::string& name,
                                  const Arguments& objs = {});
    EffectPlayer* CreateEffect(Engine::SceneObject* refObject, Engine::Asset<EffectPack> fXPack);
    EffectPlayer* CreateEffect(const Engine::Vec3& position, const Engine::Quat& rotation,
                               Engine::Asset<EffectPack> fXPack);
    void StartEffect(EffectPlayer* effectPlayer);
    void StopEffect(EffectPlayer* effectPlayer);

    // None brings the default back: packs from the built-in content, at once; plain copies; no sound.
    void SetLoadFXPackDelegate(LoadFXPackDelegate del) { _loadFXPackDelegate = std::move(del); }
    void SetLoadFXPackAsyncDelegate(LoadFXPackAsyncDelegate del) { _loadFXPackAsyncDelegate = std::move(del); }
    void SetCreateEffectDelegate(CreateEffectObjectDelegate del) { _createEffectObjectDelegate = std::move(del); }
    void SetDestroyEffectDelegate(DestroyEffectObjectDelegate del) { _destroyEffectObjectDelegate = std::move(del); }
    void SetCreateAudioDelegate(CreateAudioDelegate del) { _createAudioDelegate = std::move(del); }
    void SetDestroyAudioDelegate(DestroyAudioDelegate del) { _destroyAudioDelegate = std::move(del); }

    // For players.
    std::shared_ptr<EffectList> PreLoadEffects(Engine::Asset<EffectPack> fXPack);
    void StopEffects(std::shared_ptr<EffectList> effectList);
    /// An empty holder from the pool.
    Engine::SceneObject* CreateObject(const std::string& name);
    /// Gives an active holder back, when what fades on it has gone.
    void DestroyObject(Engine::SceneObject& object);

    /// Inactive; none without a template.
    Engine::SceneObject* CreateEffectObject(const Engine::Asset<Engine::Template>& effectTemplate);
    void DestroyEffectObject(Engine::SceneObject& object);
    IAudio* CreateAudio(const std::string& name);
    void DestroyAudio(IAudio* audio);
    void DestroyEffect(std::unique_ptr<Effect> effect);

    static void Describe(Engine::Type<EffectManager>&) {}

private:
    static constexpr float _fadeTime = 0.5f;
    static constexpr int _maxCoroutineMilliseconds = 10;

    void OnCreate() override;

    EffectPlayer* CreatePlayerAt(const Engine::Vec3& position, const Engine::Quat& rotation,
                                 const std::string& holderName);
    EffectPlayer* LoadAtOnce(EffectPlayer& player, const std::string& name, const Arguments& objs);
    EffectPlayer* LoadAsync(EffectPlayer& player, const std::string& name, const Arguments& objs);
    static Engine::Asset<EffectPack> DefaultLoadFXPack(const std::string& name);
    Engine::Routine AsyncLoadEffects();
    Engine::Routine AsnycDestroyEffects();
    Engine::Routine DespawnLater(Engine::Ref<Engine::SceneObject> object);

    LoadFXPackDelegate _loadFXPackDelegate;
    LoadFXPackAsyncDelegate _loadFXPackAsyncDelegate;
    CreateEffectObjectDelegate _createEffectObjectDelegate;
    DestroyEffectObjectDelegate _destroyEffectObjectDelegate;
    CreateAudioDelegate _createAudioDelegate;
    DestroyAudioDelegate _destroyAudioDelegate;
    std::deque<std::shared_ptr<EffectList>> _loadingEffectList, _destroyingEffectList;
};

}  // namespace Tavro::Framework::EffectSystem
