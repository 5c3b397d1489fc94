/*
 * Stores copies of modules as templates and previews one at a time in a page. ShowViewer clears
 * the last preview, clones title, module and bottom row through Insert, and has the page lay them
 * out; a click on the mask leads to CloseViewer. Insert hands a clone to the page and also records
 * it in _lastShowObjects, and ClearViewer goes through both.
 */
#include "ui/popup/ui_pop_up_middle_module_create_helper.h"

#include <algorithm>

#include "engine/canvas/layout_element.h"
#include "engine/canvas/rectangle.h"
#include "foundation/message_manager.h"
#include "ui/popup/ui_pop_up_bars.h"

namespace Tavro::Gameplay::Core::UI {

using Framework::DebugLogger;

auto UIPopUpMiddleModuleCreateHelper::GetModuleConfig(PopUpEnum::PopUp kind) const -> const ModuleConfig* {
    const auto found = std::ranges::find(_middleModuleList, kind, &ModuleConfig::Type);
    return found == _middleModuleList.end() ? nullptr : &*found;
}

// If the kind has no template or there is no page, the current preview stays: both checks come
// before the clearing.
void UIPopUpMiddleModuleCreateHelper::ShowViewer(PopUpEnum::PopUp kind) {
    const ModuleConfig* config = GetModuleConfig(kind);
    if (!config) return DebugLogger::LogError("ShowViewer: Can't Find Type:{0} UI", kind);
    if (!_pageViewer) return DebugLogger::LogError("Show Viewer: Can't Find PageViewer");
    _pageViewer->Object().SetActive(true);
    ClearViewer();

    // The order of the Insert calls is the order in the stack: the title on top, the button's row
    // last.
    Insert(*_title);
    CurrentEditObject = &Insert(*config->Prefab);
    if (auto* module = CurrentEditObject->Get<IUIPopUpBase>()) module->ShowSample();
    SaveEditorEnum = config->EnumString;
    Insert(*_bottom).Get<IUIPopUpBottomModule>()->AddButton(1, 1, "OK", nullptr, /*enable=*/true,
                                                            /*isInteractive=*/false);
    _pageViewer->SetMaskButtonCallBack({this, &UIPopUpMiddleModuleCreateHelper::CloseViewer});
    _pageViewer->ShowPage();
}

SceneObject& UIPopUpMiddleModuleCreateHelper::Insert(const SceneObject& source) {
    SceneObject& clone = *source.Clone(_viewerContainer.Get());
    clone.SetName(source.Name());
    // UpdateOrAddConfig leaves its templates inactive, so a clone has to be switched on.
    clone.SetActive(true);
    _pageViewer->InsertModule(clone.Get<IUIPopUpBase>());
    _lastShowObjects.push_back(&clone);
    return clone;
}

void UIPopUpMiddleModuleCreateHelper::ClearViewer() {
    _pageViewer->Clear();
    // The page has just destroyed the clones it took as modules. This loop is for those without an
    // IUIPopUpBase, which InsertModule ignores.
    for (const auto& shown : std::exchange(_lastShowObjects, {})) {
        if (shown) shown->DestroyNow();
    }
}

void UIPopUpMiddleModuleCreateHelper::CloseViewer() {
    if (!_pageViewer) return;
    ClearViewer();
    _pageViewer->Object().SetActive(false);
}

void UIPopUpMiddleModuleCreateHelper::UpdateOrAddConfig(const std::string& enumString, const SceneObject& source) {
    SceneObject* clone = source.Clone(_moduleContainer.Get());
    clone->SetName(source.Name());
    // The stored copy gets the size that its layout element asks for as a minimum.
    if (const auto* element = clone->Get<LayoutElement>()) Rectangle::Of(*clone).SetSize(element->MinSize());
    clone->SetActive(false);

    const ModuleConfig made{static_cast<PopUpEnum::PopUp>(MessageSystem::StringToHash(enumString)), enumString, clone};
    const ModuleConfig* old = GetModuleConfig(made.Type);
    if (!old) return _middleModuleList.push_back(made);
    // This has to come before the replacement: old points into the list, and its Prefab would then
    // be the new copy.
    if (old->Prefab) old->Prefab->SetParent(_trash.Get());
    std::ranges::replace(_middleModuleList, made.Type, made, &ModuleConfig::Type);
}

void UIPopUpMiddleModuleCreateHelper::ModuleConfig::Describe(Engine::Type<ModuleConfig>& type) {
    type.Fields(TAVRO_MEMBERS(ModuleConfig, Type, EnumString, Prefab));
}

void UIPopUpMiddleModuleCreateHelper::Describe(Type<UIPopUpMiddleModuleCreateHelper>& type) {
    using Self = UIPopUpMiddleModuleCreateHelper;
    type.Fields(TAVRO_MEMBERS(Self, ShowModuleType, _middleModuleList));
    type.Required(TAVRO_MEMBERS(Self, _title, _bottom));
    type.Fields(TAVRO_MEMBERS(Self, _pageViewer, _viewerContainer, _moduleContainer, _trash));
    type.Operation("ShowViewer", &Self::ShowViewer).Operation("ShowChosen", &Self::ShowChosen);
    type.Operation("CloseViewer", &Self::CloseViewer);
}

}  // namespace Tavro::Gameplay::Core::UI
