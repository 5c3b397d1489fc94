#pragma once

#include "assets/resource_system/resource_factory_base.h"
#include "framework/singleton.h"

namespace Tavro::Gameplay::Core::ResourceSystem {

/// A factory of which a game has one. It parks its instances far away, and tells listeners of all that it hands out.
template <class T>
class SingletonResourceFactory : public ResourceFactoryBase {
public:
    static T& Instance() { return Engine::Game::Current().System<T>(); }

    Engine::Vec3 FarPosition{10000};
    Engine::Quat FarRotation{1, 0, 0, 0};

    Foundation::Event<const Framework::AnyAsset&> OnAfterSpawnAssetCallback, OnAfterAsyncSpawnAssetCallback;
    Foundation::Event<Engine::SceneObject&> OnAfterSpawnInstanceCallback, OnAfterAsyncSpawnInstanceCallback;

    virtual void RemoveAllEvent() {
        OnAfterSpawnAssetCallback.Clear();
        OnAfterAsyncSpawnAssetCallback.Clear();
        OnAfterSpawnInstanceCallback.Clear();
        OnAfterAsyncSpawnInstanceCallback.Clear();
    }

protected:
    Engine::Component* RoutineHost() override { return Framework::SingletonHost::Helper(); }

    void OnAfterSpawnAsset(const Framework::AnyAsset& asset) override { OnAfterSpawnAssetCallback(asset); }
    void OnAfterAsyncSpawnAsset(const Framework::AnyAsset& asset) override { OnAfterAsyncSpawnAssetCallback(asset); }
    void OnAfterSpawnInstance(Engine::SceneObject& instance) override { OnAfterSpawnInstanceCallback(Park(instance)); }
    void OnAfterAsyncSpawnInstance(Engine::SceneObject& instance) override {
        OnAfterAsyncSpawnInstanceCallback(Park(instance));
    }

private:
    Engine::SceneObject& Park(Engine::SceneObject& instance) const {
        instance.SetPosition(FarPosition);
        instance.SetRotation(FarRotation);
        return instance;
    }
};

/// The one that the input lock gets its blocker from. Game code uses Gameplay::ResourceFactory.
class ResourceFactory final : public SingletonResourceFactory<ResourceFactory> {};

}  // namespace Tavro::Gameplay::Core::ResourceSystem
