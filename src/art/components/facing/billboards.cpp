/*
 * Turns an object with the camera by one of six ways to match their axes. On enabling, the base
 * class takes the main camera and picks a function by IdType from the derived class's table. Each
 * update then passes that function the signed axes of camera and world, and sets the rotation it
 * returns. The two variants differ only in their tables.
 */
#include "art/components/facing/billboards.h"

#include "engine/render/camera.h"
#include "engine/render/render_system.h"

namespace Tavro::TechArt {

namespace {

// Drops the vertical part without restoring the length, so a direction straight up or down becomes
// zero.
Engine::Vec3 Flat(const Engine::Vec3& direction) { return {direction.x, 0, direction.z}; }

}  // namespace

void Billboard::Describe(Engine::Type<Billboard>& type) {
    type.Fields(TAVRO_MEMBERS(Billboard, OnlyHorizontalRotate, ForwardDir, InverseForward, UpDir, InverseUp, IdType,
                              InvForwardVal, InvUpVal));
}

void Billboard::OnEnable() {
    const Engine::Camera* camera = Engine::RenderSystem::Current().MainCamera();
    // The camera is looked up only here, so without one the component waits, switched off, to be
    // enabled again.
    if (!camera) return SetEnabled(false);
    _tfmTarget = &camera->Object();
    const auto mode = static_cast<size_t>(IdType);
    // As an unsigned number a negative IdType becomes huge, so one comparison rejects both ends.
    // With no function chosen, the rotation is left alone.
    RunBillboard = mode < AllModes().size() ? AllModes()[mode] : nullptr;
}

void Billboard::OnUpdate() {
    const Engine::SceneObject* camera = _tfmTarget.Get();
    if (!camera || !RunBillboard) return;
    // Right follows from forward and up: it flips when one of them does, and stays when both do,
    // as -1 * -1 = 1.
    const float both = InvForwardVal * InvUpVal;
    Object().SetRotation(RunBillboard({.Forward = camera->Forward() * InvForwardVal,
                                       .Up = camera->Up() * InvUpVal,
                                       .Right = camera->Right() * both,
                                       .WorldUp = {0, InvUpVal, 0},
                                       .WorldRight = {both, 0, 0}}));
}

const Billboard::Modes& BillboardSimple::AllModes() const {
    using Engine::LookRotation;
    // The position in the table is the IdType, so the order must stay. LookRotation takes the
    // directions for +Z and +Y, and X follows from them: in the first entry, Z along minus right
    // and Y along up put X on the camera's forward.
    static constexpr Modes modes{
        [](const Axes& a) { return LookRotation(-a.Right, a.Up); },       // LocalXcamLocalYup
        [](const Axes& a) { return LookRotation(a.Up, a.Right); },        // LocalXcamLocalZup
        [](const Axes& a) { return LookRotation(a.Right, a.Forward); },   // LocalYcamLocalXup
        [](const Axes& a) { return LookRotation(a.Up, a.Forward); },      // LocalYcamLocalZup
        [](const Axes& a) { return LookRotation(a.Forward, -a.Right); },  // LocalZcamLocalXup
        [](const Axes& a) { return LookRotation(a.Forward, a.Up); },      // LocalZcamLocalYup
    };
    return modes;
}

const Billboard::Modes& BillboardHorizontal::AllModes() const {
    using Engine::LookRotation;
    // In the fourth entry forward needs no flattening: Z is already fixed to the world's up, and Y
    // can only turn in the level plane.
    static constexpr Modes modes{
        [](const Axes& a) { return LookRotation(Flat(-a.Right), a.WorldUp); },       // Horizon_LocalXcamLocalYup
        [](const Axes& a) { return LookRotation(a.WorldUp, Flat(a.Right)); },        // Horizon_LocalXcamLocalZup
        [](const Axes& a) { return LookRotation(a.Right, Flat(a.Forward)); },        // Horizon_LocalYcamLocalXup
        [](const Axes& a) { return LookRotation(a.WorldUp, a.Forward); },            // Horizon_LocalYcamLocalZup
        [](const Axes& a) { return LookRotation(Flat(a.Forward), -a.WorldRight); },  // Horizon_LocalZcamLocalXup
        [](const Axes& a) { return LookRotation(Flat(a.Forward), a.WorldUp); },      // Horizon_LocalZcamLocalYup
    };
    return modes;
}

}  // namespace Tavro::TechArt
