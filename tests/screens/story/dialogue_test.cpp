#include <gtest/gtest.h>

#include <set>
#include <typeindex>

#include "battle/session/arcade_mode.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/canvas_group.h"
#include "engine/canvas/canvas_image.h"
#include "engine/canvas/text.h"
#include "engine/render/renderer.h"
#include "engine/text/localisation.h"
#include "framework/message_cmd.h"
#include "media/audio/audio_manager.h"
#include "screens/dialogue/audio_commands.h"
#include "screens/dialogue/say_command.h"
#include "screens/dialogue/say_dialog.h"
#include "screens/dialogue/say_exporter.h"
#include "services/story/scenario_system.h"
#include "simulation/packed_records.h"
#include "support/game/whole_game.h"
#include "tables/activity_rows.h"
#include "tables/battle_rows.h"
#include "ui/game_system_config.h"

namespace Tavro {
namespace {

using namespace Gameplay::Dialogue;

class Dialogues : public testing::Test {
protected:
    void SetUp() override {
        _game.FrameTime = 0.05;
        ASSERT_TRUE(_game.StartAtScene("Empty"));
    }

    /// Its commands begin in the frame that this runs.
    Flowchart& Play(const std::string& commands) {
        _game.Build(R"([{"template": "ui/screen", "name": "Opening", "Stage": {"_defaultPosition": "Box"},
            "CustomTag": [{"TagStartSymbol": "[", "TagEndSymbol": "]", "ReplaceTagStartWith": "<color=teal>",
                           "ReplaceTagEndWith": "</color>"},
                          {"TagStartSymbol": "~", "ReplaceTagStartWith": "…", "ReplaceTagEndWith": "never"}],
            "Flowchart": {"Variables": [{"Name": "Who", "Text": "Bo"}, {"Name": "Tint", "Kind": "Colour", "Colour": "white"},
                                        {"Name": "Var", "Kind": "Sprite", "Sprite": "ui/art/sun"}],
                          "Blocks": [{"Name": "Lines", "StartsWhenActivated": true, "Commands": [)" +
                    commands + R"(]}]},
            "children": [{"name": "Ann", "Character": {"_name": "Ann"}, "SpriteRenderer": {}},
                         {"name": "Bo", "Character": {"_name": "Bo"}, "SpriteRenderer": {}},
                         {"name": "Sound", "StorraAudioEvent": {}}, {"name": "Box", "size": 200, "at": [100, 0]},
                         {"name": "Line", "style": "body", "size": 900, "SayDialog": {"_storyText": "."}}]}])");
        _game.Frame();
        return *_game.Find("Opening")->Get<Flowchart>();
    }
    static std::string Say(const std::string& who, const std::string& text, const std::string& more = {}) {
        return R"({"HVSayCommand": {"_character": ")" + who + R"(", "_skeletonAnimation": ")" + who +
               R"(", "_localizeSetting": {"Text": ")" + text + "\"}" + more + "}}";
    }
    template <class T>
    T& The(const char* name) {
        return *_game.Find(name)->Get<T>();
    }
    void ReadOn() {
        ASSERT_TRUE(_game.RunUntil([&] { return The<SayDialog>("Line").IsWaitingForInput(); }));
        _game.Press(Engine::Key::Space);
    }
    /// Its sorting order, and how dark it is.
    std::pair<int, float> LookOf(const char* name) {
        return {The<Engine::Renderer>(name).SortingOrder, The<Engine::Renderer>(name).Block.Get<float>("_FillPhase")};
    }
    static std::vector<std::string> Summaries(const Flowchart& chart) {
        std::vector<std::string> summaries;
        for (const auto& command : chart.Blocks[0].Commands)
            summaries.push_back(command->GetSummary());
        return summaries;
    }

    WholeGame _game;
};

TEST_F(Dialogues, TheSpeakerStandsInTheLightAndLinesWaitForATap) {
    auto& chart = Play(Say("Ann", "Hello, [{$Who}]~ 你好, and a good evening", R"(, "_showAlways": false)") + "," +
                       Say("Bo", "Well") + "," + Say("Ann", " met", R"(, "_extendPrevious": true)"));
    const auto& dialog = The<SayDialog>("Line");
    const std::string first = "Hello, <color=teal>Bo</color>… 你好, and a good evening";
    EXPECT_EQ(dialog.Line(), first);
    EXPECT_EQ(LookOf("Ann"), std::pair(3, 0.0f));
    for (int frame = 0; frame < 6; ++frame, _game.Frame())
        EXPECT_EQ(Engine::ReadMarkup(The<Engine::Text>("Line").Content()).Plain, Engine::ReadMarkup(first).Plain);
    _game.Tap(Engine::Vec2(10));
    EXPECT_EQ(The<Engine::Text>("Line").Content(), first) << "the first tap only writes it out";
    ReadOn();
    EXPECT_EQ(std::pair(LookOf("Ann"), LookOf("Bo")), std::pair(std::pair(1, 0.6f), std::pair(3, 0.0f)));
    ReadOn();
    EXPECT_EQ(std::pair(LookOf("Ann"), LookOf("Bo")), std::pair(std::pair(3, 0.0f), std::pair(1, 0.6f)));
    EXPECT_EQ(dialog.Line(), "Well met");
    EXPECT_EQ(Summaries(chart)[1] + Summaries(chart)[2], "Bo: \"Well\"EXTEND: \" met\"");
    ReadOn();
    EXPECT_FALSE(chart.IsExecuting());

    chart.ExecuteBlock("Lines");
    EXPECT_EQ(dialog.Line(), "Well") << "the first is said once";
    chart.StopAllBlocks();
    _game.Run(1);
    EXPECT_FALSE(dialog.IsWaitingForInput());
    chart.Reset();
    chart.ExecuteBlock("Lines");
    EXPECT_EQ(dialog.Line(), first);
}

TEST_F(Dialogues, OnlyWhatIsToBeWaitedForHoldsTheBlock) {
    auto& chart = Play(R"({"FillColor": {}}, {"SetAlpha": {}}, {"PortraitPro": {}}, {"StorraLurexAudioFade": {}},
        {"SetAlpha": {"TargetRenderer": "Ann", "OpaqueBound": 0.75}},
        {"FillColor": {"_targetRenderer": "Ann", "_ratio": 1, "_time": 2}},
        {"FillColor": {"_targetRenderer": "Bo", "_targetColor": {"Variable": "Tint"}, "_ratio": 1, "_time": 0.5, "_toWait": true}},
        {"PortraitPro": {"UseVarSprite": true, "ScaleAnimeType": "Target", "UserScaleVector": [2, 2, 2], "Options": {
            "Character": "Bo", "Display": "Show", "WaitUntilFinished": true}}})");
    EXPECT_EQ(The<Engine::Renderer>("Ann").Block.Get<float>("_FadeStart"), 0.75f);
    _game.Run(0.4);
    EXPECT_FALSE(_game.Find("BoPortrait"));
    _game.Run(0.55);
    EXPECT_FALSE(chart.IsExecuting());
    EXPECT_EQ(LookOf("Bo").second, 1);
    EXPECT_EQ(The<Engine::Renderer>("Bo").Block.Get<Engine::Vec4>("_FillColor"), Engine::Vec4(1));
    EXPECT_LT(LookOf("Ann").second, 1);
    const auto& portrait = *The<Character>("Bo").PortraitImage;
    EXPECT_TRUE(portrait.Sprite());
    EXPECT_EQ(The<Engine::CanvasGroup>("BoPortrait").Alpha(), 1);
    EXPECT_LT(portrait.Object().LocalScale().x, 2);
    _game.Run(1);
    EXPECT_EQ(portrait.Object().LocalScale().x, 2);
    EXPECT_EQ(portrait.Rectangle().WorldCenter(), The<Engine::Rectangle>("Box").WorldCenter());

    const auto summaries = Summaries(chart);
    EXPECT_EQ(summaries[0], "Error: No target renderer selected");
    EXPECT_EQ(summaries[3], "Error: No AudioEvent set");
    EXPECT_EQ(summaries[4], "Ann: Fading from 0.75 to 0.5.");
    EXPECT_EQ(summaries[6], "Bo: Tint * 1 over 0.5 sec.");
}

TEST_F(Dialogues, SoundsAndMusicAreDelayedPausedAndFaded) {
    auto& chart = Play(R"({"StorraLurexMusicPlay": {"Event": "event:/Music/Story"}},
        {"StorraLurexMusicPauseResume": {}}, {"StorraLurexMusicPauseResume": {}},
        {"StorraLurexMusicPlay": {"Event": "event:/Music/Lobby", "DelayTime": 2}},
        {"StorraLurexAudioPlay": {"AudioEvent": "Sound", "Event": "event:/Music/Title"}},
        {"StorraLurexAudioVolume": {"AudioEvent": "Sound", "Volume": 0.5}},
        {"StorraLurexAudioFade": {"AudioEvent": "Sound"}}, {"StorraLurexMusicVolume": {"Volume": 0.5}})");
    const auto& audio = *Framework::AudioManager::Instance();
    const auto& sound = The<StorraAudioEvent>("Sound");
    EXPECT_FALSE(chart.IsExecuting() || audio.MusicEvent()->IsPaused());
    EXPECT_EQ(sound.GetVolume(), 0.5f);
    _game.Run(0.75);
    EXPECT_NEAR(sound.GetVolume(), 0.16f, 0.07f);
    EXPECT_EQ(audio.MusicEventPath(), "event:/Music/Story");
    _game.Run(1.4);
    EXPECT_EQ(audio.MusicEventPath(), "event:/Music/Lobby");
    EXPECT_TRUE(_game.RunUntil([&] { return !sound.IsPlaying(); }, 3));
    EXPECT_EQ(Summaries(chart)[5], "Set audio: Sound (StorraAudioEvent) with Volume: 0.5");
    EXPECT_EQ(Summaries(chart)[7], "Set Volume:0.5");
}

TEST_F(Dialogues, AFadeEndsWhenItsMusicGivesWayToOtherMusic) {
    Play(R"({"StorraLurexMusicPlay": {"Event": "event:/Music/Story"}}, {"StorraLurexMusicFade": {"DurationTime": 4}},
        {"StorraLurexMusicPlay": {"Event": "event:/Music/Lobby", "DelayTime": 0.2}},
        {"StorraLurexMusicPlay": {"Event": "event:/Music/Title", "DelayTime": 3}})");
    _game.Run(7);
    const auto* music = Framework::AudioManager::Instance()->MusicEvent();
    EXPECT_TRUE(music && music->IsPlaying());
    EXPECT_EQ(_game.Take(Engine::ConsoleEntryType::Warning, "set the volume"), 0);
}

TEST_F(Dialogues, TheExporterFillsGapsAndLeavesWhatFails) {
    auto& chart = Play(Say("Ann", "Three") + "," + Say("Bo", "Five") + R"(,
        {"HVSayCommand": {"_localizeSetting": {"Mode": "Update", "Term": "Nowhere", "Text": "Lost"}}},
        {"HVSayCommand": {"_localizeSetting": {"Mode": "Update", "Term": "UI/Story/Go", "Text": "Off we go"}}})");
    auto& exporter = *chart.Object().AddComponent<HVSayLocalizeExporter>();
    auto& texts = Engine::Localisation::Current();
    const std::string category = exporter.GetCategory("Opening");
    for (const char* key : {"1", "2", "4", "odd"})
        texts.SetText(category + key, "Taken");

    EXPECT_EQ(exporter.ExportHVSayTerms(chart), 3);
    EXPECT_EQ(texts.Translate(category + "3") + texts.Translate(category + "5"), "ThreeFive");
    EXPECT_EQ(texts.Translate("UI/Story/Go"), "Off we go");
    EXPECT_EQ(exporter.ExportHVSayTerms(chart), 0);
    EXPECT_EQ(_game.TakeErrors("Non integer key"), 1);
    EXPECT_EQ(_game.TakeErrors("Source not contains Term 'Nowhere'."), 2);
    EXPECT_EQ(Summaries(chart)[2], "\"Lost\"") << "a term without a text shows the line as it was written";
}

TEST_F(Dialogues, AStoryCanvasGoesBeforeTheStoryCamera) {
    _game.Build(R"([{"name": "Eye", "Camera": {}, "UIStroyCanvasHandle": {"_camera": "."}},
                    {"template": "ui/screen", "name": "Flat", "UIStroyTarget": {}}])");
    _game.Frame();
    EXPECT_EQ(The<Engine::Canvas>("Flat").Mode(), Engine::CanvasMode::Camera);
    EXPECT_TRUE(The<Engine::Canvas>("Flat").HasOwnCamera());
}

TEST_F(Dialogues, OfEverySectionEndFitInEveryLanguageAndUseEveryCommand) {
    std::set<std::type_index> used;
    for (const auto& section : Gameplay::AttributeData::ScenarioSoParser::Instance()->Data()) {
        SCOPED_TRACE(section.Title);
        _game.Game.Scenes.Load(section.Scene);
        _game.Frame(3);
        _game.Find("Theatre")->FindRecursively("StoryScreen")->SetActive(true);
        for (const std::string kind : {"Opening", "Ending"}) {
            auto& dialogue = *_game.Find("Theatre")->FindRecursively(kind + std::to_string(section.SubLevel));
            const auto& chart = *dialogue.Get<Flowchart>();
            EXPECT_TRUE(dynamic_cast<InvokeEvent*>(chart.Blocks.back().Commands.back().get()));
            for (const auto& command : chart.Blocks.back().Commands)
                used.insert(typeid(*command.get()));
            for (const char* language : {"Japanese", "Chinese (Traditional)", "English"}) {
                Engine::Localisation::Current().SetLanguage(language);
                dialogue.SetActive(true);
                _game.Frame();
                for (int taps = 0; chart.IsExecuting() && taps < 40; ++taps) {
                    _game.Tap(Engine::Vec2(10));
                    if (!SayDialog::GetSayDialog()->IsWaitingForInput()) continue;
                    const std::string line = Engine::ReadMarkup(SayDialog::GetSayDialog()->Line()).Plain;
                    EXPECT_TRUE(!line.empty() && line.find_first_of("[]{}<>") == line.npos) << line;
                    EXPECT_EQ(Engine::FindUnfitTexts(), std::vector<std::string>());
                }
                EXPECT_FALSE(chart.IsExecuting());
                dialogue.SetActive(false);
            }
        }
    }
    EXPECT_EQ(used.size(), 16u) << "the game's fourteen, Portrait and InvokeEvent";
}

TEST_F(Dialogues, AreSpokenWithTheOpponentWhoFights) {
    using namespace Gameplay::Halvane;
    const auto figure = [&](const std::string& name) {
        return _game.Game.Assets.Load<Engine::Sprite>("sprites/characters/" + name);
    };
    for (const auto& section : Gameplay::AttributeData::ScenarioSoParser::Instance()->Data()) {
        SCOPED_TRACE(section.Title);
        const auto* opponent = Gameplay::AttributeData::ReplayAiSoParser::Instance()->TryGetData(section.AiID);
        const auto start = Unpack<HVAllPlayerBattleStatusInfoData>(opponent->CardData);
        const auto* look = GameSystemConfig::Instance().GetProfessionElement(
            static_cast<HVProfession>(start.PlayerStatusArray.Slot(0)->Profession));
        ASSERT_TRUE(look);
        EXPECT_TRUE(figure(look->HalfImage + "_Defeated"));
        _game.Game.Scenes.Load(section.Scene);
        _game.Frame(3);
        for (const std::string kind : {"Opening", "Ending"}) {
            auto& rival = *_game.Find("Theatre")
                               ->FindRecursively(kind + std::to_string(section.SubLevel))
                               ->FindRecursively("Rival");
            EXPECT_EQ(rival.Get<Character>()->NameText(), OpponentName(opponent->PlayerName));
            EXPECT_EQ(rival.FindRecursively("Figure")->Get<Engine::SpriteRenderer>()->Sprite,
                      figure(look->CharacterIcon));
        }
    }
}

}  // namespace
}  // namespace Tavro
