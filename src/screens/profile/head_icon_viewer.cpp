#include "screens/profile/head_icon_viewer.h"

#include <utility>

#include "framework/debug_logger.h"
#include "framework/message_cmd.h"
#include "services/agents/head_icon_agent.h"
#include "tables/account_rows.h"
#include "ui/pictures/set_picture.h"
#include "ui/view/ui_safe_set.h"

namespace Tavro::Gameplay::Halvane::PlayerInfo {

using Framework::DebugLogger;

// ---- One icon

void UIHeadIcon::OnCreate() {
    if (_lockBtn) _lockBtn->OnClick.Add(this, &UIHeadIcon::ExplainLock);
}

void UIHeadIcon::SetIcon(int32_t tableId, std::string iconId, std::string unlockHint) {
    _tableId = tableId;
    _iconId = std::move(iconId);
    _unlockExplainKey = std::move(unlockHint);
    Core::UI::SetPicture(_icon, _iconId, SpriteSystem::SpriteType::HeadIcon);
}

void UIHeadIcon::SetLock(bool isLocked) {
    UISafeSet::SetActive(_lockObj, isLocked);
    _toggle->SetInteractable(!isLocked);
}

void UIHeadIcon::ExplainLock() {
    if (!_unlockExplainKey.empty()) MessageSystem::MessageCmd::SystemMsg.Broadcast(_unlockExplainKey);
}

void UIHeadIcon::Describe(Engine::Type<UIHeadIcon>& type) {
    type.Fields(TAVRO_MEMBERS(UIHeadIcon, _icon, _lockObj, _lockBtn));
    type.Required(TAVRO_MEMBERS(UIHeadIcon, _toggle));
}

// ---- A section

void UIHeadIconGroup::AddIcon(Engine::SceneObject* object, int32_t tableId, std::string iconId,
                              std::string unlockHint) {
    if (!object) return DebugLogger::LogError("New icon is null.");
    auto* icon = object->Get<UIHeadIcon>();
    if (!icon) return DebugLogger::LogError("Icon obj have not UIHeadIcon component.");
    object->SetParent(_iconContainer.Get(), /*keepWorldPose=*/false);
    object->SetLocalScale(Engine::Vec3(1));
    object->SetName(iconId);
    object->SetActive(true);
    icon->SetIcon(tableId, std::move(iconId), std::move(unlockHint));
    icon->SetLock(true);
    _icons.emplace_back(icon);
}

UIHeadIcon* UIHeadIconGroup::GetIcon(const std::string& iconId) const {
    for (const auto& icon : _icons) {
        if (icon && icon->IconId() == iconId) return icon.Get();
    }
    DebugLogger::LogError("Can't find head icon. IconId:{0}", iconId);
    return nullptr;
}

void UIHeadIconGroup::SelectIcon(const std::string& iconId) {
    if (UIHeadIcon* icon = GetIcon(iconId)) icon->Select();
}

void UIHeadIconGroup::SetLockAndRead(const std::string& iconId, bool isLocked, bool isRead) {
    UIHeadIcon* icon = GetIcon(iconId);
    if (!icon) return;
    icon->SetLock(isLocked);
    icon->SetRead(isRead);
}

void UIHeadIconGroup::Describe(Engine::Type<UIHeadIconGroup>& type) {
    type.Fields(TAVRO_MEMBERS(UIHeadIconGroup, _typeIndex));
    type.Required(TAVRO_MEMBERS(UIHeadIconGroup, _iconContainer));
}

// ---- The panel

void UIHeadIconViewer::OnCreate() {
    Init();
    _confirmBtn->OnClick.Add(this, &UIHeadIconViewer::Confirm);
    _cancelBtn->OnClick.Add(this, &UIHeadIconViewer::Cancel);
}

void UIHeadIconViewer::Init() {
    const auto* table = AttributeData::IconAvatarSoParser::Instance();
    if (!table) return;
    for (const auto* row : table->GetDataList([](const auto&) { return true; })) {
        if (UIHeadIconGroup* group = GroupOf(row->LayoutOrder))
            group->AddIcon(_iconTemp->Clone(_iconTemp->Parent()), row->ID, row->IconId, row->UnlockHint);
    }
}

void UIHeadIconViewer::UpdateIconState() {
    const auto unlock = [this](const HVHeadIconInfoData& owned) {
        SetLockAndRead(owned.HeadIconId, /*isLocked=*/false, owned.Read);
    };
    for (const HVHeadIconInfoData& owned : HVHeadIconAgent::Instance().HeadIconInfos())
        unlock(owned);
    HVHeadIconAgent::Instance().OnNewIcon.Add(this, unlock);
}

void UIHeadIconViewer::OnEnable() {
    SwitchAllOff();
    SelectIcon(HVHeadIconAgent::Instance().CurrentIconTableId());
}

void UIHeadIconViewer::SwitchAllOff() {
    // Not through the group: while the panel is being shown, the toggles have yet to join it.
    for (Engine::Toggle* toggle : _toggleGroup->Object().GetAllInChildren<Engine::Toggle>(/*includeInactive=*/true))
        toggle->SetIsOn(false);
}

UIHeadIconGroup* UIHeadIconViewer::GroupOf(int32_t type) const {
    for (const auto& group : _iconGroups) {
        if (group && group->Type() == type) return group.Get();
    }
    DebugLogger::LogError("Head icon group is null. Type:{0}", type);
    return nullptr;
}

UIHeadIconViewer::Place UIHeadIconViewer::PlaceOf(int32_t tableId) const {
    if (tableId == 0) return {};
    const auto* table = AttributeData::IconAvatarSoParser::Instance();
    if (const auto* row = table ? table->TryGetData(tableId) : nullptr) return {GroupOf(row->LayoutOrder), row->IconId};
    DebugLogger::LogError("Icon avatar attr data is null. Id:{0}", tableId);
    return {};
}

void UIHeadIconViewer::SelectIcon(int32_t tableId) {
    if (const Place place = PlaceOf(tableId); place.Group) place.Group->SelectIcon(place.IconId);
}

void UIHeadIconViewer::SetLockAndRead(int32_t tableId, bool isLocked, bool isRead) {
    if (const Place place = PlaceOf(tableId); place.Group) place.Group->SetLockAndRead(place.IconId, isLocked, isRead);
}

void UIHeadIconViewer::Confirm() {
    if (const Engine::Toggle* chosen = _toggleGroup->Active()) {
        if (const auto* icon = chosen->Object().Get<UIHeadIcon>()) {
            HVHeadIconAgent::Instance().SendReqSelect(icon->TableId());
        } else {
            DebugLogger::LogError("Toggle have not UIHeadIcon component.");
        }
    }
    Object().SetActive(false);
}

void UIHeadIconViewer::Cancel() {
    SwitchAllOff();
    Object().SetActive(false);
}

void UIHeadIconViewer::Describe(Engine::Type<UIHeadIconViewer>& type) {
    using Self = UIHeadIconViewer;
    type.Required(TAVRO_MEMBERS(Self, _iconTemp, _confirmBtn, _cancelBtn, _toggleGroup));
    type.Fields(TAVRO_MEMBERS(Self, _iconGroups));
}

}  // namespace Tavro::Gameplay::Halvane::PlayerInfo
