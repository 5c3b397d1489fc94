#pragma once

#include <utility>

#include "engine/render/renderer.h"

namespace Tavro::Gameplay::Halvane {

/// On an arena's floor, a square: opens it where the field's cells lie, since it would be painted there in vain.
class FloorAroundField final : public Engine::Component {
public:
    static void Describe(Engine::Type<FloorAroundField>& type);

private:
    void OnLateUpdate() override;

    std::pair<Engine::Vec3, Engine::Vec3> _field{};  // the opening's corners in the world
};

}  // namespace Tavro::Gameplay::Halvane
