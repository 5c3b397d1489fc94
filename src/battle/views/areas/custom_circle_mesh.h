#pragma once

#include <optional>

#include "engine/render/renderer.h"

namespace Tavro::Gameplay::Halvane {

/// Gives the first mesh renderer on or below its object a sector of a circle, lying flat around the forward direction.
class CustomCircleMesh : public Engine::Component {
public:
    float Angle = 360;  ///< degrees
    float Radius = 1;
    int32_t Segements = 36;  ///< of a full circle

    void UpdateMesh(float angle, std::optional<float> radius = std::nullopt,
                    std::optional<int32_t> segments = std::nullopt);
    /// Less than one segment shows nothing.
    void UpdateMesh();

    static void Describe(Engine::Type<CustomCircleMesh>& type);

private:
    Engine::Ref<Engine::MeshRenderer> _meshFilter;
};

}  // namespace Tavro::Gameplay::Halvane
