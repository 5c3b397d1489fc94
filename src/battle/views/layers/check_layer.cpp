/*
 * Lets a developer drive a LayerGridManager by hand, with sliders that choose and buttons that
 * act. The Update operations copy the slider and toggle values into fields, and the buttons pass
 * those copies on to TargetManager; only the colour is read from its sliders at the moment of use.
 * The two fills run as routines and hand cells from layer to layer through GiveTo, one step per
 * delay.
 */
#include "battle/views/layers/check_layer.h"

#include <algorithm>

#include "engine/canvas/slider.h"
#include "engine/canvas/text.h"
#include "engine/canvas/toggle.h"
#include "engine/core/game.h"
#include "framework/debug_logger.h"

namespace Tavro::TechArt {

using Framework::DebugLogger;

namespace {

float ReadOut(const Engine::Slider& slider, Engine::Text& label) {
    // The label shows at most three decimals while the caller gets the full value: 0.01234 reads
    // as 0.012.
    label.SetContent(Foundation::Format("{0:0.###}", slider.Value()));
    return slider.Value();
}

}  // namespace

void CheckLayer::Describe(Engine::Type<CheckLayer>& type) {
    using C = CheckLayer;
    // The manager is a plain field because the code checks it before use; the controls below are
    // dereferenced unchecked and so have to be required.
    type.Fields(TAVRO_MEMBERS(C, TargetManager));
    type.Required(TAVRO_MEMBERS(C, TargetToggle, TargetText1, TargetSlider1, TargetText2, TargetSlider2, TargetText3,
                                TargetSlider3, ColorSliderR, ColorSliderG, ColorSliderB));
    type.Operation("UpdateUILayerId", &C::UpdateUILayerId).Operation("UpdateUIPosId", &C::UpdateUIPosId);
    type.Operation("UpdateDelay", &C::UpdateDelay).Operation("UpdateUseColor", &C::UpdateUseColor);
    type.Operation("SetColor1Grid1Layer", &C::SetColor1Grid1Layer);
    type.Operation("SetColorAllGrid1Layer", &C::SetColorAllGrid1Layer);
    type.Operation("Show1Grid1Layer", &C::Show1Grid1Layer).Operation("Hide1Grid1Layer", &C::Hide1Grid1Layer);
    type.Operation("ShowAllGrid1Layer", &C::ShowAllGrid1Layer).Operation("HideAllGrid1Layer", &C::HideAllGrid1Layer);
    type.Operation("ShowAll", &C::ShowAll).Operation("HideAll", &C::HideAll);
    type.Operation("RunRandom", &C::RunRandom).Operation("RunSequence", &C::RunSequence);
}

void CheckLayer::OnStart() {
    if (TargetManager) TargetManager->Initialize();  // the panel's own layers have only just been built
    UpdateUILayerId();
    UpdateUIPosId();
    UpdateDelay();
}

// --- What is chosen ---

void CheckLayer::UpdateUILayerId() { _layerId = static_cast<int32_t>(ReadOut(*TargetSlider1, *TargetText1)); }
// The cast drops the fraction, so a slider at 2.9 chooses cell 2 although the label reads 2.9.
void CheckLayer::UpdateUIPosId() { _posId = static_cast<int32_t>(ReadOut(*TargetSlider2, *TargetText2)); }
void CheckLayer::UpdateDelay() { _delayTime = ReadOut(*TargetSlider3, *TargetText3); }
void CheckLayer::UpdateUseColor() { _useColor = TargetToggle->IsOn(); }

Engine::Colour32 CheckLayer::GetColorNow() const {
    // The sliders must stay within uint8_t's range, since converting a float beyond it is
    // undefined. A fraction is dropped: 127.8 gives 127.
    const auto channel = [](const auto& slider) { return static_cast<uint8_t>(slider->Value()); };
    return {channel(ColorSliderR), channel(ColorSliderG), channel(ColorSliderB)};
}

LayerGridManager::Tint CheckLayer::TintForShowing() const {
    if (!_useColor) return std::nullopt;
    DebugLogger::Log("with color");
    return GetColorNow();
}

// Without a manager this is 0, so loops bounded by it end at once and need no check of their own.
int32_t CheckLayer::LayerCount() const {
    return TargetManager ? static_cast<int32_t>(TargetManager->UserLayerGridData.size()) : 0;
}

// Cell ids start at 0, so a slider maximum of 69 means 70 cells.
int32_t CheckLayer::CellCount() const { return static_cast<int32_t>(TargetSlider2->Max()) + 1; }

// --- The buttons ---

void CheckLayer::SetColor1Grid1Layer() {
    if (TargetManager) TargetManager->SetColor1Grid1Layer(_posId, _layerId, GetColorNow());
}

void CheckLayer::SetColorAllGrid1Layer() {
    if (TargetManager) TargetManager->SetColorAllGrid1Layer(_layerId, GetColorNow());
}

void CheckLayer::Show1Grid1Layer() {
    if (TargetManager) TargetManager->Show1Grid1Layer(_posId, _layerId, TintForShowing());
}

void CheckLayer::Hide1Grid1Layer() {
    if (TargetManager) TargetManager->Hide1Grid1Layer(_posId, _layerId);
}

void CheckLayer::ShowAllGrid1Layer() {
    if (!TargetManager) return;
    DebugLogger::Log("{0}", _layerId);
    TargetManager->ShowAllGrid1Layer(_layerId, TintForShowing());
}

void CheckLayer::HideAllGrid1Layer() {
    if (TargetManager) TargetManager->HideAllGrid1Layer(_layerId);
}

void CheckLayer::ShowAll() {
    // No tint is passed, so the toggle has no say here and the cells keep their colours.
    for (int32_t layer = 0; layer < LayerCount(); ++layer)
        TargetManager->ShowAllGrid1Layer(layer);
}

void CheckLayer::HideAll() {
    for (int32_t layer = 0; layer < LayerCount(); ++layer)
        TargetManager->HideAllGrid1Layer(layer);
}

// The delay is copied as the routine starts; moving the slider later affects only the next fill.
void CheckLayer::RunRandom() { StartRoutine(RandomFill(_delayTime)); }
void CheckLayer::RunSequence() { StartRoutine(SequenceFill(_delayTime)); }

// --- The fills ---

void CheckLayer::GiveTo(int32_t layerId, LayerGridManager::Cells cells) {
    // Hiding comes first and includes the receiving layer, so the show must follow it. That last
    // call uses TargetManager unchecked, which is why both fills test for it on each step.
    for (int32_t layer = 0; layer < LayerCount(); ++layer)
        TargetManager->HideGroupGrid1Layer(cells, layer);
    TargetManager->ShowGroupGrid1Layer(cells, layerId);
}

Engine::Routine CheckLayer::RandomFill(float delay) {
    const int32_t last = CellCount() - 1;
    // The test is repeated after each wait, so the fill ends if the manager or its layers have
    // gone, and Below is asked only for a positive count.
    for (int32_t step = 0; step <= last && LayerCount() > 0; ++step) {
        const auto layer = static_cast<int32_t>(Engine::Game::Current().Random.Below(LayerCount()));
        // Four cells run ahead of the step and stop at the last one: with 70 cells, step 20 gives
        // 34, 48, 62, 69 and 20. Repeats do no harm, as showing a cell twice changes nothing. A
        // cell may change layers several times, until the step that reaches the cell itself
        // settles it.
        const auto ahead = [&](int32_t cells) { return std::min(step + cells, last); };
        const int32_t group[] = {ahead(14), ahead(28), ahead(42), ahead(56), step};
        DebugLogger::Log("layer={0}", layer);
        for (int32_t each = 0; each < LayerCount(); ++each)
            DebugLogger::Log("{0}=={1},{2},{3},{4},{5}", layer, group[0], group[1], group[2], group[3], group[4]);
        GiveTo(layer, group);
        co_await Engine::Seconds(delay);
    }
}

Engine::Routine CheckLayer::SequenceFill(float delay) {
    for (int32_t cell = 0; cell < CellCount() && TargetManager; ++cell) {
        // The layer is read anew on each step, unlike the delay, so moving its slider sends the
        // remaining cells elsewhere.
        GiveTo(_layerId, {&cell, 1});
        co_await Engine::Seconds(delay);
    }
}

}  // namespace Tavro::TechArt
