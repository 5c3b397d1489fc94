/*
 * Puts awkward strings, such as markup, format placeholders, broken UTF-8 and megabyte runs, into
 * the guild, chat, mail, leaderboard, profile, replay and room screens, and checks what the player
 * then gets to see. A test opens a screen by taps, takes its live widget from Shown and hands Try
 * a function that writes one string into it. Try goes through HostileTexts, looks for the readable
 * part and scans the texts in the scenes. The strings go straight to widgets and agents, so a
 * screen must be open before its Try.
 */
#include <gtest/gtest.h>

#include "foundation/text.h"
#include "screens/chat/chat_lists.h"
#include "screens/guild/guild_board.h"
#include "screens/guild/guild_detail.h"
#include "screens/leaderboard/leader_lists.h"
#include "screens/mail/mail_units.h"
#include "screens/replays/observing.h"
#include "screens/replays/replay_screen.h"
#include "screens/rooms/room_widgets.h"
#include "screens/social/player_info_link.h"
#include "support/game/lobby.h"
#include "support/servers/scripted_player.h"

namespace Tavro::Gameplay::Halvane {
namespace {

using Words = std::string;

/// What somebody wrote, and what must be readable of it.
struct Hostile {
    Words Written, Shown;
};

const std::vector<Hostile>& HostileTexts() {
    // Built once and returned by reference, so the megabyte strings aren't made again for each
    // Try. The length 17 counts the 5 letters of "lines", 10 line feeds, the NUL and the tab;
    // without it the string would end at the NUL.
    static const std::vector<Hostile> texts = {
        {"<color=coral>red</color><size=900>", "<color=coral>red</color>"},
        {"{0} {1,99999} %s%n", "{0} {1,99999}"},
        {"x[Battle][Public]x,k,n,0[/Public][/Battle]", "[Battle][Public]"},
        {"../../../etc/passwd", "../../"},
        {"broken \xff\xc3(\xf0\x9f\xed\xa0\x80", "broken "},
        {Words("lines\n\n\n\n\n\n\n\n\n\n\0\t", 17), "lines "},
        {"long" + Words(1 << 20, 'W'), "longWWW"},
        {"寬" +
             [] {
                 // Adds whole pairs of 6 bytes, so no character is cut: it stops after 174,763
                 // pairs, at 1,048,578 bytes.
                 Words wide;
                 while (wide.size() < 1 << 20)
                     wide += "劇場";
                 return wide;
             }(),
         "寬劇場"},
    };
    return texts;
}

/// The local servers tidy what players send, and other servers may not. So each text is put where an answer would put
/// it, on the screen as the player has opened it.
class HostileWords : public testing::Test {
protected:
    HostileWords() {
        game.FrameTime = 0.05;
        game.Servers.AddPlayer("Ann");
        game.Servers.JoinGuild("Ann", "Paper Moons");
    }

    // The search doesn't stop at its first hit, so of several active widgets the last one found is
    // returned. It throws because ASSERT macros need a void function, and this one returns a
    // reference.
    template <class T>
    T& Shown() {
        T* found = nullptr;
        game.RunUntil([&] {
            for (T* candidate : game.Game.Scenes.FindAll<T>())
                found = candidate->IsActiveAndEnabled() ? candidate : found;
            return found != nullptr;
        });
        if (!found) throw std::runtime_error("Nothing of that kind is shown.");
        game.Run(0.5);
        return *found;
    }

    void Try(const char* screen, const std::function<void(const Words&)>& show) {
        for (const auto& [written, shown] : HostileTexts()) {
            // The trace names the short readable part, which keeps a megabyte of text out of the
            // failure report.
            SCOPED_TRACE(Words(screen) + ": " + shown);
            show(written);
            game.Run(0.6);
            EXPECT_TRUE(game.ShowsText(shown));
            ExpectOnlyTameTexts();
        }
    }

    void ExpectOnlyTameTexts() {
        EXPECT_EQ(Engine::FindUnfitTexts(), std::vector<Words>());
        for (const Engine::Text* text : game.Game.Scenes.FindAll<Engine::Text>()) {
            const Words& content = text->Content();
            // A fatal failure here leaves just this helper, and Try goes on with the next text.
            // The megabyte strings must have been cut to pass the limit, and the round trip below
            // fails if a cut or a stray byte left something that doesn't come back as the same
            // bytes.
            ASSERT_LT(content.size(), 2000u) << text->Object().Path();
            EXPECT_TRUE(Foundation::ToUtf8(Foundation::ToCodePoints(content)) == content) << text->Object().Path();
        }
    }

    WholeGame game;
};

TEST_F(HostileWords, AreOnlyTextOnTheGuildsScreens) {
    ASSERT_TRUE(EnterLobby(game) && OpenLobbyPage(game, LobbyPage::Guild));
    auto& board = Shown<UIGuildMsgGroup>();
    Try("board", [&](const Words& words) {
        std::vector<BoardChat::MessageData> messages;
        // The system line joins its fields with commas, so a text with a comma of its own, such as
        // "{0} {1,99999} %s%n", adds a field. The last entry is the text without any packing.
        for (const Words& text :
             {HVMsgData::Pack({HVMsgType::Normal, HVMsgSubType::Stamp, words}),
              HVMsgData::Pack({HVMsgType::System, HVMsgSubType::Privilege, "-1," + words + ",True,999"}),
              HVMsgData::Pack({HVMsgType::Battle, HVMsgSubType::Public, words}), words})
            messages.push_back({.RecordTime = INT32_MIN, .SenderName = words, .Msg = text});
        board.Show(messages);
    });
    ScreenshotScreen(game, "guild_board_hostile");

    // Goes through the agent's answer handler instead of a widget, so the same function serves for
    // the board and later for the detail page.
    const auto tellGuild = [](const Words& words) {
        HVGuildAgent& guilds = HVGuildAgent::Instance();
        guilds.SelfGuildInfo()->GuildName = guilds.SelfGuildInfo()->Announcement = words;
        guilds.SelfGuildInfo()->GuildBadge = 9999;
        guilds.OnGetData(HVGuildProxyAck::Success, HVGuildAgent::Guild(guilds.SelfGuildInfo()));
    };
    Try("own guild", tellGuild);
    ASSERT_TRUE(game.Tap("OtherGuildsTab") && game.Tap("SearchGuilds"));
    auto& listed = Shown<UIGuildIntroUnit>();
    Try("guild list", [&](const Words& words) { listed.RefreshUI({.GuildName = words, .GuildBadge = -5}); });

    ASSERT_TRUE(game.Tap("OwnGuild"));
    auto& member = Shown<UIGuildMemberUnit>();
    Try("member",
        [&](const Words& words) { member.RefreshUI({.PlayerName = words}, 1, Shown<UIGuildMemberListGroup>()); });
    Try("detail", tellGuild);
    ScreenshotScreen(game, "guild_detail_hostile");
    EXPECT_TRUE(game.Tap("GuildDetail/Back") && game.RunUntilGone("GuildDetail"));
}

TEST_F(HostileWords, AreOnlyTextInChatMailBoardsReplaysAndRooms) {
    // The letter and Bob's room exist before Ann enters, so that Shown has a mail unit and a room
    // item to find further down.
    game.Servers.SendMail("Ann", {HVCurrencyType::Money, 1});
    DevServer::ScriptedPlayer bob(game.Servers, "Bob");
    bob.Ask(HVPvpRoomReqCreateInfoData{.RoomName = "Open"});
    const auto leave = [this](const Words& page) { return game.Tap(page + "/Back") && game.RunUntilGone(page); };

    ASSERT_TRUE(EnterLobby(game) && game.Tap("ChatEntry"));
    auto& chat = Shown<ChatListView>();
    Try("chat", [&](const Words& words) {
        chat.DataSource.Assign(
            {{{.SenderName = words, .Msg = "@#sti!~" + words}}, {{.SenderName = words, .Msg = words}}});
    });
    ScreenshotScreen(game, "channel_chat_hostile");

    ASSERT_TRUE(leave("ChannelChat") && game.Tap("MailEntry"));
    auto& mail = Shown<UIMailUnit>();
    Try("mail", [&](const Words& words) {
        // Works on a copy of the real letter, so that its body alone is replaced.
        Mail::MailInfoData letter = *mail.Data();
        letter.Content.Content = words;
        mail.RefreshUI(letter);
    });

    ASSERT_TRUE(leave("MailPage") && game.Tap("LeadersEntry") && game.RunUntilShown("Leader(Clone)"));
    game.Run(1);
    // Found by its path, because Shown would take the last active UILeaderUnit, whichever row that
    // is.
    auto& own = *game.Find("ScoreBoard/Own")->Get<UILeaderUnit>();
    Try("leaderboard", [&](const Words& words) {
        HVBillboardBaseInfoData entry;
        entry.PlayerName = entry.GuildName = words;
        own.SetOwnInfo(entry, "1");
    });

    ASSERT_TRUE(leave("LeaderboardPage"));
    // Try doesn't fit here: each text opens a profile page of its own, which must be gone before
    // the next one.
    for (const auto& [written, shown] : HostileTexts()) {
        HVPlayerOnQueryInfoData profile;
        profile.PlayerName = written;
        ShowPlayerInfo("UI_PlayerInfo", profile, 0, 0);
        ASSERT_TRUE(game.RunUntilText(shown));
        ExpectOnlyTameTexts();
        ASSERT_TRUE(leave("ProfilePage"));
    }

    // Waiting for the empty list first keeps its answer from wiping the entry that is put in next,
    // which provides the side to write on.
    ASSERT_TRUE(game.Tap("ReplaysEntry") && game.RunUntilShown("OwnReplays/Nothing"));
    Shown<UIReplayGroup>().SetReplayList({HVReplayMetaInfoData{.InitData = "../", .CardData = "\xff"}});
    auto& side = Shown<UIReplaySide>();
    Try("replay", [&](const Words& words) { side.Show(ReplayFighter{.Name = words, .Profession = 1}, 0); });
    ASSERT_TRUE(game.Tap("LiveTab"));
    auto& mate = Shown<UIReplayGuildUnit>();
    Try("live", [&](const Words& words) { mate.RefreshUI({.PlayerName = words}); });

    ASSERT_TRUE(leave("ReplayPage") && game.Tap("RoomsEntry") && game.Tap("OpenRooms"));
    auto& room = Shown<RoomItemUI>();
    // Must come after Shown has found the room, since that item stems from an answered list.
    game.Servers.Fail("26/3=Silent*-1");  // or the next list, which comes by itself, would paint over the texts
    Try("rooms", [&](const Words& words) {
        room.Init({.RoomName = words, .Owner = MatchByRoom::PvpRoomMemberInfoData{.PlayerName = words}});
    });
    ASSERT_TRUE(game.Tap("RoomName") && game.Tap("AsFighter"));
    auto& fighter = Shown<MemberItemUI>();
    Try("waiting room", [&](const Words& words) { fighter.Init({.PlayerName = words}); });
}

}  // namespace
}  // namespace Tavro::Gameplay::Halvane
