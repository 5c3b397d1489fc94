/*
 * Runs the newcomer's sign-in from table rows to claimed reward. OnStart loads the days, paints
 * the tiles and, if a day is due, schedules Stamp, which leads to Claim once the tile's wait is
 * over. Claim leaves the gift with a game-wide system, sends the request and waits; the answer
 * reaches both that system, which shows the gift, and OnAnswer, which moves the day on.
 * _nextSignDay is the shared state: days below it count as signed.
 */
#include "screens/sign_in/weekly_login.h"

#include "assets/factories/sprite_factory.h"
#include "engine/canvas/button.h"
#include "engine/core/type_registry.h"
#include "foundation/format.h"
#include "framework/delay_do_helper.h"
#include "records/player_records.h"
#include "screens/lobby/waiting_blocker.h"
#include "screens/rewards/reward_data.h"
#include "screens/rewards/reward_show.h"
#include "services/agents/misc_data_agent.h"
#include "simulation/catalogue/catalogue.h"
#include "simulation/catalogue/catalogue_enums.h"
#include "simulation/catalogue/catalogue_records.h"
#include "tables/economy_rows.h"
#include "ui/cards/battle_card.h"
#include "ui/dialog/ask.h"
#include "ui/view/ui_safe_set.h"

namespace Tavro::Gameplay::Halvane {

namespace {

/// Shows what the day has given that was claimed last, also to who has closed the dialog before the answer.
struct ClaimedDay : Foundation::Tracked {
    // Gift and OnShown are emptied as they are used, so a later success can't show the same gift
    // or call the same handler again.
    ClaimedDay() {
        HVMiscDataAgent::Instance().NewbieRewardCallback.Add(this, [this](HVMiscDataAck ack) {
            if (ack == HVMiscDataAck::Success) RewardShow::Play(std::exchange(Gift, {}), std::exchange(OnShown, {}));
        });
    }

    RewardShow::Steps Gift;
    Foundation::Handler<void()> OnShown;
};

}  // namespace

void UIWeeklyLogin::OnStart() {
    HVMiscDataAgent& agent = HVMiscDataAgent::Instance();
    const HVMiscDataInfoData* record = agent.MiscInfoData();
    // The made-up 2 shows day 1 as signed and day 2 as next; nothing is claimed, since isDue needs
    // a record.
    _nextSignDay = record ? record->NewbieRewardLevel : 2;  // without one the days are made up
    agent.NewbieRewardCallback.Add(this, &UIWeeklyLogin::OnAnswer);
    LoadDays();
    RefreshTiles();

    // Stamp and Claim use the tile without a null check and rely on this test.
    const bool isDue = record && agent.HasCome(record->NewbieRewardTime) && TileOf(_nextSignDay) &&
                       !agent.IsAwaited(MiscDataCode::ReqGetNewbieReward);  // whose answer brings stamp and gift
    UISafeSet::SetActive(_confirmBtn, !isDue);
    if (isDue)
        Framework::TaskScheduler::Instance().Schedule({this, &UIWeeklyLogin::Stamp},
                                                      static_cast<int64_t>(_delayPlaySignSec) * 1000);
}

void UIWeeklyLogin::LoadDays() {
    if (isDebug) {
        for (int32_t day = 1; day <= 7; ++day) {
            _infos[day].DescText = Foundation::Format("Name{0}", day);
            _infos[day].SpriteType =
                day <= 3 ? SpriteSystem::SpriteType::CurrencyIcon : SpriteSystem::SpriteType::CardIcon;
        }
        return;
    }
    for (const AttributeData::EventRewardAttrData& row : AttributeData::EventRewardSoParser::Instance()->Data()) {
        if (row.EventID != _weeklyEventGroupID) continue;
        UIWeeklyLoginInfo info;
        info.HVRewardType = static_cast<HVRewardType>(row.RewardType);
        info.DescTerm = row.Name;
        info.IconName = row.Icon;
        if (info.HVRewardType == HVRewardType::Card) {
            // A card that isn't found drops its day: with no entry in _infos, TileOf gives null
            // and the tile is left untouched.
            const HVCardData* card = HVUnitDataMgr::GetCardData(row.RewardArg, 1, /*isStrictMode=*/true);
            if (!card) continue;
            info.CardData = std::make_shared<BattleCard>(*card);
            info.SpriteType = SpriteSystem::SpriteType::CardIcon;
            info.IconName = info.CardData->IconID;
        } else if (!IsPackReward(info.HVRewardType) && !IsCurrencyReward(info.HVRewardType)) {
            continue;
        }
        // Keyed by day number; of two rows for the same day the later one wins.
        _infos[row.EventSubID] = std::move(info);
    }
}

void UIWeeklyLogin::RefreshTiles() {
    for (auto& [day, info] : _infos) {
        info.IsSign = day < _nextSignDay;
        if (UIWeeklyLoginElement* tile = TileOf(day)) tile->RefreshInfo(info);
    }
}

UIWeeklyLoginElement* UIWeeklyLogin::TileOf(int32_t day) const {
    // Day 1 is element 0. Day 0 becomes -1, which wraps to a huge unsigned index and fails the
    // size check.
    const auto index = static_cast<size_t>(day - 1);
    return index < _elements.size() && _infos.contains(day) ? _elements[index].Get() : nullptr;
}

void UIWeeklyLogin::Stamp() {
    TileOf(_nextSignDay)->PlaySignAnim({this, [this] { StartRoutine(Claim()); }});
}

Engine::Routine UIWeeklyLogin::Claim() {
    const HVRewardType kind = _infos[_nextSignDay].HVRewardType;
    auto& claimed = Engine::Game::Current().System<ClaimedDay>();
    // Gift and handler must be in place before the request goes out, because the answer takes them
    // from there.
    claimed.Gift = {.Card = kind == HVRewardType::Card, .Pack = IsPackReward(kind)};
    claimed.OnShown = {this, &UIWeeklyLogin::OfferClose};
    // For a currency the close button comes back at once, and the tile's centre is handed over as
    // the place the currency comes from.
    if (IsCurrencyReward(kind)) {
        claimed.Gift.CurrencyFrom = {CenterOnScreen(TileOf(_nextSignDay)->Object())};
        OfferClose();
    }
    HVMiscDataAgent::Instance().SendReqGetNewbieReward();
    // Reached only if no answer stops the routine in time. _nextSignDay hasn't moved, so the
    // repaint takes the stamped day back to unsigned.
    co_await Engine::Seconds(WaitingBlocker::Patience);
    RefreshTiles();  // no answer: the day isn't signed
    OfferClose();
}

void UIWeeklyLogin::OnAnswer(HVMiscDataAck ack) {
    // Ends the wait in Claim, which would otherwise repaint and offer the close button later, even
    // before the gift was shown.
    StopAllRoutines();
    // Must precede the repaint: after claiming day 3 the value is 4, and 3 < 4 marks the day as
    // signed.
    if (ack == HVMiscDataAck::Success) ++_nextSignDay;
    RefreshTiles();
    if (ack == HVMiscDataAck::Success) return;  // the close button follows the gift
    OfferClose();
    Core::UI::ShowError(ack);
}

void UIWeeklyLogin::OfferClose() { UISafeSet::SetActive(_confirmBtn, true); }

void UIWeeklyLogin::Describe(Engine::Type<UIWeeklyLogin>& type) {
    type.Fields(TAVRO_MEMBERS(UIWeeklyLogin, isDebug, _weeklyEventGroupID));
    type.Required(TAVRO_MEMBERS(UIWeeklyLogin, _confirmBtn));
    type.Fields(TAVRO_MEMBERS(UIWeeklyLogin, _delayPlaySignSec));
    type.Required(TAVRO_MEMBERS(UIWeeklyLogin, _elements));
}

}  // namespace Tavro::Gameplay::Halvane
