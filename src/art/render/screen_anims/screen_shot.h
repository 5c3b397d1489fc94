#pragma once

#include "engine/core/type_registry.h"
#include "engine/render/image_effect.h"
#include "engine/render/renderer.h"

namespace Tavro::TechArt {

/// Captures the next frame of its camera, shows it on a renderer and disables itself.
class ScreenShotSender final : public Engine::ImageEffect {
public:
    Engine::Asset<Engine::Shader> FixScreenShader;  // the frame is captured through it
    /// A surface made for 16:9, which is stretched to the frame's shape.
    Engine::Ref<Engine::SceneObject> AdjustScreenTfm;
    Engine::Ref<Engine::Renderer> TargetScreenRender;

    void OnRenderImage(const Engine::Asset<Engine::Texture>& source, const Engine::DrawTarget& destination) override;
    static void Describe(Engine::Type<ScreenShotSender>& type);

private:
    void OnEnable() override;
    void OnUpdate() override;

    bool _on = false;  // a capture waits to be shown
    Engine::WorkImage _capture;
    Engine::Asset<Engine::Material> _workMat;
};

/// After a delay it freezes a frame, and shows it with an animation for a while.
class ScreenShotCtrl final : public Engine::Component {
public:
    float DelayTime = 0, Duration = 1;
    Engine::Ref<ScreenShotSender> TargetScreenShotSender;
    Engine::Ref<Engine::SceneObject> TargetScreenShotObj, TargetAnimeObj;

    static void Describe(Engine::Type<ScreenShotCtrl>& type);

private:
    void OnEnable() override;
    void OnUpdate() override { (this->*_runUpdateNow)(); }

    void Play_Delay();
    void Play_Duration();
    void DisableUpdate() {}
    void HideBoth();

    float _timeCount = 0;
    void (ScreenShotCtrl::*_runUpdateNow)() = &ScreenShotCtrl::DisableUpdate;
};

}  // namespace Tavro::TechArt
