#include "ui/icons/icon_units.h"

#include "engine/canvas/canvas_image.h"
#include "engine/canvas/layout_group.h"
#include "engine/canvas/progress_bar.h"
#include "engine/canvas/text.h"
#include "framework/debug_logger.h"
#include "framework/delay_do_helper.h"
#include "ui/view/ui_safe_set.h"

namespace Tavro::Gameplay::Core::UI {

using Framework::DebugLogger;

void UIIconUnit::OnCreate() {
    if (_targetCanvasObject) return;
    DebugLogger::Object::LogError(&Object(), "[IconUnit.Awake]_targetCanvasObject is null.");
    SceneObject::DestroyNow(this);
}

bool UIIconUnit::Is(CanvasType wanted, std::string_view getter) const {
    if (UIType != wanted)
        DebugLogger::Object::LogError(&Object(), "[IconUnit.{0}]Non Fit Type. UIType: {1}", getter, UIType);
    return UIType == wanted && _targetCanvasObject;
}

CanvasImage* UIIconUnit::Image() const {
    return Is(CanvasType::Image, "CanvasImage_Get") ? _targetCanvasObject->Get<CanvasImage>() : nullptr;
}
Text* UIIconUnit::Label() const {
    return Is(CanvasType::Text, "CanvasTexte_Get") ? _targetCanvasObject->Get<Text>() : nullptr;
}
SceneObject* UIIconUnit::Other() const {
    return Is(CanvasType::Other, "Other_Get") ? _targetCanvasObject.Get() : nullptr;
}

void UIIconUnit::Describe(Type<UIIconUnit>& type) {
    type.Fields(TAVRO_MEMBERS(UIIconUnit, UnitType, UIType, _targetCanvasObject));
}

void UIIconStarUnit::OnCreate() { _container->OnArranged.Add(this, &UIIconStarUnit::FitGridLater); }

void UIIconStarUnit::SetStar(int count) {
    if (std::exchange(_lastStarNum, count) == count) return;
    FitGrid();
    Framework::DelayDoHelper::DelayDoAction({this, &UIIconStarUnit::MakeStars});
}

void UIIconStarUnit::MakeStars() {
    SceneObject& row = _container->Object();
    while (SceneObject* last = row.Child(row.ChildCount() - 1))
        last->DestroyNow();
    for (int i = 0; i < std::max(_lastStarNum, _maxStar); ++i)
        (i < _lastStarNum ? _starImgae : _starGrayImgae)->Clone(&row)->SetActive(true);
}

void UIIconStarUnit::FitGrid() {
    const Vec2 cell(Rectangle::Of(_container->Object()).Width() / static_cast<float>(std::max(_maxStar, 1)));
    if (cell != _container->CellSize()) _container->SetCellSize(cell);
}

void UIIconStarUnit::FitGridLater() { Framework::DelayDoHelper::DelayDoAction({this, &UIIconStarUnit::FitGrid}); }

void UIIconStarUnit::Describe(Type<UIIconStarUnit>& type) {
    type.Required(TAVRO_MEMBERS(UIIconStarUnit, _starImgae, _starGrayImgae, _container));
    type.Fields(TAVRO_MEMBERS(UIIconStarUnit, _maxStar));
}

void UIIconFragmentUnit::SetValue(int value, int maximum) {
    _progressbar->SetMax(static_cast<float>(maximum));
    _progressbar->SetValue(static_cast<float>(value));
    _progressbar->Refresh();
    Halvane::UISafeSet::SetActive(_effectImage, value > maximum);
    if (value > maximum) Halvane::UISafeSet::SetText(_progressbarText, Foundation::Format("{0} / {1}", value, maximum));
}

void UIIconFragmentUnit::Describe(Type<UIIconFragmentUnit>& type) {
    type.Fields(TAVRO_MEMBERS(UIIconFragmentUnit, _effectImage));
    type.Required(TAVRO_MEMBERS(UIIconFragmentUnit, _progressbar));
    type.Fields(TAVRO_MEMBERS(UIIconFragmentUnit, _progressbarText));
}

}  // namespace Tavro::Gameplay::Core::UI
