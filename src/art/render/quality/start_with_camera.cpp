#include "art/render/quality/start_with_camera.h"

#include "art/render/quality/art_scene_manager.h"
#include "engine/render/render_system.h"

namespace Tavro::TechArt {

Engine::Routine StartWithCamera::SetupCtrl() {
    while (!Engine::RenderSystem::Current().MainCamera())
        co_await Engine::NextFrame();
    if (auto* manager = Object().Get<ArtSceneManager>()) manager->SetEnabled(true);
}

}  // namespace Tavro::TechArt
