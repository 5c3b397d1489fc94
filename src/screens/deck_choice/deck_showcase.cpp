/*
 * Shows the selected deck and answers taps on its cards. Both deck events of the card agent lead
 * to UpdateDeck, which finds the deck's index, fills the header, changes figure and elements if
 * needed and passes the cards to ShowCards. Faces load on their own time and are counted by
 * _cardCounter; the last one to report calls ShowDecks and lifts the waiting cover. Tween
 * callbacks look up the deck by _selectedDeckIndex when they run, so they show the selection of
 * that moment.
 */
#include "screens/deck_choice/deck_showcase.h"

#include <algorithm>
#include <utility>

#include "battle/screens/cards/ui_card.h"
#include "battle/screens/cards/ui_card_unit.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/rectangle.h"
#include "screens/collection/card_models.h"
#include "screens/decks/ui_deck_unit.h"
#include "services/agents/card_agent.h"
#include "simulation/catalogue/catalogue.h"
#include "tables/client_records.h"
#include "ui/cards/battle_card.h"
#include "ui/game_system_config.h"
#include "ui/pictures/set_picture.h"
#include "ui/view/ui_safe_set.h"

namespace Tavro::Gameplay::Halvane {

namespace {

/// The term of its full description, for which the panel has room, or of the short one.
std::string DescriptionOf(const BattleCard& card) {
    const auto* row = dynamic_cast<const AttributeData::CardViewColumns*>(
        HVUnitDataMgr::GetCardData(card.ID, card.Level, /*isStrictMode=*/true));
    // The cast also gives null when there is no row, and then the card's own short text serves.
    return row ? row->DescMore : card.Desrciption;
}

std::string_view GlowNameOf(HVUnitType type) {
    switch (type) {
        case HVUnitType::Monster: return "CreatureGlow";
        case HVUnitType::Totem: return "MechGlow";
        case HVUnitType::Spell: return "SorceryGlow";
        // Other types get an empty name, which matches no named glow, so all glows go dark.
        default: return {};
    }
}

void SetSelectMask(const UIUnit& unit, HVUnitType type) {
    const Engine::SceneObject* glows = unit.Object().FindRecursively("CardSelected");
    if (!glows) return;
    for (const auto& glow : glows->Children()) {
        glow->SetActive(glow->Name() == GlowNameOf(type));
        // Only the glow just switched on restarts its animation.
        if (auto* tween = glow->Get<Engine::TweenAnimation>(); tween && glow->IsActiveSelf())
            tween->DoRestart(/*fromHere=*/false);
    }
}

}  // namespace

const HVDeckInfoData* DeckShowcase::DeckAt(int index) {
    // Points into the agent's list, so the result is for immediate use; later callbacks look the
    // deck up again.
    return index >= 0 && index < DeckCount() ? &HVCardAgent::Instance().DeckList()[static_cast<size_t>(index)]
                                             : nullptr;
}

int DeckShowcase::DeckCount() { return static_cast<int>(HVCardAgent::Instance().DeckList().size()); }

void DeckShowcase::Start() {
    UpdateDeck();
    HVCardAgent::Instance().OnChangeDeckEvent.Add(this, &DeckShowcase::UpdateDeck);
    HVCardAgent::Instance().OnSelectDeckEvent.Add(this, &DeckShowcase::UpdateDeck);
}

void DeckShowcase::UpdateDeck() {
    const auto& decks = HVCardAgent::Instance().DeckList();
    const auto deck = std::ranges::find(decks, HVCardAgent::Instance().SelectedDeckID(), &HVDeckInfoData::DeckId);
    if (deck == decks.end()) return;
    // Set before the calls below, since figure, elements and carousel read it.
    _selectedDeckIndex = static_cast<int>(deck - decks.begin());
    ShowHeader(*deck);
    // The server's word on the player's own choice moves nothing once more.
    if (const std::pair leader(deck->DeckId, deck->Profession); std::exchange(_leader, leader) != leader) {
        ChangeCharacter();
        ChangeElement(_element1Image, 0);
        ChangeElement(_element2Image, 1);
    }
    ShowCards(*deck);
}

void DeckShowcase::SendDeckIDByIndex(int index) {
    if (const auto* deck = DeckAt(index)) HVCardAgent::Instance().SendReqSelectDeck(deck->DeckId);
}

void DeckShowcase::SetSprite(Engine::Asset<Engine::Sprite> sprite, Engine::CanvasImage& image) {
    image.SetSprite(std::move(sprite));
    // The parameter has been moved from, so the image itself is asked whether it has a sprite.
    UISafeSet::SetParentActive(&image, static_cast<bool>(image.Sprite()));
}

// ---- Name, figure and elements

void DeckShowcase::ShowHeader(const HVDeckInfoData& deck) {
    if (!_deck) return;
    if (const auto* name = _deck->Object().FindRecursively("DeckName"))
        UISafeSet::SetText(Engine::Ref<Engine::Text>(name->Get<Engine::Text>()), deck.DeckName);
    if (const auto* photo = _deck->Object().FindRecursively("Deck_Photo")) {
        Core::UI::SetPicture(photo->Get<Engine::CanvasImage>(),
                             UIDeckUnit::GetProfessionImage(deck.Profession, /*isEditing=*/false),
                             SpriteSystem::SpriteType::Character);
    }
}

// Slides the old figure out, swaps it out of view and slides the new one in. Without a direction
// or a tween the swap happens at once.
void DeckShowcase::ChangeCharacter() {
    if (!_character) return;
    auto* tween = _character->Get<Engine::TweenAnimation>();
    if (!_isForward || !tween) return SetSelectedCharacter();
    const auto enter = [this, tween] {
        SetSelectedCharacter();
        AutoScrollCharacter(*tween, /*isEntering=*/true, nullptr);
    };
    AutoScrollCharacter(*tween, /*isEntering=*/false, {this, enter});
}

void DeckShowcase::SetSelectedCharacter() {
    const HVDeckInfoData* deck = DeckAt(_selectedDeckIndex);
    // Professions count from 1 and children from 0, so profession 3 shows child 2, and profession
    // 0 shows none.
    for (size_t i = 0; deck && i < _character->ChildCount(); ++i)
        _character->Child(i)->SetActive(std::cmp_equal(i + 1, deck->Profession));
}

// Going forward, figures cross the stage from right to left.
void DeckShowcase::AutoScrollCharacter(Engine::TweenAnimation& tween, bool isEntering,
                                       Foundation::Handler<void()> onComplete) {
    // Drops the callback of a slide that was cut short, so that only the latest change goes on to
    // swap the figure.
    tween.OnComplete.Clear();
    tween.DoRewind();
    tween.OnComplete.Add(std::move(onComplete));
    const Engine::Vec3 place = _character->LocalPosition();
    // An interrupted slide may have left the figure off centre, so x returns to 0 before the new
    // tween is built.
    _character->SetLocalPosition({0, place.y, place.z});
    const float width = Engine::Rectangle::Of(Engine::Canvas::Of(*_character)->Root().Object()).Width();
    tween.IsFrom = isEntering;
    // Forward, the old figure leaves to -width and the new one enters from +width; backward, both
    // signs turn. IsFrom makes the value the start of an entering slide instead of its end.
    // _isForward must be set here, which ChangeCharacter has checked.
    tween.SetEndValue({*_isForward == isEntering ? width : -width, place.y, place.z, 0});
    tween.Rebuild();
    tween.DoRestart(/*fromHere=*/false);
}

void DeckShowcase::ChangeElement(const Engine::Ref<Engine::CanvasImage>& image, int elementIndex) {
    if (!image) return;
    auto* tween = image->Object().Get<Engine::TweenAnimation>();
    if (!tween) return UpdateElement(image, elementIndex);
    tween->OnComplete.Clear();
    // The icon changes at the far end of the animation, which then runs back to show the new one.
    tween->OnComplete.Add(this, [this, tween, image, elementIndex] {
        UpdateElement(image, elementIndex);
        tween->DoPlayBackwards();
    });
    tween->DoPlayForward();
}

void DeckShowcase::UpdateElement(const Engine::Ref<Engine::CanvasImage>& image, int elementIndex) {
    const HVDeckInfoData* deck = DeckAt(_selectedDeckIndex);
    if (!deck) return;
    if (const auto* of = GameSystemConfig::Instance().GetProfessionElement(static_cast<HVProfession>(deck->Profession)))
        Core::UI::SetElementIcon(image, elementIndex == 0 ? of->Element1 : of->Element2);
}

// ---- Cards

void DeckShowcase::ShowCards(const HVDeckInfoData& deck) { ReloadBattleCards({{_cardGroup.Get(), &deck}}); }

void DeckShowcase::ShowDecks() {
    if (_cardGroup) SetDeckCardsActive(true, *_cardGroup);
}

void DeckShowcase::ReloadBattleCards(const std::vector<GroupLoad>& loads) {
    _cardCounter = 1;  // a face that was loaded before reports inside the call
    for (const auto& [group, deck] : loads) {
        if (group && deck) ReloadBattleCard(*group, *deck);
    }
    // Takes back the extra one that the counter began with. Two faces that report inside the call
    // count 1, 2, 1, 2, 1, and only this call reaches 0. With no cards at all it finishes the load
    // at once.
    OnFinishCard();
}

void DeckShowcase::ReloadBattleCard(UICardGroup& group, const HVDeckInfoData& deck) {
    const auto cards = CardsAtOwnedLevel(deck.CardList);
    group.SetCardAmount(static_cast<int>(cards.size()));
    SetDeckCardsActive(false, group);
    auto card = cards.begin();
    // Takes one card for each unit, so the group may not list more units than there are cards;
    // SetCardAmount has to come first.
    for (UICardUnit* unit : group.CardList()) {
        // Groups are filled again and again, and without clearing, a tap or a loaded face would be
        // handled once for each time.
        unit->OnClick.Clear();
        unit->OnClick.Add(this, &DeckShowcase::ClickCard);
        UICard& face = UICard::Of(*unit);
        face.OnRefreshFinish.Clear();
        face.OnRefreshFinish.Add(this, &DeckShowcase::OnFinishCard);
        // Counted before Show, which may report a finished face before it returns.
        ++_cardCounter;
        face.Show(*card++, _followsCardChanges);
    }
}

void DeckShowcase::OnFinishCard() {
    if (--_cardCounter > 0) return;
    ShowDecks();
    UISafeSet::SetActive(_waitingUI, false);
}

void DeckShowcase::SetDeckCardsActive(bool active, const UICardGroup& group) {
    for (const UICardUnit* unit : group.CardList())
        unit->Object().SetActive(active);
}

void DeckShowcase::ClickCard(UIUnit* unit) {
    // A second tap on the selected card takes the selection back.
    if (unit->IsSelected() && _selectedCardGroup) return ClearCardSelection();
    const auto* card = dynamic_cast<const BattleCard*>(UICard::Of(*unit).CardData().get());
    if (card && _cardInfo) {
        UISafeSet::SetLocalText(_cardName, card->Name);
        UISafeSet::SetLocalText(_cardTips, DescriptionOf(*card));
        _cardInfo->DoPlayForward();
        SetSelectMask(*unit, card->UnitType);
    }
    // Asks the tapped unit for its group, since in a carousel several groups are on the stage. A
    // card of another kind is selected too, but leaves the description as it was.
    _selectedCardGroup = unit->Object().GetInParents<UICardGroup>();
    if (_selectedCardGroup) _selectedCardGroup->SelectCard(unit->Index);
}

void DeckShowcase::ClearCardSelection() {
    // No card has the index -1, so this deselects whichever was chosen.
    if (_selectedCardGroup) _selectedCardGroup->SelectCard(-1);
    if (_cardInfo) _cardInfo->DoPlayBackwards();
}

void DeckShowcase::Describe(Engine::Type<DeckShowcase>& type) {
    using Self = DeckShowcase;
    type.Inherit<UIHelper>();
    type.Fields(TAVRO_MEMBERS(Self, _waitingUI, _cardGroup, _cardInfo, _cardName, _cardTips, _deck, _character,
                              _element1Image, _element2Image));
    type.Operation("UpdateDeck", &Self::UpdateDeck).Operation("SendDeckIDByIndex", &Self::SendDeckIDByIndex);
}

}  // namespace Tavro::Gameplay::Halvane
