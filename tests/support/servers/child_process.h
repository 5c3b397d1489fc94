#pragma once

#include <sys/types.h>

#include <filesystem>
#include <optional>
#include <string>
#include <vector>

namespace Tavro {

/// A program that a test runs and talks to through its standard input and output. It dies with the test at the latest.
class ChildProcess {
public:
    struct Surroundings {
        /// As NAME=VALUE, beside the test's own.
        std::vector<std::string> Variables;
        /// Takes its standard error; without one that is the test's.
        std::filesystem::path ErrorFile;
    };

    /// The program, by its path or from the PATH, and its arguments.
    explicit ChildProcess(std::vector<std::string> command, Surroundings surroundings = {});
    ~ChildProcess() { Kill(); }
    ChildProcess(const ChildProcess&) = delete;

    void Write(const std::string& text);
    /// Waits for it; none once the program has ended.
    std::optional<std::string> ReadLine();

    /// Sends the signal, unless it is 0, and waits for the end. The status is 0 for a clean one.
    int End(int signal);
    void Kill();

private:
    pid_t _id = 0;
    int _socket = -1;
};

}  // namespace Tavro
