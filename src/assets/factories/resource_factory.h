#pragma once

#include <string>

#include "assets/factories/async_resource_factory.h"

namespace Tavro::Gameplay {

/// A typed asset or instance by its short path: asynchronously as its base does, or at once. What is loaded at once
/// comes from the pool or the built-in content, never from a bundle. A failure is logged and answered with none.
class ResourceFactory : public AsyncResourceFactory {
public:
    template <class T>
    static Engine::Asset<T> SpawnAsset(std::string path, FileNameType kind, ResourcePoolType pool) {
        path += ResourceUtility::GetFileName(kind);
        const Framework::AnyAsset asset = Load(path, LoadTypeOf<T>(), pool);
        const auto typed = TypedAsset<T>(asset);
        if (asset && !typed) ReportWrongAsset(path);
        return typed;
    }

    /// At the origin.
    template <ComponentKind T>
    static T* SpawnInstance(const Framework::Prefab& asset, ResourcePoolType pool) {
        Engine::SceneObject* instance = Spawn(asset, pool);
        T* part = instance ? PartOf<T>(*instance) : nullptr;
        if (instance && !part) ReportWrongInstance(asset);
        return part;
    }
    template <ComponentKind T>
    static T* SpawnInstance(std::string path, FileNameType kind, ResourcePoolType pool) {
        return SpawnInstance<T>(SpawnAsset<T>(std::move(path), kind, pool), pool);
    }

    template <ComponentKind T>
    static void DespawnInstance(T* instance, ResourcePoolType pool) {
        Despawn(ObjectOf(instance), pool);
    }

private:
    static Framework::AnyAsset Load(const std::string& path, std::type_index type, ResourcePoolType pool);
    static Engine::SceneObject* Spawn(const Framework::Prefab& asset, ResourcePoolType pool);
    static void Despawn(Engine::SceneObject* instance, ResourcePoolType pool);
    static void ReportWrongAsset(const std::string& path);
    static void ReportWrongInstance(const Framework::Prefab& asset);
};

}  // namespace Tavro::Gameplay
