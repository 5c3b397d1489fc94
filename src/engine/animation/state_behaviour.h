#pragma once

#include <string_view>

#include "engine/core/described.h"
#include "foundation/digest.h"

namespace Tavro::Engine {

class Animator;

/// A name in an animation machine, or the number that stands for it (NameId).
class AnimatorName {
public:
    constexpr AnimatorName(int32_t id = 0) : _id(id) {}
    constexpr AnimatorName(std::string_view name) : _id(Foundation::NameId(name)) {}
    constexpr AnimatorName(const char* name) : _id(Foundation::NameId(name)) {}
    AnimatorName(const std::string& name) : _id(Foundation::NameId(name)) {}

    constexpr int32_t Id() const { return _id; }
    friend constexpr bool operator==(AnimatorName, AnimatorName) = default;

private:
    int32_t _id;
};

/// How a state of a machine is being played.
struct AnimatorStateInfo {
    int32_t NameHash = 0;
    int32_t FullPathHash = 0;  // "Base Layer.Panel.Open"
    int32_t TagHash = 0;
    float NormalizedTime = 0;  // counts on past 1, and below 0 when played backwards
    float Length = 1;          // in seconds
    float Speed = 1;
    float SpeedMultiplier = 1;  // from the state's speed parameter
    bool Loop = false;

    bool IsName(AnimatorName name) const { return name == NameHash || name == FullPathHash; }
    bool IsTag(AnimatorName tag) const { return tag == TagHash; }
};

/// Work that is attached to a state, or to a group of states, of an animation machine. Each running machine has its own
/// behaviour object for each state, which serves every entry.
class StateBehaviour : public Described {
public:
    virtual void OnStateEnter(Animator&, const AnimatorStateInfo&, [[maybe_unused]] int layer) {}
    /// Each frame between the one of the enter call and the one of the exit call.
    virtual void OnStateUpdate(Animator&, const AnimatorStateInfo&, [[maybe_unused]] int layer) {}
    virtual void OnStateExit(Animator&, const AnimatorStateInfo&, [[maybe_unused]] int layer) {}

    /// For a behaviour of a group: a state in it is entered from outside, or left for one outside.
    virtual void OnStateMachineEnter(Animator&, [[maybe_unused]] int32_t pathHash) {}
    virtual void OnStateMachineExit(Animator&, [[maybe_unused]] int32_t pathHash) {}

    /// The machine was disabled or ended.
    virtual void OnDisable(Animator&) {}
};

}  // namespace Tavro::Engine
