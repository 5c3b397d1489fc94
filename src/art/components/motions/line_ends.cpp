/*
 * Both components read two end objects in each update: one writes their positions as the points of
 * a line renderer found at start, the other turns their distance into a scale. Neither acts while
 * an end is unset.
 */
#include "art/components/motions/line_ends.h"

namespace Tavro::Art {

void LinePosCtrl::Describe(Engine::Type<LinePosCtrl>& type) {
    type.Fields(TAVRO_MEMBERS(LinePosCtrl, linePos_Start, linePos_End, TargetLine));
}

void LinePosCtrl::OnStart() {
    if (TargetLine) userLine = TargetLine->Get<Engine::LineRenderer>();
    if (userLine) userLine->Points.resize(2, Engine::Vec3(0));
}

void LinePosCtrl::OnUpdate() {
    if (userLine && linePos_Start && linePos_End)
        userLine->Points = {linePos_Start->Position(), linePos_End->Position()};
}

void LineScaleCtrl::Describe(Engine::Type<LineScaleCtrl>& type) {
    type.Fields(TAVRO_MEMBERS(LineScaleCtrl, linePos_Start, linePos_End, TargetMesh, TargetZaxisLength, scaleXYratio));
}

void LineScaleCtrl::OnUpdate() {
    if (!linePos_Start || !linePos_End || !TargetMesh || TargetZaxisLength == 0) return;
    const float along = glm::distance(linePos_Start->Position(), linePos_End->Position()) / TargetZaxisLength;
    // With along at 3, a ratio of 0 gives 1, 0.5 gives 2 and 1 gives 3.
    const float across = scaleXYratio * (along - 1) + 1;
    TargetMesh->SetLocalScale({across, across, along});
}

}  // namespace Tavro::Art
