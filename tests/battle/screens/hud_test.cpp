/*
 * Checks what the battle screen tells a player or an observer: the opening and ending panels, the
 * clock, the last seconds, the bad connection, the opponent's cards and emotes. Battles are arcade
 * ones, or matched ones against scripted players on the test servers. Time goes on through the
 * game's frames, and some messages, such as the time that is left, are broadcast by the test
 * itself to reach a moment that a real battle would be slow to reach. The results are read from
 * the names, texts and images on the screen.
 */
#include <gtest/gtest.h>

#include <map>

#include "battle/screens/cards/ui_card.h"
#include "battle/screens/cards/ui_card_unit.h"
#include "battle/screens/phases/panel_animators.h"
#include "battle/session/observer_agent.h"
#include "engine/canvas/canvas_group.h"
#include "engine/canvas/canvas_image.h"
#include "engine/canvas/text.h"
#include "engine/input/event_system.h"
#include "media/audio/audio_manager.h"
#include "records/battle_payloads.h"
#include "simulation/catalogue/catalogue.h"
#include "support/game/playing.h"
#include "support/game/sound_log.h"

namespace Tavro::Gameplay::Halvane {
namespace {

using DevServer::ScriptedPlayer;
namespace MessageCmd = MessageSystem::MessageCmd;

// Runs frames of a twentieth of a second, which bounds how finely the tests can measure time. It
// passes itself along when it adds listeners to messages.
class BattleHud : public testing::Test, public Foundation::Tracked {
protected:
    BattleHud() { _game.FrameTime = 1.0 / 20; }

    /// The ids of the cards that are to be seen there, from the left.
    std::vector<int32_t> CardsIn(std::string_view name) const {
        std::vector<int32_t> ids;
        for (const auto* face : _game.Find(name)->GetAllInChildren<UICard>())
            ids.push_back(face->CardData()->ID);
        return ids;
    }
    std::string Time() const { return _game.TextOf("Minute") + ":" + _game.TextOf("Second"); }

    /// Plays a card of that player's as soon as one can be paid for, and answers its id.
    int32_t PlayNext(ScriptedPlayer& player, HVCamp camp, float x) {
        // Waits for the first tick and for enough energy, then plays the card in the player's
        // first slot. The id is read before the play, because afterwards the slot may hold the
        // next card.
        const auto& status = *HVBattleAgent::Instance().TryGetPlayerBattleStatusByCamp(camp);
        const auto id = static_cast<int32_t>(status.PlayCards[0].Id);
        const int32_t cost = HVUnitDataMgr::GetCardData(id, 1)->Cost;
        _game.RunUntil([&] { return HVBattleAgent::Instance().BattleField()->CurTick > 0 && status.Mana() >= cost; },
                       30);
        player.PlayCard(0, x, 0);
        // Gives the play time to arrive, so that callers can look at the screen at once.
        _game.Run(1);
        return id;
    }

    WholeGame _game;
};

TEST_F(BattleHud, ThePanelsHoldTheirPhasesAndWithoutAResultOnlyATapOrTimeLeaves) {
    ASSERT_TRUE(EnterLobby(_game));
    std::map<std::string_view, double> began;
    for (const auto& phase : {MessageCmd::OnBattleOpening, MessageCmd::PostBattleOpening, MessageCmd::OnBattleEnding,
                              MessageCmd::PostBattleEnding}) {
        phase.AddListener(this, [&, name = phase.Name().Text](const MessageSystem::ReadyCollector&) {
            began[name] = _game.Clock.Time();
            // Input is off in both opening phases and on in both ending ones, where a tap may
            // leave the battle.
            EXPECT_EQ(Engine::EventSystem::Current().IsEnabled(), name.ends_with("Ending")) << name;
        });
    }
    std::set<std::string> heard;
    // Put in place before the battle begins, so that sounds made while the first cards are dealt
    // would be noticed.
    Engine::SoundSystem::Current().SetOutput(std::make_unique<SoundLog>(heard));
    ASSERT_TRUE(EnterArcadeBattle(_game));
    EXPECT_FALSE(heard.contains("event:/Card/New")) << "the first cards are dealt unseen";
    EXPECT_NEAR(began["PostBattleOpening"] - began["OnBattleOpening"], 3.25, 0.4);
    EXPECT_EQ(Time(), "2:00") << "before the first tick";

    ASSERT_TRUE(PlayCard(_game, 0, {0, -6.5f}));
    EXPECT_TRUE(heard.contains("event:/Card/New"));
    // Ends the battle for neither of the two camps, which the screen shows as a draw, without
    // rewards.
    EndArcadeBattle(HVCamp::Obeserver);
    ASSERT_TRUE(_game.RunUntil([&] { return began.contains("PostBattleEnding"); }));
    EXPECT_TRUE(heard.contains("event:/Battle/Finish") && heard.contains("event:/UI/Count"));
    EXPECT_NEAR(began["PostBattleEnding"] - began["OnBattleEnding"], 2.5, 0.2);
    EXPECT_TRUE(_game.Game.Scenes.FindFirst<UIBattleResultAnimator>()->IsReady());
    _game.Run(2);
    EXPECT_TRUE(_game.IsShown("Draw"));
    EXPECT_FALSE(_game.IsShown("Victory") || _game.IsShown("Defeat") || _game.IsShown("Rewards"));
    ScreenshotScreen(_game, "battle_draw");
    _game.Run(5);
    EXPECT_EQ(Framework::AudioManager::Instance()->MusicEventPath(), "event:/Music/Lobby") << "after the jingle";

    // Nobody taps, so the screen has to leave by itself, and not before 30 seconds have passed
    // since the end of the ending phase.
    ASSERT_TRUE(_game.RunUntilState("Lobby", 35));
    EXPECT_GT(_game.Clock.Time() - began["PostBattleEnding"], 30);
}

TEST_F(BattleHud, AfterAGapInTheTicksEachOfTheLastSecondsIsCountedOnce) {
    ASSERT_TRUE(EnterArcadeBattle(_game));
    _game.Run(2);
    // Stops the battle's own ticks, which would otherwise send their times in between those
    // broadcast below.
    _game.Clock.SetTimeScale(0);
    _game.Frame(10);
    auto& number = *_game.Find("CountDown")->Get<Engine::CanvasImage>();
    std::vector<Engine::Asset<Engine::Sprite>> counted, expected;
    // Sends 5.3, 5.2 and so on down to 0. The first comes right after a much greater time, which
    // is the gap in the ticks.
    for (int tenths = 53; tenths >= 0; --tenths) {
        // Cleared before each message, so that a sprite found afterwards was set by that message.
        // A second counted twice would then appear twice in the list.
        number.SetSprite(nullptr);
        MessageCmd::BrocastRemainTime.Broadcast(static_cast<float>(tenths) / 10);
        if (number.Sprite()) counted.push_back(number.Sprite());
    }
    // Seconds are rounded up: 5.3 shows the 6, 5.0 the 5 and 0.1 the 1, while 0 comes with 0.0
    // alone. That makes 7 images out of 54 messages.
    for (int second = 6; second >= 0; --second)
        expected.push_back(_game.Game.Assets.Load<Engine::Sprite>("sprites/countdown/" + std::to_string(second)));
    EXPECT_EQ(counted, expected);
    EXPECT_EQ(Time(), "0:00");
    EXPECT_TRUE(_game.Find("Alarm") && _game.IsShown("LastMinute"));

    _game.Clock.SetTimeScale(1);
    EndArcadeBattle(HVCamp::Obeserver);
    ASSERT_TRUE(_game.RunUntilShown("StopBanner"));
    EXPECT_FALSE(_game.IsShown("CountDown")) << "the 0 stands behind the word for the end";
    EXPECT_FALSE(_game.IsShown("LastMinute"));
}

TEST_F(BattleHud, WhoComesBackInTheLastMinuteIsToldAfterTheOpeningAndKeepsItsMusic) {
    ASSERT_TRUE(EnterLobby(_game));
    // Sends the 40 seconds before the opening has begun. The notice must be kept until the opening
    // is over, and the opening must not put its own music over that of the last minute.
    MessageCmd::PreBattleOpening.AddListener(
        this, [](const MessageSystem::ReadyCollector&) { MessageCmd::BrocastRemainTime.Broadcast(40); });
    ASSERT_TRUE(EnterArcadeBattle(_game));
    _game.Frame(2);
    EXPECT_TRUE(_game.IsShown("LastMinute"));
    EXPECT_EQ(Framework::AudioManager::Instance()->MusicEventPath(), "event:/Music/LastMinute");
}

TEST_F(BattleHud, TheSecondsRunForASideThatHoldsMostOfTheField) {
    ASSERT_TRUE(EnterArcadeBattle(_game));
    // Nine units in a row for the other side, enough for it to hold most of the field and start
    // its countdown.
    for (int x = -4; x <= 4; ++x)
        ASSERT_TRUE(DeployCard(HVCamp::Player2, 100010100, {x, 7}));
    ASSERT_TRUE(_game.RunUntilShown("EnemyWin/Plate"));
    EXPECT_FALSE(_game.IsShown("OwnWin/Plate"));
    EXPECT_EQ(_game.TextOf("EnemyWin/Seconds"), "10");
    EXPECT_TRUE(_game.IsShown("Danger"));
    _game.Run(5);
    EXPECT_EQ(_game.TextOf("EnemyWin/Seconds"), "5");
    // About 5 seconds of the countdown are left but only 2.5 of the battle. The smaller one
    // counts, rounded up to 3.
    MessageCmd::BrocastRemainTime.Broadcast(2.5f);
    EXPECT_EQ(_game.TextOf("EnemyWin/Seconds"), "3") << "no battle lasts beyond its time";
    ScreenshotScreen(_game, "battle_win_countdown");
    EXPECT_TRUE(_game.RunUntilShown("Defeat"));
    EXPECT_FALSE(_game.IsShown("EnemyWin/Plate") || _game.IsShown("Danger"));
}

TEST_F(BattleHud, WhileNoPingIsAnsweredTheScreenSaysSoWithoutABreakUntilTheBattleGoesOn) {
    ASSERT_TRUE(EnterMatchedBattle(_game));
    EXPECT_FALSE(_game.IsShown("BadLink"));
    // Drops enough ticks for the clock on the screen to stand still through the three rounds
    // below.
    _game.Servers.Fail("tick=Drop*160");
    _game.Run(1);
    const std::string time = Time();
    const auto* notice = _game.Find("BadLink")->Get<Engine::CanvasGroup>();
    for (int ping = 0; ping < 3; ++ping) {
        MessageCmd::BadConnection.Broadcast();
        // Looks at the notice in every frame for 4.5 seconds after each message. It has to stay
        // fully opaque, so it may neither blink nor start anew when the next message comes.
        for (const double end = _game.Clock.Time() + 4.5; _game.Clock.Time() < end; _game.Frame())
            ASSERT_EQ(notice->Alpha(), 1);
    }
    EXPECT_EQ(Time(), time);
    MessageCmd::BadConnection.Broadcast();
    // The time moves again once ticks arrive. At most 4.5 seconds have passed since the last
    // message by the check below, a span the notice outlasted above, so it is the ticks that take
    // it away.
    ASSERT_TRUE(_game.RunUntil([&] { return Time() != time; }, 4));
    _game.Run(0.5);
    EXPECT_FALSE(_game.IsShown("BadLink"));
}

TEST_F(BattleHud, AGapOfMoreThanHalfAMinuteDoesNotEndTheSessionOfAFighter) {
    ASSERT_TRUE(EnterMatchedBattle(_game));
    _game.Servers.Fail("31/1=Silent*-1");
    // Longer than the half minute after which a session might be given up; no popup may appear.
    _game.Run(45);
    EXPECT_FALSE(_game.IsShown("PopupConfirm"));
}

TEST_F(BattleHud, Camp2SeesTheOpponentsLastCardsAndEmotesTheLastSecondsAndItsDefeat) {
    ScriptedPlayer bob(_game.Servers, "Bob");
    ASSERT_TRUE(EnterMatchedBattle(_game, bob, HVCamp::Player2));
    EXPECT_EQ(_game.TextOf("Opponent/PlayerName"), "Bob");
    std::vector<int32_t> newestFirst;
    for (int turn = 0; turn < 4; ++turn) {
        newestFirst.insert(newestFirst.begin(), PlayNext(bob, HVCamp::Player1, static_cast<float>(turn) - 3));
        // The player's own cards must not turn up in the strip, so two are played in between.
        if (turn < 2) PlayCard(_game, turn, {-2, 6.5f});
    }
    // The strip holds three cards, so the first of the four has dropped out.
    newestFirst.pop_back();
    EXPECT_EQ(CardsIn("Strip"), newestFirst);

    bob.Ask(SubsystemCategory::HVBattleSystem, BattleCode::ReqEmoji, HVBattlePayload::EmojiId::Create(2));
    // Sent just after the emote, to check that the notice and the emotes can be shown together.
    MessageCmd::BadConnection.Broadcast();
    _game.Tap("EmoteButton");
    _game.Run(0.5);
    // Bob's emote belongs on the enemy's side, although Bob is camp 1 and this player camp 2.
    EXPECT_EQ(_game.Find("EnemyEmote")->ChildCount(), 1u);
    EXPECT_EQ(_game.Find("OwnEmote")->ChildCount(), 0u);
    EXPECT_TRUE(_game.IsShown("BadLink"));
    _game.Screenshot("battle_camp_2");
    _game.Tap("EmoteButton");

    // Longer frames, as about two minutes of battle have to pass from here.
    _game.FrameTime = 0.1;
    ASSERT_TRUE(_game.RunUntil([&] { return Time() == "0:59"; }, 120));
    _game.Screenshot("battle_last_minute");
    ASSERT_TRUE(_game.RunUntil([&] { return Time() == "0:14"; }, 120));
    for (int turn = 0; turn < 2; ++turn) {
        PlayNext(bob, HVCamp::Player1, 2);
        ASSERT_TRUE(PlayCard(_game, turn, {2, 6.5f}));
    }
    ASSERT_TRUE(_game.RunUntil([&] { return Time() == "0:05"; }));
    _game.Run(0.3);
    _game.Screenshot("battle_last_seconds");

    ASSERT_TRUE(_game.RunUntilShown("Defeat"));
    ASSERT_TRUE(_game.RunUntilShown("Continue"));
    EXPECT_FALSE(_game.Find("Alarm"));
    ScreenshotScreen(_game, "battle_defeat");
}

TEST_F(BattleHud, AnObserverLearnsEachSidesCardsAsTheyArePlayedAndLeavesOnceTheServerAgrees) {
    ScriptedPlayer bob(_game.Servers, "Bob"), cat(_game.Servers, "Cat");
    ASSERT_TRUE(EnterLobby(_game));
    // Registers for Bob before he has a match, so that his battle is entered once it starts. He
    // then stands on the own side of the screen.
    HVObserverAgent::Instance().SendReqRegister(bob.Id);
    _game.Run(1);
    for (auto* fighter : {&bob, &cat})
        fighter->Ask(SubsystemCategory::HVMatchSystem, MatchCode::ReqMatchFree);
    ASSERT_TRUE(RunUntilFighting(_game));
    EXPECT_EQ(_game.TextOf("OwnPlayer/PlayerName"), "Bob");
    EXPECT_TRUE(CardsIn("OwnHand").empty());

    // Within eight turns a slot comes round to its first card, which takes no second box.
    std::vector<int32_t> bobs;
    for (int turn = 0; turn < 8; ++turn) {
        const int32_t card = PlayNext(bob, HVCamp::Player1, static_cast<float>(turn % 5 * 2) - 4);
        // Keeps the order of first appearance, which is the order the boxes are expected in.
        if (std::ranges::count(bobs, card) == 0) bobs.push_back(card);
    }
    const auto levelOfFirst = [&] { return _game.Find("OwnHand")->GetAllInChildren<UICard>()[0]->CardData()->Level; };
    EXPECT_EQ(levelOfFirst(), 1);
    // Plays Bob's first card once more by message, now at level 2. The box that is there must take
    // the new level, and the later comparison with bobs shows that no second box was added.
    HVDeployInfoData lent{.OwnCamp = static_cast<uint8_t>(HVCamp::Player1), .Card = HVBattleCardInfoData{}};
    lent.Card->CardId = bobs[0];
    lent.Card->CardLevel = 2;
    MessageCmd::DisplayCard.Broadcast(lent);
    EXPECT_EQ(levelOfFirst(), 2);
    const std::vector cats{PlayNext(cat, HVCamp::Player2, 1)};
    // Makes sure that a card did come round within the eight turns; otherwise the comparison below
    // would say nothing about repeats.
    EXPECT_LT(bobs.size(), 8u);
    EXPECT_EQ(CardsIn("OwnHand"), bobs);
    EXPECT_EQ(CardsIn("EnemyHand"), cats);
    // An observer is also shown the energy of the other side, taken from the battle's own status.
    EXPECT_EQ(_game.TextOf("EnemyHand/Number"),
              std::to_string(HVBattleAgent::Instance().EnemyBattleInfoData()->Mana()));
    for (auto* fighter : {&bob, &cat})
        fighter->Ask(SubsystemCategory::HVBattleSystem, BattleCode::ReqEmoji, HVBattlePayload::EmojiId::Create(2));
    _game.Run(0.5);
    EXPECT_EQ(_game.Find("EnemyEmote")->ChildCount(), 1u);
    ScreenshotScreen(_game, "battle_observer");

    // The lobby is reached only after the server has answered, so the test waits for it to settle.
    _game.Tap("Quit");
    EXPECT_TRUE(_game.RunUntilSettled("Lobby"));
}

}  // namespace
}  // namespace Tavro::Gameplay::Halvane
