#pragma once

namespace Tavro::Engine {

class TypeRegistry;

/// The short members with which scene files write what stands on a canvas; content/ui/README.md shows them at work.
void AddCanvasShorthands(TypeRegistry& types);

}  // namespace Tavro::Engine
