#pragma once

#include "engine/core/component.h"

namespace Tavro::Engine {
class Camera;
class Canvas;
}  // namespace Tavro::Engine

namespace Tavro::Gameplay::Dialogue {

/// On a story scene's own camera: puts the canvases that announce themselves before it.
class UIStroyCanvasHandle : public Engine::Component {
public:
    void OnRegisterCanvas(Engine::Canvas* canvas);
    static void Describe(Engine::Type<UIStroyCanvasHandle>& type);

private:
    void OnCreate() override;

    Engine::Ref<Engine::Camera> _camera;
};

/// On such a canvas. One that starts before there is a handle stays as it is.
class UIStroyTarget : public Engine::Component {
public:
    static void Describe(Engine::Type<UIStroyTarget>&) {}

private:
    void OnCreate() override;
    void OnStart() override;

    Engine::Ref<Engine::Canvas> _canvas;
};

}  // namespace Tavro::Gameplay::Dialogue
