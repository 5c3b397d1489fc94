#pragma once

#include <string>
#include <vector>

#include "engine/core/routine.h"
#include "framework/config.h"
#include "framework/singleton.h"
#include "media/effects/effect_player.h"

namespace Tavro::Gameplay::EffectSystem {

TAVRO_ENUM(EffectType, int32_t, FXPack, FXMotion, FXLink)

/// The folders of packs, motions and beams, each with its closing "/".
class EffectsConfig : public Framework::Config<EffectsConfig> {
public:
    static constexpr std::string_view Folder = "HV";

    std::string FXPackFolderPath, FXMotionFolderPath, FXLinkFolderPath;

    /// Empty for a type that there isn't.
    std::string GetPath(const std::string& name, EffectType type) const;

    static void Describe(Engine::Type<EffectsConfig>& type);
};

/// Plays the battle's effect packs, and knows each player by a uid until it stops. No uid is given twice.
class EffectsFactory {
public:
    using EffectPack = Framework::EffectSystem::EffectPack;
    using EffectPlayer = Framework::EffectSystem::EffectPlayer;
    using Listener = EffectPlayer::Listener;
    using OnPackLoaded = Foundation::Handler<void(Engine::Asset<EffectPack>)>;

    static constexpr int32_t EmptyUID = 0;

    /// A start hook: from then on all packs of the game load and spawn through the scene's pools.
    static void Init();

    // Of every player, before the caller's own listener.
    static Foundation::Event<EffectPlayer&>& BaseOnStart();
    static Foundation::Event<EffectPlayer&>& BaseOnStop();

    // On an object, or at a place in the world; an empty name plays nothing. One that isn't played at once waits until
    // its player is enabled.
    static int32_t PlayEffect(Engine::SceneObject& refObject, const std::string& name, float scale = 1, float speed = 1,
                              bool isAutoPlay = true, const Listener& onStart = {}, const Listener& onStop = {});
    static int32_t PlayEffect(const Engine::Vec3& position, const Engine::Quat& rotation, const std::string& name,
                              float scale = 1, float speed = 1, bool isAutoPlay = true, const Listener& onStart = {},
                              const Listener& onStop = {});
    /// False when it has stopped already. One whose pack still loads goes without a word to its listeners.
    static bool StopEffect(int32_t uid);

    static EffectPlayer* TryGetEffectPlayer(int32_t uid);
    static int32_t GetUID(const EffectPlayer* player);
    /// Forgets all players.
    static void Dispose();

    /// A pack that is missing is logged, and arrives as none.
    static void LoadFXPack(const std::string& path, OnPackLoaded onLoaded);
    static Engine::SceneObject* CreateEffect(const Engine::Asset<Engine::Template>& effectTemplate);
    static void DestroyEffect(Engine::SceneObject& effect);

private:
    static int32_t InitEffectPlayer(EffectPlayer& player, float scale, float speed, bool isAutoPlay,
                                    const Listener& onStart, const Listener& onStop);
};

/// Routines for loading steps, which load packs and leave their effects and sounds waiting in the pools.
class EffectsPreloader : public Framework::Singleton<EffectsPreloader> {
public:
    static Engine::Routine PreloadEffect(std::string name);
    /// One after the other.
    static Engine::Routine PreloadEffects(std::vector<std::string> names);
    static Engine::Routine OnEffectPackLoaded(Engine::Asset<Framework::EffectSystem::EffectPack> pack);
};

}  // namespace Tavro::Gameplay::EffectSystem
