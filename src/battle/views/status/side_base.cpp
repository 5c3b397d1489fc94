/*
 * Shows, hides and resets the base under a unit by scaling its object. Each method first stops the
 * running tween, so two never pull at the same scale.
 */
#include "battle/views/status/side_base.h"

#include <algorithm>

#include "engine/animation/tween.h"
#include "engine/core/type_registry.h"
#include "engine/render/renderer.h"

namespace Tavro::Gameplay::Halvane {

void SideBase::Describe(Engine::Type<SideBase>& type) {
    type.Required(TAVRO_MEMBERS(SideBase, _renderer, _ownSprite, _enemySprite));
    type.Fields(TAVRO_MEMBERS(SideBase, _minRadius, _seconds));
}

void SideBase::Show(bool isOwnSide, float radius) {
    // Sets the scale to 0, so growth starts there even if the base was still shrinking.
    Release();
    _renderer->Sprite = isOwnSide ? _ownSprite : _enemySprite;
    _renderer->SetEnabled(true);
    // A radius of 0.5 gives scale 1; one of 0.1 is raised to the default minimum of 0.3 and gives
    // 0.6.
    Engine::TweenLocalScale(Object(), Engine::Vec3(2 * std::max(radius, _minRadius)),
                            {_seconds, Engine::Ease::BackOut});
}

// Shrinks from whatever size was reached, in twice the time of Show. The renderer stays enabled
// until Release.
void SideBase::Hide() {
    Engine::KillTweens(Object());
    Engine::TweenLocalScale(Object(), Engine::Vec3(0), {2 * _seconds, Engine::Ease::CubicIn});
}

void SideBase::Release() {
    Engine::KillTweens(Object());
    Object().SetLocalScale(Engine::Vec3(0));
    _renderer->SetEnabled(false);
}

}  // namespace Tavro::Gameplay::Halvane
