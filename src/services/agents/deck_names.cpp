#include "services/agents/deck_names.h"

#include "framework/script_localization.h"

namespace Tavro::Gameplay::Halvane {

std::string TranslateDeckName(const std::string& name) {
    const std::string translated = Framework::ScriptLocalization::Get("HV2/Deck/" + name);
    return translated.empty() ? name : translated;
}

}  // namespace Tavro::Gameplay::Halvane
