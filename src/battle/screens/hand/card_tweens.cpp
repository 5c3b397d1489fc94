/*
 * Plays a named tween on an object by hanging it below that tween's controller. Each function
 * first finds the controller through the anchor's UICardTweener and moves the object there, then
 * starts the tween. The face variants look up the anchor's UICard and pass its object on to the
 * card variants.
 */
#include "battle/screens/hand/card_tweens.h"

#include "battle/screens/cards/ui_card.h"
#include "battle/screens/cards/ui_card_info.h"

namespace Tavro::Gameplay::Halvane {

namespace {

Core::UI::TweenAnimationController* MoveBelowTween(const Engine::SceneObject& anchor, Engine::SceneObject& object,
                                                   std::string_view name) {
    const auto* tweener = anchor.GetInChildren<UICardTweener>();
    auto* controller = tweener ? tweener->GetTweenAnimationController(name) : nullptr;
    // Leaves before the move, so an unknown name keeps the object under its present parent.
    if (!controller) return nullptr;
    // The local pose is reset as well, so that nothing is left over from the tween that held the
    // object before and it sits exactly on the controller.
    object.SetParent(&controller->Object(), /*keepWorldPose=*/false);
    object.SetLocalPosition(Engine::Vec3(0));
    object.SetLocalEuler(Engine::Vec3(0));
    object.SetLocalScale(Engine::Vec3(1));
    return controller;
}

}  // namespace

void PlayCardTween(const Engine::SceneObject& tweenAnchor, Engine::SceneObject& tweenObject, std::string_view name,
                   bool isForward) {
    if (auto* tween = MoveBelowTween(tweenAnchor, tweenObject, name)) tween->DoPlayToggle(isForward);
}

void PlayCardTweenRestart(const Engine::SceneObject& tweenAnchor, Engine::SceneObject& tweenObject,
                          std::string_view name) {
    if (auto* tween = MoveBelowTween(tweenAnchor, tweenObject, name)) tween->DoRestart();
}

void PlayFaceTween(const Engine::SceneObject& tweenAnchor, std::string_view name, bool isForward) {
    // Inactive ones count, so a hidden face is moved too.
    if (auto* face = tweenAnchor.GetInChildren<UICard>(/*includeInactive=*/true))
        PlayCardTween(tweenAnchor, face->Object(), name, isForward);
}

void RestartFaceTween(const Engine::SceneObject& tweenAnchor, std::string_view name) {
    if (auto* face = tweenAnchor.GetInChildren<UICard>(/*includeInactive=*/true))
        PlayCardTweenRestart(tweenAnchor, face->Object(), name);
}

}  // namespace Tavro::Gameplay::Halvane
