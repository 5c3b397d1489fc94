#include "media/audio/audio_bus_controller.h"

#include "media/audio/audio_manager.h"

namespace Tavro::Framework {

void AudioBusController::Describe(Engine::Type<AudioBusController>& type) {
    using Self = AudioBusController;
    type.Inherit<GameEventListener>();
    type.Fields(TAVRO_MEMBERS(Self, Name, StopBus, AllowFadeout, PauseBus, UnpauseBus, MuteBus, UnmuteBus));
    type.Operation("Stop", &Self::Stop).Operation("Pause", &Self::Pause).Operation("Mute", &Self::Mute);
}

void AudioBusController::OnStart() {
    _bus = AudioManager::Instance()->GetBus(Foundation::Format("bus:/{0}", Name));
    HandleGameEvent(GameEventTrigger::ObjectStart);
}

void AudioBusController::Stop() {
    AudioManager::Instance()->StopBusEvents(
        _bus, AllowFadeout ? Engine::SoundStop::AllowFadeOut : Engine::SoundStop::Immediate);
}

void AudioBusController::Pause(bool isPause) { AudioManager::Instance()->SetBusPaused(_bus, isPause); }
void AudioBusController::Mute(bool isMute) { AudioManager::Instance()->SetBusMute(_bus, isMute); }

void AudioBusController::HandleGameEvent(GameEventTrigger gameEvent) {
    if (!_bus) return;
    if (Switches(gameEvent, _bus->IsPaused, PauseBus, UnpauseBus)) Pause(!_bus->IsPaused);
    if (Switches(gameEvent, _bus->IsMuted, MuteBus, UnmuteBus)) Mute(!_bus->IsMuted);
    if (gameEvent == StopBus) Stop();
}

}  // namespace Tavro::Framework
