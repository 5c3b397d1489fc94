#include "framework/ui_scene.h"

#include <algorithm>
#include <vector>

#include "engine/core/game.h"
#include "engine/core/guard.h"
#include "engine/core/type_registry.h"
#include "foundation/messenger.h"
#include "framework/load_ui_scene_helper.h"

namespace Tavro::Gameplay::Core::LoadUISceneSystem {

using Foundation::Utilities::MessageManager;

void UIScene::OnCreate() {
    _listenerSceneName = SceneName();
    // It counts as open before anybody hears of it: who asks again inside a callback gets this one, not a second copy.
    MessageManager::AddListener(LoadUISceneHelper::ReBroadcastName(_listenerSceneName), {this, &UIScene::Announce});
    if (MessageManager::HaveListener(_listenerSceneName)) Announce();
}

void UIScene::OnDestroy() {
    RemoveListener();
    Engine::RaiseGuarded(_onDestroy);
}

void UIScene::Announce() { MessageManager::Broadcast<IUIScene*>(_listenerSceneName, this); }

void UIScene::RemoveListener() {
    const std::string name = LoadUISceneHelper::ReBroadcastName(_listenerSceneName);
    if (MessageManager::HaveListener(name)) MessageManager::RemoveListener(name, {this, &UIScene::Announce});
}

void UIScene::UnloadSceneAsync() {
    RemoveListener();
    Engine::Game::Current().Scenes.Unload(*Scene());
}

void UIScene::SetSceneActive(bool isActive) {
    std::vector<Engine::Ref<Engine::SceneObject>> roots;  // the hooks that run may change the scene's list
    for (const auto& root : Scene()->Roots())
        roots.emplace_back(root.get());
    for (const auto& root : roots) {
        if (root) root->SetActive(isActive);
    }
}

void UIScene::Describe(Engine::Type<UIScene>& type) {
    type.Operation("UnloadSceneAsync", &UIScene::UnloadSceneAsync);
    type.Operation("SetSceneActive", &UIScene::SetSceneActive);
}

namespace {

struct PopupQueue {
    std::vector<Engine::Ref<UIPopup>> Popups;
    static auto& Current() { return Engine::Game::Current().System<PopupQueue>().Popups; }
};

}  // namespace

void UIPopup::OnCreate() {
    UIScene::OnCreate();
    auto& popups = PopupQueue::Current();
    popups.push_back(this);
    if (popups.size() == 1) Play();
}

void UIPopup::OnDestroy() {
    UIScene::OnDestroy();
    auto& popups = PopupQueue::Current();
    if (std::erase(popups, this) > 0 && !popups.empty()) popups.front()->Play();
}

void UIPopup::Describe(Engine::Type<UIPopup>& type) { type.Inherit<UIScene>(); }

}  // namespace Tavro::Gameplay::Core::LoadUISceneSystem
