#pragma once

#include <optional>

namespace Tavro::Engine {

class SceneObject;

/// Whether the motion of an object goes on while the game stands still: as it was chosen, or else whether the object
/// is a part of the interface. A dialog must open during a pause.
bool RunsUnscaled(std::optional<bool> chosen, const SceneObject* object);

}  // namespace Tavro::Engine
