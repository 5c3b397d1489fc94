/*
 * Plays effect packs and keeps a table from uid to player, shared through one system of the
 * running game. Init routes the effect manager's loading, spawning and sounds through the game's
 * own factories, so it has to run before the first effect is played. PlayEffect asks the manager
 * for a player, enters it in the table and hooks up its listeners; the stop listener takes it out
 * again. The preloader uses the same create and destroy functions, so that what it warms up lies
 * in the pool from which playing draws.
 */
#include "battle/views/effects/effects_factory.h"

#include <algorithm>
#include <map>

#include "assets/factories/resource_factory.h"
#include "battle/views/effects/asset_or_none.h"
#include "engine/core/type_registry.h"
#include "media/audio/audio_manager.h"
#include "media/audio/audio_preloader.h"
#include "media/effects/effect_manager.h"

namespace Tavro::Gameplay::EffectSystem {

using Engine::Asset;
using Framework::DebugLogger;
using Framework::EffectSystem::EffectManager;
using Framework::EffectSystem::EffectPack;
using Framework::EffectSystem::EffectPlayer;

namespace {

struct RunningEffects {
    // The references turn null when a player is destroyed, so an entry can outlive its player
    // until the next InitEffectPlayer sweeps it out.
    std::map<int32_t, Engine::Ref<EffectPlayer>> Players;
    int32_t LastUid = EffectsFactory::EmptyUID;
    Foundation::Event<EffectPlayer&> OnStart, OnStop;

    static RunningEffects& Current() { return Engine::Game::Current().System<RunningEffects>(); }
};

}  // namespace

// ---- EffectsConfig

void EffectsConfig::Describe(Engine::Type<EffectsConfig>& type) {
    type.Fields(TAVRO_MEMBERS(EffectsConfig, FXPackFolderPath, FXMotionFolderPath, FXLinkFolderPath));
}

// The parts are joined as they are: "FX/" and "Hit" give "FX/Hit". An empty name gives just the
// folder, which is why PreloadEffect and the link factory test the name first.
std::string EffectsConfig::GetPath(const std::string& name, EffectType type) const {
    switch (type) {
        case EffectType::FXPack: return FXPackFolderPath + name;
        case EffectType::FXMotion: return FXMotionFolderPath + name;
        case EffectType::FXLink: return FXLinkFolderPath + name;
    }
    return {};
}

// ---- EffectsFactory

void EffectsFactory::Init() {
    EffectManager& effects = *EffectManager::Instance();
    effects.SetLoadFXPackAsyncDelegate([](const std::string& name, OnPackLoaded onLoaded, const auto&) {
        LoadFXPack(EffectsConfig::Instance().GetPath(name, EffectType::FXPack), std::move(onLoaded));
    });
    effects.SetCreateEffectDelegate(&CreateEffect);
    effects.SetDestroyEffectDelegate(&DestroyEffect);
    effects.SetCreateAudioDelegate(
        [](const std::string& path) { return Framework::AudioManager::Instance()->CreateAudio(path); });
    effects.SetDestroyAudioDelegate(
        [](Framework::IAudio* audio) { Framework::AudioManager::Instance()->DestroyAudio(audio); });
}

void EffectsFactory::LoadFXPack(const std::string& path, OnPackLoaded onLoaded) {
    // With an empty path onLoaded isn't called at all, whereas a missing pack does call it, with
    // an empty asset.
    if (path.empty()) return DebugLogger::LogError("[EffectsFactory.LoadFXPack] Path is Null or Empty.");
    Framework::SingletonHost::StartRoutine(LoadAssetOrNone<EffectPack>(path, std::move(onLoaded)));
}

Engine::SceneObject* EffectsFactory::CreateEffect(const Asset<Engine::Template>& effectTemplate) {
    // The pool type must match the one in DestroyEffect, or the instance would be handed back to a
    // pool that it didn't come from.
    return ResourceFactory::SpawnInstance<Engine::SceneObject>(Framework::Prefab(effectTemplate),
                                                               ResourcePoolType::Scene);
}

void EffectsFactory::DestroyEffect(Engine::SceneObject& effect) {
    ResourceFactory::DespawnInstance(&effect, ResourcePoolType::Scene);
}

Foundation::Event<EffectPlayer&>& EffectsFactory::BaseOnStart() { return RunningEffects::Current().OnStart; }
Foundation::Event<EffectPlayer&>& EffectsFactory::BaseOnStop() { return RunningEffects::Current().OnStop; }

int32_t EffectsFactory::PlayEffect(Engine::SceneObject& refObject, const std::string& name, float scale, float speed,
                                   bool isAutoPlay, const Listener& onStart, const Listener& onStop) {
    if (name.empty()) return EmptyUID;
    // The manager returns the player at once, while its pack may still be loading. The caller
    // therefore gets a uid before anything is seen.
    EffectPlayer& player = *EffectManager::Instance()->LoadEffectAsync(&refObject, name);
    return InitEffectPlayer(player, scale, speed, isAutoPlay, onStart, onStop);
}

int32_t EffectsFactory::PlayEffect(const Engine::Vec3& position, const Engine::Quat& rotation, const std::string& name,
                                   float scale, float speed, bool isAutoPlay, const Listener& onStart,
                                   const Listener& onStop) {
    if (name.empty()) return EmptyUID;
    EffectPlayer& player = *EffectManager::Instance()->LoadEffectAsync(position, rotation, name);
    return InitEffectPlayer(player, scale, speed, isAutoPlay, onStart, onStop);
}

int32_t EffectsFactory::InitEffectPlayer(EffectPlayer& player, float scale, float speed, bool isAutoPlay,
                                         const Listener& onStart, const Listener& onStop) {
    auto& running = RunningEffects::Current();
    std::erase_if(running.Players, [](const auto& entry) { return !entry.second; });  // ended with their scenes
    // Counting up before use makes the first uid 1, so EmptyUID is never given out. Dispose leaves
    // the counter alone, and old uids stay unknown afterwards.
    const int32_t uid = ++running.LastUid;
    running.Players[uid] = &player;

    player.AddOnStart([](EffectPlayer& started) { BaseOnStart()(started); });
    player.AddOnStart(onStart);
    player.AddOnStop([](EffectPlayer& stopped) { BaseOnStop()(stopped); });
    player.AddOnStop(onStop);
    // Added last, so that the shared event and the caller's onStop can still look the player up by
    // its uid.
    player.AddOnStop([uid](EffectPlayer&) { RunningEffects::Current().Players.erase(uid); });
    player.SetScale(scale);
    player.SetPlaybackSpeed(speed);
    // Enabling comes after the listeners, scale and speed are set, so that the start is heard and
    // the first frame already has the right size and pace.
    if (isAutoPlay) player.SetEnabled(true);
    return uid;
}

bool EffectsFactory::StopEffect(int32_t uid) {
    EffectPlayer* player = TryGetEffectPlayer(uid);
    if (!player) return false;
    // If this makes the player tell of its stop, its listener has already removed the uid, and the
    // erase below finds nothing. An erase that returns 1 means that no stop was told.
    player->SetEnabled(false);
    // One that hasn't told of its stop would stay, and make effects that nobody releases once its pack has come.
    if (RunningEffects::Current().Players.erase(uid) > 0) Engine::SceneObject::Destroy(player);
    return true;
}

EffectPlayer* EffectsFactory::TryGetEffectPlayer(int32_t uid) {
    const auto& players = RunningEffects::Current().Players;
    const auto found = players.find(uid);
    // Null stands for both an unknown uid and a player that has been destroyed.
    return found == players.end() ? nullptr : found->second.Get();
}

int32_t EffectsFactory::GetUID(const EffectPlayer* player) {
    for (const auto& [uid, known] : RunningEffects::Current().Players) {
        // The check for null matters: an entry whose player is gone would otherwise equal a null
        // argument and give out its uid.
        if (player && known == player) return uid;
    }
    return EmptyUID;
}

void EffectsFactory::Dispose() { RunningEffects::Current().Players.clear(); }

// ---- EffectsPreloader

Engine::Routine EffectsPreloader::PreloadEffect(std::string name) {
    if (name.empty()) return {};
    return ResourceFactory::AsyncSpawnAsset<EffectPack>(
        EffectsConfig::Instance().GetPath(name, EffectType::FXPack), FileNameType::Asset, ResourcePoolType::Scene,
        [](Asset<EffectPack> pack) { return OnEffectPackLoaded(pack); });
}

// The names are taken by value because the routine lives on across its waits, when a caller's own
// list might be gone.
Engine::Routine EffectsPreloader::PreloadEffects(std::vector<std::string> names) {
    for (const std::string& name : names) {
        co_await PreloadEffect(name);
        co_await Engine::NextFrame();  // time-sliced: in this one, as long as there is time
    }
}

Engine::Routine EffectsPreloader::OnEffectPackLoaded(Asset<EffectPack> pack) {
    for (const EffectPack::Attribute& attribute : pack->Attributes) {
        if (!attribute.Effect) {
            DebugLogger::LogError("[EffectsPreloader.OnEffectPackLoaded] FXPack {0}'s effect is null!", pack->Name);
            // Skips the attribute's sound as well, and goes on with the next attribute.
            continue;
        }
        // Spawning and despawning at once leaves an instance in the scene's pool, so the first
        // real use needn't build one.
        if (Engine::SceneObject* effect = EffectsFactory::CreateEffect(attribute.Effect))
            EffectsFactory::DestroyEffect(*effect);
        co_await AudioSystem::AudioPreloader::PreloadAudio(attribute.Audio);
    }
}

}  // namespace Tavro::Gameplay::EffectSystem
