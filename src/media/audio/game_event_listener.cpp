/*
 * Turns component and trigger callbacks into HandleGameEvent calls, leaving out disabling and
 * destruction while the game quits, and trigger contacts with the wrong tag.
 */
#include "media/audio/game_event_listener.h"

#include "engine/core/game.h"

namespace Tavro::Framework {

void GameEventListener::Describe(Engine::Type<GameEventListener>& type) {
    type.Fields(TAVRO_MEMBERS(GameEventListener, CollisionTag));
}

void GameEventListener::OnDisable() {
    if (!Engine::Game::Current().IsQuitting()) HandleGameEvent(GameEventTrigger::ObjectDisable);
}

void GameEventListener::OnDestroy() {
    if (!Engine::Game::Current().IsQuitting()) HandleGameEvent(GameEventTrigger::ObjectDestroy);
}

// Collision callbacks bypass this tag test and go straight to HandleGameEvent.
void GameEventListener::OnTrigger(GameEventTrigger gameEvent, const Engine::SceneObject& other) {
    if (HasTag(other, CollisionTag)) HandleGameEvent(gameEvent);
}

}  // namespace Tavro::Framework
