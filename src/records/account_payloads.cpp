/*
 * Builds the request for a player's properties and builds and reads the answer. The answer holds a
 * success flag at key 0, the numbers at 1 and 2 and the texts at 3 and 4. Each table travels as
 * two arrays, property types and values, matched by position, and becomes a map again on reading.
 * A table that is absent is accepted, but one whose arrays don't fit together fails the whole
 * parse.
 */
#include "records/account_payloads.h"

namespace Tavro::Gameplay::Common {

using namespace Foundation;

Params GetPlayerInfoRequestReqCmdHelper::CreatePayload(const std::vector<int16_t>& longTypes,
                                                       const std::vector<int16_t>& stringTypes) {
    Params payload;
    // An empty list of number properties leaves key 0 out altogether, while key 1 is written even
    // when its list is empty.
    if (!longTypes.empty()) payload.Set(0, longTypes);
    payload.Set(1, stringTypes);
    return payload;
}

namespace {

template <class Type, class T>
void Write(Params& payload, uint8_t key, const std::map<Type, T>& table) {
    std::vector<int16_t> types;
    std::vector<T> values;
    // At key 1 the table {2: 10, 5: 30} becomes [2, 5] at 1 and [10, 30] at 2, so tables need keys
    // two apart.
    for (const auto& [type, value] : table) {
        types.push_back(static_cast<int16_t>(type));
        values.push_back(value);
    }
    payload.Set(key, std::move(types));
    payload.Set(key + 1, std::move(values));
}

/// Properties stand at `key`, their values at the next. False when the two don't belong together. The two names are
/// those of the kind of value in the log.
template <class Type, class T>
bool Read(const Params& payload, uint8_t key, std::string_view kind, std::string_view kindOfLengths,
          std::optional<std::map<Type, T>>& table) {
    auto& log = ShareLogger::Instance();
    std::vector<int16_t> types;
    // Write sends an empty table as two empty arrays, so it comes back as no table, not as an
    // empty one.
    if (!TryGetAndCastValue(payload, key, types) || types.empty()) {
        log.Warn("[GetPlayerInfoRequestRespCmdHelper.ParsePayload] This payload isn't contained the types of {0}.",
                 kind);
        return true;
    }
    std::vector<T> values;
    if (!TryGetAndCastValue(payload, key + 1, values) || values.empty()) {
        log.Warn("[GetPlayerInfoRequestRespCmdHelper.ParsePayload] Failed to try get and Cast values of {0}.", kind);
        return false;
    }
    if (types.size() != values.size()) {
        log.Warn(
            "[GetPlayerInfoRequestRespCmdHelper.ParsePayload] Invalid length between types:{0} and values:{1} of {2}.",
            types.size(), values.size(), kindOfLengths);
        return false;
    }
    // Created only after the checks, so a failed read leaves no table. If a type occurs twice, the
    // later value wins: types [4, 4] with values [1, 2] give 4 the value 2.
    table.emplace();
    for (size_t i = 0; i < types.size(); ++i)
        table->insert_or_assign(static_cast<Type>(types[i]), values[i]);
    return true;
}

}  // namespace

Params GetPlayerInfoRequestRespCmdHelper::CreatePayload(const LongInfoTable& longs, const StringInfoTable& strings) {
    Params payload{{0, true}};
    Write(payload, 1, longs);
    Write(payload, 3, strings);
    return payload;
}

bool GetPlayerInfoRequestRespCmdHelper::ParsePayload(const Params& payload, std::optional<LongInfoTable>& longs,
                                                     std::optional<StringInfoTable>& strings) {
    // Cleared first, so that no early return leaves the caller with tables from a previous answer.
    longs.reset();
    strings.reset();
    auto& log = ShareLogger::Instance();
    if (payload.empty()) {
        log.Warn("[GetPlayerInfoRequestRespCmdHelper.ParsePayload] The payload is null.");
        return false;
    }
    bool isSuccessful = false;
    if (!TryGetAndCastValue(payload, 0, isSuccessful)) {
        log.Warn("[GetPlayerInfoRequestRespCmdHelper.ParsePayload] Failed to try get and Cast isSussessful.");
        return false;
    }
    // True means that the answer could be read, not that the request succeeded; a refusal shows
    // only in both tables being absent.
    if (!isSuccessful) return true;
    // If the texts fail, `longs` is already filled although the result is false, so the tables
    // count only after true.
    return Read(payload, 1, "Long", "Long", longs) && Read(payload, 3, "sting", "string", strings);
}

}  // namespace Tavro::Gameplay::Common
