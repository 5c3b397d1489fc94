#pragma once

#include <vector>

#include "engine/animation/animation_clip.h"
#include "engine/core/scene_object.h"

namespace Tavro::Engine {

/// A clip and the objects below one that it moves. What the tree lacks is left out until it is there.
class ClipBinding {
public:
    ClipBinding(Asset<AnimationClip> clip, SceneObject& root);

    const Asset<AnimationClip>& Clip() const { return _clip; }

    /// Moves everything towards its value at that time: by the whole way at weight 1.
    void Apply(float time, float weight);

    /// Calls the operations of the clip's events between two normalised times, the second included. A looping clip
    /// passes them once a round.
    void RaiseEvents(double from, double to, bool loop) const;

private:
    void Bind();

    Asset<AnimationClip> _clip;
    Ref<SceneObject> _root;
    std::vector<AnimatedValue> _targets;  // beside the tracks
    uint32_t _boundTree = 0;
    bool _isComplete = false;
};

}  // namespace Tavro::Engine
