#pragma once

#include <vector>

#include "media/audio/audio_manager.h"
#include "media/audio/game_event_listener.h"

namespace Tavro::Framework {

/// Loads and unloads banks when something happens to its object. Its ObjectStart is its creation, so that the banks
/// are there for the emitters of the same scene.
class AudioBankLoader : public GameEventListener {
public:
    GameEventTrigger LoadEvent{}, UnloadEvent{};
    std::vector<std::string> Banks;
    BankLoadingType LoadType = BankLoadingType::NORMAL;
    bool PreloadSamples = false;

    void Load();
    void Unload();
    void HandleGameEvent(GameEventTrigger gameEvent) override;

    static void Describe(Engine::Type<AudioBankLoader>& type);

private:
    void OnCreate() override { HandleGameEvent(GameEventTrigger::ObjectStart); }
};

}  // namespace Tavro::Framework
