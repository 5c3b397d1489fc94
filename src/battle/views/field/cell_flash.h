#pragma once

#include <map>

#include "engine/core/component.h"

namespace Tavro::Gameplay::Halvane {

/// Beside the territory's mesh: lights a cell up for a moment when it changes hands. The shader finds how brightly in
/// the second texture coordinates, so that a whole field of flashes costs no effect and no draw.
class CellFlash : public Engine::Component {
public:
    static void Describe(Engine::Type<CellFlash>& type);

private:
    void OnCreate() override;
    void OnLateUpdate() override;

    float _seconds = 0.2f;
    std::map<size_t, float> _brightness;  // by element, from 1 down to 0
};

}  // namespace Tavro::Gameplay::Halvane
