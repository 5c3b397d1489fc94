#pragma once

#include <optional>
#include <string>

#include "assets/factories/prefab_factory.h"
#include "framework/singleton.h"

namespace Tavro::Gameplay::Halvane {

/// A view's wish for one instance from the scene's pool. An instance that arrives after the wish was cancelled,
/// replaced or has ended with its view goes straight back, so nothing asked for by one unit lands on the next.
class SpawnRequest {
public:
    /// The routine runs by itself; whoever waits for it may be stopped at any time.
    template <ComponentKind T, class Take>
    Engine::Routine Start(const std::string& path, Take take) {
        const auto spawn = PrefabSystem::PrefabFactory::AsyncSpawnPrefab<T>(path, {&_ticket.emplace(), take});
        return spawn ? Framework::SingletonHost::StartRoutine(spawn) : spawn;
    }

    void Cancel() { _ticket.reset(); }

private:
    struct Ticket : Foundation::Tracked {};
    std::optional<Ticket> _ticket;
};

/// Gives an instance back to the scene's pool, if there is one, and forgets it.
template <ComponentKind T>
void GiveBack(Engine::Ref<T>& instance) {
    if (T* held = std::exchange(instance, nullptr).Get()) PrefabSystem::PrefabFactory::DespawnPrefab(held);
}

/// Puts an instance below an object, unturned.
inline void Attach(Engine::SceneObject& instance, Engine::SceneObject& parent,
                   const Engine::Vec3& at = Engine::Vec3(0)) {
    instance.SetParent(&parent, /*keepWorldPose=*/false);
    instance.SetLocalPosition(at);
    instance.SetLocalRotation(Engine::Quat(1, 0, 0, 0));
}

}  // namespace Tavro::Gameplay::Halvane
