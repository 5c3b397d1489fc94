#pragma once

#include <string>
#include <tuple>
#include <type_traits>
#include <vector>

#include "foundation/date_time.h"
#include "foundation/json.h"
#include "foundation/text.h"
#include "net/schedule/activity_checker.h"
#include "records/record_codec.h"

/// Records as JSON, by the names of their fields: what is stored or written so can be read when fields come and go. A
/// field that is missing keeps its default. A time is a number of ticks, or in files that people write a text.
namespace Tavro::DevServer {

template <Gameplay::Payload::Record R>
const std::vector<std::string>& FieldNamesOf() {
    static const std::vector<std::string> names = [] {
        auto parts = Foundation::Split(R::FieldNames, ',');
        for (auto& part : parts)
            part = std::string(Foundation::Trim(part));
        return parts;
    }();
    return names;
}

template <class T>
Foundation::Json ToJson(const T& value) {
    using Foundation::Json;
    if constexpr (Gameplay::Payload::Record<T>) {
        Json::Object members;
        auto name = FieldNamesOf<T>().begin();
        value.WithFields([&](const auto&... fields) { (members.emplace_back(*name++, ToJson(fields)), ...); });
        return members;
    } else if constexpr (std::is_same_v<T, bool> || std::is_same_v<T, std::string>) {
        return value;
    } else if constexpr (std::is_same_v<T, Foundation::DateTime>) {
        return value.Ticks();
    } else if constexpr (std::is_integral_v<T> || std::is_enum_v<T>) {
        return static_cast<int64_t>(value);
    } else {
        Json::Array items;
        for (const auto& item : value)
            items.push_back(ToJson(item));
        return items;
    }
}

template <class T>
void FromJson(const Foundation::Json& json, T& value) {
    if (json.IsNull()) return;
    if constexpr (Gameplay::Payload::Record<T>) {
        auto name = FieldNamesOf<T>().begin();
        value.WithFields([&](auto&... fields) { (FromJson(json[*name++], fields), ...); });
    } else if constexpr (std::is_same_v<T, bool>) {
        value = json.AsBool();
    } else if constexpr (std::is_same_v<T, std::string>) {
        value = json.AsString();
    } else if constexpr (std::is_same_v<T, Foundation::DateTime>) {
        if (!json.IsString()) {
            value = Foundation::DateTime(json.AsInteger());
        } else if (!Framework::ActivityManager::RepositoryHelper::ParseStringToDateTime(json.AsString(), value)) {
            throw std::invalid_argument(json.AsString() + " is no time like 2026-01-31 18:00:00.");
        }
    } else if constexpr (std::is_integral_v<T> || std::is_enum_v<T>) {
        value = static_cast<T>(json.AsInteger());
    } else {
        std::vector<typename T::value_type> items(json.Items().size());
        for (size_t i = 0; i < items.size(); ++i)
            FromJson(json.Items()[i], items[i]);
        value = std::move(items);
    }
}

template <class R>
std::string ToStored(const R& record) {
    return ToJson(record).Dump();
}

/// Throws a JsonError for a text that is no JSON.
template <class R>
R FromStored(std::string_view text) {
    R record;
    FromJson(Foundation::Json::Parse(text), record);
    return record;
}

}  // namespace Tavro::DevServer
