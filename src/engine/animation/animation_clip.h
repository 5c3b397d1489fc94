#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/animation/animated_value.h"
#include "engine/core/assets.h"
#include "foundation/enum_names.h"
#include "foundation/json.h"

namespace Tavro::Engine {

TAVRO_ENUM(KeyBlend, uint8_t, Linear, Smooth, Step)

/// The course of one value over a clip.
struct AnimationTrack {
    std::string Path;  // of the object, below the one that carries the animator; empty for that itself
    ValueName Value;
    KeyBlend Blend = KeyBlend::Linear;
    std::vector<float> Times;  // in seconds, ascending
    std::vector<Vec4> Values;

    /// The first value before the first key, the last one after the last.
    Vec4 Sample(float time) const;
};

/// An operation that the animated object is asked for when a clip passes a point.
struct AnimationClipEvent {
    float Time = 0;
    std::string Operation;
    Foundation::Json Argument;
};

/// Moves objects and the fields of their components. Its file is described in content/README.md.
struct AnimationClip {
    std::string Name;
    float Length = 0;
    std::vector<AnimationTrack> Tracks;
    std::vector<AnimationClipEvent> Events;

    /// Throws a ContentError. The clip is named after its file.
    static Asset<AnimationClip> Read(const Foundation::Json& json, const std::string& path);
};

}  // namespace Tavro::Engine
