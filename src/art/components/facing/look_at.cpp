/*
 * Points an object's +Z at its target in each update. The up direction comes from a virtual
 * method, which gives the world's up in the base class and another object's up in the derived one.
 */
#include "art/components/facing/look_at.h"

namespace Tavro::TechArt {

void LookAtAlignWorld::Describe(Engine::Type<LookAtAlignWorld>& type) {
    type.Fields(TAVRO_MEMBERS(LookAtAlignWorld, InverseForward, InverseUp, TargetObj, InvForwardVal, InvUpVal));
}

void LookAtAlignWorld::OnEnable() {
    if (!TargetObj || !UpDirection()) SetEnabled(false);
}

void LookAtAlignWorld::OnUpdate() {
    const auto up = UpDirection();
    // A reference lost after enabling only skips the update; the component stays enabled.
    if (!TargetObj || !up) return;
    const Engine::Vec3 toTarget = TargetObj->Position() - Object().Position();
    // A sign of -1 turns the object's back to the target, or its +Y downwards.
    Object().SetRotation(Engine::LookRotation(toTarget * InvForwardVal, *up * InvUpVal));
}

void LookAtAlignUp::Describe(Engine::Type<LookAtAlignUp>& type) {
    type.Inherit<LookAtAlignWorld>();
    type.Fields(TAVRO_MEMBERS(LookAtAlignUp, AlignUpObj));
}

std::optional<Engine::Vec3> LookAtAlignUp::UpDirection() const {
    if (!AlignUpObj) return std::nullopt;
    return AlignUpObj->Up();
}

}  // namespace Tavro::TechArt
