#include "foundation/value.h"

#include <algorithm>

namespace Tavro::Foundation {

Params::Params() = default;
Params::Params(const Params&) = default;
Params::Params(Params&&) noexcept = default;
Params& Params::operator=(const Params&) = default;
Params& Params::operator=(Params&&) noexcept = default;
Params::~Params() = default;

Params::Params(std::initializer_list<std::pair<uint8_t, Value>> entries) {
    _entries.reserve(entries.size());
    for (const auto& [key, value] : entries)
        Set(key, value);
}

size_t Params::size() const { return _entries.size(); }

void Params::Set(uint8_t key, Value value) {
    if (const Value* found = Find(key)) {
        const_cast<Value&>(*found) = std::move(value);
    } else {
        _entries.push_back({key, std::move(value)});
    }
}

bool Params::Remove(uint8_t key) {
    return std::erase_if(_entries, [key](const Entry& entry) { return entry.Key == key; }) > 0;
}

const Value* Params::Find(uint8_t key) const {
    for (const auto& entry : _entries) {
        if (entry.Key == key) return &entry.Content;
    }
    return nullptr;
}

const Params::Entry* Params::begin() const { return _entries.data(); }
const Params::Entry* Params::end() const { return _entries.data() + _entries.size(); }

bool operator==(const Params& a, const Params& b) { return a._entries == b._entries; }

bool operator==(const Value& a, const Value& b) {
    if (a._plain.index() != b._plain.index()) return false;
    return std::visit(
        [&b]<class T>(const T& left) {
            if constexpr (std::is_same_v<T, std::any>) {
                return false;
            } else {
                return left == std::get<T>(b._plain);
            }
        },
        a._plain);
}

}  // namespace Tavro::Foundation
