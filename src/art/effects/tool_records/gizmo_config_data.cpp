#include "art/effects/tool_records/gizmo_config_data.h"

namespace Tavro::Art {

void GizmoConfigData::Describe(Engine::Type<GizmoConfigData>& type) {
    using T = GizmoConfigData;
    type.Field("GimbalShape", &T::GimbalShape).Field("ShapeSize", &T::ShapeSize);
    type.Field("GimbalZaxisColor", &T::GimbalZaxisColor).Field("GimbalXaxisColor", &T::GimbalXaxisColor);
    type.Field("GimbalYaxisColor", &T::GimbalYaxisColor).Field("GimbalFontSize", &T::GimbalFontSize);
    type.Field("GimbalDotLineSize", &T::GimbalDotLineSize).Field("PivotColor", &T::PivotColor);
    type.Field("PivotSize", &T::PivotSize).Field("PivotLinkDotLineColor", &T::PivotLinkDotLineColor);
    type.Field("PivotLinkDotLineSize", &T::PivotLinkDotLineSize).Field("UserGimbalAxis", &T::UserGimbalAxis);
    type.Field("UseTransformPivot", &T::UseTransformPivot).Field("TargetPivot", &T::TargetPivot);
    type.Field("TargetPivotPressed", &T::TargetPivotPressed);
}

}  // namespace Tavro::Art
