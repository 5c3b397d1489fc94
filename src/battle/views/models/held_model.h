#pragma once

#include <string>
#include <vector>

#include "battle/views/spawn_request.h"
#include "engine/core/assets.h"

namespace Tavro::Engine {
class Material;
class Renderer;
}  // namespace Tavro::Engine

namespace Tavro::Framework {
class RenderersAlphaModifier;
}

namespace Tavro::Gameplay::Halvane {

/// Which model is to be spawned, and how.
class IModelInitable {
public:
    virtual ~IModelInitable() = default;
    virtual std::string ModelName() const = 0;
    virtual Engine::Vec3 ModelOffset() const = 0;
    virtual float ModelAlpha() const = 0;
};

struct ModelInitData : IModelInitable {
    std::string Name;
    Engine::Vec3 Offset{0};
    float Alpha = 1;

    ModelInitData() = default;
    ModelInitData(std::string name, const Engine::Vec3& offset, float alpha)
        : Name(std::move(name)), Offset(offset), Alpha(alpha) {}
    /// The values as they are now.
    ModelInitData(const IModelInitable& of) : ModelInitData(of.ModelName(), of.ModelOffset(), of.ModelAlpha()) {}

    std::string ModelName() const override { return Name; }
    Engine::Vec3 ModelOffset() const override { return Offset; }
    float ModelAlpha() const override { return Alpha; }
};

/// A model on loan from its pool: what was asked for, its fade, and the materials with which it has to go back.
class HeldModel {
public:
    ModelInitData Data;

    /// Spawns the model that the data names; one that arrives after a release isn't taken.
    template <class Take>
    Engine::Routine Spawn(Take take) {
        const auto path = PrefabSystem::PrefabConfig::Instance().GetPath(Data.Name, PrefabSystem::PrefabType::Model);
        return _request.Start<Engine::SceneObject>(path, take);
    }
    /// Puts the model below its holder, and gives it an alpha modifier if it has none. Without an icon's place, its
    /// status bar hangs on the model itself.
    void Hold(Engine::SceneObject& model, Engine::SceneObject& holder, Engine::SceneObject* icon);
    /// Opaque, with its own materials; to the pool unless somebody else gives it back.
    void Release(bool givesBack = true);
    void SetDefaultMaterial() const;

    // Null while none is held.
    Engine::SceneObject* Model() const { return _model.Get(); }
    Engine::SceneObject* StatusAnchor() const { return _statusAnchor.Get(); }
    Framework::RenderersAlphaModifier* AlphaModifier() const { return _alphaModifier.Get(); }
    std::vector<Engine::Renderer*> Renderers() const;

private:
    struct Found {
        Engine::Ref<Engine::Renderer> Renderer;
        std::vector<Engine::Asset<Engine::Material>> Materials;
    };

    SpawnRequest _request;
    Engine::Ref<Engine::SceneObject> _model, _statusAnchor;
    Engine::Ref<Framework::RenderersAlphaModifier> _alphaModifier;
    std::vector<Found> _defaultMaterialsCache;
};

}  // namespace Tavro::Gameplay::Halvane
