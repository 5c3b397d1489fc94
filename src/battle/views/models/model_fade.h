#pragma once

#include <vector>

#include "engine/core/assets.h"
#include "engine/core/described.h"

namespace Tavro::Engine {
class Material;
class Renderer;
class SceneObject;
}  // namespace Tavro::Engine

namespace Tavro::Framework {
class RenderersAlphaModifier;
}

namespace Tavro::Gameplay::Halvane {

/// The fade of a model that is on loan from its pool, and the materials with which it has to go back.
class ModelFade {
public:
    /// Gives the model an alpha modifier if it has none.
    void Hold(Engine::SceneObject& model);
    /// Opaque, with its own materials.
    void Release();
    void SetDefaultMaterial() const;

    /// Null while no model is held.
    Framework::RenderersAlphaModifier* Modifier() const { return _modifier.Get(); }
    std::vector<Engine::Renderer*> Renderers() const;

private:
    struct Found {
        Engine::Ref<Engine::Renderer> Renderer;
        std::vector<Engine::Asset<Engine::Material>> Materials;
    };

    Engine::Ref<Framework::RenderersAlphaModifier> _modifier;
    std::vector<Found> _defaultMaterialsCache;
};

}  // namespace Tavro::Gameplay::Halvane
