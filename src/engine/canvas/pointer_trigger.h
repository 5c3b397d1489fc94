#pragma once

#include "engine/core/scene_event.h"
#include "engine/input/pointer_event.h"

namespace Tavro::Engine {

/// Raises events for what a pointer does on its object, for those that are no controls.
class PointerTrigger : public Component, public IPressHandler, public IClickHandler, public IHoverHandler {
public:
    SceneEvent<Pointer> OnDown, OnUp, OnClick, OnEnter, OnExit;

    void OnPointerDown(const Pointer& pointer) override { OnDown(pointer); }
    void OnPointerUp(const Pointer& pointer) override { OnUp(pointer); }
    void OnPointerClick(const Pointer& pointer) override { OnClick(pointer); }
    void OnPointerEnter(const Pointer& pointer) override { OnEnter(pointer); }
    void OnPointerExit(const Pointer& pointer) override { OnExit(pointer); }

    static void Describe(Type<PointerTrigger>& type);
};

}  // namespace Tavro::Engine
