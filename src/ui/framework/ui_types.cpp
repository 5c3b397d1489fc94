/*
 * Hands one type registry to the registration functions of six UI features in turn, so that a
 * single call adds the types of them all.
 */
#include "ui/framework/ui_types.h"

#include "ui/framework/ui_feature_types.h"

namespace Tavro {

void RegisterUITypes(Engine::TypeRegistry& types) {
    // A line for each feature.
    Gameplay::Core::UI::RegisterButtonTypes(types);
    Gameplay::Core::UI::RegisterDialogTypes(types);
    Gameplay::Core::UI::RegisterInputTypes(types);
    Gameplay::Core::UI::RegisterLoadingTypes(types);
    Gameplay::Core::UI::RegisterTweenTypes(types);
    Gameplay::Core::UI::RegisterViewTypes(types);
}

}  // namespace Tavro
