/*
 * Draws a quest reward as a picture and an amount. Each setter stores its value and redraws its
 * own part, and creation draws both from the stored fields.
 */
#include "screens/rewards/reward_icon.h"

#include "assets/factories/sprite_factory.h"
#include "engine/canvas/canvas_image.h"
#include "engine/canvas/text.h"
#include "engine/core/type_registry.h"
#include "ui/pictures/set_picture.h"
#include "ui/view/ui_safe_set.h"

namespace Tavro::Gameplay::Halvane {

void UIRewardIcon::SetRewardType(AttributeData::HVQuestRewardType type) {
    _rewardType = type;
    FlushIcon();
}

void UIRewardIcon::SetAmount(int32_t amount) {
    _amount = amount;
    FlushText();
}

void UIRewardIcon::FlushIcon() {
    using Kind = AttributeData::HVQuestRewardType;
    // Kinds from CardNormal on are cards and take their pictures from the card backs, the rest
    // from the currencies.
    const bool isCard = _rewardType >= Kind::CardNormal;
    const auto& config = SpriteSystem::SpriteConfig::Instance();
    const auto& names = isCard ? config.FixedCardBackIcon : config.FixedCurrencyIcon;
    // Each list starts at its group's first kind, so CardNormal and Orb both give 0. A kind below
    // Orb wraps to a huge index and gets the empty name.
    const auto index = static_cast<size_t>(_rewardType) - static_cast<size_t>(isCard ? Kind::CardNormal : Kind::Orb);
    Core::UI::SetPicture(Icon, index < names.size() ? names[index] : "",
                         isCard ? SpriteSystem::SpriteType::CardBack : SpriteSystem::SpriteType::CurrencyIcon);
}

void UIRewardIcon::FlushText() { UISafeSet::SetText(Text, _amount); }

void UIRewardIcon::OnCreate() {
    FlushIcon();
    FlushText();
}

void UIRewardIcon::Describe(Engine::Type<UIRewardIcon>& type) {
    type.Fields(TAVRO_MEMBERS(UIRewardIcon, Icon, Text, _rewardType, _amount));
}

}  // namespace Tavro::Gameplay::Halvane
