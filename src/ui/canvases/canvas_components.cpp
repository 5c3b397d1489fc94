/*
 * Four small components that act on broadcast messages, on their own start or on a call to a
 * public method. One moves its object between the parent it started under and another canvas, and
 * one replays an animation with a new term. Another turns the screen and broadcasts whether the
 * boundary shows, and the last writes the version into a text. They share no state and meet other
 * code through the message commands.
 */
#include "ui/canvases/canvas_components.h"

#include "engine/canvas/canvas.h"
#include "engine/canvas/localised_text.h"
#include "engine/canvas/text.h"
#include "engine/device/device.h"
#include "framework/message_cmd.h"
#include "ui/tweens/tween_animation_controller.h"
#include "ui/view/ui_safe_set.h"

namespace Tavro::Gameplay::Halvane {

void UIToTopCanvas::OnStart() {
    _oriParent = Object().Parent();
    _oriIndex = Object().SiblingIndex();
    MessageSystem::MessageCmd::UIToTopCanvas.AddListener(this, &UIToTopCanvas::ToTopCanvas);
}

void UIToTopCanvas::ToTopCanvas(const std::string& id, bool lift, int index) {
    // Going back uses the parent noted at the start; lifting uses the canvas field, and with none
    // set the message is ignored.
    Engine::SceneObject* parent = !lift ? _oriParent.Get() : _topCanvas ? &_topCanvas->Object() : nullptr;
    if (id != _id || !parent) return;
    Object().SetParent(parent);
    // A message that puts the object back ignores its index and restores the noted one.
    if (!lift || index >= 0) Object().SetSiblingIndex(lift ? index : _oriIndex);
}

void UIToTopCanvas::Describe(Engine::Type<UIToTopCanvas>& type) {
    type.Fields(TAVRO_MEMBERS(UIToTopCanvas, _topCanvas, _id));
}

void UISystemMsg::OnCreate() { MessageSystem::MessageCmd::SystemMsg.AddListener(this, &UISystemMsg::OnMsg); }

void UISystemMsg::OnMsg(const std::string& term) {
    // Rewinding first lets a message that comes during an animation start it over with the new
    // term.
    _tweenController->DoRewind();
    _text->SetTerm(term);
    _tweenController->DoPlay();
}

void UISystemMsg::TestFunc() { MessageSystem::MessageCmd::SystemMsg.Broadcast(_testKey); }

void UISystemMsg::Describe(Engine::Type<UISystemMsg>& type) {
    type.Required(TAVRO_MEMBERS(UISystemMsg, _tweenController, _text));
    type.Fields(TAVRO_MEMBERS(UISystemMsg, _testKey));
    type.Operation("OnMsg", &UISystemMsg::OnMsg).Operation("TestFunc", &UISystemMsg::TestFunc);
}

void UISetOrientation::SetOrientationPortrait(bool portrait) {
    using Engine::ScreenOrientation;
    Engine::Device::Current().SetOrientation(portrait ? ScreenOrientation::Portrait : ScreenOrientation::LandscapeLeft);
    MessageSystem::MessageCmd::SetBoundaryActive.Broadcast(portrait ? _portraitShowBoundary : _landscapeShowBoundary);
}

void UISetOrientation::Describe(Engine::Type<UISetOrientation>& type) {
    type.Fields(TAVRO_MEMBERS(UISetOrientation, _portraitShowBoundary, _landscapeShowBoundary));
    type.Operation("SetOrientationPortrait", &UISetOrientation::SetOrientationPortrait);
}

void UIVersionCode::OnStart() {
    if (!_text) _text = Object().Get<Engine::Text>();
    UISafeSet::SetText(_text, Engine::Device::Current().Profile().Version);
}

void UIVersionCode::Describe(Engine::Type<UIVersionCode>& type) { type.Fields(TAVRO_MEMBERS(UIVersionCode, _text)); }

}  // namespace Tavro::Gameplay::Halvane
