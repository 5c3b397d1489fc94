#pragma once

#include "engine/core/component.h"
#include "engine/core/type_registry.h"
#include "engine/input/pointer_event.h"

namespace Tavro::Engine {

/// Stands on an object while it is dragged, and ends the drag when the object goes away.
class DragWatch final : public Component {
public:
    Pointer Watched;

    static void Describe(Type<DragWatch>&) {}  // a copy of the object is not dragged

private:
    void OnDisable() override;
};

}  // namespace Tavro::Engine
