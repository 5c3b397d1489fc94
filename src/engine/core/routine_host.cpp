/*
 * Keeps the hosted routines in one list of entries and steps those whose wait is over. Start and
 * RunDue both go through Advance, which empties the entry's slot and, if the routine waits again,
 * puts it at the end, so the list stays in the order in which the waits began. Slots are set to
 * null rather than erased while steps run, because a step may start or stop other routines; RunDue
 * removes the nulls after its loop.
 */
#include "engine/core/routine_host.h"

#include <algorithm>

#include "engine/core/guard.h"
#include "foundation/clock.h"

namespace Tavro::Engine {

using Foundation::Clock;

Routine RoutineHost::Start(Routine routine, Described* owner, std::string_view group) {
    if (routine.IsDone() || routine.IsHosted()) return routine;
    routine._state->Hosted = true;
    _entries.push_back(std::make_shared<Entry>(
        Entry{.What = routine, .Owner = owner, .IsOwned = owner != nullptr, .Group = std::string(group)}));
    Advance(_entries.size() - 1);
    return routine;
}

void RoutineHost::Advance(size_t at) {
    const std::shared_ptr<Entry> entry = _entries[at];  // it may be stopped while it runs
    const Wait* wait = nullptr;
    // An error in the step leaves `wait` null, so the routine is then dropped just like one that
    // has finished.
    Guard(entry->Owner.Get(), [&] { wait = entry->What.Step(); });
    // If the routine was stopped during its step, StopEach has emptied the slot and cleared
    // Hosted, so it must not be put back.
    if (_entries[at] != entry) return;
    _entries[at] = nullptr;
    if (!wait || entry->HasEnded()) {
        entry->What._state->Hosted = false;
        return;
    }

    const Clock& clock = Clock::Current();
    entry->FromFrame = clock.FrameCount() + 1;
    if (wait->For == Wait::Kind::Seconds) entry->DueTime = clock.Time() + static_cast<double>(wait->Duration);
    // Only an inner routine that was not hosted yet is started for this one and later stopped with
    // it; one that was hosted before goes on by itself.
    entry->HostsInner = wait->For == Wait::Kind::Hosted && !wait->Inner->IsHosted();
    _entries.push_back(entry);
    if (entry->HostsInner) Start(*wait->Inner, entry->Owner.Get(), entry->Group);
}

bool RoutineHost::IsDue(Entry& entry, Wait::Kind step) const {
    const Wait* wait = entry.What.Waiting();
    if (!wait) return true;
    const Clock& clock = Clock::Current();
    const bool isOfStep =
        wait->For == Wait::Kind::EndOfFrame || wait->For == Wait::Kind::PhysicsStep || wait->For == Wait::Kind::Hosted;
    // Waits for a frame, for seconds and for a condition share the NextFrame pass; the other three
    // kinds have a pass each.
    if (step != (isOfStep ? wait->For : Wait::Kind::NextFrame)) return false;
    if (wait->For == Wait::Kind::EndOfFrame || wait->For == Wait::Kind::PhysicsStep) return true;
    // A wait begun in frame 10 has FromFrame 11. That holds for Hosted too, so no entry goes on
    // twice in one frame and the loop in Run comes to an end.
    if (clock.FrameCount() < entry.FromFrame) return false;
    // A wait of n frames' length takes n frames, however their sum was rounded.
    constexpr double rounding = 1e-5;
    switch (wait->For) {
        case Wait::Kind::Seconds: return clock.Time() + rounding >= entry.DueTime;
        case Wait::Kind::Until: {
            bool met = false;
            // A condition that fails ends its routine: RunDue sees Stopped and takes it off.
            if (!Guard(entry.Owner.Get(), [&] { met = wait->Condition(); })) entry.Stopped = true;
            return met;
        }
        case Wait::Kind::Hosted: return !wait->Inner->IsHosted();
        default: return true;
    }
}

bool RoutineHost::RunDue(Wait::Kind step) {
    bool advanced = false;
    const size_t end = _entries.size();  // who begins to wait now has its turn another time
    for (size_t i = 0; i < end; ++i) {
        const std::shared_ptr<Entry> entry = _entries[i];
        if (!entry) continue;
        // The slot is checked again because the condition that IsDue calls may itself have stopped
        // this routine.
        if (!entry->HasEnded() && IsDue(*entry, step) && _entries[i]) {
            Advance(i);
            advanced = true;
        }
        if (entry->HasEnded() && _entries[i]) Stop(entry->What);
    }
    std::erase(_entries, nullptr);
    return advanced;
}

void RoutineHost::Run(Wait::Kind step) {
    RunDue(step);
    while (RunDue(Wait::Kind::Hosted)) {  // who waited for a routine that has just ended goes on at once
    }
}

void RoutineHost::RunFrame() { Run(Wait::Kind::NextFrame); }
void RoutineHost::RunPhysicsStep() { Run(Wait::Kind::PhysicsStep); }
void RoutineHost::RunEndOfFrame() { Run(Wait::Kind::EndOfFrame); }

template <class Match>
void RoutineHost::StopEach(Match matches) {
    std::vector<std::shared_ptr<Entry>> stopped;  // what a freed routine held may stop others
    for (auto& entry : _entries) {
        if (!entry || !matches(*entry)) continue;
        entry->Stopped = true;
        entry->What._state->Hosted = false;
        stopped.push_back(std::move(entry));
    }
    // If A waits for B and B for C, each started for the one before, stopping A stops B here,
    // which in turn stops C.
    for (const auto& entry : stopped) {
        const Wait* wait = entry->HostsInner ? entry->What.Waiting() : nullptr;
        if (wait && wait->Inner) Stop(*wait->Inner);
    }
}

void RoutineHost::Stop(const Routine& routine) {
    StopEach([&](const Entry& entry) { return entry.What == routine; });
}
void RoutineHost::StopOwnedBy(const Described* owner) {
    StopEach([&](const Entry& entry) { return entry.Owner == owner; });
}
void RoutineHost::StopGroup(std::string_view group) {
    StopEach([&](const Entry& entry) { return entry.Group == group; });
}
void RoutineHost::StopAll() {
    StopEach([](const Entry&) { return true; });
}

}  // namespace Tavro::Engine
