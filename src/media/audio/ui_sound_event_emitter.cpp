/*
 * Plays a one-shot through the audio manager at the moment chosen by Trigger. Clicks are bound
 * once at the start, while showing and hiding arrive as component callbacks; by default all of
 * them end in Play.
 */
#include "media/audio/ui_sound_event_emitter.h"

#include "engine/canvas/button.h"
#include "media/audio/audio_manager.h"

namespace Tavro::Framework {

void UISoundEventEmitter::Describe(Engine::Type<UISoundEventEmitter>& type) {
    type.Fields(TAVRO_MEMBERS(UISoundEventEmitter, Event, Trigger, AttachedObject));
    type.Operation("Play", &UISoundEventEmitter::Play);
}

void UISoundEventEmitter::PlayOneShot() { AudioManager::Instance()->PlayOneShot(Event); }
void UISoundEventEmitter::PlayOneShotAttached() {
    AudioManager::Instance()->PlayOneShotAttached(Event, AttachedObject.Get());
}

// Trigger is read for clicks only here, so a later change to OnClick binds nothing.
void UISoundEventEmitter::Init() {
    auto* button = Object().Get<Engine::Button>();
    if (button && Trigger == EmitterUIEvent::OnClick) button->OnClick.Add(this, &UISoundEventEmitter::OnClick);
}

// The binding outlives a disabling of the component, hence the test.
void UISoundEventEmitter::OnClick() {
    if (IsEnabled()) Play();
}

void UISoundEventEmitter::OnEnable() {
    if (Trigger == EmitterUIEvent::OnEnable) OnEnabled();
}

void UISoundEventEmitter::OnDisable() {
    if (Trigger == EmitterUIEvent::OnDisable && !Engine::Game::Current().IsQuitting()) OnDisabled();
}

}  // namespace Tavro::Framework
