#pragma once

#include "engine/core/type_registry.h"

namespace Tavro::TechArt {

/// Keeps its object where another one is. Added by code it is off at first: set the target, then enable it.
class PosConstraint final : public Engine::Component {
public:
    Engine::Ref<Engine::SceneObject> TargetTfm;

    static void Describe(Engine::Type<PosConstraint>& type) { type.Fields(TAVRO_MEMBERS(PosConstraint, TargetTfm)); }

private:
    void OnEnable() override {
        if (!TargetTfm) SetEnabled(false);
    }
    void OnLateUpdate() override {
        if (TargetTfm) Object().SetPosition(TargetTfm->Position());
    }
};

}  // namespace Tavro::TechArt
