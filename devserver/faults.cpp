/*
 * Reads ordered faults from text and hands them out as matching requests come. Parse cuts the text
 * from its end towards its front and checks each part; Take finds the first fault for a target and
 * counts it down until it is used up.
 */
#include "devserver/faults.h"

#include <algorithm>

#include "foundation/format.h"
#include "foundation/text.h"

namespace Tavro::DevServer {

using namespace Foundation;

namespace {

/// Takes off everything from the mark on, and reads the number behind it; without the mark the number stays.
bool TakeNumber(std::string_view& text, char mark, int32_t& number) {
    const size_t at = text.find(mark);
    if (at == std::string_view::npos) return true;
    // Both views look into the same characters, so the digits are taken before the text is
    // shortened.
    const std::string_view digits = text.substr(at + 1);
    text = text.substr(0, at);
    return ParseNumber(digits, number);
}

bool IsTarget(std::string_view text) {
    constexpr std::string_view names[] = {"opponent",     "tick", "config", "account", "member", "operator",
                                          "member-login", "log",  "report", "bundles", "banners"};
    // Starting at -1 makes a missing part fail the range check: "28" has no slash, so its code
    // stays -1 and it is no target.
    int32_t category = -1, code = -1;
    if (std::ranges::count(names, text) > 0) return true;
    return TakeNumber(text, '/', code) && ParseNumber(text, category) && category >= 0 && category <= UINT8_MAX &&
           code >= 0 && code <= INT16_MAX;
}

}  // namespace

std::optional<Fault> Fault::Parse(std::string_view text) {
    const size_t equals = text.find('=');
    if (equals == std::string_view::npos) return std::nullopt;
    Fault fault{.Target = std::string(text.substr(0, equals))};
    std::string_view what = text.substr(equals + 1);
    // The count stands last and must go first: "Delay:2000*-1" gives Times -1 and leaves
    // "Delay:2000", which then gives Value 2000.
    if (!TakeNumber(what, '*', fault.Times) || !TakeNumber(what, ':', fault.Value)) return std::nullopt;
    const auto kind = ParseEnum<FaultKind>(what);
    if (!kind || fault.Times == 0 || !IsTarget(fault.Target)) return std::nullopt;
    fault.Kind = *kind;
    return fault;
}

std::optional<Fault> Faults::Take(std::string_view target) {
    const auto found = std::ranges::find(_faults, target, &Fault::Target);
    if (found == _faults.end()) return std::nullopt;
    // A copy, because erasing below ends the life of the element.
    const Fault fault = *found;
    // A negative count is never lowered, so such a fault stays until Clear.
    if (fault.Times > 0 && --found->Times == 0) _faults.erase(found);
    return fault;
}

std::optional<Fault> Faults::Take(uint8_t category, int16_t code) {
    if (_faults.empty()) return std::nullopt;
    return Take(Format("{0}/{1}", category, code));
}

}  // namespace Tavro::DevServer
