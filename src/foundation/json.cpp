#include "foundation/json.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <nlohmann/json.hpp>
#include <set>

namespace Tavro::Foundation {

namespace {

using Parsed = nlohmann::ordered_json;

Json Convert(Parsed& from) {
    switch (from.type()) {
        case Parsed::value_t::boolean: return from.get<bool>();
        case Parsed::value_t::number_integer: return from.get<int64_t>();
        case Parsed::value_t::number_unsigned: {
            const auto number = from.get<uint64_t>();
            if (number > INT64_MAX) return static_cast<double>(number);
            return static_cast<int64_t>(number);
        }
        case Parsed::value_t::number_float: return from.get<double>();
        case Parsed::value_t::string: return std::move(from.get_ref<std::string&>());
        case Parsed::value_t::array: {
            Json::Array items;
            items.reserve(from.size());
            for (auto& item : from)
                items.push_back(Convert(item));
            return items;
        }
        case Parsed::value_t::object: {
            Json::Object members;
            members.reserve(from.size());
            for (auto& member : from.items())
                members.emplace_back(member.key(), Convert(member.value()));
            return members;
        }
        default: return nullptr;
    }
}

bool IsPlain(char letter) { return letter >= ' ' && letter != '"' && letter != '\\'; }

void WriteText(std::string& out, const std::string& text) {
    if (std::ranges::all_of(text, IsPlain)) {  // nearly every name and value
        out += '"';
        out += text;
        out += '"';
        return;
    }
    out += Parsed(text).dump(-1, ' ', false, Parsed::error_handler_t::replace);
}

void NewLine(std::string& out, int indent, int depth) {
    if (indent < 0) return;
    out += '\n';
    out.append(static_cast<size_t>(indent * depth), ' ');
}

void Write(std::string& out, const Json& json, int indent, int depth) {
    if (json.IsObject() || json.IsArray()) {
        const bool object = json.IsObject();
        out += object ? '{' : '[';
        bool first = true;
        const auto next = [&] {
            if (!first) out += ',';
            first = false;
            NewLine(out, indent, depth + 1);
        };
        for (const auto& [name, value] : json.Members()) {
            next();
            WriteText(out, name);
            out += indent < 0 ? ":" : ": ";
            Write(out, value, indent, depth + 1);
        }
        for (const auto& item : json.Items()) {
            next();
            Write(out, item, indent, depth + 1);
        }
        if (!first) NewLine(out, indent, depth);
        out += object ? '}' : ']';
    } else if (json.IsString()) {
        WriteText(out, json.AsString());
    } else if (json.IsBool()) {
        out += json.AsBool() ? "true" : "false";
    } else if (json.IsInteger()) {
        out += std::to_string(json.AsInteger());
    } else if (json.IsNumber() && std::isfinite(json.AsNumber())) {
        char text[64];
        const auto end = std::to_chars(text, text + sizeof(text), json.AsNumber()).ptr;
        out.append(text, end);
    } else {
        out += "null";
    }
}

}  // namespace

Json Json::Parse(std::string_view text, Duplicates duplicates) {
    try {
        // The library's parser keeps its own stack, but converting and destroying the result recurses.
        constexpr int deepest = 200;
        std::vector<std::set<std::string>> names;  // of the objects that are open
        const auto check = [&](int depth, Parsed::parse_event_t event, Parsed& read) {
            if (depth > deepest) throw JsonError("The JSON text is nested too deeply.");
            if (duplicates == Duplicates::LastCounts) return true;
            if (event == Parsed::parse_event_t::object_start) names.emplace_back();
            if (event == Parsed::parse_event_t::object_end) names.pop_back();
            if (event == Parsed::parse_event_t::key && !names.back().insert(read.get<std::string>()).second)
                throw JsonError(read.dump() + " stands twice in one object.");
            return true;
        };
        Parsed parsed = Parsed::parse(text.begin(), text.end(), check, true, true);
        return Convert(parsed);
    } catch (const Parsed::exception& error) {
        const std::string_view said = error.what();  // the library puts its own name before it, in brackets
        throw JsonError(std::string(said.substr(said.find("] ") + 2)));
    }
}

std::string Json::Dump(int indent) const {
    std::string out;
    Write(out, *this, indent, 0);
    return out;
}

bool Json::AsBool(bool otherwise) const {
    const bool* value = std::get_if<bool>(&_value);
    return value ? *value : otherwise;
}

int64_t Json::AsInteger(int64_t otherwise) const {
    const int64_t* value = std::get_if<int64_t>(&_value);
    return value ? *value : otherwise;
}

double Json::AsNumber(double otherwise) const {
    if (const double* value = std::get_if<double>(&_value)) return *value;
    if (const int64_t* value = std::get_if<int64_t>(&_value)) return static_cast<double>(*value);
    return otherwise;
}

const std::string& Json::AsString() const {
    static const std::string none;
    const std::string* value = std::get_if<std::string>(&_value);
    return value ? *value : none;
}

const Json::Array& Json::Items() const {
    static const Array none;
    const Array* value = std::get_if<Array>(&_value);
    return value ? *value : none;
}

const Json::Object& Json::Members() const {
    static const Object none;
    const Object* value = std::get_if<Object>(&_value);
    return value ? *value : none;
}

const Json* Json::Find(std::string_view name) const {
    for (const auto& member : Members()) {
        if (member.first == name) return &member.second;
    }
    return nullptr;
}

const Json& Json::operator[](std::string_view name) const {
    static const Json none;
    const Json* found = Find(name);
    return found ? *found : none;
}

void Json::Set(std::string name, Json value) {
    if (IsNull()) _value = Object{};
    auto& members = std::get<Object>(_value);
    for (auto& member : members) {
        if (member.first != name) continue;
        member.second = std::move(value);
        return;
    }
    members.emplace_back(std::move(name), std::move(value));
}

void Json::Add(Json value) {
    if (IsNull()) _value = Array{};
    std::get<Array>(_value).push_back(std::move(value));
}

}  // namespace Tavro::Foundation
