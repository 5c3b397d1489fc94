#pragma once

#include "engine/core/component.h"
#include "engine/input/pointer_event.h"
#include "foundation/event.h"

namespace Tavro::Gameplay::Halvane {

class ClickableObj;

/// Tells of what is dropped on its object.
class DropableItem : public Engine::Component, public Engine::IDropHandler {
public:
    Foundation::Event<const Engine::Pointer&> OnDropEvent;

    void OnDrop(const Engine::Pointer& pointer) override { OnDropEvent(pointer); }
    static void Describe(Engine::Type<DropableItem>&) {}
};

/// Prepares the ground that cards are dropped on and that takes the taps on the field.
class DragAndDropController : public Engine::Component {
public:
    Engine::Ref<DropableItem> SceneDropable;
    Engine::Ref<ClickableObj> SceneClickable;

    /// Lays the ground's box flush with the player's own end of the field, so that it doesn't reach under the hand.
    void SwitchGroundPosition();
    static void Describe(Engine::Type<DragAndDropController>& type);

private:
    void OnStart() override;

    Engine::Ref<Engine::SceneObject> _playGround;
};

}  // namespace Tavro::Gameplay::Halvane
