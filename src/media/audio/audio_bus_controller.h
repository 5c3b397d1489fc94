#pragma once

#include "engine/sound/sound_system.h"
#include "media/audio/game_event_listener.h"

namespace Tavro::Framework {

/// Pauses, mutes or stops a whole bus when something happens to its object, from its start on.
class AudioBusController : public GameEventListener {
public:
    std::string Name;  // behind "bus:/"
    GameEventTrigger StopBus{}, PauseBus{}, UnpauseBus{}, MuteBus{}, UnmuteBus{};
    bool AllowFadeout = true;

    virtual void Stop();
    virtual void Pause(bool isPause);
    virtual void Mute(bool isMute);
    void HandleGameEvent(GameEventTrigger gameEvent) override;

    static void Describe(Engine::Type<AudioBusController>& type);

private:
    void OnStart() override;

    std::shared_ptr<Engine::SoundBus> _bus;
};

}  // namespace Tavro::Framework
