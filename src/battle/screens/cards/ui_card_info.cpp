/*
 * Fills two localised labels and plays a tween when a card is selected, and looks up tweens by
 * name. UICardInfo hears its group's event from creation on; a null unit rewinds the tween and
 * empties the description. UICardTweener holds a plain list that is searched from the front.
 */
#include "battle/screens/cards/ui_card_info.h"

#include <algorithm>

#include "battle/screens/cards/ui_card.h"
#include "engine/canvas/localised_text.h"
#include "engine/canvas/text.h"
#include "ui/cards/battle_card.h"

namespace Tavro::Gameplay::Halvane {

void UICardInfo::SelectCardAction(UICardUnit* cardunit) {
    if (cardunit) {
        // The unit's card must be a BattleCard: a cast to a reference throws on another type.
        const auto& card = dynamic_cast<const BattleCard&>(*UICard::Of(*cardunit).CardData());
        _localize->SetTerm(card.Desrciption);
        if (_cardName) _cardName->SetTerm(card.Name);
        _tweenController->DoRestart(/*fromHere=*/false);
    } else {
        _tweenController->DoRewind();
        _localize->SetTerm({});
        _cardInfo->SetContent({});
    }
}

void UICardInfo::Describe(Engine::Type<UICardInfo>& type) {
    type.Required(TAVRO_MEMBERS(UICardInfo, _tweenController, _cardGroup, _cardInfo, _localize));
    type.Fields(TAVRO_MEMBERS(UICardInfo, _cardName));
}

Core::UI::TweenAnimationController* UICardTweener::GetTweenAnimationController(std::string_view name) const {
    const auto found = std::ranges::find(TweenerInfoList, name, &TweenerInfo::Name);
    // An entry whose Controller is unset gives null too, so callers have one case to check.
    return found == TweenerInfoList.end() ? nullptr : found->Controller.Get();
}

void UICardTweener::TweenerInfo::Describe(Engine::Type<TweenerInfo>& type) {
    type.Fields(TAVRO_MEMBERS(TweenerInfo, Name, Controller));
}

void UICardTweener::Describe(Engine::Type<UICardTweener>& type) {
    type.Fields(TAVRO_MEMBERS(UICardTweener, TweenerInfoList));
}

}  // namespace Tavro::Gameplay::Halvane
