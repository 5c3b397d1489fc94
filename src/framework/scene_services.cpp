#include "framework/scene_services.h"

#include "engine/core/game.h"

namespace Tavro::Framework {

SceneServices& SceneServices::Current() { return Engine::Game::Current().System<SceneServices>(); }

SceneServices::SceneServices()
    : LoadSceneAdditive([](const std::string& sceneName) {
          Engine::Game::Current().Scenes.Load(sceneName, Engine::LoadMode::Additive);
      }) {}

}  // namespace Tavro::Framework
