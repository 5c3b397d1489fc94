#include "engine/core/type_registry.h"
#include "screens/mail/mail_screen.h"

namespace Tavro::Gameplay::Halvane {

void RegisterMailTypes(Engine::TypeRegistry& types) {
    types.Add<UIMailRewardUnit, UIMailUnit, UIMailGroup, UIMailRewardGroup, UIMailHelper>();
}

}  // namespace Tavro::Gameplay::Halvane
