#pragma once

#include <string>

#include "ui/view/engine_names.h"

namespace Tavro::Gameplay::Halvane {

/// The label above the deploy marker: the dragged card's name, and how much energy is missing for it.
class UIBattleDargCardInfo : public Engine::Component {
public:
    /// `name` is a term.
    void OpenCardInfo(const std::string& name, int cost, Engine::SceneObject* marker);
    void CloseCardInfo();
    void ShowCardInfo() { SetShown(true); }
    void HideCardInfo() { SetShown(false); }
    void SetNameOffset(float offset) { _dynamicOffset = offset; }
    void OnEnergyChange(int32_t energy);

    static void Describe(Engine::Type<UIBattleDargCardInfo>& type);

private:
    void OnCreate() override;
    void OnLateUpdate() override;
    void SetShown(bool isShown);
    void SetCardInfo(const Engine::Colour& colour, std::string text, bool show);

    Engine::Ref<Engine::Text> _cardName, _manaRequire;
    Engine::Ref<Engine::LocalisedText> _localize;
    Engine::Ref<Engine::SceneObject> _plate;  // what the texts stand on, if anything
    Engine::Ref<Engine::Text> _cost;
    Engine::Colour _normalColor{1}, _warningColor{1, 0, 0, 1};
    float _baseOffset = 0, _dynamicOffset = 0;  // pixels above the marker; the second goes first

    Engine::Ref<Engine::SceneObject> _marker;
    int32_t _manaCurrent = 0, _manaCostRequire = 0;
};

}  // namespace Tavro::Gameplay::Halvane
