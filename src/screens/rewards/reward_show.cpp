/*
 * Plays the shows of claimed rewards one after the other: first the currency flight, then a single
 * card, then a pack. Play appends to the queue of the newest show component, whose routine opens a
 * scene for each step and sleeps until a message says that the scene is finished. Those messages
 * only raise one flag, which the routine takes down as it reads it. The loader opens the card and
 * pack scenes, passes the first card on, and unloads the single card's scene when its view closes.
 */
#include "screens/rewards/reward_show.h"

#include <utility>
#include <vector>

#include "engine/canvas/canvas.h"
#include "engine/canvas/rectangle.h"
#include "engine/core/game.h"
#include "engine/core/type_registry.h"
#include "foundation/clock.h"
#include "framework/debug_logger.h"
#include "framework/message_cmd.h"
#include "screens/rewards/booster_pack_data.h"
#include "screens/rewards/currency_rewards.h"
#include "services/request_gate.h"
#include "simulation/catalogue/catalogue_enums.h"

namespace Tavro::Gameplay::Halvane {

namespace {

struct RewardShows {
    // In order of creation. A destroyed show leaves an empty reference, which the next Play
    // removes.
    std::vector<Engine::Ref<RewardShow>> All;
};

}  // namespace

Engine::Vec2 CenterOnScreen(Engine::SceneObject& object) {
    return Engine::CanvasToScreen(object, Engine::Rectangle::Of(object).WorldCenter());
}

void BoosterPackLoadHelper::OnLoadEvent(LoadType type) {
    if (const auto& load = type == LoadType::BoosterPack ? _loadBoosterPack : _loadSingleCard) load->DoForward();
}

void BoosterPackLoadHelper::OnSingleCardLoadFinish() {
    const auto cards = BoosterPackDataHelper::GetRewards(HVRewardType::Card);
    if (cards.empty()) {
        Framework::DebugLogger::LogError("No any reward data.");
        // The closing message carries an empty reward and goes out even though no card was opened,
        // since RewardShow waits for it. This component is not listening yet, so the scene is
        // unloaded just once.
        UnloadSingleCard();
        MessageSystem::MessageCmd::CloseRewardInfo.BroadcastIfHeard({});
        return;
    }
    // Listening starts before the card is opened, so even a close during that broadcast is heard.
    // It stops again at the first close, as cards of a pack send the same message.
    MessageSystem::MessageCmd::CloseRewardInfo.AddListener(this, &BoosterPackLoadHelper::OnCloseRewardInfo);
    MessageSystem::MessageCmd::OpenRewardInfo.Broadcast(cards.front());
}

void BoosterPackLoadHelper::OnCloseRewardInfo(const RewardData&) {
    MessageSystem::MessageCmd::CloseRewardInfo.RemoveListener(this, &BoosterPackLoadHelper::OnCloseRewardInfo);
    UnloadSingleCard();
}

void BoosterPackLoadHelper::UnloadSingleCard() {
    if (_unloadSingleCard) _unloadSingleCard->DoForward();
}

void BoosterPackLoadHelper::Describe(Engine::Type<BoosterPackLoadHelper>& type) {
    type.Fields(TAVRO_MEMBERS(BoosterPackLoadHelper, _loadBoosterPack, _loadSingleCard, _unloadSingleCard));
    type.Operation("OnLoadEvent", &BoosterPackLoadHelper::OnLoadEvent);
    type.Operation("OnSingleCardLoadFinish", &BoosterPackLoadHelper::OnSingleCardLoadFinish);
}

void RewardShow::Play(Steps steps, Foundation::Handler<void()> onDone) {
    auto& shows = Engine::Game::Current().System<RewardShows>().All;
    std::erase_if(shows, [](const Engine::Ref<RewardShow>& show) { return !show; });
    // Only the newest living show is considered. If it is inactive, the caller is told at once
    // that all is done, so claims do not hang in scenes without a show.
    if (shows.empty() || !shows.back()->IsActiveAndEnabled()) return onDone.Notify();
    RewardShow& show = *shows.back();
    show._queue.emplace_back(std::move(steps), std::move(onDone));
    // A routine that is already running finds the new entry by itself, as it loops until the queue
    // is empty.
    if (!std::exchange(show._isPlaying, true)) show.StartRoutine(show.PlayQueue());
}

void RewardShow::OnCreate() {
    Engine::Game::Current().System<RewardShows>().All.emplace_back(this);
    const auto end = [this] { _hasStepEnded = true; };
    MessageSystem::MessageCmd::FinishRewardCurrency.AddListener(this, end);
    MessageSystem::MessageCmd::BoosterPackClose.AddListener(this, [end] {
        CurrencyRewardDataHelper::ResetData();  // the pack has shown them; they are not to fly with the next claim
        end();
    });
    MessageSystem::MessageCmd::CloseRewardInfo.AddListener(this, [this](const RewardData&) {
        if (!_queue.empty() && _queue.front().first.Card) _hasStepEnded = true;  // a pack's cards close, too
    });
}

Engine::Routine RewardShow::PlayQueue() {
    constexpr float pause = 0.15f;  // in which a show's scene goes
    // Reading the flag also clears it, so one message ends one step.
    const auto hasEnded = [this] { return std::exchange(_hasStepEnded, false); };
    BoosterPackDataHelper::BeginShows();
    while (!_queue.empty()) {
        co_await Engine::NextFrame();  // for events that follow the claim's answer
        // Play may append while this routine waits. Adding to the end of a deque leaves references
        // to its elements valid, so `steps` holds until the entry is popped.
        Steps& steps = _queue.front().first;
        // Drops an end that was reported between two shows, which would otherwise cut the first
        // step short.
        _hasStepEnded = false;
        // Free and bought diamonds are counted without a flight, so there may be nothing to fly.
        const bool hasPlaces = !steps.CurrencyFrom.empty() || !CurrencyRewardDataHelper::FlyFormScreenPos().empty();
        if (hasPlaces && !CurrencyRewardDataHelper::Rewards().empty()) {
            // The places are sent before the scene opens, because the flights read them as it
            // starts. With nothing to fly they are not sent, so none stay behind for a later show.
            for (const Engine::Vec2& place : steps.CurrencyFrom)
                MessageSystem::MessageCmd::PlayRewardCurrency.Broadcast(place);
            _toCurrency->DoForward();
            co_await Engine::Until(hasEnded);
        }
        if (steps.Card || steps.Pack) {  // the cards may come some time after the claim's answer
            MessageSystem::MessageCmd::ActivateWaitingUI.BroadcastIfHeard();  // until their scene has loaded
            const double deadline = Foundation::Clock::Current().UnscaledTime() + RequestGate::AnswerSeconds;
            const auto haveCome = [deadline] {
                return BoosterPackDataHelper::TakeArrival() || Foundation::Clock::Current().UnscaledTime() >= deadline;
            };
            // One wait serves both card and pack. When the deadline passes the scene is opened all
            // the same, and without cards OnSingleCardLoadFinish ends the step.
            co_await Engine::Until(haveCome);
        }
        if (steps.Card) {
            _loader->OnLoadEvent(LoadType::SingleCard);
            co_await Engine::Until(hasEnded);
            // From here on a closing card no longer counts as an end, so the cards of a following
            // pack cannot finish its step.
            steps.Card = false;
        }
        if (steps.Pack) {
            _loader->OnLoadEvent(LoadType::BoosterPack);
            co_await Engine::Until(hasEnded);
        }
        // The callback is moved out before its entry is destroyed and called after that. If it
        // calls Play, the new entry joins this queue and is played by this same loop.
        const auto onDone = std::move(_queue.front().second);
        _queue.pop_front();
        onDone.Notify();
        co_await Engine::Seconds(pause);
    }
    BoosterPackDataHelper::EndShows();
    // Nothing waits between the last look at the queue and this line, so a later Play finds the
    // flag down and starts a new routine.
    _isPlaying = false;
}

void RewardShow::Describe(Engine::Type<RewardShow>& type) {
    type.Required(TAVRO_MEMBERS(RewardShow, _loader, _toCurrency));
    type.Operation("ShowCard", &RewardShow::ShowCard).Operation("ShowPack", &RewardShow::ShowPack);
}

}  // namespace Tavro::Gameplay::Halvane
