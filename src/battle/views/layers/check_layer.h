#pragma once

#include "battle/views/layers/layer_grid_manager.h"

namespace Tavro::Engine {
class Slider;
class Text;
class Toggle;
}  // namespace Tavro::Engine

namespace Tavro::TechArt {

/// A developer's panel for trying a LayerGridManager: `./play --scene CheckLayer`.
class CheckLayer : public Engine::Component {
public:
    Engine::Ref<LayerGridManager> TargetManager;
    /// The layer, the cell and the delay of a fill's steps, with their read-outs.
    Engine::Ref<Engine::Slider> TargetSlider1, TargetSlider2, TargetSlider3;
    Engine::Ref<Engine::Text> TargetText1, TargetText2, TargetText3;
    /// Whether showing also tints.
    Engine::Ref<Engine::Toggle> TargetToggle;
    /// From 0 to 255.
    Engine::Ref<Engine::Slider> ColorSliderR, ColorSliderG, ColorSliderB;

    void UpdateUILayerId();
    void UpdateUIPosId();
    void UpdateDelay();
    void UpdateUseColor();

    // The buttons; without a manager they do nothing.
    void SetColor1Grid1Layer();
    void SetColorAllGrid1Layer();
    void Show1Grid1Layer();
    void Hide1Grid1Layer();
    void ShowAllGrid1Layer();
    void HideAllGrid1Layer();
    void ShowAll();
    void HideAll();
    /// Step by step, gives five cells to a layer picked by chance.
    void RunRandom();
    /// Step by step, gives a cell to the chosen layer.
    void RunSequence();

    static void Describe(Engine::Type<CheckLayer>& type);

private:
    void OnStart() override;
    Engine::Colour32 GetColorNow() const;
    LayerGridManager::Tint TintForShowing() const;
    int32_t LayerCount() const;
    int32_t CellCount() const;
    /// Shows the cells on that layer and hides them on all others.
    void GiveTo(int32_t layerId, LayerGridManager::Cells cells);
    Engine::Routine RandomFill(float delay);
    Engine::Routine SequenceFill(float delay);

    int32_t _layerId = 0, _posId = 0;
    float _delayTime = 0.01f;
    bool _useColor = false;
};

}  // namespace Tavro::TechArt
