/*
 * Starts a program by way of setsid, with each word passed as one argument and no shell between.
 */
#include "engine/device/launch.h"

#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

namespace Tavro::Engine {

bool LaunchProgram(std::vector<std::string> words) {
    words.insert(words.begin(), {"setsid", "--fork"});  // returns at once
    std::vector<char*> arguments;
    for (std::string& word : words)
        arguments.push_back(word.data());
    arguments.push_back(nullptr);
    pid_t child = 0;
    if (posix_spawnp(&child, arguments[0], nullptr, nullptr, arguments.data(), environ) != 0) return false;
    int status = 0;
    // The wait is short because setsid forks and exits. Its status 0 tells that the fork worked,
    // not that the program did.
    return waitpid(child, &status, 0) == child && WIFEXITED(status) && WEXITSTATUS(status) == 0;
}

}  // namespace Tavro::Engine
