#pragma once

#include <string>

#include "engine/core/curve.h"
#include "framework/config.h"

namespace Tavro::Framework::MotionSystem {

/// Three curves over the progress of a motion. An axis that isn't fixed is multiplied by the distance travelled.
struct MotionCurve {
    Engine::Curve XAxis, YAxis, ZAxis;
    bool XFixScaleActive = false, YFixScaleActive = false, ZFixScaleActive = false;

    static MotionCurve Constant(float value, bool isFixed) { return {value, value, value, isFixed, isFixed, isFixed}; }

    /// Zero, with an error in the log, when an axis has no keys.
    Engine::Vec3 GetValue(float progress, float rate) const;
    bool TryGetValue(Engine::Vec3& value, float progress, float rate) const;

    static void Describe(Engine::Type<MotionCurve>& type);
};

/// The shape of a motion, whatever its ends are.
class MotionData : public Engine::Described {
public:
    /// Away from the straight line: x aside, y up, z along it.
    MotionCurve PositionCurve = MotionCurve::Constant(0, false);
    MotionCurve RotationCurve = MotionCurve::Constant(0, true);  // degrees
    MotionCurve ScaleCurve = MotionCurve::Constant(1, true);

    static void Describe(Engine::Type<MotionData>& type);
};

TAVRO_ENUM(MotionType, int32_t, None)

class MotionConfig : public Config<MotionConfig> {
public:
    static constexpr std::string_view Folder = "Framework";

    std::string FolderPath;

    std::string GetPath(const std::string& name, MotionType type) const {
        return type == MotionType::None ? FolderPath + name : "";
    }

    static void Describe(Engine::Type<MotionConfig>& type) { type.Fields(TAVRO_MEMBERS(MotionConfig, FolderPath)); }
};

}  // namespace Tavro::Framework::MotionSystem
