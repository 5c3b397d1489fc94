#pragma once

#include <string_view>

namespace Tavro::Engine {
class SceneObject;
class TypeInfo;
}  // namespace Tavro::Engine

namespace Tavro::Gameplay::AR {

/// What screens know of the AR battlefield, and what they can tell it.
class ARAbility {
public:
    /// The content has AR, and the device can run it.
    static bool IsSupported();
    static const Engine::TypeInfo* ARType();
    /// The object of the AR manager; null when there is none.
    static Engine::SceneObject* FindManagerObject();

    // Kept in the settings; a first read stores the default.
    /// The last attempt at AR has worked; at first, whether it is supported.
    static bool HasARFaculty();
    static void SetHasARFaculty(bool value);
    /// The player allows the camera; true until it is known.
    static bool UserAllowance();
    static void SetUserAllowance(bool value);
    /// The field has been put somewhere.
    static bool HasCalibrate();
    static void SetHasCalibrate(bool value);

    static int GetPlaneCount();

    // Commands. They answer whether AR is supported, also when nobody is there to hear them.
    /// Puts the field before the camera, without a plane.
    static void FakePlane();
    /// `scale` is the new display scale, as ARUtility::GetScaleNow tells it.
    static bool AccumulateScaleRate(float scale);
    /// By so many degrees about the field's centre.
    static bool AccumulateRotate(float angle);

private:
    static constexpr std::string_view _ARTypeString = "ARManager";
};

}  // namespace Tavro::Gameplay::AR
