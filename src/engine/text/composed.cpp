#include "engine/text/composed.h"

#include <hb.h>

#include "foundation/text.h"

namespace Tavro::Engine {

namespace {

/// The one character that a letter and a mark make; 0 if there is none. Marks below come first, whatever was typed: "ê"
/// and a dot are "ẹ" and a circumflex.
hb_codepoint_t Join(hb_codepoint_t letter, hb_codepoint_t mark) {
    auto* unicode = hb_unicode_funcs_get_default();
    hb_codepoint_t both = 0, bare = 0, above = 0;
    if (hb_unicode_compose(unicode, letter, mark, &both)) return both;
    const auto place = [&](hb_codepoint_t one) { return hb_unicode_combining_class(unicode, one); };
    if (place(mark) == 0 || !hb_unicode_decompose(unicode, letter, &bare, &above) || place(above) <= place(mark))
        return 0;
    const hb_codepoint_t below = Join(bare, mark);
    return below && hb_unicode_compose(unicode, below, above, &both) ? both : 0;
}

}  // namespace

std::string Composed(std::string_view text) {
    std::u32string composed;
    for (const char32_t character : Foundation::ToCodePoints(text)) {
        if (const hb_codepoint_t both = composed.empty() ? 0 : Join(composed.back(), character)) {
            composed.back() = both;
        } else {
            composed += character;
        }
    }
    return Foundation::ToUtf8(composed);
}

}  // namespace Tavro::Engine
