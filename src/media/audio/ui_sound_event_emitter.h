#pragma once

#include <string>

#include "engine/core/type_registry.h"

namespace Tavro::Framework {

/// Only OnClick, OnEnable and OnDisable play by themselves; the others wait for a call.
TAVRO_ENUM(EmitterUIEvent, int32_t, OnClick, OnMouseOver, OnMouseOut, OnPress, OnRelease, OnEnable, OnDisable, Custom)

/// Plays a one-shot when its object's button is clicked, or when the object is shown or hidden.
class UISoundEventEmitter : public Engine::Component {
public:
    std::string Event;
    Engine::Ref<Engine::SceneObject> AttachedObject;
    EmitterUIEvent Trigger = EmitterUIEvent::OnClick;

    void Play() { AttachedObject ? PlayOneShotAttached() : PlayOneShot(); }
    void PlayOneShot();
    void PlayOneShotAttached();

    static void Describe(Engine::Type<UISoundEventEmitter>& type);

protected:
    virtual void Init();
    virtual void OnClick();
    virtual void OnEnabled() { Play(); }
    virtual void OnDisabled() { Play(); }
    virtual void OnHover([[maybe_unused]] bool isOver) {}
    virtual void OnPress([[maybe_unused]] bool isPressed) {}
    virtual void OnSelect([[maybe_unused]] bool isSelected) {}

private:
    void OnStart() override { Init(); }
    void OnEnable() override;
    void OnDisable() override;
};

}  // namespace Tavro::Framework
