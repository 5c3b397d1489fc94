/*
 * Keeps a label at the deploy marker and colours it by whether the energy covers the card's cost.
 * Bus messages open, close, show and hide it, while the energy event feeds _manaCurrent even when
 * no card is open. OnLateUpdate projects the marker to the screen each frame and moves the label
 * there.
 */
#include "battle/screens/hand/ui_battle_darg_card_info.h"

#include "battle/screens/sides.h"
#include "battle/session/modes/base_adapter.h"
#include "engine/canvas/localised_text.h"
#include "engine/canvas/rectangle.h"
#include "engine/canvas/text.h"
#include "engine/render/render_system.h"
#include "framework/message_cmd.h"
#include "ui/view/ui_safe_set.h"

namespace Tavro::Gameplay::Halvane {

void UIBattleDargCardInfo::Describe(Engine::Type<UIBattleDargCardInfo>& type) {
    using Self = UIBattleDargCardInfo;
    type.Required(TAVRO_MEMBERS(Self, _cardName, _localize, _manaRequire));
    type.Fields(TAVRO_MEMBERS(Self, _plate, _cost, _normalColor, _warningColor, _baseOffset));
}

void UIBattleDargCardInfo::OnCreate() {
    namespace Cmd = MessageSystem::MessageCmd;
    using Self = UIBattleDargCardInfo;
    Cmd::OpenUnitMarker.AddListener(this, &Self::OpenCardInfo);
    Cmd::CloseUnitMarker.AddListener(this, &Self::CloseCardInfo);
    Cmd::ShowUnitMarker.AddListener(this, &Self::ShowCardInfo);
    Cmd::HideUnitMarker.AddListener(this, &Self::HideCardInfo);
    Cmd::SetNameOffset.AddListener(this, &Self::SetNameOffset);
    BaseAdapter::Instance().OnEnergyChange.Add(this, &Self::OnEnergyChange);
}

void UIBattleDargCardInfo::OpenCardInfo(const std::string& name, int cost, Engine::SceneObject* marker) {
    _marker = marker;
    _localize->SetTerm(name);
    _manaCostRequire = cost;
    UISafeSet::SetText(_cost, cost);
    // Compares the new cost with the last known energy at once, rather than at the next change.
    // The cost has to be stored before this.
    OnEnergyChange(_manaCurrent);
}

void UIBattleDargCardInfo::CloseCardInfo() {
    _manaRequire->SetContent({});
    _manaCostRequire = 0;
    _cardName->SetContent({});
    _marker = nullptr;
}

// Switches the objects, whereas SetCardInfo enables only the text component. The missing energy is
// seen only when both are on.
void UIBattleDargCardInfo::SetShown(bool isShown) {
    _cardName->Object().SetActive(isShown);
    _manaRequire->Object().SetActive(isShown);
}

void UIBattleDargCardInfo::OnEnergyChange(int32_t energy) {
    _manaCurrent = energy;
    // With cost 5 and energy 3 this shows "3/5" in the warning colour; at energy 5 the text is
    // emptied and disabled.
    if (energy < _manaCostRequire) {
        SetCardInfo(_warningColor, Foundation::Format("{0}/{1}", energy, _manaCostRequire), /*show=*/true);
    } else if (_manaCostRequire >= 1 || _manaRequire->IsEnabled()) {
        SetCardInfo(_normalColor, {}, /*show=*/false);
    }
}

void UIBattleDargCardInfo::SetCardInfo(const Engine::Colour& colour, std::string text, bool show) {
    _cardName->SetColour(colour);
    _manaRequire->SetContent(std::move(text));
    _manaRequire->SetColour(colour);
    _manaRequire->SetEnabled(show);
}

void UIBattleDargCardInfo::OnLateUpdate() {
    // Stands before the early return, so that the plate also disappears once the marker is gone.
    UISafeSet::SetActive(_plate, _marker && _cardName->Object().IsActiveSelf());
    const auto point = _marker ? ScreenPointOfField(_marker->Position()) : std::nullopt;
    if (!point) return;
    Engine::Vec3 place = *point + Engine::Vec3(0, _dynamicOffset > 0 ? _dynamicOffset : _baseOffset, 0);
    if (const auto* plate = _plate ? _plate->Get<Engine::Rectangle>() : nullptr) {
        // A plate 200 pixels wide at scale 1 gives a room of 120, so on a screen of 1000 the
        // centre stays between 120 and 880. If the screen is too narrow for both sides, the left
        // limit wins.
        const float room = plate->Size().x * _plate->LossyScale().x * 0.6f;  // the gem juts out of the plate
        place.x =
            std::max(room, std::min(place.x, static_cast<float>(Engine::RenderSystem::Current().Size().x) - room));
    }
    Object().SetPosition(place);
}

}  // namespace Tavro::Gameplay::Halvane
