#pragma once

#include <functional>
#include <string>

#include "foundation/type_name.h"
#include "framework/debug_logger.h"
#include "framework/ui_scene.h"

namespace Tavro::Gameplay::Core::LoadUISceneSystem {

/// Hands over a screen's root by the name of its scene. T is IUIScene, or an interface or class of that root:
///     LoadUISceneHelper::GetUISceneInstance<IUIPopupConfirm>(UIName::UI_PopupConfirm, {this, &Shop::Ask});
/// A callback made from a component and its member function ends with that component.
class LoadUISceneHelper {
public:
    template <class T>
    using Callback = Foundation::Handler<void(T*)>;

    /// At once when the screen is open, otherwise as soon as it has loaded; it is loaded when nobody has asked for it.
    template <class T>
    static void GetUISceneInstance(const std::string& sceneName, const Callback<T>& callback) {
        Find(sceneName, Converted<T>(callback));
    }

    /// At once; with none when the screen isn't open.
    template <class T>
    static void TryGetUISceneInstance(const std::string& sceneName, const Callback<T>& callback) {
        if (FindOpen(sceneName, Converted<T>(callback))) return;
        Framework::DebugLogger::Log("[LoadSceneHelper.TryGetUISceneInstance] [{0}] is not exist", sceneName);
        callback.Notify(nullptr);
    }

    /// The message that asks an open screen to announce itself again.
    static std::string ReBroadcastName(const std::string& sceneName) { return sceneName + "Re"; }

private:
    using AnyCallback = std::function<void(IUIScene*)>;

    template <class T>
    static AnyCallback Converted(const Callback<T>& callback) {
        return [callback](IUIScene* instance) {
            if (!callback) return;
            if (T* wanted = dynamic_cast<T*>(instance)) {
                callback.Notify(wanted);
            } else {
                Framework::DebugLogger::LogError("[LoadSceneHelper.OpenLoadingUIScene]Can't convert to ({0})",
                                                 Foundation::TypeName<T>());
            }
        };
    }

    static void Find(const std::string& sceneName, AnyCallback callback);
    static bool FindOpen(const std::string& sceneName, AnyCallback callback);
    /// Hears the screen's next announcement, once.
    static void AddInstanceCallbackListener(const std::string& sceneName, AnyCallback callback);
};

}  // namespace Tavro::Gameplay::Core::LoadUISceneSystem
