/*
 * Registers the curve settings and looks curves up by their type.
 */
#include "battle/views/settings/curve_setting.h"

#include <algorithm>

#include "engine/core/type_registry.h"

namespace Tavro::Gameplay::Halvane {

void CurveData::Describe(Engine::Type<CurveData>& type) { type.Fields(TAVRO_MEMBERS(CurveData, Type, Curve)); }

void CurveSetting::Describe(Engine::Type<CurveSetting>& type) { type.Fields(TAVRO_MEMBERS(CurveSetting, Curves)); }

Engine::Curve CurveSetting::GetCurve(CurveType type) const {
    // Searches in list order, so of two entries with the same type the first one counts.
    const auto found = std::ranges::find(Curves, type, &CurveData::Type);
    if (found != Curves.end()) return found->Curve;
    Framework::DebugLogger::LogError("Can't find type, type:{0}", type);
    // A flat line, so the caller has a curve to work with even after the error.
    return Engine::Curve::Line(0, 0, 1, 0);
}

}  // namespace Tavro::Gameplay::Halvane
