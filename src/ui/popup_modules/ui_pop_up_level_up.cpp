/*
 * Fills the level-up module: an icon, a level row that is already part of it, and a cloned row for
 * each attribute. One helper writes both kinds of row, so the choice between a bare value and a
 * value with its maximum is made in one place.
 */
#include "ui/popup_modules/ui_pop_up_level_up.h"

#include "engine/canvas/text.h"
#include "foundation/format.h"
#include "ui/icons/ui_icon_helper.h"
#include "ui/popup_modules/simple_modules.h"
#include "ui/view/ui_safe_set.h"

namespace Tavro::Gameplay::Core::UI {

void UIPopUpLevelUpDisplayDataHelper::Set(const AttrDisplayData& data) {
    // With the maximum shown, 6 of 10 reads "6/10"; without it, 120 reads "120".
    const auto shown = [&](int32_t value, int32_t max) {
        return data.IsShowMaxLevel ? Foundation::Format("{0}/{1}", value, max) : std::to_string(value);
    };
    Halvane::UISafeSet::SetText(_attrString, data.AttrName);
    Halvane::UISafeSet::SetText(_attrBefore, shown(data.BeforeValue, data.BeforeMaxValue));
    Halvane::UISafeSet::SetText(_attrNow, shown(data.NowValue, data.NowMAxValue));
}

void UIPopUpLevelUpDisplayDataHelper::Describe(Type<UIPopUpLevelUpDisplayDataHelper>& type) {
    using Self = UIPopUpLevelUpDisplayDataHelper;
    type.Fields(TAVRO_MEMBERS(Self, _attrString, _attrBefore, _attrNow));
}

void UIPopUpLevelUp::Set(const std::shared_ptr<IconInfoData>& icon, const AttrDisplayData& level,
                         const std::vector<AttrDisplayData>& attributes) {
    // The icon must not be null, as its type is read at once.
    _icon->SetIconType(icon->Type);
    UIIconHelper::SetIconInfo(*_icon, icon);
    _lvDisplayHelper->Set(level);
    for (const AttrDisplayData& attribute : attributes) {
        SceneObject* row = _displayPrefab->Clone(_scrollViewContainer.Get());
        // The row is filled before it is activated, so the template's own texts don't show.
        if (auto* helper = row->Get<UIPopUpLevelUpDisplayDataHelper>()) helper->Set(attribute);
        row->SetActive(true);
    }
}

void UIPopUpLevelUp::ShowSample() {
    // The level uses the constructor with maximums and reads "6/10" and "7/20"; the attributes use
    // the short one.
    Set(SampleIcon("card", 1), {"Level", 6, 7, 10, 20}, {{"Hit points", 120, 132}, {"Damage", 17, 19}});
}

void UIPopUpLevelUp::Describe(Type<UIPopUpLevelUp>& type) {
    type.Inherit<UIPopUpBase>();
    type.Required(TAVRO_MEMBERS(UIPopUpLevelUp, _displayPrefab, _scrollViewContainer, _icon, _lvDisplayHelper));
}

}  // namespace Tavro::Gameplay::Core::UI
