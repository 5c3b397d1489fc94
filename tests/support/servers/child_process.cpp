/*
 * Starts a program with one end of a socket pair as its standard input and output, and keeps the
 * other end to write text and read lines. Ending it sends a signal, waits for the process and
 * closes the socket.
 */
#include "support/servers/child_process.h"

#include <fcntl.h>
#include <signal.h>
#include <sys/prctl.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <stdexcept>
#include <utility>

namespace Tavro {

ChildProcess::ChildProcess(std::vector<std::string> command, Surroundings surroundings) {
    std::vector<char*> arguments, variables;
    for (std::string& word : command)
        arguments.push_back(word.data());
    for (std::string& variable : surroundings.Variables)
        variables.push_back(variable.data());
    for (char** own = environ; *own; ++own) {
        // The name keeps its equals sign, so PATH= doesn't match a variable called PATHS.
        const std::string name = std::string(*own).substr(0, std::string_view(*own).find('=') + 1);
        const auto replacesIt = [&](const std::string& variable) { return variable.starts_with(name); };
        if (std::ranges::none_of(surroundings.Variables, replacesIt)) variables.push_back(*own);
    }
    arguments.push_back(nullptr);
    variables.push_back(nullptr);

    int ends[2];
    // The pair closes itself on exec, but the copies made by dup2 stay open.
    if (socketpair(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0, ends) != 0 || (_id = fork()) < 0)
        throw std::runtime_error("No process can be started.");
    if (_id == 0) {
        prctl(PR_SET_PDEATHSIG, SIGKILL);
        dup2(ends[1], STDIN_FILENO);
        dup2(ends[1], STDOUT_FILENO);
        if (!surroundings.ErrorFile.empty())
            dup2(open(surroundings.ErrorFile.c_str(), O_WRONLY | O_CREAT | O_APPEND, 0600), STDERR_FILENO);
        execvpe(arguments[0], arguments.data(), variables.data());
        // Reached only when the program couldn't be started; _exit skips the exit handlers
        // inherited from the test.
        _exit(127);
    }
    // If this end stayed open here, ReadLine would never see the program's end.
    close(ends[1]);
    _socket = ends[0];
}

void ChildProcess::Write(const std::string& text) { send(_socket, text.data(), text.size(), MSG_NOSIGNAL); }

std::optional<std::string> ChildProcess::ReadLine() {
    std::string line;
    // Reading single bytes leaves whatever follows the line for the next call.
    for (char letter = 0; read(_socket, &letter, 1) == 1; line += letter) {
        if (letter == '\n') return line;
    }
    return std::nullopt;
}

int ChildProcess::End(int signal) {
    int status = -1;
    if (_id <= 0) return status;
    kill(_id, signal);
    // Clearing the id makes a second End, or the destructor's Kill, return without a signal.
    waitpid(std::exchange(_id, 0), &status, 0);
    close(std::exchange(_socket, -1));
    return status;
}

void ChildProcess::Kill() { End(SIGKILL); }

}  // namespace Tavro
