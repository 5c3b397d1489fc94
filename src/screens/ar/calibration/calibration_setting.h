#pragma once

#include "framework/config.h"

namespace Tavro::Gameplay::AR {

/// How long the calibration looks for a plane, and how its held buttons speed up.
class ARCalibrationSetting : public Framework::Config<ARCalibrationSetting> {
public:
    static constexpr std::string_view Folder = "HV";

    int PanicTime = 20;
    /// Seconds between the steps of a held button until it speeds up, and held seconds for each speeding up.
    int PressSecTrigger = 2, PressSecPerChange = 4;
    /// Degrees of a step, and more for each speeding up, of which so many count.
    float UnitRotateAngle = 10, PressUnitRotateAngle = 5;
    int AngleAddLimit = 3;
    /// The same for zooming, in hundreds of the display scale; the field stays smaller than the maximum.
    float UnitScaleRate = 0.1f, PressUnitScaleRate = 0.2f, MaxScaleRate = 100;
    int ScaleAddLimit = 3;
    /// The smallest field at which one can play, in hundreds of the display scale.
    float MinScaleRate = 3;

    float PanicTimeSec() const { return static_cast<float>(PanicTime); }
    int TriggerSec() const { return PressSecTrigger; }
    int ChangeSec() const { return PressSecPerChange; }
    float BaseRotate() const { return UnitRotateAngle; }
    float PressRotate() const { return PressUnitRotateAngle; }
    int AngleLimit() const { return AngleAddLimit; }
    float BaseScale() const { return UnitScaleRate; }
    float PressScale() const { return PressUnitScaleRate; }
    float GetMaxScale() const { return MaxScaleRate; }
    int ScaleLimit() const { return ScaleAddLimit; }

    static void Describe(Engine::Type<ARCalibrationSetting>& type) {
        using Self = ARCalibrationSetting;
        type.Fields(TAVRO_MEMBERS(Self, PanicTime, PressSecTrigger, PressSecPerChange, UnitRotateAngle,
                                  PressUnitRotateAngle, AngleAddLimit, UnitScaleRate, PressUnitScaleRate, MaxScaleRate,
                                  ScaleAddLimit, MinScaleRate));
    }
};

}  // namespace Tavro::Gameplay::AR
