#include "app/profile_lock.h"

#include <fcntl.h>
#include <sys/file.h>

#include <cerrno>
#include <chrono>
#include <thread>

namespace Tavro {

bool LockProfile(const std::filesystem::path& folder) {
    using Clock = std::chrono::steady_clock;
    using namespace std::chrono_literals;
    std::error_code isReadOnly;
    std::filesystem::create_directories(folder, isReadOnly);
    // Never closed: the system does that, and releases the lock. Programs that the game starts don't inherit it.
    const int file = open((folder / "window.lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    if (file < 0) return true;
    for (const auto end = Clock::now() + 2s; flock(file, LOCK_EX | LOCK_NB) != 0; std::this_thread::sleep_for(50ms)) {
        if (errno != EWOULDBLOCK && errno != EINTR) return true;
        if (Clock::now() >= end) return false;
    }
    return true;
}

}  // namespace Tavro
