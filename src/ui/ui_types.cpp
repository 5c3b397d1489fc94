#include "ui/ui_types.h"

#include "ui/game_system_config.h"
#include "ui/ui_feature_types.h"

namespace Tavro {

void RegisterUITypes(Engine::TypeRegistry& types) {
    types.Add<Gameplay::Halvane::GameSystemConfig>();
    // A line for each feature.
    Gameplay::Core::UI::RegisterButtonTypes(types);
    Gameplay::Core::UI::RegisterDialogTypes(types);
    Gameplay::Core::UI::RegisterInputTypes(types);
    Gameplay::Core::UI::RegisterLoadingTypes(types);
    Gameplay::Core::UI::RegisterTweenTypes(types);
    Gameplay::Core::UI::RegisterViewTypes(types);
    Gameplay::Core::UI::RegisterListTypes(types);
    Gameplay::Core::UI::RegisterScrollingTypes(types);
    Gameplay::Core::UI::RegisterTabTypes(types);
    Gameplay::Core::UI::RegisterTitleBarTypes(types);
    Gameplay::Core::UI::RegisterPictureTypes(types);
    Gameplay::Core::UI::RegisterCanvasTypes(types);
    Gameplay::Core::UI::RegisterEffectTypes(types);
    Gameplay::Core::UI::RegisterIconTypes(types);
    Gameplay::Core::UI::RegisterPopupTypes(types);
    Gameplay::Core::UI::RegisterPopupModuleTypes(types);
    Gameplay::Core::UI::RegisterTooltipTypes(types);
}

}  // namespace Tavro
