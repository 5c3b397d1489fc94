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
    types.Add<Flowchart>();
    types.Add<Character>();
    types.Add<CustomTag>();
    types.Add<SayDialog>();
    types.Add<Stage>();
    types.Add<StorraAudioEvent>();
    types.Add<HVSayLocalizeExporter>();
    types.Add<UIStroyCanvasHandle>();
    types.Add<UIStroyTarget>();
    types.Add<InvokeEvent>();
    types.Add<HVSayCommand>();
    types.Add<Portrait>();
    types.Add<PortraitPro>();
    types.Add<SetAlpha>();
    types.Add<FillColor>();
    types.Add<StorraLurexAudioPlay>();
    types.Add<StorraLurexAudioFade>();
    types.Add<StorraLurexAudioStop>();
    types.Add<StorraLurexAudioPauseResume>();
    types.Add<StorraLurexAudioVolume>();
    types.Add<StorraLurexMusicPlay>();
    types.Add<StorraLurexMusicFade>();
    types.Add<StorraLurexMusicStop>();
    types.Add<StorraLurexMusicPauseResume>();
    types.Add<StorraLurexMusicVolume>();
}

}  // namespace Tavro::Gameplay::Halvane
