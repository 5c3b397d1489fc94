#include <thread>

#include "support/headless_game.h"

namespace Tavro::Engine {

namespace {

std::string order;

class Everything : public Component {
public:
    static void Describe(Type<Everything>&) {}
    Routine Wait() {
        for (;;) {
            co_await NextFrame();
            order += "routine ";
            co_await EndOfFrame();
            order += "end ";
        }
    }
    Routine Steps() {
        for (;;) {
            co_await PhysicsStep();
            order += "after-step ";
        }
    }

private:
    void OnPhysicsStep() override { order += "step "; }
    void OnStart() override {
        order += "start ";
        StartRoutine(Wait());
        StartRoutine(Steps());
    }
    void OnUpdate() override { order += "update "; }
    void OnLateUpdate() override { order += "late "; }
    void OnGui() override { order += "gui "; }
    void OnDestroy() override { order += "destroy "; }
};

Routine Note(std::string name, std::vector<Wait> waits) {
    for (const Wait& wait : waits) {
        order += name;
        co_await wait;
    }
    order += name + "! ";
}

Routine Parent(std::string name, Routine inner) {
    co_await Hosted(inner);
    order += name + " ";
}

Routine Follow(Routine other) {
    co_await other;
    order += "after ";
}

/// Holds something that has a last word when the routine is freed.
Routine Hold(std::shared_ptr<void> held) {
    while (held)
        co_await NextFrame();
}

class FrameTest : public testing::Test {
protected:
    FrameTest() { order.clear(); }
    std::string Ordered() { return std::exchange(order, ""); }
    HeadlessGame Game;
};

}  // namespace

TEST_F(FrameTest, RunsItsStepsInTheirOrder) {
    Game.Game.PhysicsStepTime = static_cast<float>(Game.FrameTime);
    SceneObject* object = SceneObject::Create("it");
    object->AddComponent<Everything>();
    Game.Frame();
    Ordered();
    const char* names[] = {"<input ",     "<scenes ", "<physics ", "<start ",  "<update ", "<tweens ", "<routines ",
                           "<animation ", "<late ",   "<destroy ", "<layout ", "<draw ",   "<gui ",    "<end "};
    for (size_t i = 0; i < std::size(names); ++i)
        Game.Game.OnStep[i].Add([name = names[i]] { order += name; });
    object->Destroy();
    Game.Frame();
    EXPECT_EQ(Ordered(),
              "<input <scenes <physics step after-step <start <update update <tweens <routines routine <animation "
              "<late late <destroy destroy <layout <draw <gui <end ")
        << "a routine ends with its object, so nothing is left for the end of the frame";
}

TEST_F(FrameTest, PhysicsKeepsFixedTimeAndStandsStillWithTheGame) {
    int steps = 0;
    Game.Game.During(FrameStep::Physics).Add([&] { ++steps; });
    Game.Game.PhysicsStepTime = static_cast<float>(Game.FrameTime / 4);
    Game.Frame(2);
    EXPECT_EQ(steps, 8);
    Game.Clock.SetTimeScale(0);
    Game.Frame(3);
    EXPECT_EQ(steps, 8);
}

TEST_F(FrameTest, WhatOtherThreadsWriteIsToldOnTheMainThread) {
    std::thread([&] { Game.Game.Console.Info("from {0}", "afar"); }).join();
    EXPECT_EQ(Game.Take(ConsoleEntryType::Log), 0);
    Game.Frame();
    EXPECT_EQ(Game.Take(ConsoleEntryType::Log, "from afar"), 1);
}

TEST_F(FrameTest, RoutinesGoOnInTheOrderInWhichTheyBeganToWait) {
    auto& host = Game.Game.Routines;
    const auto frame = static_cast<float>(Game.FrameTime);
    host.Start(Note("a", {Seconds(2 * frame)}));
    host.Start(Note("b", {NextFrame(), NextFrame()}));
    host.Start(Note("c", {Seconds(0), NextFrame()}));
    EXPECT_EQ(Ordered(), "abc") << "the first step runs inside the start";
    Game.Frame();
    EXPECT_EQ(Ordered(), "bc");
    Game.Frame();
    EXPECT_EQ(Ordered(), "a! b! c! ");
}

TEST_F(FrameTest, AParentGoesOnInTheFrameInWhichItsHostedRoutineEnds) {
    auto& host = Game.Game.Routines;
    host.Start(Parent("parent", Note("x", {NextFrame(), NextFrame()})));
    host.Start(Parent("quick", Note("y", {})));
    EXPECT_EQ(Ordered(), "xy! ");
    Game.Frame();
    EXPECT_EQ(Ordered(), "xquick ") << "a hosted routine costs a frame even when it ends at once";
    Game.Frame();
    EXPECT_EQ(Ordered(), "x! parent ");
}

TEST_F(FrameTest, WhoAwaitsARunningRoutineLeavesItsWaitsAlone) {
    auto& host = Game.Game.Routines;
    const Routine slow = host.Start(Note("slow", {Seconds(static_cast<float>(3 * Game.FrameTime))}));
    host.Start(Follow(slow));
    Game.Frame(2);
    EXPECT_EQ(Ordered(), "slow");
    Game.Frame();
    EXPECT_EQ(Ordered(), "slow! after ");
}

TEST(Game, FreesItsRoutinesWhileItIsStillThere) {
    auto game = std::make_unique<HeadlessGame>();
    bool wasThere = false;
    const auto lastWord = [&](void*) { wasThere = Game::CurrentOrNull() != nullptr; };
    game->Game.Routines.Start(Hold(std::shared_ptr<void>(&wasThere, lastWord)));
    game.reset();
    EXPECT_TRUE(wasThere);
}

TEST_F(FrameTest, StoppedRoutinesGoOnWhereTheyStoodWhenStartedAgain) {
    auto& host = Game.Game.Routines;
    const Routine routine = host.Start(Note("a", {NextFrame(), NextFrame()}), nullptr, "loads");
    host.Start(Note("b", {NextFrame()}));
    host.StopGroup("loads");
    Ordered();
    Game.Frame();
    EXPECT_EQ(Ordered(), "b! ");
    host.Start(routine);
    EXPECT_EQ(Ordered(), "a");
    Game.Frame();
    EXPECT_EQ(Ordered(), "a! ");
}

TEST_F(FrameTest, AComponentsRoutineEndsWithItsObjectNotWithItsEnabledFlag) {
    auto* component = SceneObject::Create("it")->AddComponent<Everything>();
    component->StartRoutine(Note("a", {NextFrame(), NextFrame(), NextFrame()}));
    component->SetEnabled(false);
    Game.Frame();
    EXPECT_EQ(Ordered(), "aa");
    component->Object().SetActive(false);
    component->Object().SetActive(true);
    Game.Frame(2);
    EXPECT_EQ(Ordered(), "");
    component->Object().SetActive(false);
    component->StartRoutine(Note("b", {NextFrame()}));
    EXPECT_EQ(Ordered(), "");
    EXPECT_EQ(Game.Take(ConsoleEntryType::Warning, "inactive"), 1);
}

}  // namespace Tavro::Engine
