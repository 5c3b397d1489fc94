/*
 * Fills the text module and the reward module, and makes sample icons for previews. SetIcon is the
 * asynchronous part: it empties the container, asks for the icons, and places each one as it
 * arrives, as long as its request still stands.
 */
#include "ui/popup_modules/simple_modules.h"

#include "engine/canvas/canvas_image.h"
#include "engine/canvas/text.h"
#include "ui/icons/ui_icon_helper.h"
#include "ui/pictures/newest_request.h"
#include "ui/view/ui_safe_set.h"

namespace Tavro::Gameplay::Core::UI {

using Halvane::UISafeSet;

std::shared_ptr<IconInfoData> SampleIcon(const std::string& goods, int64_t count) {
    auto icon = std::make_shared<IconInfoData>();
    // For example, "money" becomes "sprites/goods/money.png".
    icon->TexturePath = "sprites/goods/" + goods + ".png";
    icon->Count = count;
    return icon;
}

void UIPopUpSimpleMessage::SetMessage(const std::string& message) { UISafeSet::SetText(_simpleMessage, message); }

void UIPopUpSimpleMessage::Describe(Type<UIPopUpSimpleMessage>& type) {
    type.Inherit<UIPopUpBase>();
    type.Fields(TAVRO_MEMBERS(UIPopUpSimpleMessage, _simpleMessage, _layoutElement));
}

void UIPopUpReward::SetMessage(const std::string& message) { UISafeSet::SetText(_message, message); }

void UIPopUpReward::SetTakenStatus(bool isTaken) { UISafeSet::SetActive(_alreadyTaken, isTaken); }

void UIPopUpReward::SetIcon(const IconList& icons) {
    UIIconHelper::ClearIconContainer(*_iconContainer);
    const auto place = [this, request = NewestRequest(*this)](const std::shared_ptr<IconInfoData>&, UIIcon& icon) {
        // An icon whose request no longer stands is destroyed instead of placed; otherwise it
        // could mix with the icons of a later call.
        if (!request.Stands()) return icon.DestroySelf(/*isImmediate=*/true);
        icon.SetParent(_iconContainer.Get());
        icon.SetActive(true);
    };
    UIIconHelper::LoadIconsAsync(icons, {this, place}, ModuleIconSize);
}

void UIPopUpReward::ShowSample() {
    SetMessage("For the first victory");
    SetIcon({SampleIcon("money", 300), SampleIcon("orb_small", 20)});
    SetTakenStatus(true);
}

void UIPopUpReward::Describe(Type<UIPopUpReward>& type) {
    type.Inherit<UIPopUpBase>();
    type.Fields(TAVRO_MEMBERS(UIPopUpReward, _message));
    // This one is required because SetIcon dereferences it without a check. The layout element may
    // be missing, as SetLayoutWidth returns on null.
    type.Required(TAVRO_MEMBERS(UIPopUpReward, _iconContainer));
    type.Fields(TAVRO_MEMBERS(UIPopUpReward, _layoutElement, _alreadyTaken));
}

}  // namespace Tavro::Gameplay::Core::UI
