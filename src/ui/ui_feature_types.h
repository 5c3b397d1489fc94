#pragma once

namespace Tavro::Engine {
class TypeRegistry;
}

namespace Tavro::Gameplay::Core::UI {

// The described types of each folder of this room.
void RegisterButtonTypes(Engine::TypeRegistry& types);
void RegisterCanvasTypes(Engine::TypeRegistry& types);
void RegisterDialogTypes(Engine::TypeRegistry& types);
void RegisterEffectTypes(Engine::TypeRegistry& types);
void RegisterIconTypes(Engine::TypeRegistry& types);
void RegisterInputTypes(Engine::TypeRegistry& types);
void RegisterListTypes(Engine::TypeRegistry& types);
void RegisterLoadingTypes(Engine::TypeRegistry& types);
void RegisterPictureTypes(Engine::TypeRegistry& types);
void RegisterPopupTypes(Engine::TypeRegistry& types);
void RegisterPopupModuleTypes(Engine::TypeRegistry& types);
void RegisterScrollingTypes(Engine::TypeRegistry& types);
void RegisterTabTypes(Engine::TypeRegistry& types);
void RegisterTitleBarTypes(Engine::TypeRegistry& types);
void RegisterTooltipTypes(Engine::TypeRegistry& types);
void RegisterTweenTypes(Engine::TypeRegistry& types);
void RegisterViewTypes(Engine::TypeRegistry& types);

}  // namespace Tavro::Gameplay::Core::UI
