/*
 * Makes the audio settings and components known to the engine's type registry in a single call.
 */
#include "media/audio/audio_bank_loader.h"
#include "media/audio/audio_bus_controller.h"
#include "media/audio/audio_event.h"
#include "media/audio/audio_event_emitter.h"
#include "media/audio/audio_listener.h"
#include "media/audio/audio_manager.h"
#include "media/audio/audio_parameter_tuner.h"
#include "media/audio/game_event_listener.h"
#include "media/audio/ui_sound_event_emitter.h"
#include "media/audio/volume_slider.h"
#include "media/media_types.h"

namespace Tavro {

void RegisterAudioTypes(Engine::TypeRegistry& types) {
    using namespace Framework;
    // GameEventListener is abstract, as HandleGameEvent is pure, and so has no place in this list;
    // UISoundVolumeSliderBase has no pure methods and can be used directly.
    types.Add<AudioConfig, AudioManager, AudioEvent, DialogueEvent, AudioEventEmitter, MusicEventEmitter,
              DialogueEventEmitter, UISoundEventEmitter, AudioLurexListener, AudioBankLoader, AudioBusController,
              AudioParameterTuner, UISoundVolumeSliderBase, UISoundVolumeSlider>();
}

}  // namespace Tavro
