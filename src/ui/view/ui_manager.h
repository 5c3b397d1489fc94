#pragma once

#include <string>
#include <utility>
#include <vector>

#include "framework/singleton.h"
#include "ui/view/engine_names.h"

namespace Tavro::Gameplay::Core::UI {

class IUIManager {
public:
    using OnLoaded = Handler<void(SceneObject*)>;

    virtual ~IUIManager() = default;

    /// Calls back with a copy of the template, if its root has a T.
    template <class T>
    void LoadUI(const std::string& path, const OnLoaded& callback) {
        LoadUIFromAsset(
            path, Foundation::TypeName<T>(), [](SceneObject& ui) { return ui.Get<T>() != nullptr; }, callback);
    }
    virtual void UnloadUI(SceneObject* ui) = 0;

protected:
    virtual void LoadUIFromAsset(const std::string& path, std::string_view wanted, bool (*fits)(SceneObject&),
                                 const OnLoaded& callback) = 0;
};

/// Copies templates inside the call, below the persistent host.
class FakeUIManager : public Framework::Singleton<FakeUIManager>, public IUIManager {
public:
    static constexpr char PoolName[] = "UIPool";

    void UnloadUI(SceneObject* ui) override;
    /// Null, with an error in the log, when there is no such template.
    SceneObject* GetCloneObject(const std::string& path);

    static void Describe(Type<FakeUIManager>& type);

private:
    void LoadUIFromAsset(const std::string& path, std::string_view wanted, bool (*fits)(SceneObject&),
                         const OnLoaded& callback) override;

    bool _unloadUI = true;
    std::vector<std::pair<Ref<SceneObject>, std::string>> _clones;  // each with the path that it came from
};

}  // namespace Tavro::Gameplay::Core::UI
