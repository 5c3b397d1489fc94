#include "engine/core/type_registry.h"
#include "screens/mail/mail_screen.h"

namespace Tavro::Gameplay::Halvane {

void RegisterMailTypes(Engine::TypeRegistry& types) {
    types.Add<UIMailRewardUnit>();
    types.Add<UIMailUnit>();
    types.Add<UIMailGroup>();
    types.Add<UIMailRewardGroup>();
    types.Add<UIMailHelper>();
}

}  // namespace Tavro::Gameplay::Halvane
