#pragma once

#include "assets/pools/game_object_operator.h"

namespace Tavro::Framework {

/// The back-end without pools: every spawn makes a copy, every despawn destroys what it is given.
class BasicManagerWrapper final : public IGameObjectOperator {
public:
    /// Delays run on the helper.
    explicit BasicManagerWrapper(Engine::Component* helper);

    SceneObject* Spawn(const Prefab& prefab, Pool, const Placement& placement) override;
    void Despawn(SceneObject* instance, Pool) override;
    void Despawn(SceneObject* instance, Pool, int delaySeconds) override;
    void Dispose() override { _helper = nullptr; }

private:
    Engine::Ref<Engine::Component> _helper;
};

}  // namespace Tavro::Framework
