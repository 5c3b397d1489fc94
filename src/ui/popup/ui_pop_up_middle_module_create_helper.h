#pragma once

#include <string>
#include <vector>

#include "ui/popup/ui_pop_up_middle_module_config.h"
#include "ui/popup/ui_pop_up_page.h"

namespace Tavro::Gameplay::Core::UI {

/// For authors: shows any middle module in a page, between a title bar and a bottom row.
class UIPopUpMiddleModuleCreateHelper : public Component {
public:
    struct ModuleConfig {
        PopUpEnum::PopUp Type{};
        std::string EnumString;
        Ref<SceneObject> Prefab;
        static void Describe(Engine::Type<ModuleConfig>& type);
    };

    /// The module that was shown last, and the name of its kind.
    Ref<SceneObject> CurrentEditObject;
    std::string SaveEditorEnum;
    PopUpEnum::PopUp ShowModuleType = PopUpEnum::PopUp::SimpleMessage;

    const ModuleConfig* GetModuleConfig(PopUpEnum::PopUp kind) const;
    bool CheckConfigExist(PopUpEnum::PopUp kind) const { return GetModuleConfig(kind) != nullptr; }
    void ShowViewer(PopUpEnum::PopUp kind);
    void CloseViewer();
    /// Keeps a copy as the template of that kind; the one before it goes to the trash.
    void UpdateOrAddConfig(const std::string& enumString, const SceneObject& source);

    static void Describe(Type<UIPopUpMiddleModuleCreateHelper>& type);

private:
    void ShowChosen() { ShowViewer(ShowModuleType); }
    void ClearViewer();
    SceneObject& Insert(const SceneObject& source);

    Ref<SceneObject> _title, _bottom;
    Ref<UIPopUpPage> _pageViewer;
    Ref<SceneObject> _viewerContainer, _moduleContainer, _trash;
    std::vector<ModuleConfig> _middleModuleList;
    std::vector<Ref<SceneObject>> _lastShowObjects;
};

}  // namespace Tavro::Gameplay::Core::UI
