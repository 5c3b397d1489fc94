/*
 * Turns the badge toggles into an index and back, and keeps the name of the admission rule in step
 * with its spinner. The badge number is the toggle's position among the children, inactive ones
 * included, so their order matters.
 */
#include "screens/guild/guild_form.h"

#include <algorithm>
#include <vector>

#include "engine/core/type_registry.h"
#include "screens/social/social_texts.h"
#include "ui/view/ui_safe_set.h"

namespace Tavro::Gameplay::Halvane {

std::vector<Engine::Toggle*> GuildForm::Badges() const {
    return _badges->Object().GetAllInChildren<Engine::Toggle>(/*includeInactive=*/true);
}

int32_t GuildForm::Badge() const {
    const auto badges = Badges();
    const auto chosen = std::ranges::find_if(badges, &Engine::Toggle::IsOn);
    // With no toggle on, the badge is 0, the same as for the first one.
    return chosen == badges.end() ? 0 : static_cast<int32_t>(chosen - badges.begin());
}

void GuildForm::SetupSetGuildBadgeIndex(int32_t badge) {
    if (const auto badges = Badges(); badge >= 0 && std::cmp_less(badge, badges.size()))
        badges[static_cast<size_t>(badge)]->SetIsOn(true);
}

void GuildForm::OnStart() {
    _ruleApplyMethod->OnValueChanged.Add(this, [this](int) { SetApplyMethodName(); });
    // The handler runs only on a change, so the first name is set by hand.
    SetApplyMethodName();
}

void GuildForm::SetApplyMethodName() { UISafeSet::SetLocalText(_ruleName, SocialTerm(ApplyMethod())); }

void GuildForm::Describe(Engine::Type<GuildForm>& type) {
    using Self = GuildForm;
    type.Required(TAVRO_MEMBERS(Self, _badges, _ruleRankScore, _ruleApplyMethod, _ruleName));
}

}  // namespace Tavro::Gameplay::Halvane
