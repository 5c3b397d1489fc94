#pragma once

#include "engine/render/renderer.h"

namespace Tavro::Art {

/// Keeps a line stretched between two objects.
class LinePosCtrl final : public Engine::Component {
public:
    Engine::Ref<Engine::SceneObject> linePos_Start, linePos_End, TargetLine;

    static void Describe(Engine::Type<LinePosCtrl>& type);

private:
    void OnStart() override;
    void OnUpdate() override;

    Engine::Ref<Engine::LineRenderer> userLine;
};

/// Scales a mesh along its Z to the distance between two objects.
class LineScaleCtrl final : public Engine::Component {
public:
    Engine::Ref<Engine::SceneObject> linePos_Start, linePos_End, TargetMesh;
    float TargetZaxisLength = 10;  // of the mesh at scale 1
    float scaleXYratio = 1;        // 0 keeps its thickness, 1 its shape

    static void Describe(Engine::Type<LineScaleCtrl>& type);

private:
    void OnUpdate() override;
};

}  // namespace Tavro::Art
