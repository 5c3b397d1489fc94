#pragma once

#include "engine/core/component.h"

namespace Tavro::TechArt {

/// The base of what hears the game from where its object stands, so that a scene can make a camera deaf.
class SceneListener : public Engine::Component {};

}  // namespace Tavro::TechArt
