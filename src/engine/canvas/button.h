#pragma once

#include "engine/canvas/control.h"

namespace Tavro::Engine {

/// Something to press.
class Button : public Control, public IClickHandler {
public:
    SceneEvent<> OnClick;
    /// While a finger is on it.
    SceneEvent<> OnDown, OnUp;

    /// Exactly as a press would: nothing happens when it can't be used.
    void Click();

    void OnPointerClick(const Pointer&) override;
    void OnSubmit() override { Click(); }

    static void Describe(Type<Button>& type);

private:
    void OnPressedChanged() override { (IsPressed() ? OnDown : OnUp)(); }
};

}  // namespace Tavro::Engine
