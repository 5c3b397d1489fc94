#pragma once

#include <any>
#include <array>
#include <memory>
#include <typeindex>
#include <unordered_map>
#include <vector>

#include "engine/content/content_reader.h"
#include "engine/core/assets.h"
#include "engine/core/console.h"
#include "engine/core/routine_host.h"
#include "engine/core/scene.h"
#include "engine/core/type_registry.h"
#include "foundation/clock.h"
#include "foundation/random.h"

namespace Tavro::Engine {

/// The steps of a frame, in their order.
enum class FrameStep : uint8_t {
    Input,    // device and pointer events are gathered and dispatched
    Scenes,   // ready scene changes take effect, then their notices
    Physics,  // fixed steps that are due: notices, OnPhysicsStep, routines that wait for one
    Start,    // OnStart of components that have not had it
    Update,   // OnUpdate
    Tweens,
    Routines,    // those that are due, in the order in which they began to wait
    Animation,   // animation machines
    LateUpdate,  // OnLateUpdate
    Destroy,     // what was marked goes
    Layout,
    Draw,
    Gui,         // OnGui of developer panels
    EndOfFrame,  // routines that wait for it
    Count
};

/// One running game: its types, scenes, routines and assets, and the frame that drives them all. Everything here runs
/// on one thread. Other parts of the engine (picture, canvas, input, physics, sound) are systems, made on first use.
class Game {
public:
    Game();
    ~Game();  // ends all scenes, then the systems, latest first
    Game(const Game&) = delete;

    /// The running game; there is one at a time.
    static Game& Current();
    /// Null outside a game's life.
    static Game* CurrentOrNull();

    void Frame();

    Engine::Console Console;
    ContentReader Content;
    TypeRegistry Types;
    AssetTable Assets;
    RoutineHost Routines;
    SceneSystem Scenes;
    /// Shared by all that looks random; tests seed it.
    Foundation::Random Random;

    /// The length of a physics step in game time; 0 for none. As many are run in a frame as are due.
    float PhysicsStepTime = 0.02f;

    /// What the program's loop keeps to: so many frames a second, 0 for as many as it can; and whether it waits for the
    /// screen.
    int TargetFrameRate = 0;
    bool VerticalSync = true;

    /// What the engine does in each step before its own work; a system adds itself here when it is made. Raised for
    /// every single physics step.
    std::array<Event<>, static_cast<size_t>(FrameStep::Count)> OnStep;
    Event<>& During(FrameStep step) { return OnStep[static_cast<size_t>(step)]; }

    /// The game's one T, made with a reference to the game, or by default, when it is first asked for.
    template <class T>
    T& System() {
        if (void* found = FindSystem(typeid(T))) return *static_cast<T*>(found);
        std::shared_ptr<T> made;
        if constexpr (std::is_constructible_v<T, Game&>) {
            made = std::make_shared<T>(*this);
        } else {
            made = std::make_shared<T>();
        }
        AddSystem(typeid(T), made);
        return *made;
    }

    /// Set once the program ends; singletons are no longer made then.
    bool IsQuitting() const { return _quitting; }
    /// Asks the program's main loop to end.
    void Quit() { _quitAsked = true; }
    bool QuitAsked() const { return _quitAsked; }

private:
    void Run(FrameStep step);
    void* FindSystem(std::type_index type) const;
    void AddSystem(std::type_index type, std::shared_ptr<void> made);

    std::unordered_map<std::type_index, std::shared_ptr<void>> _systems;
    std::vector<std::type_index> _order;
    double _physicsTime = 0;  // up to where physics has run
    bool _quitting = false;
    bool _quitAsked = false;
};

}  // namespace Tavro::Engine
