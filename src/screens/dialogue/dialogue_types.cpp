/*
 * Registers the dialogue's components and commands with the engine's type registry in a single
 * call.
 */
#include "engine/core/type_registry.h"
#include "screens/dialogue/audio_commands.h"
#include "screens/dialogue/effect_commands.h"
#include "screens/dialogue/portrait_stage.h"
#include "screens/dialogue/say_command.h"
#include "screens/dialogue/say_dialog.h"
#include "screens/dialogue/say_exporter.h"
#include "screens/dialogue/story_canvas.h"

namespace Tavro::Gameplay::Halvane {

void RegisterDialogueTypes(Engine::TypeRegistry& types) {
    using namespace Gameplay::Dialogue;
    // A new command needs an entry here as well as its Describe. AudioCommand and SoundCommand are
    // left out: both are abstract, with pure virtual methods, and serve only as bases of the
    // commands listed.
    types.Add<Flowchart, Character, CustomTag, SayDialog, Stage, StorraAudioEvent, HVSayLocalizeExporter,
              UIStroyCanvasHandle, UIStroyTarget, InvokeEvent, HVSayCommand, Portrait, PortraitPro, SetAlpha, FillColor,
              StorraLurexAudioPlay, StorraLurexAudioFade, StorraLurexAudioStop, StorraLurexAudioPauseResume,
              StorraLurexAudioVolume, StorraLurexMusicPlay, StorraLurexMusicFade, StorraLurexMusicStop,
              StorraLurexMusicPauseResume, StorraLurexMusicVolume>();
}

}  // namespace Tavro::Gameplay::Halvane
