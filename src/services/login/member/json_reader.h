#pragma once

#include <string_view>

#include "foundation/json.h"

namespace Tavro::Foundation {

/// Reads the narrow JSON of the member platform: only blanks are white space, no object or array is empty, numbers have
/// no exponent, and \u escapes stay as they are written.
class JsonReader {
public:
    /// One object or array; null for anything else, and beyond 64 levels. Throws a JsonError for a name that stands
    /// twice.
    static Json Deserialize(std::string_view text);
};

}  // namespace Tavro::Foundation
