/*
 * Clones pooled templates below this component's object and remembers the path of each clone, so
 * that unloading can give that path back to the pool. Loading runs wholly inside the call: the
 * callback has the clone before LoadUIFromAsset returns, and a clone that doesn't fit is unloaded
 * again.
 */
#include "ui/view/ui_manager.h"

#include <algorithm>

#include "assets/loading/asset_manager.h"
#include "engine/core/template.h"

namespace Tavro::Gameplay::Core::UI {

using Framework::AssetManager;
using Framework::DebugLogger;

void FakeUIManager::LoadUIFromAsset(const std::string& path, std::string_view wanted, bool (*fits)(SceneObject&),
                                    const OnLoaded& callback) {
    // Comes before any loading, since without a callback nobody would receive the clone.
    if (!callback) return DebugLogger::LogError("[FakeUIManager.LoadUI]LoadUI:{0}, get null callback", path);
    SceneObject* clone = GetCloneObject(path);
    if (!clone) return;
    if (fits(*clone)) return callback.Notify(clone);
    DebugLogger::LogError("[FakeUIManager.LoadUIFromAsset]Can't Find Interface {0} In Prefab", wanted);
    UnloadUI(clone);
}

SceneObject* FakeUIManager::GetCloneObject(const std::string& path) {
    const auto loaded =
        AssetManager::GetAsset<Template>(path, AssetManager::EnsurePool(PoolName, Framework::AssetPoolType::Custom));
    if (!loaded) {
        DebugLogger::LogError("[FakeUIManager.GetCloneObject]LoadUI:{0} fail...", path);
        return nullptr;
    }
    SceneObject* clone = loaded->Clone(&Object());
    clone->SetActive(true);
    // Clones that were destroyed elsewhere read as null; dropping them here keeps the list from
    // growing with dead entries.
    std::erase_if(_clones, [](const auto& known) { return !known.first; });
    _clones.emplace_back(clone, path);
    return clone;
}

void FakeUIManager::UnloadUI(SceneObject* ui) {
    if (!_unloadUI || !ui) return;
    const auto known = std::ranges::find_if(_clones, [&](const auto& clone) { return clone.first == ui; });
    if (known == _clones.end()) {
        DebugLogger::LogError("[FakeUIManager.UnloadUI]Can't Find ui's Path, Destory it");
    } else {
        // Has to come before the erase, because the path lives in the entry that is erased.
        AssetManager::Remove(known->second, PoolName);
        _clones.erase(known);
    }
    ui->Destroy();
}

void FakeUIManager::Describe(Type<FakeUIManager>& type) { type.Fields(TAVRO_MEMBERS(FakeUIManager, _unloadUI)); }

}  // namespace Tavro::Gameplay::Core::UI
