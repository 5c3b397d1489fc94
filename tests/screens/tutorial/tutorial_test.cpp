#include <gtest/gtest.h>

#include <algorithm>

#include "battle/views/units/entity_unit.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/canvas_image.h"
#include "engine/render/render_system.h"
#include "engine/text/localisation.h"
#include "framework/data_keys.h"
#include "screens/lobby/lobby_menu.h"
#include "screens/tutorial/tutorial_flow.h"
#include "screens/tutorial/tutorial_helper.h"
#include "screens/tutorial/tutorial_lesson.h"
#include "services/console/command_router.h"
#include "simulation/entity_unit.h"
#include "support/game/playing.h"
#include "tables/account_rows.h"
#include "ui/game_system_config.h"

namespace Tavro {
namespace {

using namespace Gameplay::Halvane;
using namespace Gameplay::Core::DataDepositorySystem;
using Engine::Vec2;

class Tutorial : public testing::Test {
protected:
    Tutorial() {
        _game.ShowsTutorial = true;
        _game.FrameTime = 0.05;
    }

    bool StartAtProgress(int32_t stored) {
        _game.Servers.AddPlayer("Ann", [&](DevServer::Player& ann) { ann.Progress.TutorialProgress = stored; });
        return _game.StartAs("Ann");
    }
    int32_t Stored() { return _game.Servers.ReadPlayer("Ann").Progress.TutorialProgress; }

    std::string Lesson() const {
        const auto* lesson = _game.Game.Scenes.FindFirst<UITutorialLesson>();
        return lesson && !_game.ShowsLoadingScreen() ? lesson->Object().Name() : "";
    }
    Vec2 PointOf(std::string_view name) const {
        const auto* object = _game.Find(name);
        return Engine::CanvasToScreen(*object, object->Position());
    }

    /// Taps and drags where nothing is asked for: other cards, the field, the lobby's buttons and its menu.
    void Fumble() {
        const Vec2 screen(Engine::RenderSystem::Current().Size());
        for (const Vec2 part : {Vec2(0.88f, 0.12f), Vec2(0.5f, 0.72f), Vec2(0.9f, 0.04f), Vec2(0.55f, 0.17f)})
            _game.Tap(part * screen);
        _game.Drag(Vec2(0.88f, 0.12f) * screen, Vec2(0.7f, 0.3f) * screen, true, 3);
        if (_game.IsShown("DragStart")) _game.Drag(PointOf("DragStart"), Vec2(0.5f, 0.75f) * screen, true, 3);
    }

    /// Does the one thing that the screen asks for, if any.
    void Obey() {
        for (const char* button : {"RewardListDone", "HeadIconListDone", "RevealButton", "SkipPack", "BookButton"}) {
            if (_game.IsShown(button)) return _game.HeadlessGame::Tap(button), _game.Run(0.5);
        }
        if (_game.IsShown("Continue")) _game.HeadlessGame::Tap("Continue");
        const std::string lesson = Lesson();
        if (lesson.empty() || _game.Game.Scenes.Find("UI_BoosterPack")) return;
        if (std::ranges::count(_lessons, lesson) == 0) {
            _lessons.push_back(lesson);
            _game.Run(lesson == "Deck" ? 0.8 : 0.4);  // its page slides in first
            if (_takesScreenshots && _game.IsShown("Coach")) Look(lesson);
            if (lesson != "Finale") Fumble();
        } else if (_game.IsShown("GoOn")) {
            _game.Tap("GoOn");
        } else if (_game.IsShown("DragStart")) {
            _game.Drag(PointOf("DragStart"), PointOf("DragTarget"));
        } else if (_game.IsShown("TapFinger")) {
            _game.Tap(PointOf("TapFinger"));
        }
    }
    void Look(const std::string& lesson) {
        if (lesson == "FirstCard" || lesson == "Pack") return ScreenshotScreen(_game, "tutorial_" + lesson);
        _game.Screenshot("tutorial_" + lesson);
        for (const char* language : {"Japanese", "Chinese (Traditional)", "English"}) {
            Engine::Localisation::Current().SetLanguage(language);
            _game.Frame();
            EXPECT_EQ(Engine::FindUnfitTexts(), std::vector<std::string>()) << lesson;
        }
    }

    bool ObeyUntil(const std::function<bool()>& condition) {
        const double end = Foundation::Clock::Current().UnscaledTime() + 240;
        while (!condition() && Foundation::Clock::Current().UnscaledTime() < end && !HasFailure()) {
            Obey();
            _game.Frame();
        }
        EXPECT_TRUE(condition()) << "stuck in " << _game.State() << " at the lesson " << Lesson();
        return condition();
    }
    bool ObeyUntilState(std::string_view state) {
        return ObeyUntil([&] { return _game.State() == state; }) && _game.RunUntilSettled(state);
    }
    bool ObeyUntilLesson(std::string_view lesson) {
        return ObeyUntil([&] { return Lesson() == lesson; });
    }

    /// Signs in as a new player who chooses that figure, and follows the first battle to that lesson.
    void LearnAs(const std::string& figure, std::string_view lesson = "Finale") {
        ASSERT_TRUE(_game.StartIn("Login") && _game.Tap("Guest") && _game.Tap("RandomName") && _game.Tap(figure));
        ASSERT_TRUE(_game.Tap("Create") && ObeyUntilLesson(lesson));
    }
    /// The player's creature of that kind on the field, if any.
    HVEntityUnit* Own(int32_t id) const {
        for (const auto& view : _game.Game.Scenes.FindFirst<UITutorialBattleHelper>()->BattleFieldEntity()) {
            if (view && view->Entity() && UITutorialBattleHelper::KindOf(*view).Id == id) return view->Entity();
        }
        return nullptr;
    }
    /// The cards that the player has played.
    static std::vector<int32_t> Played() {
        std::vector<int32_t> played;
        for (const auto& [tick, deploys] : HVBattleAgent::Instance().BattleField()->CmdQueue) {
            for (const auto& deploy : deploys) {
                if (deploy.OwnCamp == 1) played.push_back(deploy.Card->CardId);
            }
        }
        return played;
    }

    WholeGame _game;
    std::vector<std::string> _lessons;
    bool _takesScreenshots = false;
};

TEST_F(Tutorial, LeadsANewcomerWhoAlsoFumblesThroughAWonBattleToTheLobby) {
    _takesScreenshots = true;
    ASSERT_NO_FATAL_FAILURE(LearnAs("Female"));
    const HVBattleField& field = *HVBattleAgent::Instance().BattleField();
    EXPECT_EQ(Played(), (std::vector{100010100, 100010200, 200030400})) << "runners, brute, spell, and nothing else";

    // Even one who plays nothing more holds the larger part.
    ASSERT_TRUE(ObeyUntil([&] { return field.IsBattleEnd; }));
    EXPECT_EQ(field.Winner, HVCamp::Player1);
    EXPECT_GT(field.GridP1(), field.GridP2());

    ASSERT_TRUE(ObeyUntilState("Lobby"));
    EXPECT_EQ(_lessons, (std::vector<std::string>{"Overture", "Welcome", "FirstCard", "Colours",  "Energy", "March",
                                                  "Lane",     "Rivals",  "Block",     "Approach", "Spell",  "Fight",
                                                  "Winning",  "Finale",  "Enough",    "Bravo",    "Pack",   "Interval",
                                                  "ToDecks",  "Deck",    "Farewell"}));
    const auto progress = _game.Servers.ReadPlayer(HVBattleAgent::Instance().PlayerName).Progress;
    EXPECT_EQ(progress.TutorialProgress, 999);
    EXPECT_EQ(progress.DailyRewardLevel, 2) << "the pack was taken";
    EXPECT_EQ(Foundation::Clock::Current().TimeScale(), 1);
    EXPECT_EQ(GameSystemConfig::Instance().LayerMask.Bits, 8192u);
}

TEST_F(Tutorial, WhoeverIsChosenTakesTheStageWithADeckThatFitsTheLessons) {
    ASSERT_NO_FATAL_FAILURE(LearnAs("Male", "Spell"));
    constexpr int32_t lanternGuard = 500030100;
    HVEntityUnit* guard = Own(lanternGuard);
    ASSERT_TRUE(guard);
    EXPECT_FALSE(guard->DamageShield()) << "the spell could give him none";
    bool gotShield = false;
    guard->OnSetDamageShieldStateEvent.Add([&](int32_t, bool isShielded) { gotShield |= isShielded; });
    ASSERT_TRUE(ObeyUntilLesson("Winning"));
    EXPECT_TRUE(gotShield) << "as the lesson says";

    ASSERT_TRUE(ObeyUntilLesson("Finale"));
    EXPECT_EQ(Played(), (std::vector{100020300, 100030100, 200030400})) << "dancer, guard, spell";
    const HVBattleField& field = *HVBattleAgent::Instance().BattleField();
    ASSERT_TRUE(ObeyUntil([&] { return field.IsBattleEnd; }));
    EXPECT_GT(field.GridP1(), field.GridP2());

    const auto scholar = _game.Servers.ReadPlayer(HVBattleAgent::Instance().PlayerName);
    EXPECT_EQ(scholar.SelectedDeck().Profession, static_cast<int32_t>(HVProfession::Sage));
    const auto* portrait =
        Gameplay::AttributeData::IconAvatarSoParser::Instance()->TryGetData(scholar.Progress.SelectedHeadIconId);
    EXPECT_EQ(portrait->IconId, "head_profession_2");
    ASSERT_TRUE(ObeyUntilLesson("Bravo"));
    EXPECT_EQ(_game.Find("Hero/Figure")->Get<Engine::CanvasImage>()->Sprite(),
              Engine::AssetTable::Current().Load<Engine::Sprite>("sprites/characters/100000002_DeckEditor"));
}

TEST_F(Tutorial, AfterARestartABattleStartsAgainAndTheLobbyGoesOnWhereItWas) {
    const auto restart = [&] {
        _game.Restart();
        _lessons.clear();
        return _game.RunUntilSettled("Login") && _game.Tap("Enter");
    };
    ASSERT_TRUE(StartAtProgress(0) && ObeyUntilLesson("Block"));
    ASSERT_TRUE(restart() && ObeyUntilLesson("ToDecks"));
    EXPECT_EQ(std::ranges::count(_lessons, "FirstCard"), 1);
    EXPECT_EQ(Stored(), 11);
    ASSERT_TRUE(restart() && ObeyUntilState("Lobby"));
    std::erase(_lessons, "Interval");
    EXPECT_EQ(_lessons, (std::vector<std::string>{"ToDecks", "Deck", "Farewell"}));
    EXPECT_EQ(Stored(), 999);
}

TEST_F(Tutorial, CanBeSkippedWhileItHoldsTheBattle) {
    ASSERT_TRUE(StartAtProgress(0) && ObeyUntilLesson("FirstCard"));
    ASSERT_TRUE(_game.Tap("AskSkip") && _game.Tap("KeepLearning") && _game.RunUntilGone("SkipDialog"));
    for (int times = 0; times < 3; ++times) {
        _game.Frame(3);
        _game.Press(Engine::Key::Escape);
        ASSERT_TRUE(_game.RunUntilShown("SkipDialog"));
        _game.Frame(3);
        _game.Press(Engine::Key::Escape);
        ASSERT_TRUE(_game.RunUntilGone("SkipDialog"));
    }
    EXPECT_EQ(Lesson(), "FirstCard");
    ASSERT_TRUE(_game.Tap("AskSkip") && _game.RunUntilShown("SkipTutorial"));
    ExpectTextsFit(_game, [] {});
    _game.Run(1);
    const Engine::Vec2 place = _game.PlaceOf("SkipTutorial");
    _game.Press(place);
    for (auto* flow : _game.Game.Scenes.FindAll<UITutorialFlow>()) {
        if (flow->Object().Name() == "Hold") flow->FlowEvents.front().IsReady = true;  // due in the frame of the tap
    }
    _game.Release(place);
    ASSERT_TRUE(_game.RunUntilSettled("Lobby"));
    EXPECT_EQ(_game.Take(Engine::ConsoleEntryType::Warning, "event:/Music/Victory"), 0) << "nobody has won";
    EXPECT_FALSE(HVBattleAgent::Instance().IsBattleReady()) << "it would go on behind the lobby";
    EXPECT_FALSE(HVSimpleCmdAgent::CheckIsArcadeMode()) << "the console would never reach the server again";
    EXPECT_FALSE(DataDepositoryCenter::Contains(DataKeys::ArtSceneName.Name)) << "the next battle would come here too";
    EXPECT_EQ(Stored(), 999);
    EXPECT_EQ(GameSystemConfig::Instance().LayerMask.Bits, 8192u);
}

TEST_F(Tutorial, TheBackKeyAsksNothingBehindTheLoadingScreen) {
    const auto isLoading = [&] { return _game.ShowsLoadingScreen(); };
    ASSERT_TRUE(StartAtProgress(0) && _game.RunUntil(isLoading));
    while (isLoading())
        _game.Press(Engine::Key::Escape);
    _game.Run(0.5);
    EXPECT_FALSE(_game.IsShown("SkipDialog"));
    ASSERT_TRUE(ObeyUntilLesson("Welcome"));
    _game.Press(Engine::Key::Escape);
    EXPECT_TRUE(_game.RunUntilShown("SkipDialog"));
}

TEST_F(Tutorial, AMissedDragLeavesNoForbiddenGroundOnTheField) {
    ASSERT_TRUE(StartAtProgress(0) && ObeyUntilLesson("FirstCard") && _game.RunUntilShown("DragStart"));
    _game.Drag(PointOf("DragStart"), PointOf("DragTarget"), /*release=*/false);
    EXPECT_TRUE(_game.Find("DeployMask"));
    _game.Release(PointOf("DragStart"));
    _game.Run(0.3);
    EXPECT_EQ(Lesson(), "FirstCard");
    EXPECT_FALSE(_game.Find("DeployMask"));
}

TEST_F(Tutorial, CanBeSkippedInTheLobbyWithoutATapGoingThroughTheQuestion) {
    ASSERT_TRUE(StartAtProgress(11) && ObeyUntilLesson("ToDecks") && _game.Tap("HungSkip"));
    _game.Tap(PointOf("TapFinger"));
    _game.Run(1);
    EXPECT_EQ(Stored(), 11);
    for (int presses = 0; presses < 2; ++presses) {
        _game.Press(Engine::Key::Escape);
        _game.Run(0.2);
    }
    EXPECT_FALSE(_game.Game.Scenes.Find("UI_PopupConfirm")) << "the second was for the question, too";
    ASSERT_TRUE(_game.Tap("HungSkip") && _game.Tap("SkipTutorial") && _game.RunUntilSettled("Lobby"));
    EXPECT_EQ(Stored(), 999);
}

TEST_F(Tutorial, TheBackKeyLeavesMenuAndPageTogetherInALesson) {
    ASSERT_TRUE(StartAtProgress(11) && ObeyUntilLesson("Deck"));
    _game.Run(1);
    for (int times = 0; times < 2; ++times) {
        _game.Press(Engine::Key::Escape);
        ASSERT_TRUE(_game.RunUntilShown("SkipDialog"));
        _game.Run(0.5);
        _game.Press(Engine::Key::Escape);
        ASSERT_TRUE(_game.RunUntilGone("SkipDialog"));
        _game.Run(0.5);
    }
    EXPECT_EQ(_game.Game.Scenes.FindFirst<UILobbyMenu>()->ActiveIndex(), 1);
    EXPECT_EQ(Lesson(), "Deck");
}

TEST_F(Tutorial, ALinkLostWhileItHoldsTheBattleLeadsBackToIt) {
    ASSERT_TRUE(StartAtProgress(0) && ObeyUntilLesson("FirstCard"));
    _game.Frame(2);
    _game.Servers.Restart();
    ASSERT_TRUE(_game.RunUntilShown("PopupConfirm", 60) && _game.Confirm());
    ASSERT_TRUE(ObeyUntilLesson("Colours"));
    _game.TakeErrors();
}

TEST_F(Tutorial, RefusedReportsHoldNobodyUpAndTheStepComesAgain) {
    _game.Servers.Fail("31/12=Refuse:1*-1");
    ASSERT_TRUE(StartAtProgress(11) && ObeyUntilLesson("Farewell"));
    EXPECT_EQ(Stored(), 11);
    ASSERT_TRUE(ObeyUntilLesson("ToDecks"));
}

TEST_F(Tutorial, FlowsFireOnceInOrderAndTheirRepeatsEnd) {
    ASSERT_TRUE(EnterArcadeBattle(_game));  // as a regular player, who is at step 100, sub-step 9
    _game.Build(R"([{"UITutorialBattleHelper": {}, "children": [
        {"name": "Flow", "UITutorialFlow": {"TutorialProgress": 100, "SubProgress": 9, "FlowEvents": [
            {"CondType": "SubProgressPassTo", "SubProgress": 9, "Actions": [{"ActionType": "Deploy",
                "DeployCardID": 100030100, "DeployPos": [0, 6.5], "ShowTime": true, "DelayTimeSecs": 1, "IsRepeat": true}]},
            {"CondType": "Deploy", "EntityCamp": 2, "Actions": [
                {"ActionType": "Deploy", "DeployCardID": 100030100, "DeployPos": [3, 6.5]}]},
            {"CondType": "EntityHP", "EntityCamp": 1, "IsAbove": true, "Actions": [
                {"ActionType": "StopDelayAndRepeat", "TutorialFlow": "."}]},
            {"Actions": [{"ActionType": "ManaBoost"}, {"ActionType": "SendQuestProgress", "QuestArg": 7}]}]}},
        {"name": "Earlier", "UITutorialFlow": {"TutorialProgress": 100, "SubProgress": 8}},
        {"name": "OtherStep", "UITutorialFlow": {"SubProgress": 9}}]}])");
    _game.Frame();
    auto& helper = *_game.Game.Scenes.FindFirst<UITutorialBattleHelper>();
    auto& flow = *_game.Find("Flow")->Get<UITutorialFlow>();
    EXPECT_FALSE(_game.Find("Earlier") || _game.Find("OtherStep"));
    int enemies = 0;
    helper.OnDeployCallback.Add([&](int32_t, int32_t camp) { enemies += camp == 2; });

    _game.Run(2.4);
    EXPECT_EQ(enemies, 3) << "two repeats, and one answer to the first of them";
    EXPECT_TRUE(flow.FindEntity(500030100, 2));
    EXPECT_FALSE(flow.FindEntity(-1, 1));
    helper.Deploy(1, 100030100, 1, {0, -6.5f});
    _game.Run(3);
    EXPECT_EQ(enemies, 3);

    helper.HighlightHandCard(7);
    flow.CallFlowEvent(4);
    EXPECT_EQ(_game.TakeErrors("no mask 7") + _game.TakeErrors("no event 4"), 2);

    // Without its boost the energy fills no faster in the last minute.
    const auto energyOfFourSeconds = [&] {
        auto& status = *HVBattleAgent::Instance().PlayerBattleInfoData();
        status.UpdateFromPlayerTickInfoData({});
        _game.Run(4);
        return status.FloatMana();
    };
    const float before = energyOfFourSeconds();
    flow.CallFlowEvent(3);
    EXPECT_EQ(_game.Take(Engine::ConsoleEntryType::Log, "[HVQuestAgent.SendReqProgressByClient] questArg = 7"), 1);
    _game.Run(60);
    EXPECT_NEAR(energyOfFourSeconds(), before, 0.2f);
    helper.SetManaBoost(true);
    EXPECT_GT(energyOfFourSeconds(), before * 1.5f);
}

}  // namespace
}  // namespace Tavro
