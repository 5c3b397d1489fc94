#include "media/audio/audio_bank_loader.h"

namespace Tavro::Framework {

void AudioBankLoader::Describe(Engine::Type<AudioBankLoader>& type) {
    type.Inherit<GameEventListener>();
    type.Fields(TAVRO_MEMBERS(AudioBankLoader, Banks, LoadEvent, UnloadEvent, LoadType, PreloadSamples));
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
