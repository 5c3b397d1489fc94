#pragma once

#include <string>
#include <typeindex>

#include "assets/loading/asset_pool.h"
#include "assets/loading/async_asset.h"

namespace Tavro::Framework {

/// Named caches in front of the load manager. Naming a pool that doesn't exist is a programming error, and throws.
/// Gets without a pool's name cache nothing.
class AssetManager {
public:
    using OnFinishDelegate = LoadAssetFinishDelegate;

    /// A name that is in use throws.
    static void CreatePool(const std::string& poolName, AssetPoolType poolType,
                           float cacheTime = AssetPool::InfiniteCacheTime);
    static bool IsPoolExist(const std::string& poolName);
    /// The same unless there is one of that name; gives the name.
    static const std::string& EnsurePool(const std::string& poolName, AssetPoolType poolType,
                                         float cacheTime = AssetPool::InfiniteCacheTime);
    static AssetPool& GetPool(const std::string& poolName);
    static void Clear(const std::string& poolName) { GetPool(poolName).Clear(); }
    static void ClearLevelPool();

    /// What the pool holds under the path, of whatever type; else it is loaded at once from the built-in content.
    static AnyAsset GetAsset(const std::string& path, std::type_index type, const std::string& poolName);
    template <class T>
    static Engine::Asset<T> GetAsset(const std::string& path, const std::string& poolName) {
        return GetAsset(path, typeid(T), poolName).As<T>();
    }

    /// For what the pool holds, the callback runs inside this call and the handle is done.
    static AsyncAssetHandle GetAssetAsync(const std::string& path, std::type_index type, const std::string& poolName,
                                          OnFinishDelegate onFinish = {});
    template <class T>
    static AsyncAssetHandle GetAssetAsync(const std::string& path, const std::string& poolName,
                                          Foundation::Handler<void(Engine::Asset<T>)> onFinish = {}) {
        return GetAssetAsync(path, typeid(T), poolName,
                             [onFinish](const AnyAsset& asset) { onFinish.Notify(asset.As<T>()); });
    }

    static bool Remove(const std::string& path, const std::string& poolName) { return GetPool(poolName).Remove(path); }
    static bool MoveTo(const std::string& path, const std::string& srcPool, const std::string& destPool);
    static bool Contains(const std::string& path, const std::string& poolName) {
        return GetPool(poolName).Contains(path);
    }
    static bool Contains(const AnyAsset& asset, const std::string& poolName) {
        return GetPool(poolName).Contains(asset);
    }
    static std::string GetPath(const AnyAsset& asset, const std::string& poolName) {
        return GetPool(poolName).GetAssetName(asset);
    }
};

}  // namespace Tavro::Framework
