/*
 * Runs a fixed list of checks after the lobby's scenes have loaded, and shows the screens that the
 * checks ask for, one at a time. UILobbyEnterSequence holds the position in the list: it asks a
 * check, moves on at once if the answer is no, and otherwise opens the check's scene and moves on
 * when that scene is unloaded. CheckerBase does the waiting and the scene handling, while its
 * subclasses supply the two conditions from flags that agent events set.
 */
#include "screens/lobby/entry_checks.h"

#include <algorithm>

#include "engine/animation/animator.h"
#include "engine/core/console.h"
#include "engine/store/settings_store.h"
#include "flow/machine/game_flow.h"
#include "flow/scenes/additive_scenes.h"
#include "flow/scenes/multi_scene_manager.h"
#include "foundation/type_name.h"
#include "services/agents/announce_agent.h"
#include "services/agents/misc_data_agent.h"
#include "ui/view/ui_message_helper.h"

namespace Tavro::Gameplay::Halvane {

namespace {

// The time fields come from Date(), not from the moment itself, so the text stays equal for the
// whole day. OnStart compares it with the stored text as a string: after a change of format, the
// old setting no longer matches.
std::string TodayAsText() { return Foundation::Clock::Current().Now().Date().ToString("yyyy/MM/dd HH:mm:ss"); }

}  // namespace

// The answer may arrive before this method returns, so the caller must have its own state in order
// before it asks.
void CheckerBase::Check(Foundation::Handler<void(bool)> isNeedOpen) {
    if (FinishWaiting()) return isNeedOpen.Notify(ShowUI());
    StartRoutine(AnswerWhenReady(std::move(isNeedOpen)));
}

// The handler is taken by value because the coroutine outlives the call that started it.
Engine::Routine CheckerBase::AnswerWhenReady(Foundation::Handler<void(bool)> isNeedOpen) {
    while (!FinishWaiting())
        co_await Engine::NextFrame();
    isNeedOpen.Notify(ShowUI());
}

void CheckerBase::Open(Foundation::Handler<void()> onClose) {
    // There is room for one handler, so a second Open before the scene has gone would replace the
    // first caller's.
    _onClose = std::move(onClose);
    Engine::Game::Current().Scenes.OnUnloaded.Add(this, &CheckerBase::OnSceneGone);
    Framework::LoadSceneAdditiveUtility::LoadSceneAdditive(LoadSceneName);
}

void CheckerBase::OnSceneGone(const std::string& name) {
    if (name != LoadSceneName) return;
    // Unloading is reported for other scenes too, hence the test of the name. The subscription
    // ends before the handler runs, so a later unloading of the same scene doesn't call it again.
    Engine::Game::Current().Scenes.OnUnloaded.Remove(this, &CheckerBase::OnSceneGone);
    _onClose.Notify();
}

void CheckerBase::Describe(Engine::Type<CheckerBase>& type) { type.Fields(TAVRO_MEMBERS(CheckerBase, LoadSceneName)); }

void UILobbyEnterSequence::OnCreate() {
    const Engine::Animator* flow = GameFlow::Controller();
    const auto isCurrent = [flow](const std::string& state) { return flow && flow->CurrentState().IsName(state); };
    // Without a flow controller no state matches, and the object is switched off as well.
    if (std::ranges::none_of(_openStates, isCurrent)) Object().SetActive(false);
}

void UILobbyEnterSequence::OnStart() {
    Framework::MultiSceneManager::Instance()->AddOnLoadEndDelegates({this, &UILobbyEnterSequence::CheckAndOpen});
}

void UILobbyEnterSequence::CheckAndOpen() {
    auto& console = Engine::Console::Current();
    if (_index >= _openSequence.size()) return console.Info("[UILobbyEnterSequence][CheckAndPlay] All Done.");
    // The index moves on before the check is asked, because an immediate "no" calls this method
    // again from inside Check. With the answers no, yes, no it goes to 1, then 2, waits for the
    // screen to close, goes to 3 and ends.
    const Engine::Ref<CheckerBase> check = _openSequence[_index++];
    if (!check) return CheckAndOpen();
    const CheckerBase& checker = *check;
    const std::string fullName = Foundation::DottedName(typeid(checker));
    // If there is no dot, rfind gives npos, and npos + 1 wraps to 0, which keeps the whole name.
    const std::string name = fullName.substr(fullName.rfind('.') + 1);
    console.Info("[UILobbyEnterSequence][CheckAndPlay] className Checking {0} , _index {1}", name, _index);
    if (_msgActivateWaitingUI) _msgActivateWaitingUI->SendMessage();
    const auto onAnswer = [this, check, name](bool isNeedOpen) {
        if (_msgInactivateWaitingUI) _msgInactivateWaitingUI->SendMessage();
        Engine::Console::Current().Info("[UILobbyEnterSequence][CheckAndPlay] className Checked {0} isNeedOpen {1}",
                                        name, isNeedOpen);
        if (!isNeedOpen) return CheckAndOpen();
        check->Open({this, &UILobbyEnterSequence::CheckAndOpen});
    };
    check->Check({this, onAnswer});
}

void UILobbyEnterSequence::ReCheckAndOpen() {
    _index = 0;
    CheckAndOpen();
}

void UILobbyEnterSequence::Describe(Engine::Type<UILobbyEnterSequence>& type) {
    type.Fields(TAVRO_MEMBERS(UILobbyEnterSequence, _openStates, _openSequence, _msgActivateWaitingUI,
                              _msgInactivateWaitingUI));
    type.Operation("CheckAndOpen", &UILobbyEnterSequence::CheckAndOpen);
    type.Operation("ReCheckAndOpen", &UILobbyEnterSequence::ReCheckAndOpen);
}

void UIAnnounceChecker::MarkShownToday() {
    Engine::SettingsStore::Current().SetText(DailyAnnouncementDisplay, TodayAsText());
}

void UIAnnounceChecker::OnStart() {
    _showedToday = Engine::SettingsStore::Current().GetText(DailyAnnouncementDisplay) == TodayAsText();
    HVAnnounceAgent::Instance().OnAnnouncementResp.Add(this, [this](const auto&) { _isResponsed = true; });
}

bool UIAnnounceChecker::ShowUI() const { return !_showedToday && HVAnnounceAgent::Instance().HasAnyUnread(); }

void UIAnnounceChecker::Open(Foundation::Handler<void()> onClose) {
    // The day counts as shown from the moment of opening, even if the player never closes the
    // screen.
    MarkShownToday();
    CheckerBase::Open(std::move(onClose));
}

void UIWeeklyLoginChecker::OnStart() {
    HVMiscDataAgent::Instance().MiscInfoDataCallback.Add(this, [this] { _checked = true; });
}

// Levels 1 to 7 are days still to be claimed; at 8, or without a record, nothing is shown.
bool UIWeeklyLoginChecker::ShowUI() const {
    const auto& agent = HVMiscDataAgent::Instance();
    const auto* record = agent.MiscInfoData();
    return record && record->NewbieRewardLevel >= 1 && record->NewbieRewardLevel <= WeeklyCount &&
           agent.HasCome(record->NewbieRewardTime);
}

}  // namespace Tavro::Gameplay::Halvane
