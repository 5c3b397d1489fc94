#pragma once

#include <string>
#include <string_view>

#include "engine/text/localisation.h"

namespace Tavro::Framework::ScriptLocalization {

/// A text that is its own term, in the current language; as it stands where there is no other.
inline std::string Translated(std::string_view text) {
    const std::string* translation = Engine::Localisation::Current().Find(text);
    return translation ? *translation : std::string(text);
}

}  // namespace Tavro::Framework::ScriptLocalization
