#include "art/render/panels/debug_info.h"

#include "art/components/displays/show_debug.h"
#include "engine/core/game.h"

namespace Tavro::TechArt::PostEffectFn {

void ShowDebugInfo(std::string_view myText) {
    auto* display = Engine::Game::Current().Scenes.FindFirst<ShowDebug>();
    if (!display) display = Engine::SceneObject::Create("_ShowDebugUI")->AddComponent<ShowDebug>();
    display->InfoText.append(myText).append("\r\n");
}

}  // namespace Tavro::TechArt::PostEffectFn
