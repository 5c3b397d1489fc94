#include <gtest/gtest.h>

#include "devserver/server.h"
#include "screens/report/report_agent.h"
#include "services/login/member/tavro_member.h"
#include "support/game/lobby.h"

namespace Tavro {
namespace {

using namespace Gameplay::Halvane;

bool OpenReport(WholeGame& game) {
    if (!EnterLobby(game)) return false;
    Brakk::Member::TavroMember::Current().IsBind = true;  // the menu lets nobody else report
    return game.TapText("UI/Lobby/Menu") && game.Tap("MoreTab") && game.Tap("ReportProblem") &&
           game.RunUntilShown("ReportPage");
}

auto Received(WholeGame& game) { return game.Servers.Servers().Web.Reports.Received(DevServer::ReportDesk::Problem); }

TEST(Report, TheBodyHasItsMembersInOrder) {
    EXPECT_EQ((ReportRequest{42, 60, "acc", QuestionType::Pay, "77", "壞\"了", "Linux", "10.0.0.1"}.ToJson()),
              R"({"UserGuid":42,"GameGuid":60,"GameAccount":"acc","QuestionType":4,"PlayerID":"77",)"
              R"("Description":"壞\"了","OSVersion":"Linux","IP":"10.0.0.1"})");
}

TEST(Report, EveryAnswerIsReadAsOne) {
    const struct {
        const char* Body;
        int32_t Status;
        const char* Msg;
    } cases[] = {{R"({"Status":1,"Msg":"Thank%20you"})", 1, "Thank you"},
                 {R"({"Status":2,"Msg":"a+%E5%A3%9E%zz%4"})", 2, "a 壞%zz%4"},
                 {R"({"Status":4294967297})", 0, ""},
                 {"[1]", 0, ""}};
    for (const auto& one : cases) {
        EXPECT_EQ(ReportResponse::Read(one.Body).Status, one.Status) << one.Body;
        EXPECT_EQ(ReportResponse::Read(one.Body).Msg, one.Msg) << one.Body;
    }
    EXPECT_EQ(ReportResponse::Read("<html>").Status, ReportResponse::Failure);
}

TEST(Report, ItArrivesWithItsKindAndIsKept) {
    WholeGame game;
    ASSERT_TRUE(OpenReport(game) && game.Tap("SendReport") && game.RunUntilShown("ReportEmpty"));
    EXPECT_FALSE(game.IsShown("ReportWaiting/Waiting"));
    ASSERT_TRUE(game.Tap("Pay") && game.Tap("Description"));
    EXPECT_EQ(game.TextOf("ChosenOption"), "Purchases");
    game.Type("My pack stayed shut.");
    game.Run(2);
    ScreenshotScreen(game, "report");
    ASSERT_TRUE(game.Tap("SendReport") && game.RunUntilShown("ReportSent"));
    ScreenshotScreen(game, "report_sent");
    ASSERT_TRUE(game.Tap("ResultOk") && game.RunUntilGone("ReportPage"));

    game.Servers.Restart();
    const auto reports = Received(game);
    ASSERT_EQ(reports.size(), 1u);
    EXPECT_EQ(reports[0]["QuestionType"].AsInteger(), 4);
    EXPECT_EQ(reports[0]["Description"].AsString(), "My pack stayed shut.");
    EXPECT_EQ(reports[0]["PlayerID"].AsString(), std::to_string(game.Servers.IdOf("Ann")));
}

TEST(Report, AFailureKeepsTheTextForAnotherTryAndTheAccountOutOfTheLog) {
    WholeGame game;
    ASSERT_TRUE(OpenReport(game) && game.Tap("Description"));
    Brakk::Member::TavroMember::Current().GameAccount = "secret-account";
    game.Type(" ");
    for (const char* fault : {"report=Refuse:500", "report=Malformed", "report=Drop"}) {
        game.Servers.Fail(fault);
        ASSERT_TRUE(game.Tap("SendReport") && game.RunUntilShown("ReportFailed") && game.Tap("ResultOk")) << fault;
        EXPECT_EQ(game.TakeErrors("secret-account"), 0) << fault;
        EXPECT_EQ(game.TakeErrors("[FaqAgent][WaitForRequest]"), 1) << fault;
    }
    ASSERT_TRUE(game.Tap("SendReport") && game.RunUntilShown("ReportSent"));
    ASSERT_FALSE(Received(game).empty());
    EXPECT_EQ(Received(game).back()["Description"].AsString(), " ");
    EXPECT_EQ(Received(game).back()["QuestionType"].AsInteger(), 1);
}

TEST(LogViewer, TheRemoteConfigurationShowsIt) {
    WholeGame game;
    ASSERT_TRUE(EnterLobby(game));
    EXPECT_FALSE(game.IsShown("OpenLog"));
    game.Servers.Configure("ShowReporter", "true");
    game.Restart();
    ASSERT_TRUE(game.Tap("OpenLog"));
    game.Game.Console.Info("A line for the viewer");
    EXPECT_TRUE(game.RunUntilText("Log: A line for the viewer"));
    game.Run(0.5);
    game.Screenshot("log_viewer");
}

}  // namespace
}  // namespace Tavro
