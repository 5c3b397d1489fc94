#include "engine/core/type_registry.h"
#include "screens/help/faq.h"

namespace Tavro::Gameplay::Halvane {

void RegisterHelpTypes(Engine::TypeRegistry& types) {
    types.Add<UIFaqElement>();
    types.Add<UIFaq>();
}

}  // namespace Tavro::Gameplay::Halvane
