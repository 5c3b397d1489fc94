/*
 * Keeps buttons in groups by ID, and groups in a controller by theirs. A group puts a scene button
 * under its own object when it is added and detaches it when it is removed. The controller has no
 * list of buttons: it asks its groups in the order in which they were added, then lets the group
 * found do the work.
 */
#include "ui/buttons/ui_button_group.h"

#include <algorithm>

#include "framework/debug_logger.h"

namespace Tavro::Gameplay::Core::UI {

using Framework::DebugLogger;

void UIButtonGroup::AddButton(int32_t btnID, IUIButton* button) {
    // When the ID is taken, emplace keeps the earlier button; the new one is neither stored nor
    // given a new parent.
    if (!_groupButtonList.emplace(btnID, button).second) {
        DebugLogger::Object::LogError(&Object(), "[UIButtonGroup.AddButton]Duplicate btnID. btnID: {0}", btnID);
    } else if (auto* movable = dynamic_cast<IUISceneBehaviour*>(button)) {
        movable->SetParent(&Object());
    }
}

bool UIButtonGroup::RemoveButton(int32_t btnID) {
    IUIButton* button = nullptr;
    return RemoveButton(btnID, button);
}

bool UIButtonGroup::RemoveButton(int32_t btnID, IUIButton*& button) {
    // An unknown ID gives an empty handle, hence a null button, which the cast below passes on as
    // null.
    const auto entry = _groupButtonList.extract(btnID);
    button = entry ? entry.mapped().Get() : nullptr;
    if (auto* movable = dynamic_cast<IUISceneBehaviour*>(button)) movable->SetParent(nullptr);
    // Tells whether the ID was there, even if the button behind it is gone; then this is true and
    // the button null.
    return !entry.empty();
}

IUIButton* UIButtonGroup::GetButton(int32_t btnID) const {
    if (const auto found = _groupButtonList.find(btnID); found != _groupButtonList.end()) return found->second.Get();
    DebugLogger::Object::LogError(&Object(), "[UIButtonGroup.GetButton]IUIButton not found. btnID: {0}", btnID);
    return nullptr;
}

auto UIButtonGroupController::Find(int32_t groupID) const -> Groups::const_iterator {
    return std::ranges::find(_groupID2Group, groupID, &Groups::value_type::first);
}

void UIButtonGroupController::AddUIButtonGroup(int32_t groupID, IUIButtonGroup* group) {
    if (Find(groupID) == _groupID2Group.end()) {
        _groupID2Group.emplace_back(groupID, group);
    } else {
        DebugLogger::Object::LogError(
            &Object(), "[UIButtonGroupController.AddUIButtonGroup]Duplicate GroupID. groupID: {0}", groupID);
    }
}

bool UIButtonGroupController::RemoveUIButtonGroup(int32_t groupID) {
    IUIButtonGroup* group = nullptr;
    return RemoveUIButtonGroup(groupID, group);
}

bool UIButtonGroupController::RemoveUIButtonGroup(int32_t groupID, IUIButtonGroup*& group) {
    group = nullptr;
    if (const auto found = Find(groupID); found != _groupID2Group.end()) {
        group = found->second.Get();
        _groupID2Group.erase(found);
    }
    // Unlike a group's RemoveButton, this goes by the object: an entry whose group is gone is
    // erased too, but the answer is false.
    return group != nullptr;
}

IUIButtonGroup* UIButtonGroupController::GetUIButtonGroup(int32_t groupID) const {
    if (const auto found = Find(groupID); found != _groupID2Group.end()) return found->second.Get();
    DebugLogger::LogError("[UIButtonGroupController.GetUIButtonGroup]Key not found. groupID: {0}", groupID);
    return nullptr;
}

bool UIButtonGroupController::GetGroupIDForBtnID(int32_t btnID, int32_t& groupID) const {
    // If several groups use the same button ID, the one added first is found. Groups that are gone
    // are passed over.
    const auto found = std::ranges::find_if(
        _groupID2Group, [&](const auto& entry) { return entry.second && entry.second->IsGroupButton(btnID); });
    // 0 may also be the ID of a group, so callers must go by the result and not by this number.
    groupID = found == _groupID2Group.end() ? 0 : found->first;
    return found != _groupID2Group.end();
}

IUIButton* UIButtonGroupController::GetButton(int32_t btnID) const {
    int32_t groupID = 0;
    // The group needs no null check: the search accepts existing groups alone, and group IDs are
    // unique in the list.
    return GetGroupIDForBtnID(btnID, groupID) ? GetUIButtonGroup(groupID)->GetButton(btnID) : nullptr;
}

bool UIButtonGroupController::ChangeBtnGroup(int32_t btnID, int32_t newGroupID) {
    // The new group is looked up before anything changes, so an unknown ID leaves the button where
    // it is.
    IUIButtonGroup* to = GetUIButtonGroup(newGroupID);
    int32_t from = 0;
    if (!to || !GetGroupIDForBtnID(btnID, from)) return false;
    IUIButton* button = nullptr;
    // Taking the button out comes first, so that a move into the group it is already in works;
    // adding first would meet its own ID as a duplicate.
    GetUIButtonGroup(from)->RemoveButton(btnID, button);
    to->AddButton(btnID, button);
    return true;
}

}  // namespace Tavro::Gameplay::Core::UI
