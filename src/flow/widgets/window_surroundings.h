#pragma once

#include "engine/render/camera.h"

namespace Tavro::Gameplay::Halvane {

/// Draws what stands below it before the game's own picture, as its camera sees it. That camera is disabled, and its
/// viewport reaches beyond the picture, so that a wider or taller window shows more than plain bars there.
class WindowSurroundings : public Engine::Component {
public:
    static void Describe(Engine::Type<WindowSurroundings>& type);

private:
    void OnEnable() override;
    void OnDisable() override;
    void Draw();

    Engine::Ref<Engine::Camera> _camera;
};

}  // namespace Tavro::Gameplay::Halvane
