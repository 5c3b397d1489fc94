#pragma once

#include <string>

#include "battle/views/spawn_request.h"
#include "engine/core/component.h"

namespace Tavro::Engine {
class Animator;
class CanvasImage;
class Sprite;
class Text;
}  // namespace Tavro::Engine

namespace Tavro::Gameplay::Halvane {

/// What the template of a profession's model tells its symbol.
class SymbolInfoData : public Engine::Component {
public:
    std::string PlayerCastEffect, EnemyCastEffect;
    /// How long the end of the fight waits for its death.
    float DeathTime = 0;

    static void Describe(Engine::Type<SymbolInfoData>& type);
};

class ISymbolMarkerInfo {
public:
    virtual ~ISymbolMarkerInfo() = default;
    virtual bool IsOwnSide() const = 0;
};

/// Loads and holds the model of a profession.
class SymbolModelController : public Engine::Component {
public:
    Engine::Event<Engine::SceneObject&> OnLoadFinishEvent;
    float DeathTime = 0;

    const std::string& ModelName() const { return _modelName; }
    Engine::Animator* Model() const { return _model.Get(); }

    /// The model held so far stays until the new one is there.
    void LoadSymbolModel(const std::string& name);
    void UnloadSymbolModel();
    void SetSymbolInfoData(const SymbolInfoData& infoData) { DeathTime = infoData.DeathTime; }
    Engine::Routine PlayDeath();

    static void Describe(Engine::Type<SymbolModelController>&) {}

private:
    void OnLoadSymbolFinish(Engine::Animator& model);

    std::string _modelName;
    Engine::Ref<Engine::Animator> _model;
    SpawnRequest _request;
};

/// The name plate.
class SymbolStatusController : public Engine::Component {
public:
    void Init(const ISymbolMarkerInfo& info);
    void SetName(const std::string& name);
    void Release();

    static void Describe(Engine::Type<SymbolStatusController>& type);

private:
    Engine::Asset<Engine::Sprite> _playerSprite, _enemySprite;
    Engine::Ref<Engine::CanvasImage> _backgroundImage;
    Engine::Ref<Engine::Text> _nameText;
};

/// Plays an effect when its player deploys a card.
class SymbolEffectController : public Engine::Component {
public:
    std::string PlayerCastEffect, EnemyCastEffect;

    void SetSymbolInfoData(const SymbolInfoData& infoData);
    void PlayCaseEffect(bool isOwnSide);

    static void Describe(Engine::Type<SymbolEffectController>& type);
};

}  // namespace Tavro::Gameplay::Halvane
