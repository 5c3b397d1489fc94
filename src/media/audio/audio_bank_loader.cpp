#include "media/audio/audio_bank_loader.h"

namespace Tavro::Framework {

void AudioBankLoader::Describe(Engine::Type<AudioBankLoader>& type) {
    type.Inherit<GameEventListener>().Field("Banks", &AudioBankLoader::Banks);
    type.Field("LoadEvent", &AudioBankLoader::LoadEvent).Field("UnloadEvent", &AudioBankLoader::UnloadEvent);
    type.Field("LoadType", &AudioBankLoader::LoadType).Field("PreloadSamples", &AudioBankLoader::PreloadSamples);
    type.Operation("Load", &AudioBankLoader::Load).Operation("Unload", &AudioBankLoader::Unload);
}

void AudioBankLoader::Load() {
    for (const std::string& bank : Banks)
        AudioManager::Instance()->LoadBank(bank, PreloadSamples, LoadType);
}

void AudioBankLoader::Unload() {
    for (const std::string& bank : Banks)
        AudioManager::Instance()->UnloadBank(bank);
}

void AudioBankLoader::HandleGameEvent(GameEventTrigger gameEvent) {
    if (gameEvent == LoadEvent) Load();
    if (gameEvent == UnloadEvent) Unload();
}

}  // namespace Tavro::Framework
