#pragma once

namespace Tavro::Engine {
class TypeRegistry;
}

namespace Tavro {

/// The described types of this room: what its scenes, templates and configuration may name.
void RegisterMediaTypes(Engine::TypeRegistry& types);

// Those of each feature.
void RegisterAudioTypes(Engine::TypeRegistry& types);
void RegisterBehaviourTypes(Engine::TypeRegistry& types);
void RegisterEffectTypes(Engine::TypeRegistry& types);
void RegisterFadeTypes(Engine::TypeRegistry& types);
void RegisterMotionTypes(Engine::TypeRegistry& types);
void RegisterObjectTypes(Engine::TypeRegistry& types);
void RegisterControllerTypes(Engine::TypeRegistry& types);
void RegisterTouchEffectTypes(Engine::TypeRegistry& types);

}  // namespace Tavro
