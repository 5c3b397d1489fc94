#include "foundation/enum_names.h"

#include <charconv>
#include <deque>
#include <mutex>
#include <stdexcept>
#include <vector>

#include "foundation/text.h"

namespace Tavro::Foundation {

namespace {

int64_t ParseValue(std::string_view text) {
    const bool negative = text.starts_with('-');
    if (negative) text.remove_prefix(1);
    const int base = text.starts_with("0x") ? 16 : 10;
    if (base == 16) text.remove_prefix(2);
    int64_t value = 0;
    const auto result = std::from_chars(text.data(), text.data() + text.size(), value, base);
    if (result.ec != std::errc{} || result.ptr != text.data() + text.size()) {
        throw std::logic_error("An enumerator's value must be a whole number: " + std::string(text));
    }
    return negative ? -value : value;
}

}  // namespace

std::span<const EnumEntry> ParseEnumerators(const char* declaration) {
    static std::mutex lock;
    static std::deque<std::vector<EnumEntry>> tables;  // the spans handed out live as long as the process

    std::vector<EnumEntry> entries;
    std::string_view rest = declaration;
    int64_t next = 0;
    while (!rest.empty()) {
        const auto comma = rest.find(',');
        const auto item = Trim(rest.substr(0, comma));
        rest = comma == std::string_view::npos ? std::string_view{} : rest.substr(comma + 1);
        if (item.empty()) continue;  // a trailing comma
        const auto equals = item.find('=');
        if (equals != std::string_view::npos) next = ParseValue(Trim(item.substr(equals + 1)));
        entries.push_back({next++, Trim(item.substr(0, equals))});
    }
    const std::lock_guard guard(lock);
    return tables.emplace_back(std::move(entries));
}

}  // namespace Tavro::Foundation
