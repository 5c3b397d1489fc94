/*
 * Limits automatic rotation to either the upright or the sideways stances, and turns the screen to
 * the wanted one. The rotation permissions are kept by the device, so the current mode is read
 * back from there.
 */
#include "screens/settings/screen_orientation.h"

#include <algorithm>
#include <array>

namespace Tavro::Gameplay::Halvane {
namespace {

using Engine::ScreenOrientation;

constexpr std::array Stances{ScreenOrientation::Portrait, ScreenOrientation::PortraitUpsideDown,
                             ScreenOrientation::LandscapeLeft, ScreenOrientation::LandscapeRight};

bool GoesWith(ScreenOrientation stance, ScreenOrientation target) {
    // Any target other than Portrait counts as sideways: LandscapeLeft allows both landscape
    // stances and refuses both portrait ones.
    const bool isUpright = stance == ScreenOrientation::Portrait || stance == ScreenOrientation::PortraitUpsideDown;
    return isUpright == (target == ScreenOrientation::Portrait);
}

}  // namespace

void ScreenOrientationHelper::AutoRotateToLandscape() {
    SetAutoRotationSequence(Orientation::LandscapeLeft, Orientation::Portrait, Orientation::PortraitUpsideDown);
}

void ScreenOrientationHelper::AutoRotateToPortrait() {
    SetAutoRotationSequence(Orientation::Portrait, Orientation::LandscapeLeft, Orientation::LandscapeRight);
}

void ScreenOrientationHelper::SetAutoRotationSequence(Orientation target, Orientation c1, Orientation c2) {
    const Orientation now = Engine::Device::Current().Orientation();
    if (now == Orientation::AutoRotation && IsAutoRotateTo(target)) return;
    SetAutoRotateTo(target, now == c1 || now == c2);
}

bool ScreenOrientationHelper::IsAutoRotateTo(Orientation orientation) {
    return std::ranges::all_of(Stances, [orientation](Orientation stance) {
        // A stance that is allowed but shouldn't be counts against the mode just as a missing one
        // does.
        return Engine::Device::Current().MayRotateTo(stance) == GoesWith(stance, orientation);
    });
}

void ScreenOrientationHelper::SetAutoRotateTo(Orientation target, bool swapResolution) {
    auto& device = Engine::Device::Current();
    for (const Orientation stance : Stances)
        device.AllowRotationTo(stance, GoesWith(stance, target));
    // The fixed orientation turns the screen at once; AutoRotation then hands it back to the
    // sensor within the permissions set above.
    device.SetOrientation(target);
    device.SetOrientation(Orientation::AutoRotation);
    // A profile of 1080 by 1920 gives a request for 1920 by 1080.
    if (swapResolution)
        device.RequestResolution(device.Profile().ScreenHeight, device.Profile().ScreenWidth, /*fullScreen=*/true);
}

}  // namespace Tavro::Gameplay::Halvane
