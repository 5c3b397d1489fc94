/*
 * Drives the opening screens through small flows and scenes written as JSON: logo states, stills
 * that fade, a film with sound and a panel that turns pages. Each test starts a FlowRig, lets
 * frames or seconds pass and then looks at the flow's state, at pixels or at shown text. Loads and
 * unloads of scenes are read from the Diary.
 */
#include "engine/canvas/canvas_image.h"
#include "engine/sound/audio_source.h"
#include "engine/video/video_player.h"
#include "flow/logo/logo_players.h"
#include "tests/flow/flow_rig.h"

namespace Tavro {
namespace {

using namespace Engine;

TEST(Logo, ASkippedOneEndsItsStateAtOnceWhenTheSwitchesStandAlready) {
    FlowRig game;
    game.Game.Content.Provide("Core/Config/GameFlowConfig.json", "{}");
    game.StartFlow(R"("Logo": {"LogoEvent": {"_skipLogo": true, "LoadScenes": ["A"]},
                              "transitions": [{"to": "Again", "when": ["IsFinished", "SkipLogin", "SkipWebConfig"]}]})");
    game.Frame();
    EXPECT_EQ(game.State(), "Again");
    // Five more frames give a late load the time to show itself. The Diary stays empty, so scene A
    // was not loaded although the state lists it.
    game.Frame(5);
    EXPECT_EQ(Diary::Take(), "");
}

TEST(Logo, APlayerThatGoesWithItsSceneDoesNotEndAnotherState) {
    FlowRig game;
    game.Game.Content.Provide("Scenes/Slow.json", R"([{"LogoPlayer": {}, "children": [{"colour": "ink"}]}])");
    game.StartFlow(R"("Logo": {"LogoEvent": {"LoadScenes": ["Slow"]}},
        "Again": {"LoadMultiSceneEvent": {}, "transitions": [{"to": "Logo", "when": "IsFinished"}]})");
    ASSERT_TRUE(game.RunUntilSettled("Logo"));
    // The scene leaves in the middle of its logo. Again would go back to Logo on IsFinished, so a
    // player that still reported its end after its scene had gone would be seen as a wrong state
    // within the next second.
    FlowRig::Flow().SetTrigger(Gameplay::Core::GameFlow::Relogin);
    game.Run(1);
    EXPECT_EQ(game.State(), "Again");
}

TEST(Logo, StillsFadeInTurnWhileGameTimeStandsAndAFilmThatLacksItsClipIsPassed) {
    FlowRig game;
    game.StartFlow();
    // With the time scale at 0, fades that ran on game time would never move.
    game.Clock.SetTimeScale(0);
    // Film comes first but has no clip, so its OnFinished must call PlayNextLogo for Stills to
    // appear at all.
    game.Build(R"([{"name": "Logos", "LogoSelector": {"_logos": ["Film", "Stills"]}, "children": [
        {"name": "Film", "active": false, "LogoVideoPlayer": {"OnFinished": [{"on": "Logos", "call": "LogoSelector.PlayNextLogo"}]}},
        {"name": "Stills", "active": false, "LogoPlayer": {}, "children": [{"colour": "ink"}, {"colour": "ink"}]}]}])");
    const auto logos = game.Game.Scenes.FindAll<CanvasImage>();
    ASSERT_EQ(logos.size(), 2u);
    // Looks at 2.6, 5.2 and 7.8 seconds: the first still is full, then both are clear, then the
    // second is full.
    for (const Vec2 alphas : {Vec2(1, 0), Vec2(0, 0), Vec2(0, 1)}) {
        game.Run(2.6);
        EXPECT_EQ(Vec2(logos[0]->Colour().a, logos[1]->Colour().a), alphas);
    }
    game.Run(2.4);
    EXPECT_FALSE(game.Find("Stills"));
}

TEST(Video, TheLogosClipPlaysItsPicturesAndSoundAndAnythingElseIsRefused) {
    FlowRig game;
    game.StartFlow();
    game.Build(R"([{"Rectangle": {}, "RawImage": {}, "AudioSource": {},
                    "VideoPlayer": {"clip": "logo/logo", "target": ".", "audioSource": "."}}])");
    auto* player = game.Game.Scenes.FindFirst<VideoPlayer>();
    // Fetches the texture anew on each call, so that the same pixel can be compared between the
    // first picture and the last.
    const auto barOfTheT = [&] { return player->Target->Texture()->Image().At(125, 200); };
    game.Frame();
    EXPECT_NEAR(barOfTheT().R, 0x22, 3);
    EXPECT_GT(player->TargetAudioSource->Clip->Seconds(), 0.5);
    game.Run(player->Clip->Seconds());
    EXPECT_FALSE(player->IsPlaying());
    EXPECT_NEAR(barOfTheT().R, 0xE8, 12);
    EXPECT_NEAR(barOfTheT().B, 0x4C, 12);

    const Foundation::Bytes file = game.Game.Content.ReadBytes("logo/logo.ogv").value();
    // An empty file and two cut ones must all throw ContentError; the length is printed to tell
    // which one did not.
    for (const size_t size : {size_t{0}, size_t{40}, size_t{500}})
        EXPECT_THROW(VideoClip::Read(std::span(file).first(size)), ContentError) << size;
}

TEST(PatchPages, TurnInARing) {
    FlowRig game;
    game.StartFlow();
    game.Build(
        R"([{"template": "ui/screen", "UIPatchHelper": {"_pic": "Picture", "_title": "Heading", "_content": "Story",
        "_currentPageText": "Page", "_maxPageText": "Pages", "_preBtn": "Back", "_nextBtn": "On", "_fullScreenBtn": "Picture",
        "_datas": [{"TitleKey": "UI/Title/Story1"}, {"TitleKey": "UI/Title/Story2"}, {"TitleKey": "UI/Title/Story3"}]},
        "column": 8, "children": [
            {"name": "Picture", "template": "ui/button"}, {"name": "Back", "template": "ui/button"}, {"name": "On", "template": "ui/button"},
            {"name": "Heading", "term": ""}, {"name": "Story", "term": ""}, {"name": "Page", "text": ""}, {"name": "Pages", "text": ""}]}])");
    // Back from page 1 of 3 wraps round to 3, and On from 3 wraps to 1. The picture doubles as the
    // full-screen button and turns forward too, from 1 to 2.
    game.Tap("Back");
    EXPECT_EQ(game.TextOf("Page") + "/" + game.TextOf("Pages") + " " + game.TextOf("Heading"), "3/3 Curtain up!");
    game.Tap("On");
    EXPECT_EQ(game.TextOf("Page"), "1");
    game.Tap("Picture");
    EXPECT_EQ(game.TextOf("Page"), "2");
}

}  // namespace
}  // namespace Tavro
