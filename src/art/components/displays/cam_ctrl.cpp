/*
 * Switches two groups of images between new and old materials, and shows or hides a canvas. Both
 * actions are registered as operations, so they can be called by name, and both pass over
 * references that are not set.
 */
#include "art/components/displays/cam_ctrl.h"

#include "engine/core/game.h"

namespace Tavro::Art {

void CamCtrl::Describe(Engine::Type<CamCtrl>& type) {
    type.Fields(
        TAVRO_MEMBERS(CamCtrl, TargetCanvas, TxtInfo, MatNew1, MatNew2, MatOld1, MatOld2, ImageGroup1, ImageGroup2));
    type.Operation("ShowCanvas", &CamCtrl::ShowCanvas).Operation("ChangeNewMaterial", &CamCtrl::ChangeNewMaterial);
}

// This is a setting of the whole game, not of this panel alone.
void CamCtrl::OnEnable() { Engine::Game::Current().TargetFrameRate = 60; }

void CamCtrl::ShowCanvas(bool on) {
    if (TargetCanvas) TargetCanvas->SetEnabled(on);
}

void CamCtrl::ChangeNewMaterial(bool on) {
    const auto give = [](const auto& images, const Engine::Asset<Engine::Material>& material) {
        for (const auto& image : images) {
            if (image) image->SetMaterial(material);
        }
    };
    give(ImageGroup1, on ? MatNew1 : MatOld1);
    give(ImageGroup2, on ? MatNew2 : MatOld2);
    if (TxtInfo) TxtInfo->SetContent(on ? "New Shader" : "Old Shader");
}

}  // namespace Tavro::Art
