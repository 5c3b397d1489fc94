#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>

#include "support/paths.h"
#include "support/temporary_folder.h"

namespace {

namespace fs = std::filesystem;

/// A checkout with the commands at the root, whose programs are the test's own.
class Commands : public testing::Test {
protected:
    Commands() {
        fs::copy(SourceDir() / "cmake", Folder.Path() / "cmake");
        fs::copy(SourceDir() / "test", Folder.Path());
        for (const char* folder : {"src", "devserver", "tools", "tests", "bench", "bin"})
            fs::create_directory(Folder.Path() / folder);
        std::ofstream(Folder.Path() / "cmake/packages.txt") << "bash\n";
    }

    void Write(const std::string& program, const std::string& lines) {
        const fs::path file = Folder.Path() / "bin" / program;
        std::ofstream(file) << "#!/usr/bin/env bash\n" << lines;
        fs::permissions(file, fs::perms::owner_all);
    }

    /// Runs that in a shell, and returns the last line that it or a program wrote.
    std::string LastLineOf(const std::string& command) {
        Write("command", "cd '" + Folder.Path().string() + "'; PATH=$PWD/bin:$PATH XDG_DATA_HOME=$PWD\n" + command);
        const fs::path output = Folder.Path() / "output";
        const std::string run = "'" + (Folder.Path() / "bin/command").string() + "' >'" + output.string() + "' 2>&1";
        EXPECT_NE(std::system(run.c_str()), -1);
        std::ifstream lines(output);
        std::string last;
        for (std::string line; std::getline(lines, line);)
            last = line;
        return last;
    }

    TemporaryFolder Folder;
};

}  // namespace

TEST_F(Commands, TestEndsWithALineThatSpeaksOfAllBuildsAndOnlyThenOfSuccess) {
    Write("dpkg-query", "echo installed bash");
    Write("clang-format", "");
    Write("ninja", "");
    for (const auto& [test, filter, lastLine] : {std::tuple("true", "", "All tests passed, in all builds."),
                                                 {"false", "", "Failed: battle/1 (release)"},
                                                 {"true", "-R nothing", "Failed: ctest (release); ctest (debug)"}}) {
        // In place of a build: its only test, which passes everywhere but in the release.
        Write("cmake", std::string("[[ $1 == --preset ]] || exit 0; mkdir -p build/$2; [[ $2 == release ]] && test=") +
                           test +
                           "\necho \"add_test(battle/1 ${test:-true})\nset_tests_properties(battle/1 PROPERTIES " +
                           "LABELS threads)\" >build/$2/CTestTestfile.cmake");
        EXPECT_EQ(LastLineOf(std::string("./test ") + filter), lastLine);
    }
    Write("ctest", "kill $PPID; sleep 0.1");
    EXPECT_EQ(LastLineOf("echo $(./test 2>&1 | grep -c passed)"), "0") << "it was interrupted";
}

TEST_F(Commands, TwoWindowsAtOnceStartTheServersOnce) {
    Write("devserver",
          "if [[ ${1:-} == reports ]]; then [[ -f ready ]]; exit; fi\n"
          "mkdir world || exit 1; sleep 1; touch ready; echo Ready; sleep 9");
    Write("tavro", "echo played >>played; sleep 0.5");
    EXPECT_EQ(LastLineOf(
                  "source cmake/prepare.sh; source cmake/launch.sh; (launch bin) & (launch bin) & wait; wc -l <played"),
              "2");
}

TEST_F(Commands, WindowsOfAllFoldersShareTheServersAndTheirRelease) {
    Write("devserver",
          "if [[ ${1:-} == reports ]]; then [[ -f ready ]]; exit; fi\n"
          "trap 'rm ready; kill $!; exit' TERM; touch ready; echo Ready; sleep 9 & wait");
    Write("tavro", "touch open; sleep $1; cat ready && echo served");
    const std::string begin =
        "source cmake/prepare.sh; source cmake/launch.sh; cp -r bin copy; mkdir -p content/Core/Config\n"
        "release_is() { echo Version $1 >content/Core/Config/WebConfigSetting.json; }; release_is 1\n"
        "rm -f open; until_open() { until [[ -e open ]]; do sleep 0.05; done; }\n";
    EXPECT_EQ(LastLineOf(begin + "(launch bin 0.3) & until_open; (launch copy 1) | tail -1"), "served");
    EXPECT_EQ(LastLineOf(begin + "(launch bin 8) >first & until_open; release_is 2; (launch copy 0) || wait"),
              "A window of another release is open. Please close it, and start again.");
}

TEST_F(Commands, BuildingACopiedFolderLeavesTheOriginalsFilesAlone) {
    Write("dpkg-query", "echo installed bash");
    fs::copy(SourceDir() / "CMakePresets.json", Folder.Path());
    std::ofstream(Folder.Path() / "CMakeLists.txt")
        << "cmake_minimum_required(VERSION 3.25)\nproject(copied LANGUAGES NONE)\n"
           "add_custom_command(OUTPUT ${CMAKE_BINARY_DIR}/made VERBATIM COMMAND touch ${CMAKE_BINARY_DIR}/made)\n"
           "add_custom_target(everything ALL DEPENDS ${CMAKE_BINARY_DIR}/made)\n";
    const std::string build = "(source cmake/prepare.sh; build release)\n";
    EXPECT_EQ(LastLineOf(build + "mkdir copy; cp -r build cmake CMake* copy; cd copy\n" + build +
                         "ls build/release/made ../build/release/made | wc -l"),
              "2");
}
