#pragma once

#include "engine/core/component.h"
#include "engine/core/type_registry.h"

namespace Tavro::Engine {

/// How something is drawn for a moment, while it arrives or is pressed. Layouts and pointers know nothing of it.
struct GroupPose {
    Vec2 Shift{0};
    float Scale = 1;
    float Alpha = 1;
    bool operator==(const GroupPose&) const = default;
};

/// Fades and locks everything on and below its object.
class CanvasGroup : public Component {
public:
    float Alpha() const { return _alpha; }
    void SetAlpha(float alpha);
    /// Whether the controls below may be used.
    bool IsInteractable() const { return _interactable; }
    void SetInteractable(bool interactable);
    /// Whether pointers meet anything below.
    bool TakesHits() const { return _takesHits; }
    void SetTakesHits(bool takes) { _takesHits = takes; }
    /// Groups above it have no say here.
    bool IgnoresParents() const { return _ignoresParents; }

    const GroupPose& Pose() const { return _pose; }
    void SetPose(const GroupPose& pose);

    uint32_t Version() const { return _version; }

    static void Describe(Type<CanvasGroup>& type);

private:
    void OnEnable() override { ++_version; }
    void OnDisable() override { ++_version; }

    float _alpha = 1;
    GroupPose _pose;
    bool _interactable = true;
    bool _takesHits = true;
    bool _ignoresParents = false;
    uint32_t _version = 0;
};

/// Whether all groups around an object let its controls be used.
bool GroupsAllowUse(const SceneObject& object);

}  // namespace Tavro::Engine
