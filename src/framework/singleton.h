#pragma once

#include <string>

#include "engine/core/game.h"
#include "framework/debug_logger.h"

namespace Tavro::Framework {

/// The object "Singleton", which carries all application-wide services and lives as long as the game. It comes into
/// being on first use.
class SingletonHost {
public:
    /// The running game's.
    static SingletonHost& Current();

    /// Null once the game has ended it.
    static Engine::SceneObject* Instance();
    /// The component that shared routines run on: they outlive every scene. Null like the host.
    static Engine::Component* Helper();
    /// Starts a routine on the helper. Once the game has ended the host it does nothing.
    static Engine::Routine StartRoutine(Engine::Routine routine);

    /// Once a frame.
    Foundation::Event<> OnUpdate;
    /// When the host ends with the game.
    Foundation::Event<> OnDestroyed;

private:
    class EventHelper;

    void Make();

    Engine::Ref<Engine::SceneObject> _instance;
    Engine::Ref<Engine::Component> _helper;
    bool _made = false;
};

/// The object "SceneSingleton" of the active scene, for services that go with it. Made anew when it is gone.
class SceneSingletonHost {
public:
    static Engine::SceneObject* Instance();

private:
    Engine::Ref<Engine::SceneObject> _instance;
};

/// A component of which there is one, made on the host's object when it is first asked for. A second one, such as one
/// that stands in a scene, removes itself as soon as it is created. A service that overrides OnCreate or OnDestroy
/// calls these first.
template <class T, class Host>
class HostedSingleton : public Engine::Component {
public:
    /// The service; null once it has ended with the game: it isn't made again then.
    static T* Instance() {
        Engine::Game* game = Engine::Game::CurrentOrNull();
        Registration* registered = game ? &game->System<Registration>() : nullptr;
        if (registered && !registered->HasQuit) {
            if (!registered->Instance) {
                if (Engine::SceneObject* host = Host::Instance()) host->AddComponent<T>();
            }
            if (registered->Instance) return registered->Instance.Get();
        }
        DebugLogger::LogWarning(
            "[Singleton] Instance '{0}' already destroyed on application quit. Won't create again - returning null.",
            Foundation::TypeName<T>());
        return nullptr;
    }

    /// The service if it is there already.
    static T* InstanceOrNull() {
        Engine::Game* game = Engine::Game::CurrentOrNull();
        return game ? game->System<Registration>().Instance.Get() : nullptr;
    }

protected:
    /// False for a second one, which is about to go.
    bool IsInstance() const { return InstanceOrNull() == this; }

    void OnCreate() override {
        auto& registered = Engine::Game::Current().System<Registration>();
        if (registered.Instance) {
            Engine::SceneObject::Destroy(this);
        } else {
            registered.Instance = static_cast<T*>(this);
        }
    }

    void OnDestroy() override {
        if (IsInstance() && std::is_same_v<Host, SingletonHost>)
            Engine::Game::Current().System<Registration>().HasQuit = true;
    }

private:
    struct Registration {
        Engine::Ref<T> Instance;
        bool HasQuit = false;
    };
};

/// `class AudioManager : public Singleton<AudioManager>`
template <class T>
class Singleton : public HostedSingleton<T, SingletonHost> {};

template <class T>
class SceneSingleton : public HostedSingleton<T, SceneSingletonHost> {};

/// Keeps its object across scenes and makes it known by its name.
class Keeper : public Engine::Component {
public:
    static Engine::SceneObject* GetInstance(const std::string& name);
    static void Describe(Engine::Type<Keeper>&) {}

private:
    /// A second object of the same name is an error, and stays an ordinary one.
    void OnCreate() override;
};

}  // namespace Tavro::Framework

namespace Tavro::Gameplay::Core {

/// Makes itself known to everybody: the one that was created last, while it lives.
class UIUpdateAgent : public Engine::Component {
public:
    static UIUpdateAgent* Instance();
    static void Describe(Engine::Type<UIUpdateAgent>&) {}

private:
    void OnCreate() override;
};

}  // namespace Tavro::Gameplay::Core
