#include "devserver/faults.h"

#include <algorithm>

#include "foundation/text.h"

namespace Tavro::DevServer {

using namespace Foundation;

namespace {

/// Takes off everything from the mark on, and reads the number behind it; without the mark the number stays.
bool TakeNumber(std::string_view& text, char mark, int32_t& number) {
    const size_t at = text.find(mark);
    if (at == std::string_view::npos) return true;
    const std::string_view digits = text.substr(at + 1);
    text = text.substr(0, at);
    return ParseNumber(digits, number);
}

}  // namespace

std::optional<Fault> Fault::Parse(std::string_view text) {
    const size_t equals = text.find('=');
    if (equals == std::string_view::npos) return std::nullopt;
    std::string_view request = text.substr(0, equals), what = text.substr(equals + 1);
    Fault fault;
    int32_t category = -1, code = -1;
    if (!TakeNumber(request, '/', code) || !ParseNumber(request, category)) return std::nullopt;
    if (!TakeNumber(what, '*', fault.Times) || !TakeNumber(what, ':', fault.Value)) return std::nullopt;
    const auto kind = ParseEnum<FaultKind>(what);
    if (!kind || category < 0 || category > UINT8_MAX || code < 0 || code > INT16_MAX) return std::nullopt;
    fault.Category = static_cast<uint8_t>(category);
    fault.Code = static_cast<int16_t>(code);
    fault.Kind = *kind;
    return fault;
}

std::optional<Fault> Faults::Take(uint8_t category, int16_t code) {
    const auto found = std::ranges::find_if(
        _faults, [&](const Fault& fault) { return fault.Category == category && fault.Code == code; });
    if (found == _faults.end()) return std::nullopt;
    const Fault fault = *found;
    if (fault.Times > 0 && --found->Times == 0) _faults.erase(found);
    return fault;
}

}  // namespace Tavro::DevServer
