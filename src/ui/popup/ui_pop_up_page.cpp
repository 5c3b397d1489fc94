/*
 * Turns a stack of modules into a pop-up in two passes. Modules are stacked first; ShowPage then
 * measures them, sizes the board, and only after that lets each one fit itself and show its
 * children. Clear undoes this: inserted modules are destroyed, and the page's own go back under
 * the page for the next use.
 */
#include "ui/popup/ui_pop_up_page.h"

#include <algorithm>

#include "engine/canvas/canvas_image.h"
#include "engine/canvas/layout_group.h"
#include "engine/canvas/layout_queue.h"

namespace Tavro::Gameplay::Core::UI {

namespace {

// IUIPopUpBase isn't a Component, so this casts across to the other base of the same object.
SceneObject* ModuleObject(const Ref<IUIPopUpBase>& module) {
    auto* component = dynamic_cast<Component*>(module.Get());
    return component ? &component->Object() : nullptr;
}

}  // namespace

void UIPopUpPage::OnStart() {
    if (_maskButton) _maskButton->OnClickCallBack.Add(this, &UIPopUpPage::OnMaskClick);
}

void UIPopUpPage::OpenUI() {
    UIBase::OpenUI();
    ShowPage();
}

void UIPopUpPage::CloseUI() {
    Clear();
    UIBase::CloseUI();
}

void UIPopUpPage::InsertModule(IUIPopUpBase* module) {
    if (!module) return;
    Stack(*module);
    _extraModules.push_back(module);
}

void UIPopUpPage::ShowPage() {
    std::erase(_currentOpenedModules, nullptr);
    SceneObject& container = _containerLayoutGroup->Object();
    const float spacing = _containerLayoutGroup->Spacing();
    const auto offset = static_cast<float>(_boardOffSet);
    // The height starts with one gap, so there are gaps above, between and below: modules of 100
    // and 50 with a spacing of 10 give 10 + 110 + 60 = 180.
    float width = _minWidth, height = spacing;
    for (const auto& module : _currentOpenedModules) {
        SceneObject& object = *ModuleObject(module);
        object.SetParent(&container, /*keepWorldPose=*/false);
        Engine::RebuildLayout(object);  // a message is as high as its text
        if (const auto* place = object.Get<Rectangle>()) {
            height += place->Height() + spacing;
            // Only inserted modules can widen the board beyond _minWidth.
            if (std::ranges::count(_extraModules, module) > 0) width = std::max(width, place->Width());
        }
        module->HideChildren();
    }
    width += 2 * offset;

    Rectangle& board = _board->Rectangle();
    board.SetSize({width, height});
    Rectangle::Of(container).SetPosition({0, board.Position().y + height / 2 - offset});
    // This needs a second loop, since FitBackGround takes the final height, which is known only
    // after the last module.
    for (const auto& module : _currentOpenedModules) {
        module->OnClosePage.Add(this, &UIPopUpPage::CloseUI);
        module->ActiveHideChildren();
        module->FitBackGround(width, height, offset);
    }
}

void UIPopUpPage::Clear() {
    // The inserted modules go first, so that the loop below doesn't move them under the page.
    for (const auto& module : std::exchange(_extraModules, {})) {
        if (SceneObject* object = ModuleObject(module)) object->DestroyNow();
    }
    SceneObject& container = _containerLayoutGroup->Object();
    while (SceneObject* last = container.Child(container.ChildCount() - 1)) {
        // Taking the last child out of the container is what brings the loop to its end.
        last->SetParent(&Object(), /*keepWorldPose=*/false);
        if (auto* module = last->Get<IUIPopUpBase>()) module->Clear();
    }
    _currentOpenedModules.clear();
}

void UIPopUpPage::Describe(Type<UIPopUpPage>& type) {
    type.Inherit<UIBase>();
    type.Required(TAVRO_MEMBERS(UIPopUpPage, _containerLayoutGroup, _board));
    type.Fields(TAVRO_MEMBERS(UIPopUpPage, _popUpComponents, _maskButton, _boardOffSet, _minWidth));
    type.Operation("TestShowPage", &UIPopUpPage::ShowPage);
}

}  // namespace Tavro::Gameplay::Core::UI
