#include "framework/script_localization.h"

#include "engine/text/localisation.h"

namespace Tavro::Framework::ScriptLocalization {

std::string Get(std::string_view term) { return Engine::Localisation::Current().Translate(term); }

}  // namespace Tavro::Framework::ScriptLocalization
