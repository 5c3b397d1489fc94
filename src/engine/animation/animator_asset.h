#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/animation/animation_clip.h"
#include "engine/animation/state_behaviour.h"
#include "engine/core/type_registry.h"
#include "foundation/json.h"

namespace Tavro::Engine {

enum class AnimatorParameterKind : uint8_t { Bool, Integer, Float, Trigger };

struct AnimatorParameter {
    std::string Name;
    AnimatorName Id;
    AnimatorParameterKind Kind = AnimatorParameterKind::Bool;
    double Start = 0;
};

struct AnimatorCondition {
    enum class Test : uint8_t { Less, LessOrEqual, Equal, NotEqual, GreaterOrEqual, Greater };
    size_t Parameter = 0;
    Test Compare = Test::NotEqual;
    double With = 0;
};

struct AnimatorTransition {
    size_t To = 0;  // a state
    std::vector<AnimatorCondition> Conditions;
    float Duration = 0;             // in seconds
    std::optional<float> ExitTime;  // of the state that is left, in its normalised time
};

/// A behaviour as it is written in the file; every running machine has a copy.
struct AnimatorBehaviourPlan {
    const TypeInfo* Type = nullptr;
    std::shared_ptr<StateBehaviour> Original;
};

struct AnimatorState {
    int32_t NameHash = 0, FullPathHash = 0, TagHash = 0;
    size_t Group = 0;
    std::optional<size_t> Clip;  // a slot
    bool Loop = false;
    float Speed = 1;
    std::optional<size_t> SpeedParameter;
    std::vector<AnimatorBehaviourPlan> Behaviours;
    std::vector<AnimatorTransition> Transitions;
};

/// States that are entered and left together. The first group of a layer is the layer itself.
struct AnimatorGroup {
    int32_t PathHash = 0;
    std::optional<size_t> Parent;
    size_t Entry = 0;  // a state
    std::vector<AnimatorBehaviourPlan> Behaviours;
};

struct AnimatorLayer {
    std::string Name;
    float Weight = 1;
    std::vector<AnimatorState> States;
    std::vector<AnimatorGroup> Groups;
    std::vector<AnimatorTransition> FromAny;
};

/// The plan of an animation machine, which animators run. Its file is described in content/README.md. A copy of one is
/// a machine with clip slots of its own.
struct AnimatorAsset {
    struct ClipSlot {
        std::string Name;  // of the clip that the file names
        Asset<AnimationClip> Clip;
    };

    std::vector<AnimatorParameter> Parameters;
    std::vector<AnimatorLayer> Layers;
    std::vector<ClipSlot> Clips;

    /// Puts another clip into a slot, also while the machine runs. False when there is no slot of that name.
    bool SetClip(std::string_view slot, Asset<AnimationClip> clip);

    /// Throws a ContentError.
    static Asset<AnimatorAsset> Read(const Foundation::Json& json, const std::string& path);
};

}  // namespace Tavro::Engine
