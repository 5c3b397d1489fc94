#pragma once

#include "engine/core/component.h"
#include "engine/core/type_registry.h"

namespace Tavro::Engine {

/// Says of its rectangle, on a canvas over the picture, that nothing can be seen through it. Cameras draw nothing below
/// those that reach along a whole edge of the screen.
class OpaqueArea : public Component {
public:
    static void Describe(Type<OpaqueArea>&) {}

private:
    void OnCreate() override;
    void Hide() const;
};

}  // namespace Tavro::Engine
