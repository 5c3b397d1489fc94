/*
 * Two ways to turn an object by a slider: RotCtrl adds a turn to the rotation noted on enabling,
 * while RotateCam draws its own slider and overwrites the local Euler angles.
 */
#include "art/components/motions/turntables.h"

#include "engine/panels/panels.h"
#include "engine/render/render_system.h"

namespace Tavro::Art {

void RotCtrl::Describe(Engine::Type<RotCtrl>& type) {
    type.Fields(TAVRO_MEMBERS(RotCtrl, RotSpeed, UserSlider, RotTfm));
    type.Operation("UpdateRot", &RotCtrl::UpdateRot);
}

void RotCtrl::OnEnable() {
    if (!RotTfm) return;
    _oldRot = RotTfm->Rotation();
    _oldAxis = -RotTfm->Right();
}

void RotCtrl::UpdateRot() {
    // It starts from _oldRot each time, so repeated calls don't add up.
    if (RotTfm && UserSlider)
        RotTfm->SetRotation(_oldRot * Engine::AngleAxis(UserSlider->Value() * RotSpeed, _oldAxis));
}

void RotateCam::OnCreate() {
    const Engine::Vec2 screen(Engine::RenderSystem::Current().Size());
    const float side = std::min(screen.x, screen.y), width = side * 0.8f;
    // A screen of 1920 by 1080 gives {108, 54, 864, 129.6}.
    _rect = {side * 0.1f, side * 0.05f, width, width * 0.15f};
}

void RotateCam::OnGui() {
    _rotNow.y = Engine::Panels::Current().Slider(_rect, _rotNow.y, 0, 360, /*thumbWidth=*/30);
    Object().SetLocalEuler(_rotNow);
}

}  // namespace Tavro::Art
