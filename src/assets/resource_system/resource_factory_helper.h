/*
 * Turns enumerators into file extensions and pool names, and passes the calls on to a factory that
 * knows just strings. The base template joins path and extension, the singleton layer builds both
 * name tables from the enumerators, and the last class ties them to ResourceFactory and its
 * events. For example, "ui/Card" with FileType::Prefab and PoolType::Scene reaches the factory as
 * "ui/Card.prefab" in the pool "Scene". The helper must be fetched through Instance, which runs
 * Initial once; until then the tables are empty and lookups give empty strings.
 */
#pragma once

#include <map>
#include <string>

#include "assets/resource_system/singleton_resource_factory.h"
#include "foundation/enum_names.h"
#include "foundation/text.h"

namespace Tavro::Gameplay::Core::ResourceSystem {

// The spelling of these enumerators is data: Png becomes ".png" and Scene becomes the pool
// "Scene". Renaming one changes the paths or pools that are asked for.
TAVRO_ENUM(FileType, int32_t, Asset, Prefab, RenderTexture, Xml, Txt, Png)
TAVRO_ENUM(PoolType, int32_t, KeepAcrossScenes, Scene)

/// Drives a factory by kinds of files and pools instead of extensions and names.
template <class Factory, class File, class Pool>
class ResourceFactoryHelperBase {
public:
    using Routine = Engine::Routine;
    using Prefab = Framework::Prefab;

    virtual ~ResourceFactoryHelperBase() = default;

    virtual Factory& ResourceFactory() = 0;
    virtual std::string GetFileName(File file) const = 0;
    virtual std::string GetPoolName(Pool pool) const = 0;

    template <class T>
    Engine::Asset<T> SpawnAsset(const std::string& path, File file, Pool pool) {
        return Base().template SpawnAsset<T>(path + GetFileName(file), GetPoolName(pool));
    }
    template <ComponentKind T>
    T* SpawnInstance(const Prefab& asset, Pool pool) {
        return Base().template SpawnInstance<T>(asset, GetPoolName(pool));
    }
    template <ComponentKind T>
    T* SpawnInstance(const std::string& path, File file, Pool pool) {
        // Loads first, then spawns into the instance pool of the same name. If the load fails, the
        // empty asset makes the second step return null without logging again.
        return SpawnInstance<T>(SpawnAsset<T>(path, file, pool), pool);
    }

    template <class T>
    Routine AsyncSpawnAsset(const std::string& path, File file, Pool pool, Continuation<Engine::Asset<T>> onFinish) {
        // The pool name is a temporary that dies with this statement. The factory's coroutine
        // takes its own copy, so the routine can be awaited later.
        return Base().template AsyncSpawnAsset<T>(path + GetFileName(file), GetPoolName(pool), onFinish);
    }
    template <ComponentKind T>
    Routine AsyncSpawnInstance(const Prefab& asset, Pool pool, Continuation<T*> onFinish) {
        return Base().template AsyncSpawnInstance<T>(asset, GetPoolName(pool), onFinish);
    }
    template <ComponentKind T>
    Routine AsyncSpawnInstance(const std::string& path, File file, Pool pool, Continuation<T*> onFinish) {
        // The factory chains load and spawn itself, and its joining lambda keeps a copy of the
        // pool name for the second step.
        return Base().template AsyncSpawnInstance<T>(path + GetFileName(file), GetPoolName(pool), onFinish);
    }

    template <class T>
    void StartAsyncSpawnAsset(const std::string& path, File file, Pool pool, Continuation<Engine::Asset<T>> onFinish) {
        // The routine runs on the factory's host, not on the caller, so it goes on until it ends
        // or the host's routines are stopped.
        Base().template StartAsyncSpawnAsset<T>(path + GetFileName(file), GetPoolName(pool), onFinish);
    }
    template <ComponentKind T>
    void StartAsyncSpawnInstance(const Prefab& asset, Pool pool, Continuation<T*> onFinish) {
        Base().template StartAsyncSpawnInstance<T>(asset, GetPoolName(pool), onFinish);
    }
    template <ComponentKind T>
    void StartAsyncSpawnInstance(const std::string& path, File file, Pool pool, Continuation<T*> onFinish) {
        Base().template StartAsyncSpawnInstance<T>(path + GetFileName(file), GetPoolName(pool), onFinish);
    }
    void StopAllRoutines() { Base().StopAllRoutines(); }

    template <ComponentKind T>
    void DespawnInstance(T* instance, Pool pool) {
        Base().DespawnInstance(instance, GetPoolName(pool));
    }

    void CreateAssetPool(Pool pool) { Base().CreateAssetPool(GetPoolName(pool)); }
    void CreateInstancePool(Pool pool) { Base().CreateInstancePool(GetPoolName(pool)); }
    void CreateInstancePoolIsKeepAcrossScenes(Pool pool) {
        Base().CreateInstancePoolIsKeepAcrossScenes(GetPoolName(pool));
    }
    void CreateAssetAndInstancePool(Pool pool) { Base().CreateAssetAndInstancePool(GetPoolName(pool)); }
    // Not const, like the queries below, because Base() needs the non-const ResourceFactory().
    bool IsAssetPoolExist(Pool pool) { return Base().IsAssetPoolExist(GetPoolName(pool)); }
    bool IsInstancePoolExist(Pool pool) { return Base().IsInstancePoolExist(GetPoolName(pool)); }
    bool IsAssetAndInstancePoolExist(Pool pool) { return Base().IsAssetAndInstancePoolExist(GetPoolName(pool)); }
    void ClearAssetPool(Pool pool) { Base().ClearAssetPool(GetPoolName(pool)); }
    void ClearInstancePool(Pool pool) { Base().ClearInstancePool(GetPoolName(pool)); }
    void ClearAssetAndInstancePool(Pool pool) { Base().ClearAssetAndInstancePool(GetPoolName(pool)); }
    bool IsAssetPoolValid(Pool pool) { return Base().IsAssetPoolValid(GetPoolName(pool)); }

private:
    // Factory has to derive from ResourceFactoryBase for this conversion. Calling through the base
    // also keeps overloads that a derived factory might declare from hiding the string forms.
    ResourceFactoryBase& Base() { return ResourceFactory(); }
};

/// A helper of which a game has one, and whose extensions and pools are named like the enumerators of its kinds.
template <class Helper, class Factory, class File, class Pool>
class SingletonResourceFactoryHelper : public ResourceFactoryHelperBase<Factory, File, Pool> {
public:
    static constexpr char Dot[] = ".";

    static Helper& Instance() {
        Helper& helper = Engine::Game::Current().System<Helper>();
        // The flag is raised before Initial runs, so a call of Instance from inside Initial
        // returns the helper instead of starting over.
        if (!std::exchange(helper._hasBegun, true)) helper.Initial();
        return helper;
    }

    // Empty for a kind that there isn't.
    std::string GetFileName(File file) const override { return _fileNames.contains(file) ? _fileNames.at(file) : ""; }
    // An empty pool name makes the factory refuse a load with an error, whereas an empty extension
    // merely leaves the path as it was given.
    std::string GetPoolName(Pool pool) const override { return _poolNames.contains(pool) ? _poolNames.at(pool) : ""; }

    // Goes by the table, so pools made under other names stay. KeepAcrossScenes is cleared too,
    // and Instance won't make it again, as Initial has already run.
    virtual void ClearAllPool() {
        // The this-> below is needed because the method lives in a base that depends on the
        // template parameters, where plain name lookup doesn't look.
        for (const auto& [pool, name] : _poolNames)
            this->ClearAssetAndInstancePool(pool);
    }

    // An override must call this before it uses a pool or file kind.
    virtual void Initial() {
        // Extensions are lowered and dotted, so RenderTexture gives ".rendertexture". Pool names
        // keep their case, so KeepAcrossScenes stays as it is spelled.
        SetEachEnumStringToDictionary(_fileNames, /*isStringToLower=*/true, /*isAddDotToString=*/true);
        SetEachEnumStringToDictionary(_poolNames, /*isStringToLower=*/false, /*isAddDotToString=*/false);
    }

    template <Foundation::NamedEnum E>
    static void SetEachEnumStringToDictionary(std::map<E, std::string>& names, bool isStringToLower,
                                              bool isAddDotToString) {
        // A second call thus rebuilds the table and leaves no stale names behind.
        names.clear();
        for (const auto& [value, name] : Foundation::EnumEntries<E>()) {
            // Two enumerators of equal value would share a key, and the later name would win.
            names[static_cast<E>(value)] =
                (isAddDotToString ? Dot : "") + (isStringToLower ? Foundation::ToLowerAscii(name) : std::string(name));
        }
    }

private:
    // Belongs to the helper object, which comes from the current game, so a new game begins with
    // its own tables and runs Initial again.
    bool _hasBegun = false;
    std::map<File, std::string> _fileNames;
    std::map<Pool, std::string> _poolNames;
};

/// The helper of the one ResourceFactory. Its pools KeepAcrossScenes exist from its first use.
class ResourceFactoryHelper
    : public SingletonResourceFactoryHelper<ResourceFactoryHelper, ResourceSystem::ResourceFactory, FileType,
                                            PoolType> {
public:
    using AssetCallback = Foundation::Handler<void(const Framework::AnyAsset&)>;
    using InstanceCallback = Foundation::Handler<void(Engine::SceneObject&)>;

    // The namespace is spelled out because, inside this class, the method's name hides the class
    // of the same name.
    ResourceSystem::ResourceFactory& ResourceFactory() override { return ResourceSystem::ResourceFactory::Instance(); }
    void Initial() override;
    // The events live in the factory, so this also drops listeners that were added there directly
    // rather than through this helper.
    virtual void RemoveAllEvent() { ResourceFactory().RemoveAllEvent(); }

    // Each adds the callback to the factory's event, or removes it.
    void SetCallbackOnAfterSpawnAsset(const AssetCallback& callback, bool isAdd);
    void SetCallbackOnAfterSpawnInstance(const InstanceCallback& callback, bool isAdd);
    // Blocking spawns don't raise the async events, nor the other way round. A listener that wants
    // to hear of both has to be added to both.
    void SetCallbackOnAfterAsyncSpawnAsset(const AssetCallback& callback, bool isAdd);
    void SetCallbackOnAfterAsyncSpawnInstance(const InstanceCallback& callback, bool isAdd);
};

}  // namespace Tavro::Gameplay::Core::ResourceSystem
