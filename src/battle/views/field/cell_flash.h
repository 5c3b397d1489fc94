#pragma once

#include <map>

#include "engine/core/component.h"

namespace Tavro::Gameplay::Halvane {

/// Beside the territory's mesh: lights cells up for a moment. The shader finds how brightly in the second texture
/// coordinates, so that a whole field of flashes costs no effect and no draw.
class CellFlash : public Engine::Component {
public:
    /// By the cell's element of the mesh.
    void Light(int32_t element) { _brightness[element] = 1; }

    static void Describe(Engine::Type<CellFlash>& type);

private:
    void OnLateUpdate() override;

    float _seconds = 0.2f;
    std::map<int32_t, float> _brightness;  // by element, from 1 down to 0
};

}  // namespace Tavro::Gameplay::Halvane
