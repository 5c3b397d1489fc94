/*
 * Widens or replaces the layers that the AR camera draws while the initializer's toggle is on, and
 * adds layers to the post effect camera. The cameras and the initializer are looked up on demand
 * and kept until Forget, which runs on each enabling and after a new login. Enabling also ties
 * SetMaskActive to the toggle.
 */
#include "screens/ar/rig/ar_mask.h"

#include "art/render/quality/art_scene_manager.h"
#include "engine/canvas/toggle.h"
#include "screens/ar/rig/ar_initializer.h"
#include "screens/ar/rig/ar_manager.h"
#include "services/session_owner.h"

namespace Tavro::Gameplay::AR {

void ARMask::Describe(Engine::Type<ARMask>& type) {
    type.Fields(TAVRO_MEMBERS(ARMask, m_maskLayer, m_maskLayerPostCam, m_isMaskAll));
    type.Operation("SetMaskActive", &ARMask::SetMaskActive);
}

ARInitializer* ARMask::ARInit() {
    if (const auto* manager = Object().Get<ARManager>(); manager && !m_ARInit) m_ARInit = manager->ARInit();
    return m_ARInit.Get();
}

Engine::Camera* ARMask::MainCamera() {
    if (const auto* manager = Object().Get<ARManager>(); manager && !m_Camera && manager->ARCamera()) {
        m_Camera = manager->ARCamera();
        // Both are taken when the camera is first found, so switching off before any switching on
        // gives the camera back the layers it had.
        _mask = m_maskLayer.Bits;
        _maskCache = m_Camera->CullingMask;
    }
    return m_Camera.Get();
}

Engine::Camera* ARMask::PostCamera() {
    const auto* art = m_postCam ? nullptr : Engine::Game::Current().Scenes.FindFirst<TechArt::ArtSceneManager>();
    if (art) m_postCam = art->CustomPostEffectCamera;
    return m_postCam.Get();
}

void ARMask::Forget() {
    m_Camera = m_postCam = nullptr;
    m_ARInit = nullptr;
}

void ARMask::OnCreate() { Core::IGameServerConnection::OnReLogin().Add(this, &ARMask::OnReLogin); }

void ARMask::OnEnable() {
    Forget();
    Engine::Toggle* toggle = ARInit() ? ARInit()->FixCenter() : nullptr;
    if (!toggle) return;
    // Removing first keeps a single registration when the same toggle is met again.
    toggle->OnValueChanged.Remove(this, &ARMask::SetMaskActive);
    toggle->OnValueChanged.Add(this, &ARMask::SetMaskActive);
}

void ARMask::OnReLogin() {
    // Must come before Forget: a camera looked up afresh would have its masked layers stored as
    // the ones to go back to.
    SetMaskActive(false);
    Forget();
}

void ARMask::SetMaskActive(bool isActive) {
    _isMaskActive = isActive;
    if (Engine::Camera* camera = MainCamera()) {
        uint32_t& layers = camera->CullingMask;
        if (isActive) {
            _maskCache = layers;
            // With layers 0011 and a mask of 0100, switching on gives 0111, or 0100 if m_isMaskAll
            // is set. Switching off leads back to 0011 in both cases.
            layers = m_isMaskAll ? _mask : layers | _mask;
        } else {
            layers = m_isMaskAll ? _maskCache : layers & ~_mask;
            _maskCache = _mask;
        }
    }
    if (Engine::Camera* camera = PostCamera()) {
        const uint32_t further = m_maskLayerPostCam.Bits;
        camera->CullingMask = isActive ? camera->CullingMask | further : camera->CullingMask & ~further;
    }
}

}  // namespace Tavro::Gameplay::AR
