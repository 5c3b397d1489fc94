#pragma once

#include <ctime>

namespace Tavro {

/// What this thread alone has worked: unlike the whole, it hardly depends on what else the machine does.
inline double ThreadMilliseconds() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) * 1e-6;
}

}  // namespace Tavro
