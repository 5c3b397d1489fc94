/*
 * Two test components that draw their controls and act on a press within the same OnGui call. One
 * swaps the shader or alpha of a shared material, the other sets a trigger on an animator.
 */
#include "art/render/panels/switch_panels.h"

#include "engine/panels/panels.h"
#include "framework/material_extension.h"

namespace Tavro::TechArt {

void Switchblend::Describe(Engine::Type<Switchblend>& type) {
    using Self = Switchblend;
    type.Fields(TAVRO_MEMBERS(Self, TargetMaterial, DitherShader, BlendShader, DitherSinShader, _alphaNow));
}

void Switchblend::OnGui() {
    auto& panels = Engine::Panels::Current();
    _alphaNow = panels.Slider({0, 50, 300, 70}, _alphaNow, 0, 1);
    float left = 0;
    // The button is drawn before TargetMaterial is tested, so the row stays visible without a
    // material and a press then does nothing. Each call moves left on by 200, which puts the four
    // buttons at 0, 200, 400 and 600 in call order.
    const auto isPressed = [&](const char* text) {
        return panels.Button({std::exchange(left, left + 200), 120, 200, 70}, text) && TargetMaterial;
    };
    if (isPressed("DitherMatrixs")) TargetMaterial->SetShader(DitherShader);
    if (isPressed("DitherSin")) TargetMaterial->SetShader(DitherSinShader);
    if (isPressed("Blend")) TargetMaterial->SetShader(BlendShader);
    if (isPressed("Set alpha")) {
        // The present colour is read back first, so that only the alpha changes.
        const Engine::Vec3 tint = Framework::MaterialExtension::GetMainColor(*TargetMaterial);
        Framework::MaterialExtension::SetMainColor(*TargetMaterial, {tint, _alphaNow});
    }
}

void SwtichGo::Describe(Engine::Type<SwtichGo>& type) {
    using Self = SwtichGo;
    type.Fields(TAVRO_MEMBERS(Self, UserAnimator));
}

void SwtichGo::OnGui() {
    if (Engine::Panels::Current().Button({0, 0, 200, 80}, "Change State") && UserAnimator)
        UserAnimator->SetTrigger("Go");
}

}  // namespace Tavro::TechArt
