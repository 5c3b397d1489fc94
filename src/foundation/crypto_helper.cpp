#include "foundation/crypto_helper.h"

#include "foundation/digest.h"
#include "foundation/text.h"

namespace Tavro::Foundation::CryptoHelper {

std::string Sha1OfAscii(std::string_view text) {
    std::string ascii;
    for (const char16_t unit : ToUtf16(text))
        ascii += unit < 0x80 ? static_cast<char>(unit) : '?';
    return Hex(Sha1(AsBytes(ascii)));
}

}  // namespace Tavro::Foundation::CryptoHelper
