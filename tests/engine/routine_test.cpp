/*
 * Small coroutines append marks to one shared string, and the tests drive them by hand with Step()
 * and compare the text, so the order in which bodies run can be read from it. Some routines await
 * others, which shows how waits, ends and exceptions pass from the inner one to the outer. Step()
 * gives the wait at which the routine stopped, or null once it has ended.
 */
#include "engine/core/routine.h"

#include <gtest/gtest.h>

#include <stdexcept>
#include <string>

namespace Tavro::Engine {

namespace {

using Log = std::shared_ptr<std::string>;

Routine Inner(Log log, int waits) {
    *log += "<";
    for (int i = 0; i < waits; ++i) {
        // The waits last 1, 2, … seconds, so a test can tell by Duration which one it got. With
        // waits at 0 the body ends without suspending.
        co_await Seconds(static_cast<float>(i + 1));
        *log += ".";
    }
    *log += ">";
}

Routine Outer(Log log, int waits) {
    *log += "a";
    co_await Inner(log, waits);
    *log += "b";
    co_await NextFrame();
    *log += "c";
}

Routine Failing(Log log) {
    co_await NextFrame();
    *log += "x";
    throw std::runtime_error("broken");
}

Routine Catching(Log log) {
    try {
        co_await Failing(log);
    } catch (const std::runtime_error&) {
        *log += "caught";
    }
    co_await NextFrame();
    *log += "on";
}

// The routine clears the handle that holds it while its own body is running. Its parameters live
// in the coroutine frame, so the append after that needs the frame to last until the next
// suspension.
Routine StopsItself(std::shared_ptr<Routine> self, Log log) {
    co_await NextFrame();
    *self = {};
    *log += "still here";
    co_await NextFrame();
    *log += "never";
}

}  // namespace

TEST(Routine, PassesInnerWaitsOnAndLosesNoStepWhenTheInnerEnds) {
    const auto log = std::make_shared<std::string>();
    Routine routine = Outer(log, 2);
    EXPECT_EQ(*log, "") << "nothing runs before the first step";
    // The marks come as "a<", then ".", then ".>b": the third step ends Inner and runs on to
    // Outer's own wait.
    EXPECT_EQ(routine.Step()->Duration, 1);
    EXPECT_EQ(routine.Step()->Duration, 2);
    EXPECT_EQ(*log, "a<.");
    EXPECT_EQ(routine.Step()->For, Wait::Kind::NextFrame);
    EXPECT_EQ(*log, "a<..>b") << "the outer goes on in the step in which the inner ends";
    EXPECT_EQ(routine.Step(), nullptr);
    EXPECT_TRUE(routine.IsDone());
    EXPECT_EQ(routine.Step(), nullptr);

    *log = "";
    Routine direct = Outer(log, 0);
    direct.Step();
    EXPECT_EQ(*log, "a<>b") << "an inner routine without waits costs no step";
}

TEST(Routine, RaisesAnInnerErrorWhereItWasAwaited) {
    const auto log = std::make_shared<std::string>();
    Routine routine = Catching(log);
    routine.Step();
    // This step throws in Failing, is caught in Catching and goes on to the wait behind the
    // handler.
    routine.Step();
    EXPECT_EQ(*log, "xcaught");
    routine.Step();
    EXPECT_EQ(*log, "xcaughton");

    Routine failing = Failing(log);
    failing.Step();
    EXPECT_THROW(failing.Step(), std::runtime_error);
    EXPECT_TRUE(failing.IsDone());
}

TEST(Routine, IsFreedOnlyAfterItHasSuspended) {
    const auto log = std::make_shared<std::string>();
    const auto self = std::make_shared<Routine>();
    *self = StopsItself(self, log);
    self->Step();
    self->Step();
    EXPECT_EQ(*log, "still here");
}

}  // namespace Tavro::Engine
