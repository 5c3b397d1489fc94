/*
 * Lets buttons and keys steer the game's flow, whose state machine is an animator fetched from
 * GameFlow at the moment of use. A click sets a trigger on it, and further choices travel as an
 * animator integer or through the data depository. Without a controller a click does nothing. The
 * developers' keys are polled at each update.
 */
#include "flow/widgets/flow_buttons.h"

#include <algorithm>

#include "engine/canvas/button.h"
#include "engine/input/input.h"
#include "flow/config/web_config_loader.h"
#include "flow/machine/game_flow.h"
#include "flow/scenes/additive_scenes.h"
#include "framework/data_keys.h"

namespace Tavro::Gameplay::Halvane {

void GameFlowIsFinishedButtonHelper::OnStart() {
    // Without a Button on the same object nothing is hooked up.
    if (auto* button = Object().Get<Engine::Button>())
        button->OnClick.Add(this, &GameFlowIsFinishedButtonHelper::Click);
}

void GameFlowIsFinishedButtonHelper::Click() {
    Engine::Animator* flow = Core::GameFlow::Controller();
    if (!flow) return;
    flow->SetTrigger(Core::GameFlow::IsFinished);
    // Unless asked for, the integer keeps whatever value was set before.
    if (UseNextStateType) flow->SetInteger(Core::GameFlow::NextStateType, NextStateType);
}

void GameFlowIsFinishedButtonHelper::Describe(Engine::Type<GameFlowIsFinishedButtonHelper>& type) {
    type.Fields(TAVRO_MEMBERS(GameFlowIsFinishedButtonHelper, UseNextStateType, NextStateType));
}

void LoadSceneButtonHelper::OnStart() {
    if (auto* button = Object().Get<Engine::Button>()) button->OnClick.Add(this, &LoadSceneButtonHelper::Click);
}

void LoadSceneButtonHelper::Click() {
    using namespace Core::DataDepositorySystem;
    Engine::Animator* flow = Core::GameFlow::Controller();
    if (!flow || SceneNames.empty()) return;
    // All three settings are stored before the trigger is set, so that they are in place whenever
    // the flow acts on it. A click with no scene names has returned by now and leaves the stored
    // ones untouched.
    DataDepositoryCenter::SetData(DataKeys::CustomStateLoadScene, SceneNames);
    DataDepositoryCenter::SetData(DataKeys::CustomUseLoadingScene, UseLoadingSceneSetting);
    DataDepositoryCenter::SetData(DataKeys::CustomLoadingScene, LoadingSceneName);
    flow->SetTrigger(LoadSceneHelper);
}

void LoadSceneButtonHelper::Describe(Engine::Type<LoadSceneButtonHelper>& type) {
    type.Fields(TAVRO_MEMBERS(LoadSceneButtonHelper, SceneNames, UseLoadingSceneSetting, LoadingSceneName));
}

void ReloginHelper::Invoke() {
    if (Engine::Animator* flow = Core::GameFlow::Controller()) flow->SetTrigger(Core::GameFlow::Relogin);
}

void ReloginHelper::Describe(Engine::Type<ReloginHelper>& type) { type.Operation("Invoke", &ReloginHelper::Invoke); }

void GameController::OnUpdate() {
    const auto pressed = [](Engine::Key key) {
        // The key is asked first, so the configuration is looked up only when it went down.
        return Engine::Input::Current().WentDown(key) && !Core::WebConfigLoader::Instance().IsReleaseVersion();
    };
    if (CommandInputObj && pressed(Engine::Key::Escape)) CommandInputObj->SetActive(true);
    if (!pressed(Engine::Key::F12)) return;
    auto* way = Object().Get<Framework::SceneAdditiveHelper>();
    const auto isOpen = [](const Framework::SceneAdditiveData& step) {
        return step.SceneAction == Framework::SceneActionType::LoadScene &&
               Engine::Game::Current().Scenes.Find(step.SceneName);
    };
    // One LoadScene step whose scene is already there is enough to block F12; steps with other
    // actions don't count.
    if (way && std::ranges::none_of(way->SceneAdditiveDatas, isOpen)) way->DoForward();
}

void GameController::Describe(Engine::Type<GameController>& type) {
    type.Fields(TAVRO_MEMBERS(GameController, CommandInputObj));
}

}  // namespace Tavro::Gameplay::Halvane
