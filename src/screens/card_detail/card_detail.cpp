/*
 * Shows one card in detail and lets its owner raise it by a level. SetCard fills the view from the
 * catalogue and from what the player owns, and decides whether a level-up can be paid for. A
 * confirmed level-up sends a request and remembers its card; the agent's events then end the
 * waiting, and either show an error or start Run, which plays the show and calls SetCard again
 * with the raised card. CanEnhance is taken back on confirming and worked out anew after a failure
 * or a new SetCard.
 */
#include "screens/card_detail/card_detail.h"

#include <algorithm>

#include "battle/screens/cards/ui_card.h"
#include "engine/canvas/button.h"
#include "engine/canvas/localised_text.h"
#include "engine/canvas/text.h"
#include "engine/core/theme.h"
#include "foundation/format.h"
#include "framework/debug_logger.h"
#include "screens/collection/card_models.h"
#include "screens/rewards/card_level_up.h"
#include "screens/rewards/exp_bar.h"
#include "services/agents/card_agent.h"
#include "simulation/catalogue/catalogue.h"
#include "tables/client_records.h"
#include "ui/dialog/ask.h"
#include "ui/view/ui_safe_set.h"

namespace Tavro::Gameplay::Halvane {
namespace {

// Gives null for a null record as well as for one without these columns.
const AttributeData::CardViewColumns* ViewColumnsOf(const HVCardData* record) {
    return dynamic_cast<const AttributeData::CardViewColumns*>(record);
}

// The lists of names, values and icons may differ in length; a missing entry becomes a default
// value.
template <class T>
T EntryOrNothing(const std::vector<T>& list, size_t index) {
    return index < list.size() ? list[index] : T{};
}

}  // namespace

void UICardInfoHelper::OnCreate() {
    if (_attrSource) {
        // Inactive rows must be found too, since HideAttrs switches them off.
        for (auto* row : _attrSource->GetAllInChildren<UICardLevelUpAttr>(/*includeInactive=*/true))
            _attrs.emplace_back(row);
    }
    if (_uiExpBar) _uiExpBar->OnFinishEvent.Add(this, &UICardInfoHelper::OnExpBarFinish);
    HVCardAgent& agent = HVCardAgent::Instance();
    agent.OnCardToExpEvent.Add(this, &UICardInfoHelper::OnCardToExp);
    agent.RespLevelUpCallback.Add(this, &UICardInfoHelper::OnRespLevelUp);
    if (_cardenhace) agent.LockWhileAwaited(*_cardenhace, {CardCode::ReqLevelUpCardByDust});
    CloseUI();
}

void UICardInfoHelper::Start() {
    if (_cardenhace) _cardenhace->OnClick.Add(this, &UICardInfoHelper::OnClickCardEnhace);
}

// The id of an asked card is left alone, so that an answer which arrives after closing still ends
// the waiting display.
void UICardInfoHelper::OnDisable() {
    _battleCard.reset();
    _cardData = _cardDataNextLv = nullptr;
    _maxExp = _nextLvMaxExp = _currentExp = 0;
    _checkReadys.clear();
    HideAttrs();
}

void UICardInfoHelper::DestroyObject(Engine::SceneObject* object) {
    if (object) object->Destroy();
}

// ---- Showing a card

void UICardInfoHelper::SetCard(const BattleCard& card) {
    if (card.ID == BattleCard::EmptyCard.ID) {
        Framework::DebugLogger::LogError("BattleCard is null.");
        return CloseUI();
    }
    _battleCard = card;
    _isOtherPlayer = MessageSystem::MessageCmd::IsOtherPlayerInfo.IsSet();
    const HVCardInfoData* owned = _isOtherPlayer ? nullptr : HVCardAgent::Instance().FindCard(card.ID);
    // The owned level wins: a card handed over at level 1 that the player has at level 3 is shown
    // at level 3. For another player's card the given level stands.
    if (owned) _battleCard->Level = owned->CardLevel;
    _cardData = HVUnitDataMgr::GetCardData(card.ID, _battleCard->Level, /*isStrictMode=*/true);
    // No record for the next level means that the card is at its top level; SetExp relies on this.
    _cardDataNextLv = HVUnitDataMgr::GetCardData(card.ID, _battleCard->Level + 1);

    UISafeSet::SetActive(_cardObj, true);  // a level-up show may have been left while it hid the face
    if (_cardObj) _cardObj->Show(std::make_shared<BattleCard>(*_battleCard));
    UISafeSet::SetText(_cardrarity, BattleCard::GetRarityStr(card.Rarity));
    UISafeSet::SetLocalText(_locCardName, card.Name);
    if (const auto* columns = ViewColumnsOf(_cardData)) UISafeSet::SetLocalText(_locCardDesc, columns->DescMore);
    SetUnitTypeName(card.UnitType);

    // There is nothing to raise in a card that the player lacks, whoever opened it.
    UISafeSet::SetActive(_privateInfo, owned != nullptr);
    UISafeSet::SetActive(_cardenhace, owned != nullptr);
    // These three depend on their order: the cost comes from the experience set here, and the
    // attribute rows show a gain only if the level-up can be paid.
    SetExp(owned);
    CanEnhance = EnhanceAvailable();
    CreateAttrUI();
}

// For other types the former text stays.
void UICardInfoHelper::SetUnitTypeName(HVUnitType type) {
    switch (type) {
        case HVUnitType::Monster: return UISafeSet::SetLocalText(_unitTypeName, MonsterCardTypeTerm);
        case HVUnitType::Totem: return UISafeSet::SetLocalText(_unitTypeName, TotemCardTypeTerm);
        case HVUnitType::Spell: return UISafeSet::SetLocalText(_unitTypeName, SpellCardTypeTerm);
        default: return;
    }
}

void UICardInfoHelper::SetExp(const HVCardInfoData* owned) {
    const int32_t level = _battleCard->Level;
    const bool isMaxLevel = !_cardDataNextLv;
    _currentExp = static_cast<float>(owned ? owned->CardExpRemain : 0);
    // Zero for a card that isn't owned or can't rise further, and the cost is then worked out from
    // zero.
    _maxExp = static_cast<float>(owned && !isMaxLevel ? LevelUpRequirement(level) : 0);
    _nextLvMaxExp = static_cast<float>(LevelUpRequirement(level + 1));
    UISafeSet::SetActive(_priceInfo, !isMaxLevel);
    UISafeSet::SetActive(_topLevelTip, isMaxLevel);
    if (!_uiExpBar) return;
    // A show that is still running has to end before the bar gets its new values.
    _uiExpBar->Stop();
    _uiExpBar->SetValue(level, _currentExp, _maxExp, isMaxLevel);
}

// Besides giving the answer, this refreshes the prices, the player's dust and the button. The
// callers store the result in CanEnhance.
bool UICardInfoHelper::EnhanceAvailable() {
    const float cost = LevelUpCost(_maxExp, _currentExp);
    const bool isAvailable = CanAffordLevelUp(cost);
    for (const auto& text : {_carddustneed, _askdustneed})
        UISafeSet::SetText(text, Foundation::Format("{0:F0}", cost));
    UISafeSet::SetText(_carddustnow, PlayersDust());
    if (_carddustnow) _carddustnow->SetColour(Engine::ThemeColour(cost > 0 && !isAvailable ? "alert" : "soft"));
    UISafeSet::SetButtonInteractable(_cardenhace, isAvailable);
    return isAvailable;
}

void UICardInfoHelper::CreateAttrUI() {
    HideAttrs();
    const auto* now = ViewColumnsOf(_cardData);
    const auto* next = CanEnhance ? ViewColumnsOf(_cardDataNextLv) : nullptr;
    const size_t count = now ? now->TipAttrName.size() : 0;
    // Attributes beyond the rows that the scene offers are logged and left out.
    if (count > _attrs.size()) Framework::DebugLogger::LogError("attr count is out of range. count:{0}", count);
    for (size_t i = 0; i < std::min(count, _attrs.size()); ++i) {
        const float value = EntryOrNothing(now->TipAttrParam, i);
        // Levels are matched by position, not by name. A value of 50 that becomes 60 gives a
        // difference of 10.
        const float nextValue = next && i < next->TipAttrName.size() ? EntryOrNothing(next->TipAttrParam, i) : 0;
        UICardLevelUpAttr& row = *_attrs[i];
        row.Object().SetActive(true);
        row.SetValue(now->TipAttrName[i], EntryOrNothing(now->TipAttrIcon, i), value, nextValue - value);
        row.Duration = _attrLevelUpDuration;
    }
}

void UICardInfoHelper::HideAttrs() {
    for (const auto& row : _attrs)
        UISafeSet::SetActive(row, false);
}

// ---- The level-up

void UICardInfoHelper::OnClickCardEnhace() { UISafeSet::SetButtonInteractable(_cardenhace, false); }

// Undoes the lock that the click has put on the button, if the level-up can still be paid.
void UICardInfoHelper::OnCancelLevelUp() { UISafeSet::SetButtonInteractable(_cardenhace, CanEnhance); }

void UICardInfoHelper::OnConfirmLevelUp() {
    namespace Cmd = MessageSystem::MessageCmd;
    // Taking CanEnhance back at once makes a second confirmation do nothing, so one level-up isn't
    // asked for twice.
    if (!_battleCard || !std::exchange(CanEnhance, false)) return;
    // Set before the request goes out, because the answer is recognised by it.
    _askedCardId = _battleCard->ID;
    // Whoever plays a part in the show can hand in a member here, and Run waits until it is ready.
    Cmd::PlayCardLevelUp.Broadcast({this, &UICardInfoHelper::CollectCheckReadyAction}, &*_battleCard);
    HVCardAgent::Instance().SendReqLevelUpCardByDust(_battleCard->ID);
    Cmd::ActivateWaitingUI.Broadcast();
    UISafeSet::SetButtonInteractable(_cardenhace, false);
    // A watcher left from an earlier request would otherwise clear the id of this one.
    StopRoutine(_givingUp);
    _givingUp = StartRoutine(GiveUp());
}

// Gets to its end when the request is no longer awaited and no answer has stopped it. With the id
// cleared, a card that arrives later doesn't count as asked for.
Engine::Routine UICardInfoHelper::GiveUp() {
    const auto isOver = [] { return !HVCardAgent::Instance().IsAwaited(CardCode::ReqLevelUpCardByDust); };
    co_await Engine::Until(isOver);
    _askedCardId = 0;
    CanEnhance = EnhanceAvailable();
}

// True once for each request: taking the id keeps a second event from ending the waiting display
// again.
bool UICardInfoHelper::OnAnswer() {
    if (std::exchange(_askedCardId, 0) == 0) return false;
    MessageSystem::MessageCmd::InactivateWaitingUI.Broadcast();
    return true;
}

void UICardInfoHelper::OnRespLevelUp(HVCardAck ack) {
    StopRoutine(_givingUp);
    // Success is tested first so that OnAnswer doesn't use up the id, which OnCardToExp still
    // needs.
    if (ack == HVCardAck::Success || !OnAnswer()) return;  // the raised card follows a success
    // The view may have been closed in the meantime, and then there is no card to work out.
    if (_battleCard) CanEnhance = EnhanceAvailable();
    Core::UI::ShowError(ack);
}

void UICardInfoHelper::OnCardToExp(const HVCardInfoData* raised) {
    // Comes before the return below, so that the waiting ends even if the card has been closed. A
    // null card counts as the answer to whatever was asked.
    const bool wasAsked = (!raised || raised->CardId == _askedCardId) && OnAnswer();
    if (!_battleCard || _isOtherPlayer) return;
    // Who has closed the card and opened it again meanwhile sees it rise, too.
    const bool hasRisen =
        raised ? raised->CardId == _battleCard->ID && raised->CardLevel > _battleCard->Level : wasAsked;
    // With level 3 on show, the same card at level 4 plays the rise; at level 3 it just refreshes
    // the view.
    if (hasRisen) {
        // The routine gets its own copy, since it runs on for many frames after this event.
        StartRoutine(Run(raised ? std::optional(*raised) : std::nullopt));
    } else if (raised) {
        SetCard(*_battleCard);  // there are fewer orbs for it, or more copies
    }
}

Engine::Routine UICardInfoHelper::Run(std::optional<HVCardInfoData> raised) {
    const auto allReady = [this] { return CheckReady(); };
    UISafeSet::SetActive(_cardObj, false);
    co_await Engine::Until(allReady);

    UISafeSet::SetActive(_cardObj, true);
    // The second wait below is then for the rows alone.
    _checkReadys.clear();
    float delay = _attrLevelUpDelay;
    for (const auto& row : _attrs) {
        // Rows without a bonus take no turn. With a delay of 0.5 and a duration of 0.3, the others
        // start at 0.5, 0.8 and 1.1.
        if (!row->HasBonus()) continue;
        row->Play(delay, {this, &UICardInfoHelper::CollectCheckReadyAction});
        delay += _attrLevelUpDuration;
    }
    // Still the old level, because SetCard runs after the show. At 30 of 100 experience the bar
    // gains the missing 70.
    const int32_t level = _battleCard->Level;
    if (_uiExpBar) _uiExpBar->LevelUp(level, level + 1, _currentExp, _maxExp - _currentExp, {_maxExp, _nextLvMaxExp});
    co_await Engine::Until(allReady);

    if (!raised) co_return;
    // The show has moved the display only; this brings in the records, the costs and the button
    // for the new level.
    if (const auto card = BattleCard::FromCatalogue(raised->CardId, raised->CardLevel)) SetCard(*card);
}

void UICardInfoHelper::OnExpBarFinish() {
    UISafeSet::SetText(_carddustnow, PlayersDust());
    // Shows the full price of the following level: 200 experience at 5 dust each reads 1000.
    UISafeSet::SetText(_carddustneed, Foundation::Format("{0}", _nextLvMaxExp * static_cast<float>(DustPerExp())));
}

bool UICardInfoHelper::CheckReady() const {
    // Members that are gone count as ready, and so does an empty list; otherwise the show could
    // wait forever.
    return std::ranges::all_of(_checkReadys, [](const auto& member) { return !member || member->IsReady(); });
}

void UICardInfoHelper::CollectCheckReadyAction(MessageSystem::ICheckReady* member) {
    if (member) _checkReadys.emplace_back(member);
}

void UICardInfoHelper::Describe(Engine::Type<UICardInfoHelper>& type) {
    using Self = UICardInfoHelper;
    type.Inherit<UIHelper>();
    type.Fields(TAVRO_MEMBERS(Self, _cardObj, _uiExpBar, _privateInfo, _locCardName, _locCardDesc, _unitTypeName,
                              _cardrarity, _carddustnow, _carddustneed, _askdustneed, _cardenhace, _attrSource,
                              _priceInfo, _topLevelTip, _attrLevelUpDuration, _attrLevelUpDelay));
    // These names are what a scene calls the methods by, so they must stay if a method is renamed.
    type.Operation("SetCard", &Self::SetCard).Operation("DestroyObject", &Self::DestroyObject);
    type.Operation("OnConfirmLevelUp", &Self::OnConfirmLevelUp).Operation("OnCancelLevelUp", &Self::OnCancelLevelUp);
}

}  // namespace Tavro::Gameplay::Halvane
