/*
 * Fills and runs the two list panels of the pack show, one for rewards and one for head icons. A
 * broadcast reaches OnOpenUI, which hands the list to the collector and calls the derived OpenUI.
 * That asks ShowItems for as many items as there are data entries and fills the ones it gets back,
 * while PlayIn keeps the button locked during the entrance. The first click makes the list ready
 * and sends the panel out, and OnGoOutStateTrigger then hides the canvas.
 */
#include "screens/packs/pack_lists.h"

#include <algorithm>
#include <string>
#include <utility>
#include <vector>

#include "assets/factories/sprite_factory.h"
#include "engine/canvas/button.h"
#include "engine/canvas/canvas_image.h"
#include "engine/canvas/text.h"
#include "engine/core/scene_object.h"
#include "engine/core/type_registry.h"
#include "framework/debug_logger.h"
#include "framework/message_cmd.h"
#include "screens/packs/reward_reveal.h"
#include "screens/rewards/booster_pack_data.h"
#include "ui/pictures/set_picture.h"
#include "ui/view/ui_safe_set.h"

namespace Tavro::Gameplay::Halvane {

// The flag is cleared before OpenUI runs because OpenUI may set it again at once, as
// UIHeadIconList does when it has nothing to show.
void PackList::OnOpenUI(const MessageSystem::ReadyCollector& collect) {
    _isReady = false;
    collect(this);
    OpenUI();
}

// Works with the items already under _group, inactive ones included, and creates none. With 8
// items and a count of 5, the first five are switched on, the other three off, and five are
// returned; with a count of 12 all eight are returned, so callers must go by the size of the
// result.
template <class Item>
std::vector<Item*> PackList::ShowItems(size_t count) {
    _canvas->SetActive(true);
    auto items = _group->GetAllInChildren<Item>(/*includeInactive=*/true);
    for (size_t i = 0; i < items.size(); ++i)
        items[i]->Object().SetActive(i < count);
    items.resize(std::min(count, items.size()));
    // One delay per entry: 5 entries at a DelayTime of 0.1 keep the button locked for half a
    // second.
    StartRoutine(PlayIn(static_cast<float>(count) * _tweens->DelayTime));
    return items;
}

Engine::Routine PackList::PlayIn(float waitTime) {
    _button->SetInteractable(false);
    _tweens->GetComponentsInChildren();
    _tweens->DoPlayForward();
    _animator->PlayForwardAction();
    co_await Engine::Seconds(waitTime);
    _button->SetInteractable(true);
}

void PackList::OnBtnClick() {
    // Only the first click after an opening plays the panel out; later ones find the flag already
    // set.
    if (!std::exchange(_isReady, true)) _animator->PlayBackwardAction();
}

void PackList::OnGoOutStateTrigger() { _canvas->SetActive(false); }

void PackList::Describe(Engine::Type<PackList>& type) {
    type.Required(TAVRO_MEMBERS(PackList, _canvas, _group, _tweens, _animator, _button));
    type.Operation("OnBtnClick", &PackList::OnBtnClick);
    type.Operation("OnGoOutStateTrigger", &PackList::OnGoOutStateTrigger);
}

void UIRewardListInfo::SetReward(const RewardData& reward) {
    // The card is built from a copy raised to its final level, while the original keeps the old
    // level for the comparison below. A reward going from level 3 to 5 shows a level 5 face, and
    // its level-up mark is on because 3 < 5.
    RewardData afterwards = reward;
    afterwards.CurrentLv = reward.FinalLv;
    if (reward.IsCard()) afterwards.CreateCardData();
    ShowRewardFace(afterwards, *_cardFace, *_currencyFace);
    UISafeSet::SetText(_amountText, reward.Amount);
    UISafeSet::SetActive(_newMark, reward.IsNew);
    UISafeSet::SetActive(_levelUpMark, reward.CurrentLv < reward.FinalLv);
    // Copies beyond the highest level have become Orb, and no bar is left to fill.
    UISafeSet::SetText(_dustText, reward.TranDust);
    UISafeSet::SetParentActive(_dustText, reward.TranDust > 0);
    UISafeSet::SetActive(_expBar, reward.IsCard() && reward.TranDust == 0);
    if (reward.IsCard()) _expBar->SetValue(reward.FinalLv, reward.FinalExp, reward.FinalLevelMaxExp);
}

void UIRewardListInfo::Describe(Engine::Type<UIRewardListInfo>& type) {
    type.Required(TAVRO_MEMBERS(UIRewardListInfo, _cardFace, _currencyFace, _expBar));
    type.Fields(TAVRO_MEMBERS(UIRewardListInfo, _newMark, _levelUpMark, _amountText, _dustText));
}

void UIRewardList::OnStart() {
    MessageSystem::MessageCmd::BoosterPackRewardList.AddListener(this, &UIRewardList::OnOpenUI);
}

void UIRewardList::OpenUI() {
    const auto& rewards = BoosterPackDataHelper::Rewards();
    const auto items = ShowItems<UIRewardListInfo>(rewards.size());
    if (items.size() < rewards.size())
        Framework::DebugLogger::LogError("Reward data count out of range. Count:{0}", rewards.size());
    for (size_t i = 0; i < items.size(); ++i)
        items[i]->SetReward(rewards[i]);
}

void UIRewardList::Describe(Engine::Type<UIRewardList>& type) { type.Inherit<PackList>(); }

namespace BoosterPack {

void UIHeadIcon::SetIcon(const std::string& name) {
    Core::UI::SetPicture(_image, name, SpriteSystem::SpriteType::HeadIcon);
}

void UIHeadIcon::Describe(Engine::Type<UIHeadIcon>& type) { type.Required(TAVRO_MEMBERS(UIHeadIcon, _image)); }

}  // namespace BoosterPack

void UIHeadIconList::OnStart() {
    MessageSystem::MessageCmd::BoosterPackHeadIconList.AddListener(this, &UIHeadIconList::OnOpenUI);
}

void UIHeadIconList::OpenUI() {
    const auto& icons = BoosterPackDataHelper::HeadIcons();
    // Without icons the list is ready straight away and the canvas is left as it was, so no click
    // is needed to go on.
    _isReady = icons.empty();
    if (_isReady) return;
    const auto items = ShowItems<BoosterPack::UIHeadIcon>(icons.size());
    if (items.size() < icons.size()) Framework::DebugLogger::LogError("Reward data count out of range.");
    for (size_t i = 0; i < items.size(); ++i)
        items[i]->SetIcon(icons[i]);
}

void UIHeadIconList::Describe(Engine::Type<UIHeadIconList>& type) { type.Inherit<PackList>(); }

}  // namespace Tavro::Gameplay::Halvane
