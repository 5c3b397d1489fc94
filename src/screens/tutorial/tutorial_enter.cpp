/*
 * Turns a step of the tutorial into a battle and hands it to the battle agent. EnterTutorial picks
 * the step, and InitBattle joins the player's selected deck, a made-up opponent and the queue of
 * scripted cards. UITutorialStart passes the steps on through the data store. The rest moves the
 * player's progress for developers, and keeps in the settings who has chosen to skip the tutorial.
 */
#include "screens/tutorial/tutorial_enter.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "battle/session/arcade_mode.h"
#include "battle/session/battle_agent.h"
#include "engine/animation/animator.h"
#include "engine/store/settings_store.h"
#include "flow/machine/game_flow.h"
#include "services/agents/card_agent.h"
#include "services/agents/misc_data_agent.h"

namespace Tavro::Gameplay::Halvane {

namespace {

// A tick is 0.1 seconds. Rounding up keeps an event from coming before its time: 1.25 seconds is
// tick 13.
int32_t FirstTickFrom(float seconds) { return static_cast<int32_t>(std::ceil(seconds / 0.1f)); }

// The player is always on the side of Player1. The opponent has no account, hence the id 0 and the
// type Faker.
HVInitInfoData TutorialFighters(const std::string& opponent) {
    HVInitData fighters;
    fighters.AddFighter(HVArcadePlayer{{{HVBattleAgent::Instance().PlayerName, OwnPlayerId(), HVCamp::Player1}, {}, 0},
                                       HVPlayerType::Player});
    fighters.AddFighter(HVArcadePlayer{{{OpponentName(opponent), 0, HVCamp::Player2}, {}, 0}, HVPlayerType::Faker});
    return fighters.GenInfoData(0);
}

// Both sides start alike, with 4 cards in hand and 5 of 10 mana. The caller has to fill CardList.
HVPlayerBattleStatusInfoData StatusWithoutCards(HVCamp camp, int32_t profession) {
    HVPlayerBattleStatusInfoData status;
    status.CampId = static_cast<uint8_t>(camp);
    status.Profession = profession;
    status.HandCardNum = 4;
    status.Mana = 5;
    status.ManaMax = 10;
    return status;
}

}  // namespace

// The steps may stand in any order, so all of them are looked at.
int32_t UITutorialEnter::GetMaxProgress(const Steps& steps) {
    int32_t most = 0;
    for (const Step& step : steps)
        most = std::max(most, step.Progress);
    return most;
}

UITutorialEnter::Step UITutorialEnter::GetProgressEvent(int32_t step, const Steps& steps) {
    if (step < 1) step = TutorialProgress::Stored() + 1;
    // Searched from the back, so that of two steps with the same number the later one counts.
    const auto found =
        std::find_if(steps.rbegin(), steps.rend(), [step](const Step& one) { return one.Progress == step; });
    if (found != steps.rend()) return *found;
    Step unscripted;
    unscripted.Progress = step;
    // The default of 1 second would put the start at tick 10; a battle without a script has
    // nothing to wait for.
    unscripted.StartTimeSecs = 0;
    return unscripted;
}

// After 2 completed steps this plays step 3.
bool UITutorialEnter::EnterTutorial(int32_t completedSteps, const Steps& steps) {
    return InitBattle(GetProgressEvent(completedSteps + 1, steps));
}

bool UITutorialEnter::InitBattle(const Step& step) {
    const auto& cards = HVCardAgent::Instance();
    const HVDeckInfoData* deck = cards.FindDeck(cards.SelectedDeckID());
    // The check for an empty deck also guards CardList[0], from which the opponent's cards are
    // made below.
    if (!deck || deck->CardList.empty()) {
        Framework::DebugLogger::LogError("[UITutorialEnter.InitBattle] The player has no deck to play with.");
        return false;
    }
    auto player = StatusWithoutCards(HVCamp::Player1, deck->Profession);
    for (const int32_t id : deck->CardList) {
        // The level comes from the player's own card, so an id that the agent can't find is left
        // out and the list may be shorter than the deck.
        if (const auto* card = cards.FindCard(id)) player.CardList.push_back({id, card->CardLevel});
    }
    auto opponent = StatusWithoutCards(HVCamp::Player2, static_cast<int32_t>(step.AIProfession));
    // The opponent gets ten copies of the first card in the player's deck, all at level 1. What it
    // plays by script comes from the deploy queue instead.
    for (int i = 0; i < 10; ++i)
        opponent.CardList.push_back({deck->CardList[0], 1});

    auto& battle = HVBattleAgent::Instance();
    battle.TutorialStartTick = FirstTickFrom(step.StartTimeSecs);
    battle.TutorialStart(TutorialFighters(step.AIName), {.PlayerStatusArray = {player, opponent}},
                         GetDeployQueue(step.DeployEventList));
    return true;
}

// A valid deploy has a time above 0, and rounding up puts it at tick 1 or later. The position is
// passed on as the scene gives it.
HVDeployCmdQueue UITutorialEnter::GetDeployQueue(const std::vector<UITutorialDef::DeployEvent>& deploys) {
    HVDeployCmdQueue queue;
    for (const auto& deploy : deploys) {
        if (!deploy.IsValid()) continue;
        queue.Add(FirstTickFrom(deploy.TimeSecs), {.OwnCamp = static_cast<uint8_t>(deploy.Camp),
                                                   .Card = HVBattleCardInfoData{deploy.CardID, deploy.CardLevel},
                                                   .PosX = deploy.DeployPos.x,
                                                   .PosY = deploy.DeployPos.y});
    }
    return queue;
}

void UITutorialEnter::OnStart() {
    // The action is taken out before it runs, so one answer runs it once, and an action that sends
    // progress again can leave a new one behind.
    HVMiscDataAgent::Instance().TutorialProgressCallback.Add(this,
                                                             [this] { std::exchange(_onRespProgress, {}).Notify(); });
}

// When no step is set, or the server already has that progress, this returns early and onFinish is
// never kept or run. Step 3 at sub-step 2 is sent as 22.
void UITutorialEnter::SendProgress(Foundation::Handler<void()> onFinish) {
    if (_testToProgress < 1 || !TutorialProgress::Report(TutorialProgress::At(_testToProgress, _testToSubProgress)))
        return;
    // An earlier choice to skip would otherwise outlast the jump to a chosen step.
    Engine::SettingsStore::Current().Delete(UITutorialDef::TutorialSkipKey);
    _onRespProgress = std::move(onFinish);
}

// The time scale is reset at once, whether or not any progress is sent, since a tutorial may have
// slowed the clock. The game flow moves only after the answer.
void UITutorialEnter::ToTutorial() {
    Foundation::Clock::Current().SetTimeScale(1);
    SendProgress([] { GameFlow::Controller()->SetBool(GameFlow::EnterTutorial, true); });
}

// Leaves instead of entering: once the server has answered, both flags of the game flow are
// cleared.
void UITutorialEnter::EndToTutorial() {
    Foundation::Clock::Current().SetTimeScale(1);
    SendProgress([] {
        GameFlow::Controller()->SetBool(GameFlow::EnterGameplay, false);
        GameFlow::Controller()->SetBool(GameFlow::EnterTutorial, false);
    });
}

void UITutorialEnter::Describe(Engine::Type<UITutorialEnter>& type) {
    type.Fields(TAVRO_MEMBERS(UITutorialEnter, _testToProgress, _testToSubProgress, _deployEventList));
    type.Operation("ToTutorial", &UITutorialEnter::ToTutorial)
        .Operation("EndToTutorial", &UITutorialEnter::EndToTutorial);
}

// The steps are stored only if a UITutorialEnter is found, by reference or on the same object. The
// sign-in mark is set either way, and its 0 has no meaning.
void UITutorialStart::OnStart() {
    using Store = Core::DataDepositorySystem::DataDepositoryCenter;
    if (!_tutorialEnter) _tutorialEnter = Object().Get<UITutorialEnter>();
    if (_tutorialEnter) Store::SetData(UITutorialDef::TutorialInitDataKey, _tutorialEnter->DeployEventList());
    Store::SetData(UITutorialDef::TutorialFromLoginKey, 0);
}

void UITutorialStart::Describe(Engine::Type<UITutorialStart>& type) {
    type.Fields(TAVRO_MEMBERS(UITutorialStart, _tutorialEnter));
}

// The button shows only if a last player is known and isn't the one who already skipped.
void UIFinishTutorialHelper::OnStart() {
    const auto& settings = Engine::SettingsStore::Current();
    _playerID = settings.GetText(UITutorialDef::TutorialLastPlayerIDKey);
    _skipID = settings.GetText(UITutorialDef::TutorialSkipKey);
    Object().SetActive(!_playerID.empty() && _playerID != _skipID);
}

// Stores the id under the skip key, so the comparison in OnStart hides the button next time too,
// as long as the last player is the same.
void UIFinishTutorialHelper::OnClickFinish() {
    Engine::SettingsStore::Current().SetText(UITutorialDef::TutorialSkipKey, _playerID);
    Object().SetActive(false);
}

// Changes only the settings; whether the button shows is decided again at the next OnStart.
void UIFinishTutorialHelper::Delete() {
    Engine::SettingsStore::Current().Delete(UITutorialDef::TutorialLastPlayerIDKey);
    Engine::SettingsStore::Current().Delete(UITutorialDef::TutorialSkipKey);
}

void UIFinishTutorialHelper::Describe(Engine::Type<UIFinishTutorialHelper>& type) {
    type.Operation("OnClickFinish", &UIFinishTutorialHelper::OnClickFinish);
    type.Operation("Delete", &UIFinishTutorialHelper::Delete);
}

}  // namespace Tavro::Gameplay::Halvane
