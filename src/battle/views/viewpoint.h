#pragma once

#include <optional>

#include "records/battle_enums.h"

namespace Tavro::Gameplay::Halvane {

/// The camp behind which the viewer sits: the own one, or the one that a watcher follows. None for a camp that is none.
std::optional<HVCamp> SeenFromCamp();

/// Whether the flow shows battles in augmented reality.
bool IsSeenInAR();

/// Whether this device can do so at all. It can't until the AR mode has said how to find out.
bool IsARSupported();
void SetARSupportTest(bool (*isSupported)());

}  // namespace Tavro::Gameplay::Halvane
