/*
 * Carries a card from a list to the card detail by broadcasts whose names both sides build from
 * the same text. A receiver, known by its wired event, listens and then asks once whether a card
 * is waiting. A sender keeps its card only while nobody has heard it, and answers that question
 * later. So either side may start first.
 */
#include "screens/card_detail/card_info_link.h"

#include "foundation/format.h"
#include "foundation/message_manager.h"
#include "ui/lists/ui_unit.h"
#include "ui/view/ui_safe_set.h"

namespace Tavro::Gameplay::Halvane {

BattleCard CardOfUnit(const UIUnit* unit) {
    const auto* face = unit ? unit->Object().GetInChildren<IUICard>(/*includeInactive=*/true) : nullptr;
    const auto* card = face ? dynamic_cast<const BattleCard*>(face->CardData().get()) : nullptr;
    return card ? *card : BattleCard::EmptyCard;
}

void UICardInfoMessageHelper::OnCreate() {
    _fullMessage = Foundation::Format("{0}{1}", MessagePrefix, _message);
    // With _message "Deck" the two names are "UICardInfoMessageHelper_Deck" and
    // "Re_UICardInfoMessageHelper_Deck".
    _reBroadcastMessage = Foundation::Format("{0}{1}", ReBroadcastPrefix, _fullMessage);
}

void UICardInfoMessageHelper::OnStart() {
    if (!_onReceiveMessage.HasWiredCalls()) return;
    MessageSystem::Message<BattleCard>(_fullMessage).AddListener(this, &UICardInfoMessageHelper::OnReceiveMessage);
    const MessageSystem::Message<UICardInfoMessageHelper*> ask(_reBroadcastMessage);
    ask.BroadcastIfHeard(this);
}

void UICardInfoMessageHelper::SendMessage(UIUnit* unit) {
    _cardInfo = CardOfUnit(unit);
    const MessageSystem::Message<BattleCard> link(_fullMessage);
    // Without a listener the card stays stored, and the next click overwrites it.
    if (link.BroadcastIfHeard(*_cardInfo)) _cardInfo.reset();
    // The answering listener is added once, at the first send.
    if (std::exchange(_reBroadcastAdded, true)) return;
    MessageSystem::Message<UICardInfoMessageHelper*>(_reBroadcastMessage)
        .AddListener(this, &UICardInfoMessageHelper::ReBroadcastMessage);
}

void UICardInfoMessageHelper::ReBroadcastMessage(UICardInfoMessageHelper* receiver) {
    // Taking the card out while handing it over keeps a second receiver from getting it again.
    if (const auto card = std::exchange(_cardInfo, std::nullopt)) receiver->OnReceiveMessage(*card);
}

void UICardInfoMessageHelper::OnReceiveMessage(const BattleCard& card) {
    UISafeSet::SetActive(_window, true);
    _onReceiveMessage(card);
}

void UICardInfoMessageHelper::Describe(Engine::Type<UICardInfoMessageHelper>& type) {
    using Self = UICardInfoMessageHelper;
    type.Fields(TAVRO_MEMBERS(Self, _window, _message, _onReceiveMessage));
    type.Operation("SendMessage", &Self::SendMessage);
}

}  // namespace Tavro::Gameplay::Halvane
