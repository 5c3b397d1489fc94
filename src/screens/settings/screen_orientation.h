#pragma once

#include "engine/device/device.h"

namespace Tavro::Gameplay::Halvane {

/// Lets the screen turn with the player's hand, either upright or on its side.
class ScreenOrientationHelper {
public:
    using Orientation = Engine::ScreenOrientation;

    static void AutoRotateToLandscape();
    static void AutoRotateToPortrait();
    /// Nothing happens when it turns that way already. Coming from `c1` or `c2`, width and height change places.
    static void SetAutoRotationSequence(Orientation target, Orientation c1, Orientation c2);
    static bool IsAutoRotateTo(Orientation orientation);
    static void SetAutoRotateTo(Orientation target, bool swapResolution);
};

}  // namespace Tavro::Gameplay::Halvane
