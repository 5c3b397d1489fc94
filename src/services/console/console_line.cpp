/*
 * Turns single words of a console line into typed values, with the result telling whether the word
 * was such a value. Run calls these overloads for a command's parameters in order and ends in
 * Refuse at the first failure.
 */
#include "services/console/console_line.h"

#include <cmath>

#include "foundation/collection_extension.h"
#include "foundation/log.h"
#include "foundation/text.h"

namespace Tavro::Gameplay::Halvane {

void ConsoleLine::Refuse() const {
    Foundation::ShareLogger::Instance().Error("[ConsoleLine] The arguments don't suit the command: {0}",
                                              Foundation::Dump(_words, " "));
}

bool ConsoleLine::Read(const std::string& word, int32_t& value) { return Foundation::ParseNumber(word, value); }
bool ConsoleLine::Read(const std::string& word, int64_t& value) { return Foundation::ParseNumber(word, value); }

bool ConsoleLine::Read(const std::string& word, float& value) {
    // Infinity and NaN are refused even if they parse.
    return Foundation::ParseNumber(word, value) && std::isfinite(value);
}

bool ConsoleLine::Read(const std::string& word, bool& value) {
    const std::string lower = Foundation::ToLowerAscii(word);
    value = lower == "true";
    // "False" gives true here with value false; "yes" gives false.
    return value || lower == "false";
}

bool ConsoleLine::Read(const std::string& word, std::string& value) {
    value = word;
    return true;
}

}  // namespace Tavro::Gameplay::Halvane
