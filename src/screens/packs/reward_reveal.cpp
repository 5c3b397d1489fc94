/*
 * Shows a single reward in full when a light ball has delivered it. OpenUI fills the panel with
 * the state before the reward and starts the entrance; at its end OnGoInTrigger runs the
 * experience bar up to the final state. Clicks first skip the entrance, then the bar, then close
 * the panel, which broadcasts CloseRewardInfo so that the opening can go on. _takesClicks and
 * _isEnd record which of these stages is reached. ShowRewardFace is also used by the reward list.
 */
#include "screens/packs/reward_reveal.h"

#include <string>
#include <utility>

#include "assets/factories/sprite_factory.h"
#include "engine/animation/animator.h"
#include "engine/canvas/canvas_image.h"
#include "engine/canvas/text.h"
#include "engine/core/scene_object.h"
#include "engine/core/type_registry.h"
#include "engine/render/sprite.h"
#include "framework/debug_logger.h"
#include "framework/message_cmd.h"
#include "records/currency.h"
#include "simulation/catalogue/catalogue.h"
#include "simulation/catalogue/catalogue_enums.h"
#include "simulation/catalogue/catalogue_records.h"
#include "ui/cards/battle_card.h"
#include "ui/cards/card.h"
#include "ui/pictures/set_picture.h"
#include "ui/view/ui_safe_set.h"

namespace Tavro::Gameplay::Halvane {

// Exactly one of the two faces is active afterwards. A card gets its data at once, while a
// currency gets its picture through a callback.
void ShowRewardFace(const RewardData& reward, Engine::SceneObject& cardFace, Engine::SceneObject& currencyFace) {
    cardFace.SetActive(reward.IsCard());
    currencyFace.SetActive(!reward.IsCard());
    if (reward.IsCard()) {
        IUICard& face = *cardFace.Get<IUICard>();
        face.SetCardData(std::make_shared<BattleCard>(reward.CardData));
        return face.Refresh();
    }
    // From Diamond upwards in the order of HVRewardType, rewards share the diamond's icon; lower
    // ones use their own id. Reordering that enum would change which icon is picked.
    const int32_t id =
        reward.RewardType >= HVRewardType::Diamond ? static_cast<int32_t>(HVCurrencyType::Diamond) : reward.Id;
    // The callback holds currencyFace by reference, so that object must still exist when the
    // sprite is delivered.
    SpriteSystem::SpriteFactory::GetSprite(
        SpriteSystem::SpriteConfig::Instance().GetPath(std::to_string(id), SpriteSystem::SpriteType::CardIcon),
        {&currencyFace, [&currencyFace](Engine::Asset<Engine::Sprite> sprite) {
             currencyFace.Get<IUICard>()->SetCardFace(std::move(sprite));
         }});
}

// Plays the effect that fits the reward on this object. SuperRare and UltimateRare bring a second
// pack for the back; the other cases pass null for it, which PlayEffectOnce has to accept.
void UIRewardInfoEffect::PlayCardEffect(const RewardData& reward) {
    const auto play = [this](const Engine::Asset<Framework::EffectSystem::EffectPack>& front,
                             const Engine::Asset<Framework::EffectSystem::EffectPack>& back = nullptr) {
        PlayEffectOnce(Object(), front);
        PlayEffectOnce(Object(), back);
    };
    // Checked before the switch, because the rarity in CardData means something for cards only.
    if (!reward.IsCard()) return play(_item);
    switch (reward.CardData.Rarity) {
        case HVRarity::Normal: return play(_normal);
        case HVRarity::Rare: return play(_rare);
        case HVRarity::SuperRare: return play(_superRare, _superRareBack);
        case HVRarity::UltimateRare: return play(_ultimateRare, _ultimateRareBack);
    }
}

void UIRewardInfoEffect::PlayNewCardEffect(Engine::SceneObject& on) { PlayEffectOnce(on, _newCard); }
void UIRewardInfoEffect::PlayCardLevelUpEffect(Engine::SceneObject& on) { PlayEffectOnce(on, _cardLevelUp); }

void UIRewardInfoEffect::Describe(Engine::Type<UIRewardInfoEffect>& type) {
    type.Fields(TAVRO_MEMBERS(UIRewardInfoEffect, _item, _normal, _rare, _superRare, _ultimateRare, _superRareBack,
                              _ultimateRareBack, _newCard, _cardLevelUp));
}

void UIRewardInfo::OnCreate() {
    // The bar ends the reward when it has run out by itself; a click can do the same earlier in
    // OnClick.
    _expBar->OnFinishEvent.Add(this, [this] { _isEnd = true; });
    _expBar->OnLevelUpEvent.Add(this, [this](int) { _effect->PlayCardLevelUpEffect(*_levelUpAnchor); });
    MessageSystem::MessageCmd::OpenRewardInfo.AddListener(this, &UIRewardInfo::OpenUI);
    _canvas->SetActive(false);
}

void UIRewardInfo::OpenUI(const RewardData& reward) {
    // Kept as a copy because the entrance trigger, the clicks and the closing broadcast need the
    // reward after this call has returned.
    _reward = reward;
    const bool isCard = reward.IsCard();
    if (!isCard && !IsCurrencyReward(reward.RewardType)) return;
    _isEnd = _takesClicks = false;
    _canvas->SetActive(true);
    // Both marks go back to their start, so that those played for the previous reward don't show
    // on this one.
    _levelUpTweens->DoRewind();
    _newCardTweens->DoRewind();

    ShowRewardFace(reward, *_cardFace, *_currencyFace);
    UISafeSet::SetText(_amountText, reward.Amount);
    UISafeSet::SetParentActive(_expBar, isCard);
    UISafeSet::SetActive(_nameObject, isCard);
    UISafeSet::SetActive(_obtainedMark, isCard);
    UISafeSet::SetActive(_dustObject, reward.TranDust > 0);
    UISafeSet::SetActive(_superRareMark, reward.CardData.Rarity == HVRarity::SuperRare);
    UISafeSet::SetActive(_ultimateRareMark, reward.CardData.Rarity == HVRarity::UltimateRare);
    if (isCard) ShowCard();
    const auto& backs = SpriteSystem::SpriteConfig::Instance().FixedCardBackIcon;
    // The rarity serves as an index into the list of backs. One beyond its end leaves the picture
    // as it was.
    if (const auto rarity = static_cast<size_t>(reward.CardData.Rarity); rarity < backs.size())
        Core::UI::SetPicture(_cardBack, backs[rarity], SpriteSystem::SpriteType::CardBack);

    _animator->SetInteger("Rarity", static_cast<int32_t>(reward.CardData.Rarity));
    _animator->SetBool("IsCurrency", !isCard);
    // A skip requested for the last reward but not used up would otherwise cut this entrance
    // short.
    _animator->ResetTrigger("Skip");
    _effect->PlayCardEffect(reward);
    TriggerGoIn();
}

// Shows the card as it was before the reward: old level and experience, and no dust amount yet.
// OnGoInTrigger fills in the rest. The record is needed for the element icon alone, so a missing
// one is logged after the name and bar are set.
void UIRewardInfo::ShowCard() {
    UISafeSet::SetLocalText(_nameText, _reward.CardData.Name);
    UISafeSet::SetText(_dustText, "");
    _expBar->SetValue(_reward.CurrentLv, _reward.CurrentExp, _reward.CurrentLevelMaxExp);
    const HVCardData* record = HVUnitDataMgr::GetCardData(_reward.Id, _reward.CurrentLv);
    if (!record) return Framework::DebugLogger::LogError("Card data is null! Id:{0}", _reward.Id);
    Core::UI::SetElementIcon(_elementImage, record->ElementType);
}

void UIRewardInfo::TriggerGoIn() { _animator->SetTrigger("GoIn"); }
void UIRewardInfo::TriggerGoOut() { _animator->SetTrigger("GoOut"); }
void UIRewardInfo::TriggerSkip() { _animator->SetTrigger("Skip"); }

// From here a click no longer skips the entrance. A currency has no bar to run and is finished at
// once, so the next click closes it.
void UIRewardInfo::OnGoInTrigger() {
    _takesClicks = true;
    _isEnd = !_reward.IsCard();
    if (_isEnd) return;
    // _isEnd was set to false above, before the bar starts, so a finish reported during this call
    // isn't overwritten. A card going from level 3 to 5 starts at its old experience and also
    // plays the level-up tweens below.
    _expBar->LevelUp(_reward.CurrentLv, _reward.FinalLv, _reward.CurrentExp, _reward.LevelUpRemainExp,
                     _reward.RequestLevelUpExps);
    UISafeSet::SetText(_dustText, _reward.TranDust);
    if (_reward.CurrentLv < _reward.FinalLv) _levelUpTweens->DoPlayForward();
    if (!_reward.IsNew) return;
    _newCardTweens->DoPlayForward();
    _effect->PlayNewCardEffect(_newCardTweens->Object());
}

// What a click does depends on the stage. During the entrance it skips ahead; while the bar runs
// it stops the bar and sets the final values, since the exchange returns false; after that the
// exchange returns true and the panel closes.
void UIRewardInfo::OnClick() {
    if (!_takesClicks) return TriggerSkip();
    if (std::exchange(_isEnd, true)) return Close();
    _expBar->Stop();
    _expBar->SetValue(_reward.FinalLv, _reward.FinalExp, _reward.FinalLevelMaxExp);
}

// The panel is hidden and its clicks are off before the broadcast, as UIBoosterPack reacts to it
// by allowing the next tap or ending the opening.
void UIRewardInfo::Close() {
    _takesClicks = false;
    _canvas->SetActive(false);
    MessageSystem::MessageCmd::CloseRewardInfo.Broadcast(_reward);
}

void UIRewardInfo::Describe(Engine::Type<UIRewardInfo>& type) {
    type.Required(TAVRO_MEMBERS(UIRewardInfo, _canvas, _animator, _cardFace, _currencyFace, _levelUpAnchor,
                                _levelUpTweens, _newCardTweens, _expBar, _effect));
    type.Fields(TAVRO_MEMBERS(UIRewardInfo, _obtainedMark, _superRareMark, _ultimateRareMark, _dustObject, _nameObject,
                              _cardBack, _elementImage, _nameText, _amountText, _dustText));
    type.Operation("TriggerGoIn", &UIRewardInfo::TriggerGoIn).Operation("TriggerGoOut", &UIRewardInfo::TriggerGoOut);
    type.Operation("TriggerSkip", &UIRewardInfo::TriggerSkip);
    type.Operation("OnGoInTrigger", &UIRewardInfo::OnGoInTrigger);
    type.Operation("OnGoOutTrigger", &UIRewardInfo::OnGoOutTrigger).Operation("OnClick", &UIRewardInfo::OnClick);
}

}  // namespace Tavro::Gameplay::Halvane
