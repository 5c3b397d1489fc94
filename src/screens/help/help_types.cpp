/*
 * Makes the help screen's two components known to the engine's type registry.
 */
#include "engine/core/type_registry.h"
#include "screens/help/faq.h"

namespace Tavro::Gameplay::Halvane {

void RegisterHelpTypes(Engine::TypeRegistry& types) { types.Add<UIFaqElement, UIFaq>(); }

}  // namespace Tavro::Gameplay::Halvane
