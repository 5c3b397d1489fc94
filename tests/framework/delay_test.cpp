/*
 * Plays delayed actions, scheduled tasks, routines and web requests in a headless game whose
 * frames last a quarter of a second each. An action made by Note writes down the frame it ran in,
 * and Step plays frames and returns the notes, so "second5" tells both what ran and when. Notes
 * stand in the order of running.
 */
#include <thread>

#include "framework/delay_do_helper.h"
#include "framework/routine_extension.h"
#include "framework/web_request_sender.h"
#include "support/headless_game.h"
#include "support/local_http_server.h"

namespace Tavro::Framework {

using Engine::NextFrame;
using Engine::Routine;

namespace {

class DelayTest : public testing::Test {
protected:
    /// In how many frames from now the action ran.
    Task Note(std::string name) {
        return Task([this, name] { Ran += name + std::to_string(FramesPassed) + " "; });
    }
    std::string Step(int frames) {
        Ran.clear();
        // The counter moves before the frame is played, so an action that runs in the first frame
        // notes 1.
        for (FramesPassed = 1; FramesPassed <= frames; ++FramesPassed)
            Game.Frame();
        return Ran;
    }

    Engine::HeadlessGame Game{0.25};
    int FramesPassed = 0;
    std::string Ran;
};

Routine Count(int* steps, int frames) {
    // Each pass ends in a wait, so a count of 2 steps at the start and in frame 1, and is over
    // only in frame 2.
    for (int i = 0; i < frames; ++i) {
        ++*steps;
        co_await NextFrame();
    }
}

Routine Work(Foundation::ManualClock* clock, int* steps) {
    // The loop has no end of its own, so the caller's time limit must stop a slice; moving the
    // clock by hand makes a step cost exactly 2 ms.
    for (;;) {
        clock->Advance(std::chrono::milliseconds(2));
        ++*steps;
        co_await NextFrame();
    }
}

}  // namespace

TEST_F(DelayTest, EveryDelayCostsOneFrameAfterItsTime) {
    DelayDoHelper::DelayDoAction(Note("next"));
    DelayDoHelper::DelayDoAction(Note("alone"), Routine());
    DelayDoHelper::DelayDoAction(Note("zero"), 0);
    DelayDoHelper::DelayDoAction(Note("second"), 1);
    DelayDoHelper::DelayDoAction(Task(), 1);
    // One second is 4 frames and costs one more, hence 5. A delay of zero still takes 2 frames,
    // while no delay takes 1.
    EXPECT_EQ(Step(6), "next1 alone1 zero2 second5 ");

    DelayDoHelper::DelayDoAction(Note("again"), 0.5f, 0.25f);
    // The first run comes after 2 frames plus one, and each repeat after 1 plus one; the next
    // would fall in frame 9.
    EXPECT_EQ(Step(8), "again3 again5 again7 ");
}

TEST_F(DelayTest, ATaskWaitsInGameTimeWhichMayRunSlowlyOrStandStill) {
    // 1500 ms are 6 frames at full speed and 12 at half speed, plus one each; at zero the task is
    // still waiting after 40.
    for (const auto& [scale, expected] : {std::pair(1.0f, "task7 "), std::pair(0.5f, "task13 "), std::pair(0.0f, "")}) {
        Game.Clock.SetTimeScale(scale);
        const auto task = TaskScheduler::Instance().Schedule(Note("task"), 1500);
        EXPECT_EQ(Step(40), expected) << "at the time scale " << scale;
        task->Dispose();
    }
}

TEST_F(DelayTest, ADisposedTaskNeverRuns) {
    auto& scheduler = TaskScheduler::Instance();
    const auto once = scheduler.Schedule(Note("once"), 500);
    const auto often = scheduler.ScheduleOnInterval(Note("often"), 0, 250);
    once->Dispose();
    // Left alone, the single task would have run in frame 3.
    EXPECT_EQ(Step(5), "often2 often4 ");
    often->Dispose();
    EXPECT_EQ(Step(5), "");
}

TEST_F(DelayTest, AnErrorEndsOneRunOfARepeatedTaskNotTheTask) {
    TaskScheduler::Instance().ScheduleOnInterval(Task([this] {
                                                     Ran += "run" + std::to_string(FramesPassed) + " ";
                                                     throw std::runtime_error("broken");
                                                 }),
                                                 0, 250);
    EXPECT_EQ(Step(5), "run2 run4 ");
    EXPECT_EQ(Game.Take(Engine::ConsoleEntryType::Exception, "broken"), 2);
}

TEST_F(DelayTest, AnActionEndsWithItsOwner) {
    auto* owner = Engine::SceneObject::Create("Screen");
    DelayDoHelper::DelayDoAction({owner, [this] { Ran += "late"; }}, 0.25f);
    owner->DestroyNow();
    EXPECT_EQ(Step(4), "");
}

TEST_F(DelayTest, RoutinesRunInSequenceInParallelAndInSlices) {
    int a = 0, b = 0;
    DelayDoHelper::DelayDoAction(Note("sequence"), BehaviourExtension::SequenceRoutines({Count(&a, 2), Count(&b, 1)}));
    // The first count ends in frame 2, where the second takes its only step; that one ends in
    // frame 3.
    EXPECT_EQ(Step(4), "sequence3 ") << "the next one begins in the frame in which the one before it ends";

    DelayDoHelper::DelayDoAction(Note("parallel"), BehaviourExtension::ParallelRoutines({Count(&a, 3), Count(&b, 1)}));
    EXPECT_EQ(Step(4), "parallel3 ");
    EXPECT_EQ(a, 5);

    int steps = 0;
    DelayDoHelper::DelayDoAction(Task(), BehaviourExtension::Execute(Work(&Game.Clock, &steps), 10));
    EXPECT_EQ(steps, 5) << "steps of 2 ms fill a slice of 10";
    Step(1);
    EXPECT_EQ(steps, 10);
}

TEST_F(DelayTest, AWebRequestTellsCompletedExchangesFromFailedOnes) {
    std::string request;
    int status = 500;
    auto server = std::make_unique<LocalHttpServer>([&](const std::string& received) {
        request = received;
        return LocalHttpServer::Ok("body", status);
    });
    const std::string address = server->Address();
    const auto post = [&] {
        std::pair<int, std::string> answer{-1, ""};
        WebRequestSender::SendRequest(address, "{\"a\":1}", [&](int code, const std::string& text) {
            answer = {code, text};
        });
        // The exchange takes real time while frames are simulated, so the loop sleeps between them
        // and gives up after 60,000 tries.
        for (int i = 0; i < 60'000 && answer.first == -1; ++i) {
            Game.Frame();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return answer;
    };
    EXPECT_EQ(post(), std::pair(0, std::string("body"))) << "a status of 500 is a completed exchange too";
    EXPECT_NE(request.find("Content-Type: application/json"), std::string::npos) << request;
    EXPECT_TRUE(request.ends_with("{\"a\":1}")) << request;
    server.reset();
    // With the server gone no exchange completes, and the code is 408 instead of 0.
    EXPECT_EQ(post().first, 408);
}

}  // namespace Tavro::Framework
