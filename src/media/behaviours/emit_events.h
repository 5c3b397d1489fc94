#pragma once

#include <functional>
#include <vector>

#include "engine/core/template.h"
#include "framework/state_event.h"

namespace Tavro::Gameplay::Core {

/// Makes copies of a template at the trigger ratio, placed by parts of the animated object. Subclasses say which.
class EmitEvent : public StateEvent {
public:
    /// How copies come and go in the running game.
    struct Factory {
        std::function<Engine::SceneObject*(const Engine::Template&)> CreateGameObject =
            [](const Engine::Template& what) { return what.Clone(); };
        std::function<void(Engine::SceneObject&)> DestroyGameObject = [](Engine::SceneObject& copy) { copy.Destroy(); };

        static Factory& Current();
    };

    Engine::Asset<Engine::Template> AutoObject;
    int Count = 1;
    std::string OffsetAnchor, RotationAnchor;  // the animated object itself when there is no such part
    Engine::Vec3 Offest{0}, Rotation{0}, Scale{1};

    void OnStateEnter(Engine::Animator& animator, const Engine::AnimatorStateInfo& state, int layer) override;

    static void Describe(Engine::Type<EmitEvent>& type);

protected:
    void OnTriggerEvent(Engine::Animator&, const Engine::AnimatorStateInfo&, int) override;

    virtual Engine::SceneObject* CreateAutoObject();
    virtual bool CheckIndex([[maybe_unused]] size_t index) const { return false; }
    virtual void OnCreated([[maybe_unused]] Engine::SceneObject& copy, [[maybe_unused]] size_t index) {}

    Engine::Ref<Engine::SceneObject> _transform;

private:
    Engine::Ref<Engine::SceneObject> _offsetAnchorTransform, _rotationAnchorTransform;
};

class ITargetWrapper {
public:
    using TargetList = std::vector<Engine::Ref<Engine::SceneObject>>;

    virtual ~ITargetWrapper() = default;
    virtual const TargetList& Targets() const = 0;
    virtual void SetTargets(TargetList targets) = 0;
};

/// Holds whom its object aims at.
class TargetWrapper : public Engine::Component, public ITargetWrapper {
public:
    const TargetList& Targets() const override { return _targets; }
    void SetTargets(TargetList targets) override { _targets = std::move(targets); }

    static void Describe(Engine::Type<TargetWrapper>& type) { type.Fields(TAVRO_MEMBERS(TargetWrapper, _targets)); }

private:
    TargetList _targets;
};

/// A copy for each target of the animated object; its TargetAgent chases it.
class TargetEvent : public EmitEvent {
public:
    void OnStateEnter(Engine::Animator& animator, const Engine::AnimatorStateInfo& state, int layer) override;

    static void Describe(Engine::Type<TargetEvent>& type) { type.Inherit<EmitEvent>(); }

protected:
    bool CheckIndex(size_t index) const override;
    void OnCreated(Engine::SceneObject& copy, size_t index) override;

private:
    Engine::Ref<ITargetWrapper> _targetWrapper;
};

/// A copy for each place; its TrackAgent flies there.
class TrackEvent : public EmitEvent {
public:
    std::vector<Engine::Vec3> Positions;  // in the animated object's frame

    static void Describe(Engine::Type<TrackEvent>& type) {
        type.Inherit<EmitEvent>();
        type.Fields(TAVRO_MEMBERS(TrackEvent, Positions));
    }

protected:
    bool CheckIndex(size_t index) const override { return index < Positions.size(); }
    void OnCreated(Engine::SceneObject& copy, size_t index) override;
};

}  // namespace Tavro::Gameplay::Core
