#pragma once

#include "battle/screens/hand/ui_hand_card.h"
#include "engine/animation/tween.h"

namespace Tavro::Framework {
class AudioEventEmitter;
}

namespace Tavro::Gameplay::Halvane {

/// The hand of a battle that the player fights, with its motion and sounds. Its units have the tweens "DragFade",
/// "Supply" and "Selected"; the cards that fly have "DrawMove".
class UIHandCardBattle : public UIHandCardBase {
public:
    Engine::Ref<Framework::AudioEventEmitter> CardDragAudio, CardFinishAudio;
    /// What flies from where a card was dropped, and how long it takes.
    Engine::Ref<Engine::SceneObject> CardFlyTemplate;
    float CardFlyTimeUnit = 0.1f;
    Engine::Ease CardFlyEaseType = Engine::Ease::Linear;
    /// What flies from the next card's place, and how long it takes for each slot that it passes.
    Engine::Ref<Engine::SceneObject> CardDrawTemplate;
    float CardDrawTimeUnit = 0.1f;
    Engine::Ease CardDrawEaseType = Engine::Ease::Linear;

    Engine::Routine DrawCardAnim(CardList cards) override;
    Engine::Routine DrawCardAnim(CardList cards, Engine::Vec3 from) override;
    /// It fades out on its way.
    static Engine::TweenHandle PlayCardMove(Engine::SceneObject& card, const Engine::Vec3& from, const Engine::Vec3& to,
                                            float moveTime, Engine::Ease ease);

    static void Describe(Engine::Type<UIHandCardBattle>& type);

private:
    void DragStartAction(const Engine::Pointer& pointer, ICard* cardData) override;
    void ReadyAction(UIUnit* unit) override;
    void ClickAction(UIUnit* unit) override;
    void SelectionChangeAction(UIUnit* unit) override;
    void OnCardMoveFinish();

    /// Sends a copy of the template, showing the card, to its slot, or without one to the next card's place.
    Engine::TweenHandle Fly(const Engine::SceneObject& model, const CardPtr& card, const Engine::Vec3& from,
                            float seconds, Engine::Ease ease);
};

}  // namespace Tavro::Gameplay::Halvane
