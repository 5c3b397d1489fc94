#pragma once

#include "engine/render/camera.h"
#include "media/fades/renderer_alpha_modifiers.h"

namespace Tavro::Framework {

/// The component of a battle's scene that knows its camera.
class IBattleCameraProvider {
public:
    virtual ~IBattleCameraProvider() = default;
    virtual Engine::Camera* BattleCamera() const = 0;
};

/// Makes scenery see-through while it stands between the battle's camera and the middle of the field. A shader whose
/// name ends with "/Opaque" gives way to its twin "/Transparent_Blend" meanwhile.
class HVMeshAlphaModifier : public ListAlphaModifier<Engine::Renderer> {
public:
    /// Seconds from one decision to the next.
    float RefreshRate = 1;

    float HVAlpha() const { return _targetAlpha; }
    void SetHVAlpha(float alpha) { _targetAlpha = alpha; }

    static void Describe(Engine::Type<HVMeshAlphaModifier>& type);

private:
    Targets FindTargets() override;
    void Backup() override;
    void Restore() override { Write(1); }
    void OnSetAlpha(float alpha) override;
    void OnUpdate() override;
    void OnLateUpdate() override { Step(); }  // it stays enabled for its decisions

    void FindTransparentShader(size_t index);
    bool IsInTheWay();
    void Write(float alpha);

    float _customAlpha = 0;   // while it is in the way
    float _customFOV = 0.8f;  // narrows the view that counts
    Engine::Ref<IBattleCameraProvider> _camMgr;
    double _lastUpdateTime = 0;
    std::vector<Engine::Asset<Engine::Shader>> _originalShader, _transparShader;
};

}  // namespace Tavro::Framework
