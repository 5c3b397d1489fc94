#pragma once

namespace Tavro::Engine {

class TypeRegistry;

/// The engine's described types; each folder names its own in a function that is called from here.
void RegisterEngineTypes(TypeRegistry& types);

void RegisterCoreTypes(TypeRegistry& types);
void RegisterAnimationTypes(TypeRegistry& types);
/// Also tells the running game how the assets of the picture are loaded.
void RegisterRenderTypes(TypeRegistry& types);
/// The same for fonts.
void RegisterCanvasTypes(TypeRegistry& types);
void RegisterSoundTypes(TypeRegistry& types);
void RegisterNavigationTypes(TypeRegistry& types);
void RegisterPhysicsTypes(TypeRegistry& types);

}  // namespace Tavro::Engine
