#pragma once

#include <string>

#include "assets/factories/asset_kind.h"
#include "assets/factories/continuation.h"
#include "foundation/type_name.h"

namespace Tavro::Gameplay::Core::ResourceSystem {

/// A factory that owns its pools by plain names, and whose subclasses hear of all that it hands out. Paths are taken as
/// they are, extension included. A failure is logged and yields none; a callback runs exactly once, then with none.
class ResourceFactoryBase {
public:
    using Routine = Engine::Routine;
    using Pool = const std::string&;

    virtual ~ResourceFactoryBase() = default;

    template <class T>
    Engine::Asset<T> SpawnAsset(const std::string& path, Pool pool) {
        return TypedAsset<T>(SpawnAsset(path, pool, Kind::Of<T>()));
    }
    template <ComponentKind T>
    T* SpawnInstance(const Framework::Prefab& asset, Pool pool) {
        return PartOrNone<T>(SpawnInstance(asset, pool, Kind::Of<T>()));
    }
    template <ComponentKind T>
    T* SpawnInstance(const std::string& path, Pool pool) {
        return SpawnInstance<T>(SpawnAsset<T>(path, pool), pool);
    }

    template <class T>
    Routine AsyncSpawnAsset(std::string path, Pool pool, Continuation<Engine::Asset<T>> onFinish) {
        return AsyncSpawnAsset(std::move(path), pool, Kind::Of<T>(),
                               [onFinish](Framework::AnyAsset asset) { return onFinish(TypedAsset<T>(asset)); });
    }
    template <ComponentKind T>
    Routine AsyncSpawnInstance(Framework::Prefab asset, Pool pool, Continuation<T*> onFinish) {
        return AsyncSpawnInstance(std::move(asset), pool, Kind::Of<T>(),
                                  [onFinish](Engine::SceneObject* made) { return onFinish(PartOrNone<T>(made)); });
    }
    template <ComponentKind T>
    Routine AsyncSpawnInstance(std::string path, Pool pool, Continuation<T*> onFinish) {
        return AsyncSpawnAsset<T>(std::move(path), pool, [this, pool, onFinish](Engine::Asset<T> asset) {
            return AsyncSpawnInstance<T>(asset, pool, onFinish);
        });
    }

    // The same, started on the routine host.
    template <class T>
    void StartAsyncSpawnAsset(std::string path, Pool pool, Continuation<Engine::Asset<T>> onFinish) {
        Start(AsyncSpawnAsset<T>(std::move(path), pool, std::move(onFinish)));
    }
    template <ComponentKind T, class PathOrAsset>
    void StartAsyncSpawnInstance(const PathOrAsset& what, Pool pool, Continuation<T*> onFinish) {
        Start(AsyncSpawnInstance<T>(what, pool, std::move(onFinish)));
    }
    /// Every routine of the host, whoever started it.
    void StopAllRoutines();

    template <ComponentKind T>
    void DespawnInstance(T* instance, Pool pool) {
        Despawn(ObjectOf(instance), pool);
    }

    // The pool of assets and the pool of instances of one name are separate things.
    void CreateAssetPool(Pool pool);
    void CreateInstancePool(Pool pool);
    void CreateInstancePoolIsKeepAcrossScenes(Pool pool);
    void CreateAssetAndInstancePool(Pool pool);
    bool IsAssetPoolExist(Pool pool) const;
    bool IsInstancePoolExist(Pool pool) const;
    bool IsAssetAndInstancePoolExist(Pool pool) const { return IsAssetPoolExist(pool) && IsInstancePoolExist(pool); }
    void ClearAssetPool(Pool pool);
    void ClearInstancePool(Pool pool);
    void ClearAssetAndInstancePool(Pool pool);
    /// Any name but the empty one is; its pool is made if need be.
    bool IsAssetPoolValid(Pool pool);

protected:
    /// The type that a caller has asked for.
    struct Kind {
        std::type_index LoadType;
        std::string TypeName;
        bool (*FitsAsset)(const Framework::AnyAsset&);
        bool (*FitsInstance)(Engine::SceneObject&) = nullptr;  // of a component kind

        template <class T>
        static Kind Of() {
            Kind kind{LoadTypeOf<T>(), Foundation::TypeName<T>(),
                      [](const Framework::AnyAsset& asset) { return TypedAsset<T>(asset) != nullptr; }};
            if constexpr (ComponentKind<T>)
                kind.FitsInstance = [](Engine::SceneObject& instance) { return PartOf<T>(instance) != nullptr; };
            return kind;
        }
    };

    /// Null once the game has ended it.
    virtual Engine::Component* RoutineHost() = 0;

    virtual void OnAfterSpawnAsset(const Framework::AnyAsset&) {}
    virtual void OnAfterSpawnInstance(Engine::SceneObject&) {}
    virtual void OnAfterAsyncSpawnAsset(const Framework::AnyAsset&) {}
    virtual void OnAfterAsyncSpawnInstance(Engine::SceneObject&) {}

    // All typed forms go through these.
    virtual Framework::AnyAsset SpawnAsset(const std::string& path, Pool pool, const Kind& kind);
    virtual Engine::SceneObject* SpawnInstance(const Framework::Prefab& asset, Pool pool, const Kind& kind);
    virtual Routine AsyncSpawnAsset(std::string path, std::string pool, Kind kind,
                                    Continuation<Framework::AnyAsset> onFinish);
    virtual Routine AsyncSpawnInstance(Framework::Prefab asset, std::string pool, Kind kind,
                                       Continuation<Engine::SceneObject*> onFinish);

private:
    template <ComponentKind T>
    static T* PartOrNone(Engine::SceneObject* instance) {
        return instance ? PartOf<T>(*instance) : nullptr;
    }

    void Start(Routine routine);
    static void Despawn(Engine::SceneObject* instance, Pool pool);
};

}  // namespace Tavro::Gameplay::Core::ResourceSystem
