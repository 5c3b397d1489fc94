#include "engine/text/composed.h"

#include <hb.h>

#include "foundation/text.h"

namespace Tavro::Engine {

std::string Composed(std::string_view text) {
    std::u32string composed;
    for (const char32_t character : Foundation::ToCodePoints(text)) {
        hb_codepoint_t both = 0;
        if (!composed.empty() &&
            hb_unicode_compose(hb_unicode_funcs_get_default(), composed.back(), character, &both)) {
            composed.back() = both;
        } else {
            composed += character;
        }
    }
    return Foundation::ToUtf8(composed);
}

}  // namespace Tavro::Engine
