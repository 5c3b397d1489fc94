#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "ui/view/engine_names.h"

namespace Tavro::Gameplay::Core::UI {

/// Copies templates of the interface by name, and keeps each loaded while it has users.
class UIPrefabHelper {
public:
    /// Of a pool that exists from then on.
    static std::string UIAssetPoolName();

    /// The callback gets null when there is no such template.
    static void LoadUIPrefabAsync(const std::string& prefabName, Handler<void(SceneObject*)> callback) {
        Load(
            prefabName, [](SceneObject&) { return true; }, std::move(callback));
    }
    /// Also when its root has no T.
    template <class T>
    static void LoadUIPrefabAsync(const std::string& prefabName, Handler<void(T*)> callback) {
        Load(
            prefabName, [](SceneObject& copy) { return copy.Get<T>() != nullptr; },
            [callback](SceneObject* copy) { callback.Notify(copy ? copy->Get<T>() : nullptr); });
    }
    /// Only the last user's instance is destroyed, and the template goes with it.
    static void UnLoad(const std::string& prefabName, SceneObject* instance);
    /// The new count.
    static int32_t PrefabUseCountChange(const std::string& prefabName, bool add);

private:
    static void Load(const std::string& prefabName, bool (*fits)(SceneObject&), Handler<void(SceneObject*)> callback);
};

struct UIUtilities {
    static constexpr char UIPrefabLabel[] = "GameModelUIPrefab";
};

/// What a row of attributes shows.
struct AttributeUIData {
    std::string AttributeName, Value, UpValue;
    Asset<Sprite> Icon;
};

}  // namespace Tavro::Gameplay::Core::UI
