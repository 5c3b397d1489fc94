#pragma once

#include "ui/lists/ui_group.h"

namespace Tavro::Gameplay::Halvane {

/// The unit that carries a card. Its mask shows, as a radial wipe, the energy that is still missing to pay for it.
class UICardUnit : public UIUnit {
public:
    /// A mask that was shown has been hidden.
    Engine::Event<UIUnit*> OnReady;

    /// `cdmax` is the cost. The wipe runs down by itself, but the mask stays until it is hidden.
    void ShowMask(bool show, int cdmax) override;

    // For all cards: energy a second, and the factor on that.
    static void SetRecoverySpeed(float speed);
    static void SetRecoveryRate(float rate);

    static void Describe(Engine::Type<UICardUnit>& type) { type.Inherit<UIUnit>(); }

private:
    void OnLateUpdate() override;

    Engine::Ref<Engine::CanvasImage> _cooldownimg;
    int _cdmax = 1;
};

class UICardGroup : public UIGroup<UICardUnit> {
public:
    static void Describe(Engine::Type<UICardGroup>& type) { type.Inherit<UIGroup>(); }
};

}  // namespace Tavro::Gameplay::Halvane
