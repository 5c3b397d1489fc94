/*
 * Moves the objects below a root by a clip's tracks and raises the clip's events. Bind finds a
 * target for each track, and Apply sets them, looking them up again only when one was missing and
 * the tree has changed since. RaiseEvents needs no targets.
 */
#include "engine/animation/clip_binding.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace Tavro::Engine {

ClipBinding::ClipBinding(Asset<AnimationClip> clip, SceneObject& root) : _clip(std::move(clip)), _root(&root) {}

void ClipBinding::Bind() {
    _boundTree = _root->TreeVersion();
    _targets.clear();
    _isComplete = true;
    for (const auto& track : _clip->Tracks) {
        SceneObject* object = track.Path.empty() ? _root.Get() : _root->Find(track.Path);
        // A track whose object is missing gets an empty target, so that targets and tracks keep
        // the same index.
        _targets.push_back(object ? AnimatedValue(*object, track.Value) : AnimatedValue());
    }
}

void ClipBinding::Apply(float time, float weight) {
    if (!_root || weight <= 0) return;
    if (!_isComplete && _boundTree != _root->TreeVersion()) Bind();
    for (size_t i = 0; i < _targets.size(); ++i) {
        const AnimationTrack& track = _clip->Tracks[i];
        const AnimatedValue& target = _targets[i];
        if (!target) {
            _isComplete = false;  // the next change of the tree may bring another
            continue;
        }
        const Vec4 value = track.Sample(time);
        target.Set(weight >= 1 ? value : track.Value.Blend(target.Get(), value, weight));
    }
}

void ClipBinding::RaiseEvents(double from, double to, bool loop) const {
    const Asset<AnimationClip> clip = _clip;  // an event may end this
    const Ref<SceneObject> root = _root;
    for (const auto& event : clip->Events) {
        const double at = clip->Length > 0 ? static_cast<double>(event.Time / clip->Length) : 0;
        // Whole rounds behind the event; before the first round there is none.
        const double before = from < to ? -1 : -std::numeric_limits<double>::infinity();
        // For an event at 1, a start just below 0 gives -2, which is lifted to -1. That equals the
        // value at 0.1, so the event is not raised a round early.
        const auto rounds = [&](double time) { return std::max(std::floor(time - at), before); };
        const bool isPassed = loop        ? rounds(to) != rounds(from)
                              : from < to ? from < at && at <= to
                                          : to <= at && at < from;
        if (isPassed && root) root->CallFromFile(event.Operation, event.Argument, clip->Name);
    }
}

}  // namespace Tavro::Engine
