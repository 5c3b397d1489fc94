/*
 * Replaces the global operator new and delete so that each thread keeps a count of the bytes it
 * holds and the highest value of that count. A watch notes the count at its start and lowers the
 * peak to it, so Peak() gives the growth since then; a second watch on the same thread resets the
 * peak for the first.
 */
#include "fuzz/network/allocation_watch.h"

#include <malloc.h>

#include <algorithm>
#include <cstdlib>
#include <new>

namespace {

// Signed, because a thread may free what another took and so fall below zero.
thread_local std::ptrdiff_t live = 0, peak = 0;

void* Take(size_t size) {
    void* memory = std::malloc(size);
    if (!memory) throw std::bad_alloc();
    // Counts the usable size, not the requested one, since that is what GiveBack can learn from a
    // bare pointer, and both must cancel out.
    live += static_cast<std::ptrdiff_t>(malloc_usable_size(memory));
    peak = std::max(peak, live);
    return memory;
}

void GiveBack(void* memory) {
    if (!memory) return;
    live -= static_cast<std::ptrdiff_t>(malloc_usable_size(memory));
    std::free(memory);
}

}  // namespace

void* operator new(size_t size) { return Take(size); }
void* operator new[](size_t size) { return Take(size); }
void operator delete(void* memory) noexcept { GiveBack(memory); }
void operator delete[](void* memory) noexcept { GiveBack(memory); }
void operator delete(void* memory, size_t) noexcept { GiveBack(memory); }
void operator delete[](void* memory, size_t) noexcept { GiveBack(memory); }

namespace Tavro::Fuzz {

AllocationWatch::AllocationWatch() : _before(live) { peak = live; }

size_t AllocationWatch::Peak() const { return static_cast<size_t>(std::max<std::ptrdiff_t>(peak - _before, 0)); }

}  // namespace Tavro::Fuzz
