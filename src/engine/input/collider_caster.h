#pragma once

#include "engine/core/component.h"
#include "engine/core/type_registry.h"
#include "engine/input/pointer_caster.h"

namespace Tavro::Engine {

/// On a camera's object: lets pointers meet the colliders that the camera sees, for as long as it is enabled.
class ColliderCaster : public Component, public IPointerCaster {
public:
    /// A bit for each layer that takes part.
    uint32_t Layers = ~0u;

    void Cast(const Vec2& screen, std::vector<PointerHit>& hits) override;

    static void Describe(Type<ColliderCaster>& type) { type.Field("layers", &ColliderCaster::Layers); }

private:
    void OnEnable() override;
    void OnDisable() override;
};

}  // namespace Tavro::Engine
