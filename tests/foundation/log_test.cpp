/*
 * Checks the path of a log line from the level filter through formatting and the shared forwarding
 * logger to the file. Lines below the level are dropped before any formatting, and a file is read
 * here only after its writer was disposed or destroyed. The writer tests use real files in a
 * temporary folder and cover rotation, a file that can't be opened and names that are generated.
 */
#include "foundation/log.h"

#include <gtest/gtest.h>

#include <fstream>
#include <regex>

#include "foundation/clock.h"
#include "foundation/file_logger.h"
#include "foundation/files.h"
#include "foundation/log_writer.h"
#include "foundation/text.h"
#include "support/recording_logger.h"
#include "support/temporary_folder.h"

namespace Tavro::Foundation {

TEST(Log, LetsThroughWhatTheLevelAllows) {
    // Level n lets through the first n of error, warn, info and debug; values outside 0 to 4 let
    // through none.
    const std::pair<int, int> cases[] = {{0, 0}, {1, 1}, {2, 2}, {3, 3}, {4, 4}, {5, 0}, {-1, 0}};
    for (const auto& [level, passing] : cases) {
        RecordingLogger log(static_cast<LogLevel>(level));
        log.Error("e");
        log.Warn("w");
        log.Info("i");
        log.Debug("d");
        EXPECT_EQ(log.Lines.size(), static_cast<size_t>(passing)) << "at level " << level;
    }
}

TEST(Log, FormatsOnlyWhatPasses) {
    RecordingLogger log(LogLevel::Warn);
    const std::string broken = "{7}";  // the compiler would refuse a literal
    // Place 7 has no argument, so formatting would throw; that this call doesn't shows the level
    // is tested first.
    log.Info(broken, 1);
    EXPECT_THROW(log.Error(broken, 1), FormatError);
    log.Error("{0,4}|{1,-3}|", 7, "ab");
    // Without arguments the text is not parsed as a format, so its braces survive.
    log.Warn("{as it is}");
    ASSERT_EQ(log.Lines.size(), 2u);
    EXPECT_EQ(log.Lines[0].second, "   7|ab |");
    EXPECT_EQ(log.Lines[1].second, "{as it is}");
}

TEST(Log, TheSharedLoggerForwardsToWhatIsInstalled) {
    ILogger& shared = ShareLogger::Instance();
    RecordingLogger log;
    shared.Error("lost");
    ShareLogger::Instance().SetInner(&log);
    // Forwarding to itself would never end. The next line still reaches log, so this call leaves
    // the earlier logger installed.
    ShareLogger::Instance().SetInner(&ShareLogger::Instance());
    shared.Error("kept");
    // The shared logger outlives this test and must let go of log before it is destroyed.
    ShareLogger::Instance().SetInner(nullptr);
    shared.Error("lost");
    EXPECT_EQ(log.Count(LogLevel::Error), 1);
}

TEST(LogWriter, HasEveryLineInTheFileOnceDisposed) {
    const TemporaryFolder folder;
    // Two seconds on from here is the next day and month in local time, which shows that each line
    // is stamped when it is logged.
    ManualClock clock(DateTime(2024, 1, 31, 23, 59, 59, DateTimeKind::Local).ToUtc());
    const ClockScope scope(clock);
    const std::string file = folder.Path() / "Debug.log";
    {
        // The inner block destroys the logger before the file is read.
        VexoFileLogger logger(file);
        logger.SetLevel(LogLevel::Warn);
        logger.Info("below the level");
        EXPECT_FALSE(std::filesystem::exists(file));
        logger.Warn("[Net] lost");
        clock.AdvanceSeconds(2);
        logger.Error("gone");
    }
    EXPECT_EQ(*ReadFile(file), "[2024:01:31:23:59:59], [Warn]\t[Net] lost\n[2024:02:01:00:00:01], [Error]\tgone\n");

    LogWriter writer(file);
    writer.Dispose();
    // Dispose is no final state: a later line is appended and reaches the file with the next
    // Dispose.
    writer.Log("after a first end");
    writer.Dispose();
    EXPECT_TRUE(ReadFile(file)->ends_with("after a first end\n"));
}

TEST(LogWriter, KeepsTheLastFewFilesOfALimitedSize) {
    const TemporaryFolder folder;
    const std::string file = folder.Path() / "Debug.log";
    LogWriter writer(file);
    // Each part fills a file by itself. With six parts, f is current, e, d and c are the old files
    // 1 to 3, and a and b are gone.
    for (char part = 'a'; part < 'a' + LogWriter::OldFiles + 3; ++part) {
        writer.Log(std::string(LogWriter::LargestFile, part));
        writer.Dispose();
    }
    EXPECT_TRUE(ReadFile(file)->ends_with("f\n"));
    EXPECT_TRUE(ReadFile(file + ".1")->ends_with("e\n"));
    EXPECT_TRUE(ReadFile(file + ".3")->ends_with("c\n"));
    EXPECT_FALSE(std::filesystem::exists(file + ".4"));
}

TEST(LogWriter, KeepsTheLatestLinesWhileItsFileCannotBeOpened) {
    const TemporaryFolder folder;
    const auto obstacle = folder.Path() / "logs";
    // A plain file stands where the folder is needed, so the log can't be opened until it is
    // removed.
    WriteFile(obstacle, "no folder");
    LogWriter writer(obstacle / "Debug.log");
    writer.Log("lost");
    writer.Dispose();
    // Of the 10,500 lines the latest 10,000 are kept, so the oldest left is number 500.
    for (int i = 0; i < 10'500; ++i)
        writer.Log(std::to_string(i));
    std::filesystem::remove(obstacle);
    writer.Dispose();
    const auto lines = Split(*ReadFile(obstacle / "Debug.log"), '\n');
    EXPECT_EQ(lines.size(), 10'001u) << "a line feed ends the last one";
    EXPECT_TRUE(lines.front().ends_with(", 500")) << lines.front();
}

TEST(LogWriter, NumbersTheFilesThatHaveNoName) {
    const std::regex pattern(R"(Log\d{14}\((\d+)\)\.log)");
    std::smatch first, second;
    const std::string a = LogWriter().FileName(), b = LogWriter().FileName();
    ASSERT_TRUE(std::regex_match(a, first, pattern)) << a;
    ASSERT_TRUE(std::regex_match(b, second, pattern)) << b;
    EXPECT_EQ(std::stoi(second[1]), std::stoi(first[1]) + 1);
}

}  // namespace Tavro::Foundation
