/*
 * Gathers currency gains while a claim is answered and later flies them as particles to their
 * counters. One component listens to the account's currency changes and to messages that name
 * start places, and puts both into lists that the game holds, so they outlast a scene change. The
 * other component reads those lists when its scene starts, spawns one pooled flight for each pair,
 * and after a set time clears the lists and reports the end. Gains and places arrive separately
 * and are matched only by their position, counted from the back.
 */
#include "screens/rewards/currency_rewards.h"

#include <algorithm>
#include <ranges>
#include <vector>

#include "art/effects/particles/particle_fixer.h"
#include "engine/core/game.h"
#include "engine/core/math.h"
#include "engine/core/scene_object.h"
#include "engine/core/type_registry.h"
#include "engine/input/input.h"
#include "engine/render/render_system.h"
#include "framework/debug_logger.h"
#include "framework/delay_do_helper.h"
#include "framework/message_cmd.h"
#include "records/player_records.h"
#include "services/agents/misc_data_agent.h"

namespace Tavro::Gameplay::Halvane {

namespace {

struct PendingFlights {
    std::vector<CurrencyRewardData> Rewards;
    std::vector<Engine::Vec2> Places;

    static PendingFlights& Current() { return Engine::Game::Current().System<PendingFlights>(); }
};

bool IsDiamondShare(HVCurrencyType currency) {
    return currency == HVCurrencyType::PurchaseDiamond || currency == HVCurrencyType::FreeDiamond;
}

/// The fixer's pull falls with the square of the distance: grown with the cube of the way, it makes all flights last
/// equally long.
void AimFlight(Engine::SceneObject& flight, Engine::SceneObject& counter) {
    // For a counter 1200 units away the force is -1200³, eight times that for 600. Divided by the
    // squared distance, this leaves a pull that grows in step with the way. Anything nearer than
    // 600 is treated as 600.
    constexpr float shortestWay = 600;  // the pull must also gather what has scattered
    auto* fixer = flight.GetInChildren<TechArt::ParticleFixer>();
    if (!fixer) return;
    const float way = std::max(glm::length(fixer->Object().ToLocal(counter.Position())), shortestWay);
    fixer->ForceTransform = &counter;
    fixer->StartForceVal = -way * way * way;
}

}  // namespace

const std::vector<CurrencyRewardData>& CurrencyRewardDataHelper::Rewards() { return PendingFlights::Current().Rewards; }
const std::vector<Engine::Vec2>& CurrencyRewardDataHelper::FlyFormScreenPos() {
    return PendingFlights::Current().Places;
}
void CurrencyRewardDataHelper::ResetData() { PendingFlights::Current() = {}; }

void CurrencyRewardDataHelper::OnStart() {
    // The listeners are in place before the first reading, so a record that arrives later still
    // sets the amounts through its callback.
    MessageSystem::MessageCmd::PlayRewardCurrency.AddListener(
        this, [](const Engine::Vec2& place) { PendingFlights::Current().Places.push_back(place); });
    HVMiscDataAgent& agent = HVMiscDataAgent::Instance();
    agent.OnEventCurrencyCallback.Add(this, &CurrencyRewardDataHelper::OnCurrency);
    agent.MiscInfoDataCallback.Add(this, &CurrencyRewardDataHelper::RememberAmounts);
    RememberAmounts();
}

void CurrencyRewardDataHelper::OnDestroy() {
    // The lists belong to the game and would outlive this component, so they are emptied here, but
    // left alone while the game shuts down.
    if (!Engine::Game::Current().IsQuitting()) ResetData();
}

void CurrencyRewardDataHelper::RememberAmounts() {
    const HVMiscDataInfoData* record = HVMiscDataAgent::Instance().MiscInfoData();
    // Without a record the known amounts stay as they are. If there are none yet, the first change
    // of a currency only sets its starting amount in OnCurrency and flies nothing.
    if (!record) return;
    _amounts = {{HVCurrencyType::Orb, record->Dust},
                {HVCurrencyType::Money, record->Money},
                {HVCurrencyType::Diamond, record->Diamond}};
}

void CurrencyRewardDataHelper::OnCurrency(const HVCurrencyInfoData& change) {
    const auto currency = static_cast<HVCurrencyType>(change.CurrencyType);
    // The two shares of diamonds arrive separately, while the map holds their sum under Diamond,
    // so the sum is read again from the record.
    if (IsDiamondShare(currency)) return RememberAmounts();  // else spending from the new total could count as a rise
    // With Money known as 100, a change to 150 queues {Money, 150}, the new total and not the
    // gain. A following change to 120 queues nothing, but lowers the mark against which the next
    // rise is measured.
    const auto before = _amounts.find(currency);
    if (before != _amounts.end() && before->second < change.CurrencyAmount)
        PendingFlights::Current().Rewards.push_back({currency, change.CurrencyAmount});
    _amounts[currency] = change.CurrencyAmount;
}

void UICurrencyRewardHelper::OnStart() {
    _lanes.emplace(HVCurrencyType::Orb, Lane{_orbTarget, ObjectPool<Engine::SceneObject>(*_orbTemplate, &Object())});
    _lanes.emplace(HVCurrencyType::Diamond,
                   Lane{_diamondTarget, ObjectPool<Engine::SceneObject>(*_diamondTemplate, &Object())});
    _lanes.emplace(HVCurrencyType::Money,
                   Lane{_moneyTarget, ObjectPool<Engine::SceneObject>(*_moneyTemplate, &Object())});
    if (!_isDebug) {
        // Somebody waits for the end, also when the scene is taken away before it.
        Framework::TaskScheduler::Instance().Schedule(
            [self = Engine::Ref<UICurrencyRewardHelper>(this)] {
                if (self) return self->PlayEnd();
                MessageSystem::MessageCmd::FinishRewardCurrency.BroadcastIfHeard();
            },
            _playDuration);
    }
    Play();
}

void UICurrencyRewardHelper::OnUpdate() {
    if (_isDebug && Engine::Input::Current().WentDown(_debugKey)) Play();
}

auto UICurrencyRewardHelper::LaneOf(HVCurrencyType currency) -> Lane* {
    // Both shares of diamonds use the one Diamond lane. A currency without a lane gives null, and
    // Play passes over it.
    const auto lane = _lanes.find(IsDiamondShare(currency) ? HVCurrencyType::Diamond : currency);
    return lane == _lanes.end() ? nullptr : &lane->second;
}

void UICurrencyRewardHelper::Play() {
    std::vector<Engine::Vec2> places = CurrencyRewardDataHelper::FlyFormScreenPos();
    std::vector<CurrencyRewardData> rewards = CurrencyRewardDataHelper::Rewards();
    if (_isDebug) {
        // Play reads only the type of a reward, so zero amounts do here. Missing places are filled
        // with the middle of the screen.
        rewards = {{HVCurrencyType::Orb, 0}, {HVCurrencyType::Diamond, 0}, {HVCurrencyType::Money, 0}};
        places.resize(rewards.size(), Engine::Vec2(Engine::RenderSystem::Current().Size()) / 2.0f);
    }
    if (rewards.empty())
        return Framework::DebugLogger::LogError("[UICurrencyRewardHelper][Play] Not Found Rewards Data");

    // The newest reward takes the newest place. With rewards {Orb, Money} and the places A and B,
    // Money starts at B and Orb at A; if only B is there, Money flies and Orb is left with a
    // warning.
    for (const CurrencyRewardData& reward : rewards | std::views::reverse) {
        if (places.empty()) {
            Framework::DebugLogger::LogWarning("[UICurrencyRewardHelper][Play] flyuiForm Coount Not Enough");
            continue;
        }
        Lane* lane = LaneOf(reward.Type);
        // This comes before the place is taken, so a currency without a lane leaves its place to
        // the next reward.
        if (!lane) continue;
        Engine::SceneObject& flight = lane->Pool.Spawn();
        flight.SetPosition(Engine::Vec3(places.back(), 0));  // on an overlay the world measures in pixels
        AimFlight(flight, *lane->Target);
        // Places and rewards are copies here, so taking from them leaves the shared lists whole
        // until PlayEnd resets them.
        places.pop_back();
        MessageSystem::MessageCmd::TitleResourceAnim.BroadcastIfHeard(reward.Type);
    }
}

void UICurrencyRewardHelper::PlayEnd() {
    for (auto& [currency, lane] : _lanes)
        lane.Pool.DespwanAll();
    // The lists are emptied before the message goes out, so what a listener adds for the next show
    // in answer to it is kept.
    CurrencyRewardDataHelper::ResetData();
    MessageSystem::MessageCmd::FinishRewardCurrency.BroadcastIfHeard();
    _onPlayEnd();
}

void UICurrencyRewardHelper::Describe(Engine::Type<UICurrencyRewardHelper>& type) {
    // OnStart and Play use these references without checking them, so a scene has to set all six.
    type.Required(TAVRO_MEMBERS(UICurrencyRewardHelper, _orbTemplate, _diamondTemplate, _moneyTemplate, _orbTarget,
                                _diamondTarget, _moneyTarget));
    type.Fields(TAVRO_MEMBERS(UICurrencyRewardHelper, _onPlayEnd, _playDuration, _isDebug, _debugKey));
    type.Operation("Play", &UICurrencyRewardHelper::Play).Operation("PlayEnd", &UICurrencyRewardHelper::PlayEnd);
}

}  // namespace Tavro::Gameplay::Halvane
