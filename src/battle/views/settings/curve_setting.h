#pragma once

#include <vector>

#include "engine/core/curve.h"
#include "framework/config.h"

namespace Tavro::Gameplay::Halvane {

TAVRO_ENUM(CurveType, int32_t, Enlarge)

struct CurveData {
    CurveType Type = CurveType::Enlarge;
    Engine::Curve Curve;

    static void Describe(Engine::Type<CurveData>& type);
};

/// The animation curves that code asks for by name.
class CurveSetting : public Framework::Config<CurveSetting> {
public:
    static constexpr std::string_view Folder = "HV";

    std::vector<CurveData> Curves;

    /// One that is missing is logged, and 0 for a second.
    Engine::Curve GetCurve(CurveType type) const;

    static void Describe(Engine::Type<CurveSetting>& type);
};

}  // namespace Tavro::Gameplay::Halvane
