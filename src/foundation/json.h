#pragma once

#include <cstdint>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

namespace Tavro::Foundation {

/// Tells what is wrong with a text and where.
class JsonError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

/// A JSON value. Members of an object keep their order; reading a missing member or one of another kind never fails,
/// but gives the default.
class Json {
public:
    using Array = std::vector<Json>;
    using Member = std::pair<std::string, Json>;
    using Object = std::vector<Member>;

    Json() = default;
    Json(std::nullptr_t) {}
    Json(bool value) : _value(value) {}
    Json(int value) : _value(int64_t{value}) {}
    Json(int64_t value) : _value(value) {}
    Json(double value) : _value(value) {}
    Json(const char* text) : _value(std::string(text)) {}
    Json(std::string text) : _value(std::move(text)) {}
    Json(Array items) : _value(std::move(items)) {}
    Json(Object members) : _value(std::move(members)) {}

    /// What becomes of two members of one name.
    enum class Duplicates : uint8_t { LastCounts, AreErrors };
    /// Throws JsonError with line and column. Comments are allowed in files of our own.
    static Json Parse(std::string_view text, Duplicates duplicates = Duplicates::LastCounts);
    /// Compact, or with this many blanks a level. Members stand in their order.
    std::string Dump(int indent = -1) const;

    bool IsNull() const { return _value.index() == 0; }
    bool IsBool() const { return std::holds_alternative<bool>(_value); }
    bool IsInteger() const { return std::holds_alternative<int64_t>(_value); }
    bool IsNumber() const { return IsInteger() || std::holds_alternative<double>(_value); }
    bool IsString() const { return std::holds_alternative<std::string>(_value); }
    bool IsArray() const { return std::holds_alternative<Array>(_value); }
    bool IsObject() const { return std::holds_alternative<Object>(_value); }

    bool AsBool(bool otherwise = false) const;
    int64_t AsInteger(int64_t otherwise = 0) const;
    double AsNumber(double otherwise = 0) const;
    const std::string& AsString() const;

    /// The items of an array or the members of an object; empty for every other kind.
    const Array& Items() const;
    const Object& Members() const;

    /// The member of that name, or null when it is missing.
    const Json* Find(std::string_view name) const;
    /// The member of that name, or a JSON null when it is missing.
    const Json& operator[](std::string_view name) const;
    /// Adds a member or replaces its value. A null becomes an object.
    void Set(std::string name, Json value);
    /// Appends to an array. A null becomes an array.
    void Add(Json value);

    friend bool operator==(const Json&, const Json&) = default;

private:
    std::variant<std::monostate, bool, int64_t, double, std::string, Array, Object> _value;
};

}  // namespace Tavro::Foundation
