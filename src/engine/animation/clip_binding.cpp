#include "engine/animation/clip_binding.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/core/game.h"

namespace Tavro::Engine {

ClipBinding::ClipBinding(Asset<AnimationClip> clip, SceneObject& root) : _clip(std::move(clip)), _root(&root) {}

void ClipBinding::Bind() {
    _boundTree = _root->TreeVersion();
    _targets.clear();
    _isComplete = true;
    for (const auto& track : _clip->Tracks) {
        _targets.push_back(Find(track));
        _isComplete = _isComplete && _targets.back().Object;
    }
}

ClipBinding::Target ClipBinding::Find(const AnimationTrack& track) const {
    SceneObject* object = track.Path.empty() ? _root.Get() : _root->Find(track.Path);
    if (!object || track.Target != TrackTarget::Field) return {.Object = object};
    const TypeInfo* type = Game::Current().Types.Find(track.Component);
    const FieldInfo* field = type ? type->FindField(track.Field) : nullptr;
    if (!field || !field->SetNumbers) return {};
    for (const auto& component : object->Components()) {
        if (void* instance = type->Cast(*component)) return {object, component.get(), field, instance};
    }
    return {};
}

void ClipBinding::Apply(float time, float weight) {
    if (!_root || weight <= 0) return;
    if (!_isComplete && _boundTree != _root->TreeVersion()) Bind();
    for (size_t i = 0; i < _targets.size(); ++i) {
        const AnimationTrack& track = _clip->Tracks[i];
        const Target& target = _targets[i];
        SceneObject* object = target.Object.Get();
        if (!object || (target.Field && !target.Owner)) {
            _isComplete = false;  // the next change of the tree may bring another
            continue;
        }
        const Vec4 value = track.Sample(time);
        const auto towards = [&](const Vec4& now) {
            return weight >= 1 ? value : BlendTrackValues(track.Target, now, value, weight);
        };
        switch (track.Target) {
            case TrackTarget::Position:
                object->SetLocalPosition(Vec3(towards(Vec4(object->LocalPosition(), 0))));
                break;
            case TrackTarget::Scale: object->SetLocalScale(Vec3(towards(Vec4(object->LocalScale(), 0)))); break;
            case TrackTarget::Rotation: {
                const Quat& now = object->LocalRotation();
                const Vec4 next = towards(Vec4(now.x, now.y, now.z, now.w));
                object->SetLocalRotation(Quat(next.w, next.x, next.y, next.z));
                break;
            }
            case TrackTarget::Active: object->SetActive(towards(Vec4(object->IsActiveSelf())).x >= 0.5f); break;
            case TrackTarget::Field:
                target.Field->SetNumbers(target.Instance, towards(target.Field->GetNumbers(target.Instance)));
                break;
        }
    }
}

void ClipBinding::RaiseEvents(double from, double to, bool loop) const {
    const Asset<AnimationClip> clip = _clip;  // an event may end this
    const Ref<SceneObject> root = _root;
    for (const auto& event : clip->Events) {
        const double at = clip->Length > 0 ? static_cast<double>(event.Time / clip->Length) : 0;
        // Whole rounds behind the event; before the first round there is none.
        const double before = from < to ? -1 : -std::numeric_limits<double>::infinity();
        const auto rounds = [&](double time) { return std::max(std::floor(time - at), before); };
        const bool isPassed = loop        ? rounds(to) != rounds(from)
                              : from < to ? from < at && at <= to
                                          : to <= at && at < from;
        if (isPassed && root) root->CallFromFile(event.Operation, event.Argument, clip->Name);
    }
}

}  // namespace Tavro::Engine
