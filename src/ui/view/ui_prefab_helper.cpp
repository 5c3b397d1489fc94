/*
 * Loads templates asynchronously into one pool, hands out copies and counts the uses of each name.
 * A successful Load adds one and UnLoad takes one off; when none is left, the count, the given
 * instance and the pooled template go together. The counts are held by a system of the current
 * game.
 */
#include "ui/view/ui_prefab_helper.h"

#include <unordered_map>

#include "assets/loading/asset_manager.h"
#include "engine/core/template.h"
#include "ui/view/ui_config.h"

namespace Tavro::Gameplay::Core::UI {

using Framework::AssetManager;

namespace {

struct PrefabUses {
    std::unordered_map<std::string, int32_t> Counts;
    static auto& Current() { return Engine::Game::Current().System<PrefabUses>().Counts; }
};

}  // namespace

std::string UIPrefabHelper::UIAssetPoolName() {
    return AssetManager::EnsurePool("UIAssetPoolName", Framework::AssetPoolType::Custom);
}

void UIPrefabHelper::Load(const std::string& prefabName, bool (*fits)(SceneObject&),
                          Handler<void(SceneObject*)> callback) {
    const std::string path = UIConfig::Instance().GetUIPrefabPath(prefabName);
    AssetManager::GetAssetAsync<Template>(path, UIAssetPoolName(), [=](Asset<Template> loaded) {
        // Whoever asked may be gone by the time loading ends; then no copy is made and no use is
        // counted.
        if (callback.IsGone()) return;
        SceneObject* copy = loaded ? loaded->Clone() : nullptr;
        if (copy && fits(*copy)) {
            PrefabUseCountChange(prefabName, true);
            return callback.Notify(copy);
        }
        if (copy) copy->Destroy();
        AssetManager::Remove(path, UIAssetPoolName());
        callback.Notify(nullptr);
    });
}

int32_t UIPrefabHelper::PrefabUseCountChange(const std::string& prefabName, bool add) {
    auto& counts = PrefabUses::Current();
    if (!add && !counts.contains(prefabName)) {
        Framework::DebugLogger::LogError(
            "UIPrefabHelper.PrefabUseCountChange get prefabname:{0} in useCount Error, no key exist", prefabName);
    }
    // An unknown name starts at 0, so its first add returns 1, and a removal without an add
    // returns -1 after the error.
    return counts[prefabName] += add ? 1 : -1;
}

void UIPrefabHelper::UnLoad(const std::string& prefabName, SceneObject* instance) {
    // With two users the first call gets 1 and stops here; the second gets 0 and goes on to clean
    // up.
    if (PrefabUseCountChange(prefabName, false) > 0) return;
    PrefabUses::Current().erase(prefabName);
    if (instance) instance->Destroy();
    AssetManager::Remove(UIConfig::Instance().GetUIPrefabPath(prefabName), UIAssetPoolName());
}

}  // namespace Tavro::Gameplay::Core::UI
