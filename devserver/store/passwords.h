#pragma once

#include <cstdint>
#include <deque>
#include <functional>
#include <future>
#include <string>

namespace Tavro::DevServer {

/// Salts and stretches passwords (PBKDF2). That is slow on purpose, so it is done on another thread, one at a time, and
/// the results come in Service.
class Passwords {
public:
    explicit Passwords(int32_t rounds) : _rounds(rounds) {}

    /// Calls back with what may be stored.
    void Stretch(std::string password, std::function<void(const std::string& stored)> done);
    /// Takes as long, and fails, when nothing is stored.
    void Check(std::string password, const std::string& stored, std::function<void(bool isRight)> done);

    void Service();

private:
    struct Job {
        std::string Password, Salt;
        int32_t Rounds;
        std::function<void(const std::string&)> Done;
    };

    void Add(Job job);

    const int32_t _rounds;
    std::deque<Job> _jobs;
    std::future<std::string> _first;  ///< the result of the first job, once it runs
};

}  // namespace Tavro::DevServer
