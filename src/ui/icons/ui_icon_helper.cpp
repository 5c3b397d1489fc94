#include "ui/icons/ui_icon_helper.h"

#include "assets/loading/asset_manager.h"
#include "engine/canvas/canvas_image.h"
#include "engine/canvas/text.h"
#include "engine/core/template.h"
#include "framework/object_extension.h"
#include "ui/buttons/ui_button.h"
#include "ui/icons/icon_configs.h"
#include "ui/pictures/set_picture.h"
#include "ui/view/ui_config.h"

namespace Tavro::Gameplay::Core::UI {

namespace {

using Part = IconUnitTypeEnum;
using IconRefresher = void (*)(UIIcon&, const UIIconHelper::Info&, IconRefreshType);

/// The record that an icon follows, and how.
struct IconBinding {
    UIIconHelper::Info Record;
    Handler<void(IconRefreshType)> Listener;
};

template <class T>
T* ComponentOfPart(const UIIcon& icon, Part part) {
    const SceneObject* object = icon.GetOther(part);
    return object ? object->Get<T>() : nullptr;
}

void AddClick(UIIcon& icon, const Action& onClick) {
    const CanvasImage* area = icon.GetCanvasImage(Part::Button);
    if (auto* button = area ? area->Object().Get<IUIButton>() : nullptr) button->OnClickCallBack.Add(onClick);
}

void LoadMainImage(UIIcon& icon, const std::string& path) {
    SetPictureByPath(icon.GetCanvasImage(Part::MainImage), path,
                     {&icon, [&icon] { icon.SetPartActive(Part::LoadingImage, false); }});
}

void ShowSelection(UIIcon& icon, bool isSelected) {
    icon.SetImageColor(Part::Select, {1, 0.92156863f, 0.015686275f, 1});
    icon.SetPartActive(Part::Select, isSelected);
}

void ShowMask(UIIcon& icon, const IconInfoData& info) {
    icon.SetPartActive(Part::Lock, info.IsLocked);
    icon.SetPartActive(Part::Mask, info.IsMasked);
    if (SceneObject* mask = info.MaskText.empty() ? nullptr : icon.GetOther(Part::Mask)) {
        if (auto* ground = Framework::GameObjectExtension::GetGameObjectByName(*mask, "TextBackground"))
            ground->SetActive(true);
        if (auto* label = mask->GetInChildren<Text>(/*includeInactive=*/true)) {
            label->SetContent(info.MaskText);
            label->SetColour(info.MaskColor);
        }
    } else if (info.IsInTeam) {
        icon.SetImageColor(Part::SpecialFrame, {1, 0, 0, 1});
        icon.SetPartActive(Part::SpecialFrame, true);
    }
}

/// What characters and fragments have in common.
void Bind(UIIcon& icon, const UIIconHelper::Info& info, IconRefresher refresh) {
    AddClick(icon, info->OnClick);
    SetPictureByPath(icon.GetCanvasImage(Part::Element), info->ElementTexturePath);
    LoadMainImage(icon, info->TexturePath);

    if (const auto* earlier = icon.Get<IconBinding>(IconCustomDataEnum::RefreshHelper))
        earlier->Record->OnRefresh.Remove(earlier->Listener);
    const auto listener = info->OnRefresh.Add(&icon, [&icon, record = std::weak_ptr(info), refresh](
                                                         IconRefreshType type) { refresh(icon, record.lock(), type); });
    icon.Set(IconCustomDataEnum::RefreshHelper, IconBinding{info, listener});
}

}  // namespace

std::string UIIconHelper::IconAssetPoolName() {
    return Framework::AssetManager::EnsurePool("IconAssetPoolName", Framework::AssetPoolType::Level);
}

void UIIconHelper::LoadTemplate(std::function<void(const Template&)> onLoaded) {
    Framework::AssetManager::GetAssetAsync<Template>(UIConfig::Instance().GetUIPrefabPath("Icon"), IconAssetPoolName(),
                                                     [onLoaded](Asset<Template> source) {
                                                         if (source) onLoaded(*source);
                                                     });
}

UIIcon& UIIconHelper::MakeIcon(const Template& source, const std::shared_ptr<IconBaseData>& record, float size) {
    UIIcon& icon = *Ref<UIIcon>(source.Clone()->Get<UIIcon>());
    icon.SetIconType(record->Type);
    SetLayout(icon, size);
    SetIconInfo(icon, record);
    return icon;
}

void UIIconHelper::SetIconInfo(UIIcon& icon, const std::shared_ptr<IconBaseData>& record) {
    if (const auto* chest = dynamic_cast<const IconChestData*>(record.get())) return SetChest(icon, *chest);
    const Info info = std::dynamic_pointer_cast<IconInfoData>(record);
    if (!info) return;
    if (info->Type == IconTypeEnum::Item) SetItem(icon, info);
    if (info->Type == IconTypeEnum::Fragment) SetFragment(icon, info);
    if (info->Type == IconTypeEnum::Character) SetCharacter(icon, info);
}

void UIIconHelper::SetItem(UIIcon& icon, const Info& info) {
    icon.SetTextText(Part::Count, std::to_string(info->Count));
    LoadMainImage(icon, info->TexturePath);
}

void UIIconHelper::SetCharacter(UIIcon& icon, const Info& info) {
    RefreshCharacter(icon, info);
    Bind(icon, info, &HideCharacter);
}

void UIIconHelper::SetFragment(UIIcon& icon, const Info& info) {
    RefreshFragment(icon, info, IconRefreshType::Info);
    Bind(icon, info, &RefreshFragment);
}

void UIIconHelper::SetChest(UIIcon& icon, const IconChestData& chest) {
    icon.SetTextText(Part::OpenChestLimit, std::to_string(chest.OpenChestLimit));
    AddClick(icon, chest.OnClick);
    SetChestEffect(icon, chest.ShowEffect);
    icon.SetPartActive(Part::SingleStar, chest.ShowSingleStar);
    icon.SetPartActive(Part::OpenChestLimit, chest.ShowSingleStar);
    LoadMainImage(icon, IconResourcesConfig::Instance().GetChestSpritePath(chest.ChestType, chest.IsOpen));
}

void UIIconHelper::RefreshCharacter(UIIcon& icon, const Info& info) {
    icon.SetTextText(Part::LevelText, Foundation::Format("LV.{0}", info->Level));
    if (auto* stars = ComponentOfPart<IUIIconStarUnit>(icon, Part::Star)) stars->SetStar(info->Star);
    icon.Set(IconCustomDataEnum::Info, info);
    icon.SetImageColor(Part::Frame, GetQualityColor(info->NumberQuality));
    icon.SetTextText(Part::SpecialText, info->SpecialText);
    icon.SetPartActive(Part::SpecialText, !info->SpecialText.empty());
}

void UIIconHelper::HideCharacter(UIIcon& icon, const Info& info, IconRefreshType type) {
    switch (type) {
        case IconRefreshType::Select: return ShowSelection(icon, info->IsSelected);
        case IconRefreshType::Hide: return icon.SetActive(!info->IsHide);
        case IconRefreshType::Info: return RefreshCharacter(icon, info);
        case IconRefreshType::Mask: return ShowMask(icon, *info);
    }
}

void UIIconHelper::RefreshFragment(UIIcon& icon, const Info& info, IconRefreshType type) {
    if (type != IconRefreshType::Info)
        return Framework::DebugLogger::LogError("UIIconHelper.RefreshFragment Get Not Info RefreshType, Please Check");
    if (auto* bar = ComponentOfPart<IUIIconFragment>(icon, Part::Fragment))
        bar->SetValue(info->CurrentFragment, info->MaxFragment);
    icon.Set(IconCustomDataEnum::Info, info);
    icon.SetImageColor(Part::Frame, GetQualityColor(info->NumberQuality));
    ShowSelection(icon, info->IsSelected);
    icon.SetPartActive(Part::Mask, info->IsMasked);
}

Colour UIIconHelper::GetQualityColor(int32_t level) {
    const auto& colours = UIIconTypeConfig::Instance().IconQualityColor;
    return level >= 0 && std::cmp_less(level, colours.size()) ? colours[static_cast<size_t>(level)]
                                                              : Colour(0.5f, 0.5f, 0.5f, 1);
}

void UIIconHelper::SetLayout(UIIcon& icon, float size) {
    auto* element = Framework::GameObjectExtension::GetOrAddComponent<LayoutElement>(icon.Object());
    element->SetMinSize(Vec2(size));
    element->SetPreferredSize(Vec2(size));
    Rectangle::Of(icon.Object()).SetSize(Vec2(size));
}

void UIIconHelper::ClearIconContainer(SceneObject& container) {
    for (const auto& child : container.Children())
        child->Destroy();
}

}  // namespace Tavro::Gameplay::Core::UI
