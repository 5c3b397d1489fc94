/*
 * Adds sound banks and the touch effects' scene to a loading state. Banks are requested during
 * preload. The effects' scene waits for a change of the active scene, to which the helper listens
 * from its preload until its postload.
 */
#include "flow/media_steps/media_steps.h"

#include "framework/load_ui_scene_helper.h"
#include "media/audio/audio_manager.h"

namespace Tavro::Gameplay::Core {

using Engine::Game;

void AudioLoaderHelper::Describe(Engine::Type<AudioLoaderHelper>& type) {
    type.Fields(TAVRO_MEMBERS(AudioLoaderHelper, Banks, PreloadSamples));
}

Engine::Routine AudioLoaderHelper::Load() {
    for (const std::string& bank : Banks) {
        const auto audio = Framework::AudioManager::Instance();
        if (!audio->FindBank(bank)) audio->LoadBankAssetAsync(bank, PreloadSamples);  // it outlasts a relogin
        // Spreads the requests, one bank a frame: three banks take three frames, whether they have
        // arrived or not.
        co_await Engine::NextFrame();
    }
}

void ClickEffectLoaderHelper::Describe(Engine::Type<ClickEffectLoaderHelper>& type) {
    type.Fields(TAVRO_MEMBERS(ClickEffectLoaderHelper, _clickEffect, _keepInState));
}

Engine::Routine ClickEffectLoaderHelper::PreloadHandler() {
    if (_clickEffect.empty()) co_return;
    auto& onActiveChanged = Game::Current().Scenes.OnActiveChanged;
    onActiveChanged.Remove(this, &ClickEffectLoaderHelper::LoadClickEffectScene);  // of a pass that was cut short
    onActiveChanged.Add(this, &ClickEffectLoaderHelper::LoadClickEffectScene);
}

Engine::Routine ClickEffectLoaderHelper::PostloadHandler() {
    if (_clickEffect.empty()) co_return;
    Game::Current().Scenes.OnActiveChanged.Remove(this, &ClickEffectLoaderHelper::LoadClickEffectScene);
    // By default _keepInState is true and the scene stays; otherwise it is unloaded once the
    // state's loading is through.
    if (IsSceneLoaded() && !_keepInState) co_await Game::Current().Scenes.Unload(_clickEffect);
}

// Looks for a real scene only; a kept root doesn't count here, so postload leaves it alone.
bool ClickEffectLoaderHelper::IsSceneLoaded() const { return Game::Current().Scenes.Find(_clickEffect) != nullptr; }

void ClickEffectLoaderHelper::LoadClickEffectScene(Engine::Scene*, Engine::Scene*) {
    using namespace LoadUISceneSystem;
    // The active scene may change more than once while the helper listens; what is already there
    // isn't brought in again.
    if (IsSceneLoaded() || Framework::Keeper::GetInstance(_clickEffect)) return;
    LoadUISceneHelper::GetUISceneInstance<IUIScene>(_clickEffect, nullptr);
}

}  // namespace Tavro::Gameplay::Core
