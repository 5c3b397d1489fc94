#pragma once

#include "engine/core/layers.h"
#include "engine/render/camera.h"

namespace Tavro::Gameplay::AR {

class ARInitializer;

/// On the manager's object: shows further layers, such as that of the planes, while the field is being placed.
class ARMask : public Engine::Component {
public:
    // Each is looked up when it isn't known.
    ARInitializer* ARInit();
    Engine::Camera* MainCamera();
    Engine::Camera* PostCamera();

    bool IsMaskActive() const { return _isMaskActive; }
    void SetMaskActive(bool isActive);

    static void Describe(Engine::Type<ARMask>& type);

private:
    void OnCreate() override;
    /// The manager enables it anew for each scene's canvas.
    void OnEnable() override;
    void OnReLogin();
    void Forget();

    Engine::LayerMask m_maskLayer, m_maskLayerPostCam;
    /// The camera shows nothing else then.
    bool m_isMaskAll = false;

    Engine::Ref<Engine::Camera> m_Camera, m_postCam;
    Engine::Ref<ARInitializer> m_ARInit;
    uint32_t _mask = 0, _maskCache = 0;
    bool _isMaskActive = false;
};

}  // namespace Tavro::Gameplay::AR
