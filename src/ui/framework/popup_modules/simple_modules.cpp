/*
 * Fills two simple popup modules: one with a message alone, and one with a message, a mark for
 * rewards already taken and a row of icons. The icons load asynchronously, so SetIcon empties the
 * row at once and fills it as they arrive.
 */
#include "ui/framework/popup_modules/simple_modules.h"

#include "engine/canvas/canvas_image.h"
#include "engine/canvas/text.h"
#include "ui/framework/icons/ui_icon_helper.h"
#include "ui/framework/pictures/newest_request.h"
#include "ui/framework/view/ui_safe_set.h"

namespace Tavro::Gameplay::Core::UI {

using Halvane::UISafeSet;

void UIPopUpSimpleMessage::SetMessage(const std::string& message) { UISafeSet::SetText(_simpleMessage, message); }

void UIPopUpSimpleMessage::Describe(Type<UIPopUpSimpleMessage>& type) {
    type.Inherit<UIPopUpBase>();
    type.Field("_simpleMessage", &UIPopUpSimpleMessage::_simpleMessage)
        .Field("_layoutElement", &UIPopUpSimpleMessage::_layoutElement);
}

void UIPopUpReward::SetMessage(const std::string& message) { UISafeSet::SetText(_message, message); }

void UIPopUpReward::SetTakenStatus(bool isTaken) { UISafeSet::SetActive(_alreadyTaken, isTaken); }

void UIPopUpReward::SetIcon(const IconList& icons) {
    UIIconHelper::ClearIconContainer(*_iconContainer);
    // The request is captured when the loading starts, so each icon can tell on arrival whether
    // its list is still the wanted one.
    const auto place = [this, request = NewestRequest(*this)](const std::shared_ptr<IconInfoData>&, UIIcon& icon) {
        // An icon of an outdated list is destroyed, or it would land among those of the newer
        // list.
        if (!request.Stands()) return icon.DestroySelf(/*isImmediate=*/true);
        icon.SetParent(_iconContainer.Get());
        icon.SetActive(true);
    };
    UIIconHelper::LoadIconsAsync(icons, {this, place}, ModuleIconSize);
}

void UIPopUpReward::Describe(Type<UIPopUpReward>& type) {
    type.Inherit<UIPopUpBase>();
    type.Field("_message", &UIPopUpReward::_message).Required("_iconContainer", &UIPopUpReward::_iconContainer);
    type.Field("_layoutElement", &UIPopUpReward::_layoutElement).Field("_alreadyTaken", &UIPopUpReward::_alreadyTaken);
}

}  // namespace Tavro::Gameplay::Core::UI
