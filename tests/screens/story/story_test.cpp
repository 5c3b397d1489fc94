#include <gtest/gtest.h>

#include "engine/canvas/button.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/canvas_image.h"
#include "engine/text/localisation.h"
#include "flow/scenes/multi_scene_manager.h"
#include "media/audio/audio_manager.h"
#include "screens/dialogue/say_dialog.h"
#include "screens/story/chapter_list.h"
#include "screens/story/deck_viewer.h"
#include "screens/story/section_list.h"
#include "services/agents/card_agent.h"
#include "services/story/scenario_system.h"
#include "support/game/playing.h"
#include "ui/tweens/tween_animation_controller.h"

namespace Tavro {
namespace {

using namespace Gameplay::Halvane;
using Gameplay::Dialogue::SayDialog;

class Story : public testing::Test {
protected:
    Story() { _game.FrameTime = 0.05; }

    bool OpenAt(int32_t chapter, int32_t section, int32_t state) {
        _game.Servers.AddPlayer("Ann", [&](DevServer::Player& ann) {
            DevServer::LocalWorld::MakeRegular(ann);
            ann.Progress.ScenarioProgressMain = chapter;
            ann.Progress.ScenarioProgressSub = section;
            ann.Progress.ScenarioProgressState = state;
        });
        return EnterLobby(_game) && OpenFromLobby();
    }
    bool OpenFromLobby() { return _game.Tap("StoryEntry") && _game.RunUntilSettled("Scenario"); }
    bool OpenSections() { return _game.Tap("OpenChapter") && _game.RunUntilGone("ChapterList"); }
    bool StartBattle(const std::string& section) {
        return _game.Tap(section) && _game.Tap("Go") && _game.RunUntilSettled("ScenarioBattle");
    }

    /// A letter for each section: received, open or locked.
    std::string Sections() {
        _game.Run(0.5);
        std::string marks;
        for (const auto* button : _game.Game.Scenes.FindAll<UIScenarioSectionButton>()) {
            EXPECT_NE(button->NotOpenMask->IsActive(), button->Button->IsInteractable());
            marks += button->NotOpenMask->IsActive()                        ? 'L'
                     : button->ReceivedMark->Object().LocalScale().x > 0.9f ? 'R'
                                                                            : 'O';
        }
        return marks;
    }

    SayDialog* WaitingDialog() const {
        auto* dialog = _game.Game.Scenes.FindFirst<SayDialog>();
        return dialog && dialog->IsWaitingForInput() ? dialog : nullptr;
    }
    /// Taps through the lines until the condition holds, and counts them.
    int ReadUntil(const std::function<bool()>& condition) {
        int lines = 0;
        while (_game.RunUntil([&] { return condition() || WaitingDialog(); }) && !condition()) {
            _game.Tap(Engine::Vec2(300, 600));
            ++lines;
        }
        return lines;
    }
    static bool IsFighting() { return HVBattleAgent::Instance().BattleField()->CurTick > 0; }

    WholeGame _game;
};

TEST_F(Story, ASectionIsPlayedFromTheListToItsRewardAndTheNextIsOpenAfterARestart) {
    ASSERT_TRUE(OpenAt(1, 1, 0) && OpenSections());
    EXPECT_EQ(Sections(), "OLL");
    ASSERT_TRUE(StartBattle("Section1") && _game.RunUntil([&] { return WaitingDialog(); }));
    EXPECT_TRUE(_game.ShowsText("all 12 lamps"));
    EXPECT_EQ(_game.Take(Engine::ConsoleEntryType::Warning, "event:/Music/Battle"), 0) << "it begins with the battle";
    _game.Screenshot("story_prompter");
    EXPECT_EQ(ReadUntil([&] { return WaitingDialog() && _game.ShowsText("catch us"); }), 2);
    ScreenshotScreen(_game, "story_dialogue");
    EXPECT_FALSE(IsFighting());
    EXPECT_EQ(ReadUntil(IsFighting), 1);
    EXPECT_FALSE(_game.IsShown("StoryScreen"));

    ASSERT_TRUE(PlayCard(_game, 0, {0, -6.5f}) && PlayCard(_game, 1, {2, -6.5f}));
    EndArcadeBattle(HVCamp::Player1);
    ASSERT_TRUE(_game.RunUntilShown("Continue") && _game.Tap("Continue"));
    EXPECT_EQ(ReadUntil([&] { return _game.State() != "ScenarioBattle"; }), 2);

    ASSERT_TRUE(_game.RunUntilSettled("Scenario") && _game.RunUntilShown("RewardPopup"));
    EXPECT_FALSE(_game.IsShown("ChapterList"));
    ASSERT_TRUE(_game.Tap("TakeReward") && _game.RunUntilShown("CurrencyShow") && _game.RunUntilGone("RewardPopup"));
    EXPECT_EQ(Sections(), "ROL");
    EXPECT_EQ(_game.Servers.ReadPlayer("Ann").Progress.Money, 10'050);

    _game.Restart();
    ASSERT_TRUE(_game.RunUntilSettled("Login") && _game.Tap("Enter") && EnterLobby(_game) && OpenFromLobby());
    ASSERT_TRUE(OpenSections());
    EXPECT_EQ(Sections(), "ROL");
    ASSERT_TRUE(_game.Tap("ToChapters") && _game.RunUntilGone("SectionList"));
    EXPECT_TRUE(_game.Tap("Back") && _game.RunUntilSettled("Lobby"));
}

TEST_F(Story, AQuietEndingStaysQuietHoweverSoonTheResultIsLeft) {
    ASSERT_TRUE(OpenAt(5, 1, 0) && OpenSections() && _game.Tap("Section1") && _game.Tap("SwitchDeck"));
    ASSERT_TRUE(_game.Tap("Go") && _game.RunUntilSettled("ScenarioBattle"));
    ReadUntil(IsFighting);
    EndArcadeBattle(HVCamp::Player1);
    ASSERT_TRUE(_game.RunUntilShown("Continue") && _game.Tap("Continue"));
    ASSERT_TRUE(_game.RunUntil([&] { return WaitingDialog(); }));
    _game.Run(8);
    EXPECT_FALSE(Framework::AudioManager::Instance()->IsMusicPlaying());
}

TEST_F(Story, ALostBattleHasNoEndingAndWinsNothing) {
    ASSERT_TRUE(OpenAt(1, 2, 0) && OpenSections() && StartBattle("Section2"));
    ReadUntil(IsFighting);
    EndArcadeBattle(HVCamp::Player2);
    ASSERT_TRUE(_game.RunUntilShown("Continue"));
    EXPECT_EQ(_game.Find("OwnFigure")->Get<Engine::CanvasImage>()->Sprite(),
              Engine::AssetTable::Current().Load<Engine::Sprite>("sprites/characters/100000001_Defeated"));
    ASSERT_TRUE(_game.Tap("Continue") && _game.RunUntilSettled("Scenario"));
    EXPECT_EQ(Sections(), "ROL");
    EXPECT_FALSE(_game.IsShown("RewardPopup"));
}

TEST_F(Story, ABattleOfTheServersThatComesInTheMiddleOfOneIsFought) {
    ASSERT_TRUE(OpenAt(1, 1, 0) && OpenSections() && StartBattle("Section1"));
    ReadUntil(IsFighting);
    HVMatchAgent::Instance().SendReqMatchRank();  // as if a search had been called off on a line that was gone
    EXPECT_TRUE(_game.RunUntilState("ReinitBattle") && RunUntilFighting(_game));
}

TEST_F(Story, TheLastSectionHasItsOwnArenaAndOpponentAndNothingFollowsIt) {
    ASSERT_TRUE(OpenAt(10, 3, 0));
    Engine::Localisation::Current().SetLanguage("Japanese");
    ASSERT_TRUE(OpenSections() && _game.Tap("Section3"));
    const size_t decks = HVCardAgent::Instance().DeckList().size();
    ASSERT_TRUE(_game.Tap("SwitchDeck") && _game.RunUntilShown("Go"));
    EXPECT_EQ(HVCardAgent::Instance().DeckList().size(), decks + 1) << "the player had none for this hero";
    ASSERT_TRUE(_game.Tap("Go") && _game.RunUntilSettled("ScenarioBattle"));
    EXPECT_TRUE(_game.Game.Scenes.Find("BattleArt_Night"));
    EXPECT_EQ(ReadUntil(IsFighting), 3);
    EXPECT_TRUE(_game.ShowsText("苔夫人")) << "her name in the player's language";
    EXPECT_EQ(_game.Find("Opponent")->FindRecursively("Head")->Get<Engine::CanvasImage>()->Sprite(),
              Engine::AssetTable::Current().Load<Engine::Sprite>("sprites/heads/head_madame_moss"));
    EXPECT_EQ(Framework::AudioManager::Instance()->MusicEventPath(), "event:/Music/Battle");
    _game.Run(20);
    EXPECT_GT(HVBattleAgent::Instance().BattleField()->GridP2(), 20) << "she plays";

    EndArcadeBattle(HVCamp::Player1);
    ASSERT_TRUE(_game.RunUntilShown("Continue") && _game.Tap("Continue"));
    EXPECT_EQ(ReadUntil([&] { return WaitingDialog() && _game.TextOf("SayDialog/NamePlate") == "苔夫人"; }), 2);
    EXPECT_EQ(ReadUntil([&] { return WaitingDialog() && _game.IsShown("TheEnd"); }), 1) << "the curtain call";
    _game.Run(1.5);
    ScreenshotScreen(_game, "story_curtain_call");
    ReadUntil([&] { return _game.State() != "ScenarioBattle"; });
    ASSERT_TRUE(_game.Tap("TakeReward") && _game.RunUntilShown("RevealCanvas"));
    _game.Run(4);
    ASSERT_TRUE(_game.Tap("RevealButton") && _game.RunUntilGone("RewardPopup"));
    EXPECT_EQ(Sections(), "RRR");
    EXPECT_FALSE(_game.IsShown("UnlockPopup"));
}

TEST_F(Story, ChaptersOpenInTurnAndTakeOnlyDecksOfTheirProfession) {
    ASSERT_TRUE(OpenAt(3, 2, 0));
    for (const auto* button : _game.Game.Scenes.FindAll<UIScenarioChapterButton>())
        EXPECT_EQ(button->IsLocked(), button->Chapter > 3) << button->Chapter;
    ASSERT_TRUE(_game.Tap("Chapter4"));
    EXPECT_TRUE(_game.ShowsText("HV2/Character/100000003/Desc"));
    ScreenshotScreen(_game, "story_chapters");
    ASSERT_TRUE(OpenSections());
    EXPECT_EQ(Sections(), "ROL");
    ScreenshotScreen(_game, "story_sections");

    ASSERT_TRUE(_game.Tap("ToChapters") && _game.Tap("Chapter2") && OpenSections());
    EXPECT_EQ(Sections(), "RRR");
    ASSERT_TRUE(_game.Tap("Section3") && _game.RunUntilShown("WrongDeck"));
    EXPECT_FALSE(_game.IsShown("Go"));
    ScreenshotScreen(_game, "story_wrong_deck");
    ASSERT_TRUE(_game.Tap("SwitchDeck") && _game.RunUntilShown("Go"));
    EXPECT_EQ(_game.TextOf("DeckName"), "Tide and Bell");
    ScreenshotScreen(_game, "story_deck");
    const int32_t deckOfTheStory = _game.Servers.ReadPlayer("Ann").SelectedDeckId;
    ASSERT_TRUE(_game.Tap("NextDeck") && _game.RunUntilShown("WrongDeck"));
    ASSERT_TRUE(_game.Tap("DeckViewer/EditDeck") && _game.RunUntilShown("EditedDeck"));
    _game.Run(1);
    ScreenshotScreen(_game, "story_deck_editor");
    ASSERT_TRUE(_game.Tap("DeckEditor/Back") && _game.RunUntilGone("DeckEditor"));

    const auto* editor =
        _game.Build(R"([{"name": "Editor", "ScenarioCardEditorScaler": {"Title": "T", "ScrollList": "L"},
        "children": [{"name": "T", "size": 100}, {"name": "L", "size": 100}]}])");
    _game.Frame();
    const auto& scaler = *editor->Roots()[0]->Get<ScenarioCardEditorScaler>();
    EXPECT_EQ(scaler.Title->Position().y, 80);
    EXPECT_EQ(Engine::Vec2(scaler.ScrollList->Position().y, scaler.ScrollList->Height()), Engine::Vec2(40, 180));

    _game.Servers.Restart();
    ASSERT_TRUE(_game.RunUntilShown("PopupConfirm", 60) && _game.Confirm() && ReturnToLobby(_game));
    EXPECT_FALSE(UIScenarioSectionList::IsShowing());
    _game.TakeErrors();

    // Other battles keep their deck, also when the story was left in an unusual way.
    EXPECT_NE(deckOfTheStory, 0);
    EXPECT_EQ(_game.Servers.ReadPlayer("Ann").SelectedDeckId, 0);
}

TEST_F(Story, TheBackKeyPressedWhileTheSectionsOpenLeavesNoEmptyScreen) {
    ASSERT_TRUE(OpenAt(1, 1, 0));
    for (int frames = 0; frames < 4; ++frames) {
        ASSERT_TRUE(_game.Tap("OpenChapter")) << "after the key in frame " << frames - 1;
        _game.Frame(frames);
        _game.Press(Engine::Key::Escape);
        _game.Run(1.5);
        if (_game.IsShown("SectionList")) _game.Tap("ToChapters");
    }
    EXPECT_TRUE(_game.RunUntilShown("ChapterList"));
}

TEST_F(Story, ARefusedClaimIsLeftByTheBackButtonAndAChaptersLastOneOpensTheNext) {
    ASSERT_TRUE(OpenAt(1, 3, 1) && OpenSections());
    ScreenshotScreen(_game, "story_reward");
    _game.Servers.Fail("31/14=Refuse:20");
    ASSERT_TRUE(_game.Tap("TakeReward"));
    _game.Run(1);
    EXPECT_FALSE(_game.Find("TakeReward")->Get<Engine::Button>()->IsInteractable());

    ASSERT_TRUE(_game.Tap("ToChapters") && OpenSections() && _game.Tap("TakeReward"));
    ASSERT_TRUE(_game.RunUntilShown("CurrencyShow"));
    EXPECT_FALSE(_game.IsShown("RevealCanvas")) << "the coins fly first";
    ASSERT_TRUE(_game.RunUntilShown("RevealCanvas"));
    EXPECT_FALSE(_game.IsShown("UnlockPopup")) << "behind the reward";
    _game.Run(3);
    ASSERT_TRUE(_game.Tap("RevealButton") && _game.RunUntilGone("RewardPopup"));
    EXPECT_TRUE(_game.IsShown("UnlockPopup") && _game.ShowsText("HV2/Story/Sage"));
    ScreenshotScreen(_game, "story_new_chapter");
    ASSERT_TRUE(_game.Tap("UnlockDone") && _game.Tap("ToChapters") && _game.Tap("Chapter2"));
    EXPECT_EQ(ScenarioSystem::Instance().SelectedChapter, 2);
}

TEST_F(Story, ARewardThatComesAfterItsScreenWasLeftIsAskedForOnceAndShown) {
    ASSERT_TRUE(OpenAt(1, 3, 1) && OpenSections());
    _game.Servers.Fail("31/14=Delay:8000");
    ASSERT_TRUE(_game.Tap("TakeReward") && _game.Tap("ToChapters") && OpenSections());
    ASSERT_TRUE(_game.RunUntilShown("RewardPopup"));
    _game.Run(0.5);
    _game.Screenshot("story_reward_awaited");
    EXPECT_FALSE(_game.Find("TakeReward")->Get<Engine::Button>()->IsInteractable());
    ASSERT_TRUE(_game.RunUntilShown("CurrencyShow") && _game.RunUntilShown("RevealCanvas"));
    _game.Run(3);
    ASSERT_TRUE(_game.Tap("RevealButton") && _game.RunUntilGone("RevealCanvas"));
    EXPECT_FALSE(_game.IsShown("RewardPopup"));
    EXPECT_TRUE(_game.Tap("UnlockDone") && _game.Tap("ToChapters"));
}

TEST_F(Story, ABattleThatIsTakenUpLateIsFoughtOnItsOwnStage) {
    ASSERT_TRUE(EnterMatchedBattle(_game));
    _game.EndClient();
    _game.Servers.Fail("27/3=Delay:5000");  // whether there is a battle to take up
    ASSERT_TRUE(_game.StartAs("Ann") && _game.RunUntilSettled("Lobby") && OpenFromLobby());
    EXPECT_TRUE(_game.RunUntilState("ReinitBattle"));
}

TEST_F(Story, ABattleThatEndsBeforeItIsEnteredLeavesThePlayerWhereHeIs) {
    ASSERT_TRUE(EnterLobby(_game) && _game.Tap("StoryEntry") &&
                _game.RunUntil([] { return Framework::MultiSceneManager::Instance()->Progress() < 1; }));
    HVBattleAgent::Instance().NormalStart({});
    HVBattleAgent::Instance().OnBattleResult();
    ASSERT_TRUE(_game.RunUntilSettled("Scenario"));
    _game.Run(1);
    EXPECT_EQ(_game.State(), "Scenario");
}

}  // namespace
}  // namespace Tavro
