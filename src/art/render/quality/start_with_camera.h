#pragma once

#include "art/render/timed_ctrl.h"
#include "engine/core/type_registry.h"

namespace Tavro::TechArt {

/// For a scene whose camera comes with another, loaded later: enables the ArtSceneManager of its object once there is
/// one.
class StartWithCamera final : public TimedCtrl {
public:
    static void Describe(Engine::Type<StartWithCamera>&) {}

private:
    Engine::Routine SetupCtrl() override;
};

}  // namespace Tavro::TechArt
