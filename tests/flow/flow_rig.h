#pragma once

#include <string>
#include <vector>

#include "flow/machine/game_flow.h"
#include "flow/scenes/multi_scene_manager.h"
#include "flow/states/game_data_loader_helper.h"
#include "support/game/whole_game.h"

namespace Tavro {

/// What the steps and scenes of a test did, in order.
struct Diary : std::vector<std::string> {
    static Diary& Current() { return Engine::Game::Current().System<Diary>(); }
    /// All since the last call, with blanks between.
    static std::string Take() {
        std::string text;
        for (const std::string& entry : std::exchange(Current(), {}))
            text += (text.empty() ? "" : " ") + entry;
        return text;
    }
};

/// Writes its phases into the diary; in one of them it can cut the pass, wait for ever, or fail.
class DiaryStep : public Gameplay::Core::GameDataLoaderHelper {
public:
    void PreReleaseDelegate() override { Note("PreRelease"); }
    Engine::Routine OnReleaseHandler() override { return Run("Release"); }
    void PostReleaseDelegate() override { Note("PostRelease"); }
    Engine::Routine PreloadHandler() override { return Run("Preload"); }
    Engine::Routine PostloadHandler() override { return Run("Postload"); }

    static void Describe(Engine::Type<DiaryStep>& type) {
        type.Field("name", &DiaryStep::_name).Field("cuts", &DiaryStep::_cuts);
        type.Field("hangs", &DiaryStep::_hangs).Field("fails", &DiaryStep::_fails);
    }

private:
    void Note(const std::string& phase) {
        Diary::Current().push_back(_name + "." + phase);
        if (phase == _cuts) SetSkipOtherHelpersOnce();
        if (phase == _fails) throw std::runtime_error("The step has failed.");
    }
    Engine::Routine Run(std::string phase) {
        Note(phase);
        while (phase == _hangs)
            co_await Engine::NextFrame();
    }

    std::string _name, _cuts, _hangs, _fails;
};

/// Writes the coming and going of its object into the diary.
class DiaryProp : public Engine::Component {
public:
    static void Describe(Engine::Type<DiaryProp>&) {}

private:
    void OnCreate() override { Diary::Current().push_back("+" + Object().Name()); }
    void OnDestroy() override { Diary::Current().push_back("-" + Object().Name()); }
};

/// The whole game with a flow of the test's own, and the scenes "A", "B" and "C" with a DiaryProp each.
class FlowRig : public WholeGame {
public:
    /// The members of "states"; "Restart" is added, and leads to "Again", where nothing happens unless the test says
    /// so.
    void StartFlow(const std::string& states = R"("Idle": {})") {
        Game.Content.AddRoot(BinaryDir() / "content");
        Foundation::Json flow = Game.Content.ReadJson("Flow/GameFlow.json").value();
        Foundation::Json all = Foundation::Json::Parse("{" + states + "}");
        if (!all.Find("Again")) all.Set("Again", Foundation::Json::Object{});
        all.Set("Restart", Foundation::Json::Parse(R"({"GameFlowRestartEvent": {}, "GameFlowFinishEvent": {},
            "transitions": [{"to": "Again", "when": "IsFinished"}]})"));
        flow.Set("states", all);
        flow.Set("any", Foundation::Json::Parse(R"([{"to": "Restart", "when": "Relogin"}])"));
        Game.Content.Provide("Flow/GameFlow.json", flow.Dump());
        for (const std::string name : {"A", "B", "C"})
            Game.Content.Provide("Scenes/" + name + ".json", R"([{"name": ")" + name + R"(", "DiaryProp": {}}])");
        Game.Types.Add<DiaryStep, DiaryProp>();
        Start();
        Frame();
    }

    static Engine::Animator& Flow() { return *Gameplay::Core::GameFlow::Controller(); }
    static Framework::MultiSceneManager& Manager() { return *Framework::MultiSceneManager::Instance(); }
    bool RunUntilReady() {
        return RunUntil([] { return Manager().CurrentSceneState == Framework::SceneState::Ready; });
    }
};

}  // namespace Tavro
