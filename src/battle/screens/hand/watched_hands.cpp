/*
 * Shows one side's cards and energy in a battle that is only watched, driven by two events: a
 * change of mana and a card being displayed. The shared base subscribes to both and collects the
 * boxes and faces below its object. The observer's view learns cards one by one as they are played
 * and fills its boxes from the front. The replay's view reads hand and next card from the side's
 * battle status, moves that cycle on with each recorded play, and then paints again.
 */
#include "battle/screens/hand/watched_hands.h"

#include <algorithm>
#include <cmath>

#include "battle/screens/cards/ui_card_unit.h"
#include "battle/screens/hand/card_tweens.h"
#include "battle/screens/hand/ui_energy_bar.h"
#include "battle/screens/sides.h"
#include "battle/session/battle_agent.h"
#include "battle/session/hand/game_deck.h"
#include "engine/canvas/text.h"
#include "framework/delay_do_helper.h"
#include "framework/message_cmd.h"
#include "ui/cards/battle_card.h"
#include "ui/view/ui_safe_set.h"

namespace Tavro::Gameplay::Halvane {

void WatchedHand::Describe(Engine::Type<WatchedHand>& type) {
    type.Fields(TAVRO_MEMBERS(WatchedHand, IsOwnSide, _energyText));
}

// Boxes and faces are gathered in two separate lists, hidden ones included. A subclass that
// overrides this has to call it, or it gets no events and both lists stay empty.
void WatchedHand::OnCreate() {
    HVBattleAgent::Instance().OnManaRecoveryChangeEvent.Add(this, &WatchedHand::ManaRecoveryChange);
    MessageSystem::MessageCmd::DisplayCard.AddListener(this, &WatchedHand::DeployCardAction);
    for (auto* box : Object().GetAllInChildren<UIUnit>(/*includeInactive=*/true))
        _cardBoxList.emplace_back(box);
    for (auto* face : Object().GetAllInChildren<UICard>(/*includeInactive=*/true))
        _cardList.emplace_back(face);
}

HVPlayerBattleStatus* WatchedHand::OwnBattleInfoData() const {
    return HVBattleAgent::Instance().TryGetPlayerBattleStatusByCamp(CampOfSide(IsOwnSide));
}

void WatchedHand::ManaRecoveryChange(float) {
    // Rounded down, so 3.9 is shown as 3: only whole points of energy count.
    if (const auto* status = OwnBattleInfoData())
        UISafeSet::SetText(_energyText, static_cast<int32_t>(std::floor(status->FloatMana())));
}

// --- Observing ---

void UIHandCardObserver::DeployCardAction(const HVDeployInfoData& deploy) {
    if (IsOwnDeploy(deploy) != IsOwnSide) return;
    const HVCardData* record = CardOfDeploy(deploy);
    if (!record) return;
    const auto card = std::make_shared<BattleCard>(*record);
    for (const auto& box : _cardBoxList) {
        UICard& face = UICard::Of(*box);
        // Boxes fill from the front, so reaching an empty one means that no box shows this card
        // yet. If all are taken by other cards, the loop ends and nothing changes.
        if (!face.CardData()) return Reveal(*box, face, card);
        if (face.CardData()->ID != card->ID) continue;
        if (face.CardData()->Level != card->Level) face.Show(card);  // it was lent another one
        return RestartFaceTween(box->Object(), "Supply");
    }
}

// The box turns away, and back once its picture is there.
void UIHandCardObserver::Reveal(UIUnit& box, UICard& face, CardPtr card) {
    constexpr float TurnSeconds = 0.2f;
    // The card is set at once although its picture comes later, so another card played during the
    // turn finds this box taken and goes on to the next.
    face.SetCardData(std::move(card));
    PlayFaceTween(box.Object(), "ShowUp", /*isForward=*/true);
    // Added before the delayed refresh is ordered, so that its end can't be missed.
    face.OnRefreshFinish.Add(&box, [&box] { PlayFaceTween(box.Object(), "ShowUp", /*isForward=*/false); });
    // The delay lets the box turn away before the picture changes.
    Framework::DelayDoHelper::DelayDoAction({&face, &UICard::Refresh}, TurnSeconds);
}

// --- Replays ---

void UIHandCardReplay::Describe(Engine::Type<UIHandCardReplay>& type) {
    type.Inherit<WatchedHand>();
    type.Fields(TAVRO_MEMBERS(UIHandCardReplay, _nextCard, _energyBarUI));
}

void UIHandCardReplay::OnCreate() {
    // The base goes first. The energy bar is set up only when there is both a status and a bar;
    // ManaRecoveryChange copes with either being absent.
    WatchedHand::OnCreate();
    if (const auto* status = OwnBattleInfoData(); status && _energyBarUI)
        EnergyController.Init(_energyBarUI.Get(), status->ManaMax, /*speed=*/1, /*factor=*/1);
}

void UIHandCardReplay::OnStart() {
    RefreshHandCard();
    RefreshNextCard();
}

void UIHandCardReplay::RefreshHandCard() {
    // Bounded by both the hand's size and the number of faces, so a scene with fewer faces shows
    // only the first cards.
    for (size_t slot = 0; slot < std::min<size_t>(DeckController::HandSize, _cardList.size()); ++slot)
        SetCardData(_cardList[slot], slot);
}

// The cycle holds the hand at places 0 to HandSize - 1, so the next card is the one at HandSize.
void UIHandCardReplay::RefreshNextCard() { SetCardData(_nextCard, DeckController::HandSize); }

void UIHandCardReplay::SetCardData(const Engine::Ref<UICard>& face, size_t place) const {
    const auto* status = OwnBattleInfoData();
    // Without a face, a status or a card at that place, the face keeps what it shows.
    if (!face || !status || place >= status->PlayCards.size()) return;
    const HVCard& card = status->PlayCards[place];
    face->Show(BattleCard::FromCatalogue(static_cast<int32_t>(card.Id), card.Level));
}

void UIHandCardReplay::ManaRecoveryChange(float regenFactor) {
    const auto* status = OwnBattleInfoData();
    // Without a status or an energy view, the base's plain number takes over.
    if (!status || !EnergyController.Energy) return WatchedHand::ManaRecoveryChange(regenFactor);
    ShowEnergyOfTick(*EnergyController.Energy, *status, regenFactor);
}

void UIHandCardReplay::DeployCardAction(const HVDeployInfoData& deploy) {
    auto* status = OwnBattleInfoData();
    if (!status || !deploy.Card || static_cast<HVCamp>(deploy.OwnCamp) != status->OwnCamp) return;
    // This moves the cycle on and has to come before the two refreshes, which read it. Without a
    // slot as its result, nothing is painted again.
    const auto slot = PlayRecordedCard(*status, deploy.Card->CardId);
    if (!slot) return;
    RefreshHandCard();
    RefreshNextCard();
    // The slot is the one the card was played from, so the tween marks the place that has just
    // been filled anew.
    if (*slot < _cardBoxList.size()) RestartFaceTween(_cardBoxList[*slot]->Object(), "Supply");
}

}  // namespace Tavro::Gameplay::Halvane
