#pragma once

#include <cstddef>

namespace Tavro::Fuzz {

/// Tells how much memory this thread has taken at most since the watch began. The program's own operator new counts.
class AllocationWatch {
public:
    AllocationWatch();
    size_t Peak() const;

private:
    std::ptrdiff_t _before;
};

}  // namespace Tavro::Fuzz
