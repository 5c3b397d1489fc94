#pragma once

#include <string_view>

#include "engine/core/scene_object.h"

// A card's unit has an object for each of its tweens, and its face moves below the one that plays. Where the unit has
// no UICardTweener, or that has no tween of the name, nothing happens.

namespace Tavro::Gameplay::Halvane {

void PlayCardTween(const Engine::SceneObject& tweenAnchor, Engine::SceneObject& tweenObject, std::string_view name,
                   bool isForward);
void PlayCardTweenRestart(const Engine::SceneObject& tweenAnchor, Engine::SceneObject& tweenObject,
                          std::string_view name);

// The same for the face that stands in the anchor, if there is one.
void PlayFaceTween(const Engine::SceneObject& tweenAnchor, std::string_view name, bool isForward);
void RestartFaceTween(const Engine::SceneObject& tweenAnchor, std::string_view name);

}  // namespace Tavro::Gameplay::Halvane
