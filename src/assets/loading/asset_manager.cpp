/*
 * Keeps the named pools in one map of the current game and puts them in front of the load manager.
 * A get looks in its pool first; on a miss the load manager supplies the asset, and the result
 * goes into the pool under its path. With an empty pool name both gets go straight to the load
 * manager. A pool has to be created before a get, move or clear names it.
 */
#include "assets/loading/asset_manager.h"

#include <map>
#include <stdexcept>

#include "assets/loading/load_manager.h"
#include "framework/delay_do_helper.h"

namespace Tavro::Framework {

using LoadSystem::LoadManager;

namespace {

std::map<std::string, AssetPool>& AssetPools() {
    return Engine::Game::Current().System<std::map<std::string, AssetPool>>();
}

}  // namespace

void AssetManager::CreatePool(const std::string& poolName, AssetPoolType poolType, float cacheTime) {
    const auto [entry, isNew] = AssetPools().try_emplace(poolName, poolName, poolType, cacheTime);
    if (!isNew) throw std::logic_error("Asset Pool " + poolName + " already exist.");
    if (cacheTime <= 0) return;
    // The scheduler is handed the pool's address, which a map leaves valid while other pools are
    // added. A cache time of 30 seconds gives the arguments 30000 and 3000.
    TaskScheduler::Instance().ScheduleOnInterval({&entry->second, &AssetPool::ReformCache},
                                                 static_cast<int64_t>(cacheTime * 1000),
                                                 static_cast<int64_t>(cacheTime * 100));
}

const std::string& AssetManager::EnsurePool(const std::string& poolName, AssetPoolType poolType, float cacheTime) {
    if (!IsPoolExist(poolName)) CreatePool(poolName, poolType, cacheTime);
    return poolName;
}

bool AssetManager::IsPoolExist(const std::string& poolName) { return AssetPools().contains(poolName); }

AssetPool& AssetManager::GetPool(const std::string& poolName) {
    const auto found = AssetPools().find(poolName);
    if (found == AssetPools().end()) throw std::logic_error("Asset Pool " + poolName + " doesn't exist.");
    return found->second;
}

void AssetManager::ClearLevelPool() {
    for (auto& [name, pool] : AssetPools()) {
        if (pool.Type == AssetPoolType::Level) pool.Clear();
    }
}

AnyAsset AssetManager::GetAsset(const std::string& path, std::type_index type, const std::string& poolName) {
    if (poolName.empty()) return LoadManager::LoadAsset(path, type);
    AssetPool& pool = GetPool(poolName);
    // A stored none is a hit too, so a path that wasn't found isn't loaded again while its entry
    // lasts.
    if (const auto cached = pool.TryGetAsset(path)) return *cached;
    const AnyAsset asset = LoadManager::LoadAsset(path, type);
    pool.Add(path, asset);
    return asset;
}

AsyncAssetHandle AssetManager::GetAssetAsync(const std::string& path, std::type_index type, const std::string& poolName,
                                             OnFinishDelegate onFinish) {
    if (poolName.empty()) return LoadManager::LoadAssetAsync(path, type, std::move(onFinish));
    if (const auto cached = GetPool(poolName).TryGetAsset(path)) {
        onFinish.Notify(*cached);
        const auto done = std::make_shared<IAsyncAsset>();
        done->Asset = *cached;
        done->Done = true;
        return done;
    }
    // The pool is looked up again by name when the load ends, so no reference to it is held across
    // the wait. The asset is stored before the callback runs, so a get from inside the callback
    // finds it.
    return LoadManager::LoadAssetAsync(path, type, [path, poolName, onFinish](const AnyAsset& asset) {
        GetPool(poolName).Add(path, asset);
        onFinish.Notify(asset);
    });
}

bool AssetManager::MoveTo(const std::string& path, const std::string& srcPool, const std::string& destPool) {
    AssetPool& source = GetPool(srcPool);
    const auto asset = source.TryGetAsset(path);
    if (!asset) return false;
    // Looked up before the removal, so that a wrong name throws while the asset is still in its
    // source.
    AssetPool& destination = GetPool(destPool);
    source.Remove(path);
    destination.Add(path, *asset);
    return true;
}

}  // namespace Tavro::Framework
