#include "framework/singleton.h"

#include <map>
#include <stdexcept>

#include "engine/core/guard.h"

namespace Tavro::Framework {

using Engine::Component;
using Engine::Game;
using Engine::SceneObject;

class SingletonHost::EventHelper : public Component {
    void OnUpdate() override { Engine::RaiseGuarded(Current().OnUpdate); }
    void OnDestroy() override { Engine::RaiseGuarded(Current().OnDestroyed); }
};

SingletonHost& SingletonHost::Current() {
    auto& host = Game::Current().System<SingletonHost>();
    if (!host._made && !Game::Current().IsQuitting()) host.Make();
    return host;
}

void SingletonHost::Make() {
    _made = true;
    _instance = SceneObject::Create("Singleton");
    _instance->KeepAcrossScenes();
    _helper = _instance->AddComponent<EventHelper>();
}

SceneObject* SingletonHost::Instance() { return Current()._instance.Get(); }
Component* SingletonHost::Helper() { return Current()._helper.Get(); }

Engine::Routine SingletonHost::StartRoutine(Engine::Routine routine) {
    Component* helper = Helper();
    return helper ? helper->StartRoutine(std::move(routine)) : routine;
}

SceneObject* SceneSingletonHost::Instance() {
    auto& host = Game::Current().System<SceneSingletonHost>();
    if (!host._instance && !Game::Current().IsQuitting()) host._instance = SceneObject::Create("SceneSingleton");
    return host._instance.Get();
}

namespace {

struct KeptObjects {
    std::map<std::string, Engine::Ref<SceneObject>> ByName;
};

}  // namespace

SceneObject* Keeper::GetInstance(const std::string& name) {
    const auto& kept = Game::Current().System<KeptObjects>().ByName;
    const auto found = kept.find(name);
    return found == kept.end() ? nullptr : found->second.Get();
}

void Keeper::OnCreate() {
    auto& kept = Game::Current().System<KeptObjects>().ByName;
    if (!kept.emplace(Object().Name(), &Object()).second)
        throw std::logic_error("There is a kept object named \"" + Object().Name() + "\" already.");
    Object().KeepAcrossScenes();
}

}  // namespace Tavro::Framework

namespace Tavro::Gameplay::Core {

namespace {

struct LatestAgent {
    Engine::Ref<UIUpdateAgent> Agent;
};

}  // namespace

UIUpdateAgent* UIUpdateAgent::Instance() { return Engine::Game::Current().System<LatestAgent>().Agent.Get(); }
void UIUpdateAgent::OnCreate() { Engine::Game::Current().System<LatestAgent>().Agent = this; }

}  // namespace Tavro::Gameplay::Core
