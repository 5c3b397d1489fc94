/*
 * Pops up a card's cost at the screen point where it was played. UIBattleManaCost hears the
 * UseCard message from creation on, clones its template, fills in the cost and places the clone.
 * The clone goes away through Destroy, which is registered as an operation under that name.
 */
#include "battle/screens/cards/ui_mana_cost.h"

#include "engine/canvas/text.h"
#include "engine/render/camera.h"
#include "engine/render/render_system.h"
#include "framework/message_cmd.h"
#include "ui/cards/card.h"
#include "ui/view/ui_safe_set.h"

namespace Tavro::Gameplay::Halvane {

void UIManaCost::SetManaCost(int mana) {
    if (mana >= 0) UISafeSet::SetText(_manaText, mana);
}

void UIManaCost::Describe(Engine::Type<UIManaCost>& type) {
    type.Fields(TAVRO_MEMBERS(UIManaCost, _manaText));
    type.Operation("Destroy", &UIManaCost::Destroy);
}

void UIBattleManaCost::OnCreate() {
    MessageSystem::MessageCmd::UseCard.AddListener(this, &UIBattleManaCost::UseCardAction);
}

void UIBattleManaCost::UseCardAction(ICard* card, const Engine::Vec3& position) {
    const Engine::Camera* camera = Engine::RenderSystem::Current().MainCamera();
    if (!camera || !card) return;
    // Each card gets a clone of its own, so several costs can stand on screen at once.
    Engine::SceneObject& popUp = *_manaCost->Object().Clone(&Object());
    popUp.Get<UIManaCost>()->SetManaCost(card->Cost);
    popUp.SetActive(true);
    // Only x and y of the projected point are kept; its depth means nothing on an overlay canvas.
    popUp.SetPosition({Engine::Vec2(camera->WorldToScreen(position)), 0});
}

void UIBattleManaCost::Describe(Engine::Type<UIBattleManaCost>& type) {
    type.Required(TAVRO_MEMBERS(UIBattleManaCost, _manaCost));
}

}  // namespace Tavro::Gameplay::Halvane
