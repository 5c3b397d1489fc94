#pragma once

#include "engine/canvas/slider.h"
#include "engine/render/image.h"

namespace Tavro::Art {

/// Tips an object by a slider of a screen, whose change is to be wired to UpdateRot.
class RotCtrl final : public Engine::Component {
public:
    float RotSpeed = 100;  // degrees for each unit of the slider
    Engine::Ref<Engine::Slider> UserSlider;
    Engine::Ref<Engine::SceneObject> RotTfm;

    void UpdateRot();

    static void Describe(Engine::Type<RotCtrl>& type);

private:
    void OnEnable() override;

    Engine::Quat _oldRot{1, 0, 0, 0};
    Engine::Vec3 _oldAxis{1, 0, 0};
};

/// Turns its object about Y by a developer's slider at the top of the screen.
class RotateCam final : public Engine::Component {
public:
    static void Describe(Engine::Type<RotateCam>&) {}

private:
    void OnCreate() override;
    void OnGui() override;

    Engine::Vec3 _rotNow{0};
    Engine::Rect _rect{0, 0, 800, 100};
};

}  // namespace Tavro::Art
