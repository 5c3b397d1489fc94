#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/described.h"
#include "engine/core/routine.h"

namespace Tavro::Engine {

/// Steps routines when what they wait for has come: those that are due in a frame in the order in which they began to
/// wait. An error that leaves a routine is reported and ends only that routine.
class RoutineHost {
public:
    /// Runs the routine to its first wait and keeps it until it ends, is stopped, or its owner (if any) has ended. A
    /// group names routines that are stopped together. One that is hosted already just goes on.
    Routine Start(Routine routine, Described* owner = nullptr, std::string_view group = {});
    /// Takes it off the host; started again it goes on where it stood. Also from inside itself.
    void Stop(const Routine& routine);
    void StopOwnedBy(const Described* owner);
    void StopGroup(std::string_view group);
    void StopAll();

    // Called by the frame.
    void RunFrame();
    void RunPhysicsStep();
    void RunEndOfFrame();

private:
    struct Entry {
        Routine What;
        Ref<Described> Owner;
        bool IsOwned = false;
        std::string Group;
        double DueTime = 0;     // for waits of game time
        int64_t FromFrame = 0;  // not before this frame
        bool Stopped = false;
        bool HostsInner = false;  // it waits for a routine that was started for it

        bool HasEnded() const { return Stopped || (IsOwned && !Owner); }
    };

    bool IsDue(Entry& entry, Wait::Kind step) const;
    void Advance(size_t at);
    template <class Match>
    void StopEach(Match matches);
    void Run(Wait::Kind step);
    bool RunDue(Wait::Kind step);  // true when any went on

    std::vector<std::shared_ptr<Entry>> _entries;  // in the order in which they began to wait; null where one left
};

}  // namespace Tavro::Engine
