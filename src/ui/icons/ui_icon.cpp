#include "ui/icons/ui_icon.h"

#include <algorithm>

#include "engine/canvas/canvas_image.h"
#include "engine/canvas/text.h"
#include "ui/icons/icon_configs.h"

namespace Tavro::Gameplay::Core::UI {

using Framework::DebugLogger;

void UIIcon::SetIconType(IconTypeEnum type) {
    if (std::exchange(_iconType, type) == type) return;
    const auto* setting = UIIconConfig::Instance().GetIconSetting(type);
    if (!setting)
        return DebugLogger::Object::LogError(
            &Object(), "[UIIcon.SetIconUnitByIconType]Non-setting IconType. IconType:\t\t\t\t{0}", type);
    for (const auto& unit : _defaultContent) {
        if (unit) unit->Object().SetActive(std::ranges::count(setting->ContentUnit, unit->UnitType) > 0);
    }
}

UIIconUnit* UIIcon::FindUnit(IconUnitTypeEnum part, std::string_view operation) const {
    for (const auto& unit : _defaultContent) {
        if (unit && unit->UnitType == part) return unit.Get();
    }
    DebugLogger::Object::LogError(&Object(), "[UIIcon.{0}]Not found UIIconUnit. targetUnit: {1}", operation, part);
    return nullptr;
}

template <class Graphic>
Graphic* UIIcon::OrFail(Graphic* graphic, std::string_view operation) const {
    if (!graphic) DebugLogger::Object::LogError(&Object(), "[UIIcon.{0}]{0} fail.", operation);
    return graphic;
}

CanvasImage* UIIcon::GetCanvasImage(IconUnitTypeEnum part) const {
    const UIIconUnit* unit = FindUnit(part, "GetCanvasImage");
    return unit ? unit->Image() : nullptr;
}

Text* UIIcon::GetCanvasText(IconUnitTypeEnum part) const {
    const UIIconUnit* unit = FindUnit(part, "GetCanvasText");
    return unit ? unit->Label() : nullptr;
}

SceneObject* UIIcon::GetOther(IconUnitTypeEnum part) const {
    const UIIconUnit* unit = FindUnit(part, "GetOther");
    return unit ? unit->Other() : nullptr;
}

void UIIcon::SetPartActive(IconUnitTypeEnum part, bool active) {
    if (const UIIconUnit* unit = FindUnit(part, "SetPartActive")) unit->Object().SetActive(active);
}

void UIIcon::SetImageSprite(IconUnitTypeEnum part, Asset<Sprite> sprite) {
    if (auto* image = OrFail(GetCanvasImage(part), "SetImageSprite")) image->SetSprite(std::move(sprite));
}

void UIIcon::SetImageColor(IconUnitTypeEnum part, const Colour& colour) {
    if (auto* image = OrFail(GetCanvasImage(part), "SetImageColor")) image->SetColour(colour);
}

void UIIcon::SetTextText(IconUnitTypeEnum part, const std::string& text) {
    if (auto* label = OrFail(GetCanvasText(part), "SetTextText")) label->SetContent(text);
}

void UIIcon::SetTextColor(IconUnitTypeEnum part, const Colour& colour) {
    if (auto* label = OrFail(GetCanvasText(part), "SetTextColor")) label->SetColour(colour);
}

void UIIcon::Describe(Type<UIIcon>& type) {
    type.Inherit<UIBase>();
    type.Fields(TAVRO_MEMBERS(UIIcon, _iconType, _defaultContent));
}

}  // namespace Tavro::Gameplay::Core::UI
