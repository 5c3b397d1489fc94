#pragma once

#include "engine/core/type_registry.h"

namespace Tavro::TechArt {

/// Points its object's +Z at a target, with +Y as near to the world's up as it can be.
class LookAtAlignWorld : public Engine::Component {
public:
    bool InverseForward = false, InverseUp = false;  // the author's choice; the two signs below are what is read
    Engine::Ref<Engine::SceneObject> TargetObj;
    float InvForwardVal = 1, InvUpVal = 1;

    static void Describe(Engine::Type<LookAtAlignWorld>& type);

private:
    /// None while a reference is missing.
    virtual std::optional<Engine::Vec3> UpDirection() const { return Engine::Vec3(0, 1, 0); }
    void OnEnable() override;
    void OnUpdate() override;
};

/// The same with the up of another object.
class LookAtAlignUp final : public LookAtAlignWorld {
public:
    Engine::Ref<Engine::SceneObject> AlignUpObj;

    static void Describe(Engine::Type<LookAtAlignUp>& type);

private:
    std::optional<Engine::Vec3> UpDirection() const override;
};

}  // namespace Tavro::TechArt
