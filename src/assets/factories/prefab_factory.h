#pragma once

#include <string>
#include <vector>

#include "assets/factories/resource_factory.h"
#include "framework/config.h"

namespace Tavro::Gameplay::PrefabSystem {

TAVRO_ENUM(PrefabType, int32_t, Unit, Model, Symbol, EmotionIcon)

/// The folder of each type of template, with its closing "/", and what is spawned ahead of a battle.
class PrefabConfig : public Framework::Config<PrefabConfig> {
public:
    static constexpr std::string_view Folder = "HV";

    std::string UnitFolderPath;
    int FixUnitCount = 20;  // of each of these
    std::vector<std::string> FixedPreloadUnits;
    std::string ModelFolderPath;
    int FixedModelCount = 1;
    std::vector<std::string> FixedPreloadModels;
    std::string SymbolFolderPath;
    std::string EmotionIconFolderPath;

    // Whole paths, and the names of two effects.
    std::string CircleSpellDeployPath, RectangleSpellDeployPath;
    std::string ShieldEffect, ShieldEffectOff;
    std::string UIStatusBarPlayerPath, UIStatusBarEnemyPath;

    /// Empty for a type that there isn't.
    std::string GetPath(const std::string& name, PrefabType type) const;

    static void Describe(Engine::Type<PrefabConfig>& type);
};

/// Spawns by a path of PrefabConfig into the pool of the scene. T is SceneObject, or a component on the template's
/// root.
class PrefabFactory {
public:
    template <ComponentKind T>
    static T* SpawnPrefab(const std::string& path) {
        return ResourceFactory::SpawnInstance<T>(path, FileNameType::Prefab, ResourcePoolType::Scene);
    }

    template <ComponentKind T>
    static void AutoAsyncSpawnPrefab(const std::string& path, Continuation<T*> onFinish) {
        if (!CheckPath(path, "AutoAsyncSpawnPrefab")) return;
        ResourceFactory::AutoAsyncSpawnInstance<T>(path, FileNameType::Prefab, ResourcePoolType::Scene, onFinish);
    }

    template <ComponentKind T>
    static Engine::Routine AsyncSpawnPrefab(const std::string& path, Continuation<T*> onFinish) {
        if (!CheckPath(path, "AsyncSpawnPrefab")) return {};
        return ResourceFactory::AsyncSpawnInstance<T>(path, FileNameType::Prefab, ResourcePoolType::Scene, onFinish);
    }

    template <ComponentKind T>
    static void DespawnPrefab(T* instance) {
        ResourceFactory::DespawnInstance(instance, ResourcePoolType::Scene);
    }

private:
    static bool CheckPath(const std::string& path, std::string_view operation);
};

}  // namespace Tavro::Gameplay::PrefabSystem
