#include "art/render/scene_lights/dof_ctrl.h"

#include "art/render/quality/quality_state.h"
#include "engine/render/camera.h"
#include "engine/render/render_system.h"
#include "framework/object_extension.h"

namespace Tavro::TechArt {

void DofCtrl::Describe(Engine::Type<DofCtrl>& type) {
    using Self = DofCtrl;
    type.Inherit<DofSettings>();
    type.Fields(TAVRO_MEMBERS(Self, DelayTime, Duration));
    type.Operation("SetupDof", &Self::SetupDof);
}

void DofCtrl::CreatePostEffect() {
    const QualityState& state = QualityState::Current();
    _artCtrl = state.EffectDof;
    if (!_artCtrl) {
        Engine::Camera* camera = state.DofCam ? state.DofCam.Get() : Engine::RenderSystem::Current().MainCamera();
        if (!camera) return SetEnabled(false);
        _artCtrl = Framework::GameObjectExtension::GetOrAddComponent<PostEffectDepthField>(camera->Object());
        _artCtrl->CustomDofCamera = camera;
    }
    _artCtrl->Take(*this);
}

Engine::Routine DofCtrl::SetupCtrl() {
    CreatePostEffect();
    if (_artCtrl && DelayTime > 0) co_await Engine::Seconds(DelayTime);
    if (!_artCtrl) co_return;
    _artCtrl->SetEnabled(true);
    _artCtrl->Initialize();
    co_await Engine::Seconds(Duration);
    if (_artCtrl) _artCtrl->SetEnabled(false);
}

void DofCtrl::SetupDof() {
    if (!_artCtrl) return;
    _artCtrl->Take(*this);
    _artCtrl->Initialize();
}

}  // namespace Tavro::TechArt
