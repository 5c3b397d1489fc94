#pragma once

#include <any>
#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <variant>
#include <vector>

namespace Tavro::Foundation {

class Value;
using Bytes = std::vector<uint8_t>;

/// The body of every request, response and event: byte keys with values of exact types, in the order in which they
/// were first set.
class Params {
public:
    struct Entry;

    Params();
    Params(std::initializer_list<std::pair<uint8_t, Value>> entries);
    Params(const Params&);
    Params(Params&&) noexcept;
    Params& operator=(const Params&);
    Params& operator=(Params&&) noexcept;
    ~Params();

    size_t size() const;
    bool empty() const { return size() == 0; }

    /// Adds the entry or replaces its value; the order of the others stays.
    void Set(uint8_t key, Value value);
    bool Remove(uint8_t key);
    /// Null when the key is missing; a present null is a Value that IsNull.
    const Value* Find(uint8_t key) const;
    bool Contains(uint8_t key) const { return Find(key) != nullptr; }

    const Entry* begin() const;
    const Entry* end() const;

    friend bool operator==(const Params&, const Params&);

private:
    std::vector<Entry> _entries;
};

/// One value of exactly the type it was made from: nothing is widened or converted, neither here nor when it is read.
/// Other types than those listed (date-times, GUIDs, registered records and arrays of them) are carried as they are.
class Value {
public:
    using Plain = std::variant<std::monostate, bool, uint8_t, int16_t, int32_t, int64_t, float, std::string, Bytes,
                               std::vector<bool>, std::vector<int16_t>, std::vector<int32_t>, std::vector<int64_t>,
                               std::vector<std::string>, Params, std::any>;

    template <class T>
    static constexpr bool IsPlain =
        []<class... P>(std::variant<P...>*) { return (std::is_same_v<T, P> || ...); }(static_cast<Plain*>(nullptr));

    Value() = default;
    Value(std::nullptr_t) {}
    Value(const char* text) : _plain(std::string(text)) {}
    Value(std::string_view text) : _plain(std::string(text)) {}

    template <class T>
    requires(!std::is_same_v<std::remove_cvref_t<T>, Value> && !std::is_pointer_v<std::decay_t<T>> &&
             !std::is_same_v<std::remove_cvref_t<T>, std::string_view>) Value(T&& value) {
        using Kind = std::remove_cvref_t<T>;
        static_assert(!std::is_enum_v<Kind>, "Say how wide an enumeration travels: cast it.");
        static_assert(!std::is_same_v<Kind, double>, "Values carry single-precision floats.");
        if constexpr (IsPlain<Kind>) {
            _plain.template emplace<Kind>(std::forward<T>(value));
        } else if constexpr (std::is_same_v<Kind, long long>) {
            _plain.emplace<int64_t>(value);
        } else {
            _plain.emplace<std::any>(std::forward<T>(value));
        }
    }

    bool IsNull() const { return _plain.index() == 0; }

    /// The value when it is of exactly this type, else null.
    template <class T>
    const T* Get() const {
        if constexpr (IsPlain<T>) {
            return std::get_if<T>(&_plain);
        } else {
            const auto* any = std::get_if<std::any>(&_plain);
            return any ? std::any_cast<T>(any) : nullptr;
        }
    }

    const Plain& AsPlain() const { return _plain; }

    /// Values of other than the listed types are never equal.
    friend bool operator==(const Value& a, const Value& b);

private:
    Plain _plain;
};

struct Params::Entry {
    uint8_t Key;
    Value Content;
    friend bool operator==(const Entry&, const Entry&) = default;
};

}  // namespace Tavro::Foundation
