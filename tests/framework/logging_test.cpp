/*
 * Checks which log calls reach the console and the files, and in what form. The fixture listens to
 * the console of its headless game and gathers each entry as "Type:text ", and Heard hands over
 * what has come since it was last asked. Logger settings are shared by the whole program, so the
 * fixture puts them back after each test.
 */
#include <gtest/gtest.h>

#include "engine/core/guard.h"
#include "foundation/files.h"
#include "framework/debug_logger.h"
#include "framework/exception_logger.h"
#include "support/headless_game.h"
#include "support/temporary_folder.h"

namespace Tavro::Framework {

class LoggingTest : public testing::Test {
protected:
    LoggingTest() {
        Game.Game.Console.OnEntry.Add([this](const Engine::ConsoleEntry& entry) {
            Told += Foundation::EnumName(entry.Type) + ":" + entry.Text + " ";
            Context = entry.Context;
        });
    }
    ~LoggingTest() override {
        DebugLogger::SetLevel(LogLevel::Debug);
        DebugLogger::SetOutputToConsole(true);
    }
    // Empties the record while reading it, so each check sees only the entries since the last one.
    std::string Heard() { return std::exchange(Told, ""); }

    Engine::HeadlessGame Game;
    std::string Told;
    Engine::Ref<Engine::Described> Context;
};

TEST_F(LoggingTest, OneLevelAndTwoSwitchesRuleAllOutputs) {
    // The console output is on already; switching it on again must not make each message appear
    // twice.
    DebugLogger::SetOutputToConsole(true);
    DebugLogger::Log("d");
    DebugLogger::LogWarning("{0}", 5);
    EXPECT_EQ(Heard(), "Log:d Warning:5 ") << "on from the start, and only once";

    DebugLogger::SetLevel(LogLevel::Warn);
    // The format has an unclosed brace, and the missing entry shows that the level is tested
    // before the text is built.
    DebugLogger::Log(std::string("{0"), 1);
    DebugLogger::LogInfo("i");
    DebugLogger::LogError("e");
    EXPECT_EQ(Heard(), "Error:e ") << "below the level nothing is formatted";

    // A level outside the enumeration ends up as Off, not as some level in between.
    DebugLogger::SetLevel(static_cast<LogLevel>(9));
    DebugLogger::LogError("e");
    DebugLogger::Object::LogError(nullptr, "e");
    EXPECT_EQ(DebugLogger::Level(), LogLevel::Off);
    DebugLogger::SetLevel(LogLevel::Debug);
    DebugLogger::SetOutputToConsole(false);
    DebugLogger::LogError("e");
    EXPECT_EQ(Heard(), "");
}

TEST_F(LoggingTest, AMessageAboutAnObjectRefersToIt) {
    auto* object = Engine::SceneObject::Create("Lobby");
    DebugLogger::Object::LogWarning(object, "{0} is late", 5);
    EXPECT_EQ(Heard(), "Warning:5 is late ");
    EXPECT_EQ(Context.Get(), object);
    DebugLogger::SetLevel(LogLevel::Warn);
    DebugLogger::Object::Log(object, "quiet");
    EXPECT_EQ(Heard(), "");
}

TEST_F(LoggingTest, ExceptionsAreKeptInAFileWhenAskedFor) {
    ExceptionLogger::SetEnabled(true);
    // Enabling twice must not register twice, or the exception below would fill two lines.
    ExceptionLogger::SetEnabled(true);
    Engine::Guard([] { throw std::out_of_range("broken"); });
    DebugLogger::LogError("no exception");
    const auto log = Foundation::ReadFile(ExceptionLogger::LogFileName());
    ASSERT_TRUE(log);
    EXPECT_EQ(std::count(log->begin(), log->end(), '\n'), 1) << *log;
    // The type name is written with dots in place of the C++ colons.
    EXPECT_NE(log->find("], std.out_of_range: broken, "), std::string::npos) << *log;
    EXPECT_EQ(Game.Take(Engine::ConsoleEntryType::Exception), 1);
    ExceptionLogger::SetEnabled(false);
    EXPECT_FALSE(ExceptionLogger::IsEnabled());
}

TEST(LoggingAtExit, WhatEndsLateFindsAllLinesWrittenAndMayStillLog) {
    GTEST_FLAG_SET(death_test_style, "threadsafe");  // in a program that has not logged yet
    const auto endProgram = [] {
        static const TemporaryFolder folder;
        Foundation::SetPersistentDataPath(folder.Path());
        // Statics end in reverse order, so Late ends before the folder and can still read the log
        // file. The logger is first used after Late exists, so what it sets up then has ended
        // before Late logs.
        static const struct Late {
            ~Late() { DebugLogger::LogError("late, after " + *Foundation::ReadFile(DebugLogger::LogFileName())); }
        } late;
        DebugLogger::SetOutputToFile(true);
        DebugLogger::LogError("in time");
        // Unlike an abort, exit runs the destructors of statics, which is where the late message
        // comes from.
        std::exit(0);
    };
    EXPECT_EXIT(endProgram(), testing::ExitedWithCode(0), "late, after .*\tin time");
}

}  // namespace Tavro::Framework
