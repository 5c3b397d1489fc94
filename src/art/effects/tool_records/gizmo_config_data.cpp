#include "art/effects/tool_records/gizmo_config_data.h"

namespace Tavro::Art {

void GizmoConfigData::Describe(Engine::Type<GizmoConfigData>& type) {
    using T = GizmoConfigData;
    type.Fields(TAVRO_MEMBERS(T, GimbalShape, ShapeSize, GimbalZaxisColor, GimbalXaxisColor, GimbalYaxisColor,
                              GimbalFontSize, GimbalDotLineSize, PivotColor, PivotSize, PivotLinkDotLineColor,
                              PivotLinkDotLineSize, UserGimbalAxis, UseTransformPivot, TargetPivot,
                              TargetPivotPressed));
}

}  // namespace Tavro::Art
