/*
 * Paints a card widget from an ICard and keeps it up to date. Show stores the card and calls its
 * RefreshUI with this widget, whose setters put pictures, texts and tips on the parts. If asked
 * to, the widget also follows the card's ID: a change event builds a new card from the owned data
 * and paints that. Selection comes in separately from the UIUnit, and materials go through
 * ApplyMaterials, which settles between grey and frame material.
 */
#include "battle/screens/cards/ui_card.h"

#include <algorithm>

#include "assets/factories/resource_factory.h"
#include "battle/screens/cards/ui_card_unit.h"
#include "battle/views/settings/art_setting.h"
#include "engine/canvas/canvas_image.h"
#include "engine/canvas/text.h"
#include "framework/script_localization.h"
#include "services/agents/card_agent.h"
#include "ui/cards/battle_card.h"
#include "ui/view/ui_safe_set.h"

namespace Tavro::Gameplay::Halvane {

namespace {

// A part that isn't assigned is skipped, so a layout may leave it out.
void ShowOnPart(const Engine::Ref<Engine::CanvasImage>& part, IUICard::Picture sprite) {
    if (part) part->SetSprite(std::move(sprite));
}

}  // namespace

// The unit must have a UICard for this search to find. Inactive ones count, because Refresh
// deactivates a widget without a card.
UICard& UICard::Of(const UIUnit& unit) {
    return *Engine::Ref<UICard>(unit.Object().GetInChildren<UICard>(/*includeInactive=*/true));
}

void UICard::OnCreate() {
    if (!_cardUnit) return;
    _cardUnit->OnSelectionChange.Add(this, &UICard::SetSelected);
    // The unit may have been selected before the listener was added, and that event won't come
    // again.
    if (_cardUnit->IsSelected()) SetCardSelected(true);
}

void UICard::OnStart() {
    // Hides the background until a face arrives. A face set before this point keeps the alpha that
    // SetCardFace gave it.
    if (_cardFace && !_cardFace->Sprite()) SetCardBGAlpha(0);
}

void UICard::Show(std::shared_ptr<ICard> card, bool addUpdateEvent) {
    SetCardData(std::move(card), addUpdateEvent);
    Refresh();
}

void UICard::SetCardData(std::shared_ptr<ICard> card, bool addUpdateEvent) {
    RemoveChangeEvent();
    _cardData = std::move(card);
    if (addUpdateEvent) AddChangeEvent();
}

void UICard::Refresh() {
    Object().SetActive(_cardData != nullptr);
    // The local copy keeps the card alive should RefreshUI lead to _cardData being replaced.
    if (const auto card = _cardData) card->RefreshUI(*this);
}

void UICard::AddChangeEvent() {
    // Lets go of an earlier subscription, so calling this twice doesn't make one change paint
    // twice.
    RemoveChangeEvent();
    if (!_cardData) return;
    // The ID is remembered apart from the card, since OnChangeEvent replaces _cardData while the
    // subscription stays under this key.
    _followedId = _cardData->ID;
    HVCardAgent::Instance().OnChangeCardEvent[*_followedId].Add(this, &UICard::OnChangeEvent);
}

void UICard::RemoveChangeEvent() {
    // The exchange empties _followedId in the same step, so a second call does nothing.
    if (const auto id = std::exchange(_followedId, std::nullopt))
        HVCardAgent::Instance().OnChangeCardEvent[*id].Remove(this, &UICard::OnChangeEvent);
}

void UICard::OnChangeEvent() {
    const HVCardInfoData* owned = _followedId ? HVCardAgent::Instance().FindCard(*_followedId) : nullptr;
    // If the card is no longer found, or the catalogue yields none, the last card stays on show.
    if (const auto card = owned ? BattleCard::FromCatalogue(owned->CardId, owned->CardLevel) : nullptr) {
        _cardData = card;
        card->RefreshUI(*this);
    }
}

void UICard::SetCardGrey(bool isGrey) {
    if (!_cardFace) return;
    _isGrey = isGrey;
    // Takes effect at once when grey is turned off or its material is already held. On the first
    // greying the look changes when the load below ends.
    ApplyMaterials();
    if (!isGrey || _greyMaterial) return;
    // ApplyMaterials reads _isGrey afresh, so if grey was turned off during the load, the material
    // is kept for next time but not shown.
    const auto arrived = [this](Engine::Asset<Engine::Material> material) {
        _greyMaterial = std::move(material);
        ApplyMaterials();
    };
    ResourceFactory::AutoAsyncSpawnAsset<Engine::Material>(
        ArtSetting::Instance().UIGreyMaterial, FileNameType::Material, ResourcePoolType::Scene, {this, arrived});
}

void UICard::SetCardFrameMaterial(Engine::Asset<Engine::Material> material) {
    _frameMaterial = std::move(material);
    ApplyMaterials();
}

void UICard::ApplyMaterials() {
    // Null when grey isn't wanted or hasn't arrived, which takes the grey off the parts.
    const auto grey = _isGrey ? _greyMaterial : nullptr;
    if (_cardFace) _cardFace->SetMaterial(grey);
    for (const auto& part : _greyParts)
        part->SetMaterial(grey);
    // Must follow the loop, which may just have cleared the frame. With the frame among
    // _greyParts, grey on leaves it grey, and grey off gives _frameMaterial back. A frame outside
    // that list keeps its own material even while the card is grey.
    if (_cardFrames && (!grey || std::ranges::count(_greyParts, _cardFrames) == 0))
        _cardFrames->SetMaterial(_frameMaterial);
}

void UICard::SetCardFace(Picture sprite) {
    ShowOnPart(_cardFace, std::move(sprite));
    // Asks whether the face part exists, not whether the sprite does, so a null sprite still
    // brings the background to full alpha.
    SetCardBGAlpha(_cardFace ? 1 : 0);
    OnRefreshFinish();
}

void UICard::SetCardBGAlpha(float alpha) {
    if (_cardBG) _cardBG->SetColour({Engine::Vec3(_cardBG->Colour()), alpha});
}

void UICard::SetCardBG(Picture sprite) { ShowOnPart(_cardBG, std::move(sprite)); }
void UICard::SetCardFrames(Picture sprite) { ShowOnPart(_cardFrames, std::move(sprite)); }
void UICard::SetCardElement(Picture sprite) { ShowOnPart(_cardElement, std::move(sprite)); }

void UICard::SetCardSelected(Picture sprite) {
    // The picture sits on an image found under the marker. Inactive ones are searched too, as the
    // marker is hidden while unselected.
    if (_cardSelected)
        ShowOnPart(_cardSelected->GetInChildren<Engine::CanvasImage>(/*includeInactive=*/true), std::move(sprite));
}

void UICard::SetCardSelected(bool isSelected) { UISafeSet::SetActive(_cardSelected, isSelected); }
void UICard::SetSelected(UIUnit* unit) { SetCardSelected(unit->IsSelected()); }

void UICard::SetCardMaskOutline(Picture sprite) {
    if (_cardUnit) _cardUnit->SetMaskOutline(std::move(sprite));
}

void UICard::SetCost(int cost) { UISafeSet::SetText(_cost, cost); }
void UICard::SetDescription(const std::string& description) { UISafeSet::SetText(_description, description); }
void UICard::SetCardRarity(const std::string& rarity) { UISafeSet::SetText(_cardRarity, rarity); }
void UICard::SetCardLevel(const std::string& level) { UISafeSet::SetText(_cardLevel, level); }

// Text for the level must come as a std::string: a bare literal would convert to bool and choose
// this overload.
void UICard::SetCardLevel(bool active) {
    UISafeSet::SetActive(_cardLevel, active);
    UISafeSet::SetActive(_cardLevelImage, active);
}

void UICard::SetCanEnhanceTip(bool active) { UISafeSet::SetActive(_canEnhanceTip, active); }
void UICard::SetLevelUpTip(bool active) { UISafeSet::SetActive(_levelUpTip, active); }
void UICard::SetNewTip(bool active) { UISafeSet::SetActive(_newTip, active); }
void UICard::SetCardLockTip(bool active) { UISafeSet::SetActive(_lockTip, active); }
void UICard::SetCardLackTip(bool active) { UISafeSet::SetActive(_lackTip, active); }
void UICard::SetUnlockRank(bool active) { UISafeSet::SetActive(_unlockRank, active); }

void UICard::SetUnlockRank(int unlockLevel) {
    // Zero or less leaves the text untouched.
    if (unlockLevel <= 0) return;
    // Translated before the number goes in, so the lookup key is the same for all levels. With an
    // unchanged translation, 5 gives "Rank 5".
    UISafeSet::SetText(_unlockRank, Foundation::Format(Framework::ScriptLocalization::Get("Rank {0}"), unlockLevel));
}

void UICard::Describe(Engine::Type<UICard>& type) {
    // State that arises while running, such as _followedId and _greyMaterial, isn't listed.
    type.Fields(TAVRO_MEMBERS(UICard, _cardUnit, _cost, _description, _cardBG, _cardFace, _cardFrames, _cardSelected,
                              _cardRarity, _cardLevel, _cardLevelImage, _cardElement, _greyParts, _lockTip, _lackTip,
                              _newTip, _canEnhanceTip, _levelUpTip, _unlockRank, _expandFileName, _hasFrameShader));
}

}  // namespace Tavro::Gameplay::Halvane
