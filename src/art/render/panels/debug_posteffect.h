#pragma once

#include "engine/core/type_registry.h"

namespace Tavro::TechArt {

class ArtSceneManager;
class ShowDebug;

/// A developers' panel that switches the post effects of the quality level "Customize". Whether it is open, and its
/// toggles, outlive scenes.
class DebugPosteffect final : public Engine::Component {
public:
    int CustFontSize = 20, CustButtonHeight = 70;

    static void Describe(Engine::Type<DebugPosteffect>& type);

private:
    void OnEnable() override;
    void OnGui() override;

    void DrawToggles();
    void DrawButtons();
    void ApplyToggles();

    Engine::Ref<ArtSceneManager> _artCtrl;
    Engine::Ref<ShowDebug> _showInfo;
};

}  // namespace Tavro::TechArt
