#pragma once

#include <string>
#include <string_view>

#include "foundation/format.h"

namespace Tavro::Foundation::CryptoHelper {

/// SHA-1 over the text as ASCII, where every other character counts as a question mark, in lower-case hex.
std::string Sha1OfAscii(std::string_view text);

/// The check code of the account services: over the texts of all values, one after the other.
template <class... A>
std::string GetSHA1(const A&... values) {
    return Sha1OfAscii((TextOf(values) + ...));
}

}  // namespace Tavro::Foundation::CryptoHelper
