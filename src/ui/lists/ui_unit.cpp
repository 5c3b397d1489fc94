/*
 * Reports a unit's selection to its listeners and manages the mask over it. The mask is built on
 * first use, or at the start if the unit asks for that, and the same object serves every later
 * call.
 */
#include "ui/lists/ui_unit.h"

#include "engine/canvas/canvas_image.h"

namespace Tavro::Gameplay::Halvane {

void UIUnit::OnStart() {
    if (_preBuildMask) CardMask();
}

void UIUnit::SetSelected(bool selected) {
    _isSelected = selected;
    OnSelectionChange(this);
}

void UIUnit::ShowMask(bool show, int) {
    CardMask().SetActive(show);
    _isMask = show;
}

void UIUnit::SetMaskOutline(Engine::Asset<Engine::Sprite> sprite) {
    if (auto* image = CardMask().Get<Engine::CanvasImage>()) image->SetSprite(std::move(sprite));
}

Engine::SceneObject& UIUnit::CardMask() {
    // A mask that was already assigned is used as it is; the settings below apply only to one made
    // here.
    if (_mask) return *_mask;
    _mask = Engine::SceneObject::Create("mask", &Object());
    _mask->SetActive(false);
    auto& place = Engine::Rectangle::Of(*_mask);
    // Anchors in opposite corners with no extra size make the mask follow the unit's own size.
    place.SetAnchors({0, 0}, {1, 1});
    place.SetSizeDelta({0, 0});

    constexpr int fromTheTop = 2;
    auto& image = *_mask->AddComponent<Engine::CanvasImage>();
    image.SetColour(_maskColor);
    image.SetTakesHits(false);
    image.SetKind(Engine::ImageKind::Filled);
    image.SetFill(Engine::FillMethod::Radial360, fromTheTop, /*clockwise=*/false);
    image.SetKeepsAspect(true);
    return *_mask;
}

void UIUnit::Describe(Engine::Type<UIUnit>& type) {
    type.Fields(TAVRO_MEMBERS(UIUnit, Index, _maskColor, _preBuildMask, _mask));
    type.Operation("Click", &UIUnit::Click).Operation("OnToggle", &UIUnit::OnToggle);
    type.Operation("SetSelected", &UIUnit::SetSelected);
}

}  // namespace Tavro::Gameplay::Halvane
