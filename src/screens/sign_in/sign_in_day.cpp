/*
 * Paints the tile of a sign-in day from its data and plays the stamp put on it. The tile holds no
 * reference to the stamp icon: it only fires scene events, and what these set off is wired outside
 * the code. The icon can reach its final look through an animation or at once.
 */
#include "screens/sign_in/sign_in_day.h"

#include "engine/animation/tween.h"
#include "engine/canvas/canvas_image.h"
#include "engine/canvas/localised_text.h"
#include "engine/canvas/text.h"
#include "engine/core/scene_object.h"
#include "engine/core/type_registry.h"
#include "framework/delay_do_helper.h"
#include "ui/pictures/set_picture.h"
#include "ui/view/ui_safe_set.h"

namespace Tavro::Gameplay::Halvane {

// Fires the signed or the unsigned event on each call, so their handlers must bear repeats. With
// IsRefreshIconByData off, icon and card stay as they are and only the text and the events follow
// the data.
void UIWeeklyLoginElement::RefreshInfo(const UIWeeklyLoginInfo& info) {
    if (IsRefreshIconByData) {
        UISafeSet::SetActive(UICard, info.CardData != nullptr);
        if (info.CardData && UICard) UICard->Show(info.CardData);
        Core::UI::SetPicture(Icon, info.CardData ? "" : info.IconName, info.SpriteType);
    }
    if (DescText) {
        UISafeSet::SetText(DescText->Object().Get<Engine::Text>(), info.DescText);
        DescText->SetTerm(info.DescTerm);
    }
    (info.IsSign ? OnSignedEvent : OnUnsignedEvent)();
}

// The wait is a fixed time, 1000 ms by default, and isn't tied to the animation's real end; a
// longer animation needs a longer _playSignDuration.
void UIWeeklyLoginElement::PlaySignAnim(Foundation::Handler<void()> then) {
    PlaySignAnimEvent();
    Framework::TaskScheduler::Instance().Schedule([then] { then.Notify(); }, _playSignDuration);
}

void UIWeeklyLoginElement::Describe(Engine::Type<UIWeeklyLoginElement>& type) {
    type.Fields(TAVRO_MEMBERS(UIWeeklyLoginElement, IsRefreshIconByData, Icon, DescText, UICard, PlaySignAnimEvent,
                              OnSignedEvent, OnUnsignedEvent, _playSignDuration));
}

void UISignIcon::PlaySignAnim() {
    Engine::CanvasImage& image = *Object().Get<Engine::CanvasImage>();
    // Colour, scale and rotation are put at their start values before the tweens begin, so a
    // replay doesn't start from where the last one ended.
    Object().SetActive(true);
    image.SetColour(_colorForm);
    Object().SetLocalScale(_scaleFrom);
    Object().SetLocalEuler(_rotaionFrom);
    _playSignStart();
    Engine::TweenTo(image, &Engine::CanvasImage::Colour, &Engine::CanvasImage::SetColour, _colorTo,
                    {_colorDuration, _colorEase});
    Engine::TweenLocalScale(Object(), _scaleTo, {_scaleDuration, _scaleEase});
    // A relative turn: as an angle to reach, the default 360 would equal the start of 0 and
    // nothing would spin.
    Engine::TweenTurn(Object(), _rotaionTo, {_rotaionDuraion, _rotaionEase});
}

// Leaves the rotation alone; the default full turn ends where it began.
void UISignIcon::Signed() {
    Object().SetActive(true);
    Object().Get<Engine::CanvasImage>()->SetColour(_colorTo);
    Object().SetLocalScale(_scaleTo);
}

void UISignIcon::Describe(Engine::Type<UISignIcon>& type) {
    type.Fields(TAVRO_MEMBERS(UISignIcon, _colorForm, _colorTo, _colorDuration, _colorEase, _scaleFrom, _scaleTo,
                              _scaleDuration, _scaleEase, _rotaionFrom, _rotaionTo, _rotaionDuraion, _rotaionEase,
                              _playSignStart));
    type.Operation("PlaySignAnim", &UISignIcon::PlaySignAnim).Operation("Signed", &UISignIcon::Signed);
}

}  // namespace Tavro::Gameplay::Halvane
