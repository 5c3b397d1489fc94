#pragma once

#include "engine/core/assets.h"
#include "engine/core/component.h"
#include "engine/render/shader_values.h"

namespace Tavro::Engine {
class Sprite;
class SpriteRenderer;
}  // namespace Tavro::Engine

namespace Tavro::Gameplay::Halvane {

/// The parts of a figure that take its side's colour.
inline constexpr Engine::ValueId SkinColorId{"_SkinColor"};

/// The base that a unit stands on, which tells its side by shape and colour: a circle or a diamond.
class SideBase : public Engine::Component {
public:
    /// Grows to the size of a unit of that radius.
    void Show(bool isOwnSide, float radius);
    /// Shrinks away.
    void Hide();
    void Release();

    static void Describe(Engine::Type<SideBase>& type);

private:
    Engine::Ref<Engine::SpriteRenderer> _renderer;
    Engine::Asset<Engine::Sprite> _ownSprite, _enemySprite;  // for a radius of 0.5
    float _minRadius = 0.3f;
    float _seconds = 0.25f;
};

}  // namespace Tavro::Gameplay::Halvane
