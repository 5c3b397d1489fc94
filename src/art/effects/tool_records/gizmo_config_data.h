#pragma once

#include <vector>

#include "engine/core/type_registry.h"
#include "engine/render/mesh.h"

namespace Tavro::Art {

/// How the artists' gizmo for moving and turning objects looks.
class GizmoConfigData final : public Engine::Described {
public:
    Engine::Asset<Engine::Mesh> GimbalShape;
    float ShapeSize = 1.5f;
    Engine::Colour GimbalZaxisColor{0, 0, 1, 1}, GimbalXaxisColor{1, 0, 0, 1}, GimbalYaxisColor{0, 1, 0, 1};
    int32_t GimbalFontSize = 18;
    float GimbalDotLineSize = 3;
    Engine::Colour PivotColor{0, 1, 0, 1};
    float PivotSize = 0.006f;
    Engine::Colour PivotLinkDotLineColor{0, 1, 1, 1};
    float PivotLinkDotLineSize = 1.5f;
    bool UserGimbalAxis = false, UseTransformPivot = false;
    std::vector<Engine::Ref<Engine::SceneObject>> TargetPivot;
    std::vector<bool> TargetPivotPressed;

    static void Describe(Engine::Type<GizmoConfigData>& type);
};

}  // namespace Tavro::Art
