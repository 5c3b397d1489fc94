#pragma once

#include "engine/render/light.h"

namespace Tavro::Gameplay::Halvane {

/// Turns the main light with the viewer's side, so that both players see the field lit alike. In AR it stays.
class LightController : public Engine::Component {
public:
    /// The one that it is given, or that of its own object.
    Engine::Light* Light() const;

    static void Describe(Engine::Type<LightController>& type);

private:
    void OnStart() override;

    Engine::Ref<Engine::Light> _light;
    Engine::Vec3 _positionP1{0}, _rotationP1{0}, _positionP2{0}, _rotationP2{0};
};

}  // namespace Tavro::Gameplay::Halvane
