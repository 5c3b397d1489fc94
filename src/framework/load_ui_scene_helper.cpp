/*
 * Finds a screen's root through messages alone, without a table of open screens. A listener on the
 * scene's name plus "Re" means that the screen is open and can be asked to announce itself; a
 * listener on the plain name means that a request is still waiting. Find tries the first, then
 * joins a waiting request or starts the load. In each case the answer is a broadcast of the root
 * under the scene's name.
 */
#include "framework/load_ui_scene_helper.h"

#include <memory>

#include "engine/core/game.h"
#include "foundation/messenger.h"
#include "framework/scene_services.h"

namespace Tavro::Gameplay::Core::LoadUISceneSystem {

using Foundation::Utilities::MessageManager;
using Framework::DebugLogger;

void LoadUISceneHelper::Find(const std::string& sceneName, AnyCallback callback) {
    if (FindOpen(sceneName, callback)) return;
    // Has to be read before this request adds its own listener, which would make every scene look
    // as if it were loading.
    const bool isLoading = MessageManager::HaveListener(sceneName);
    AddInstanceCallbackListener(sceneName, std::move(callback));
    if (isLoading) {
        DebugLogger::LogWarning("[LoadSceneHelper.GetUISceneInstance] [{0}] is loading , wait some time ", sceneName);
    } else {
        Framework::SceneServices::Current().LoadSceneAdditive(sceneName);
        DebugLogger::Log("[LoadSceneHelper.GetUISceneInstance] [{0}] is not exist, load one", sceneName);
    }
}

bool LoadUISceneHelper::FindOpen(const std::string& sceneName, AnyCallback callback) {
    const std::string ask = ReBroadcastName(sceneName);
    if (!MessageManager::HaveListener(ask)) return false;
    // The listener goes in before the question, so that it hears an answer given during the
    // broadcast.
    AddInstanceCallbackListener(sceneName, std::move(callback));
    MessageManager::Broadcast(ask);
    return true;
}

void LoadUISceneHelper::AddInstanceCallbackListener(const std::string& sceneName, AnyCallback callback) {
    struct Request : Foundation::Tracked {
        using Tracked::EndLifetime;
    };
    // The request owns the listener, which so ends with the first answer, or when none will come.
    const auto request = std::make_shared<Request>();
    // Holds only a raw pointer: the message listener below shares ownership of the request, and
    // this handler is tied to the request's lifetime.
    Engine::Game::Current().Scenes.OnFailed.Add(request.get(),
                                                [request = request.get(), sceneName](const auto& failed) {
                                                    if (failed == sceneName) request->EndLifetime();
                                                });
    MessageManager::AddListener<IUIScene*>(sceneName, {request.get(), [request, callback](IUIScene* instance) {
                                                           // Ends the request before calling back, so a
                                                           // callback that asks for the same scene again starts
                                                           // with a fresh one.
                                                           request->EndLifetime();
                                                           callback(instance);
                                                       }});
}

}  // namespace Tavro::Gameplay::Core::LoadUISceneSystem
