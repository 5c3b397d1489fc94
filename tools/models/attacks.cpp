/*
 * Collects from a folder of card files the attack timings of each model, for the clips to be timed
 * by. Each unit on a card names its patterns by id, and ReadAttack takes the period and the blow
 * times from those that match. Values that vary by level are read at the first.
 */
#include "tools/models/attacks.h"

#include "foundation/files.h"
#include "foundation/json.h"

namespace Tavro::Models {

namespace {

using Foundation::Json;

/// A card holds a row or a list of them, and a column a value or one for each level.
std::vector<Json> OneOrMany(const Json& json) {
    if (json.IsArray()) return {json.Items().begin(), json.Items().end()};
    return json.IsNull() ? std::vector<Json>() : std::vector<Json>(1, json);
}

// An empty or absent column makes at() throw.
float AtFirstLevel(const Json& column) { return static_cast<float>(OneOrMany(column).at(0).AsNumber()); }

Attack ReadAttack(const Json& pattern, const Json& defaults) {
    // Only the period falls back on the defaults; a pattern without hits has no blows.
    Attack attack{AtFirstLevel((pattern["AttackPeriod"].IsNull() ? defaults : pattern)["AttackPeriod"]), {}};
    for (const Json& hit : pattern["Hits"].Items())
        attack.Blows.push_back(AtFirstLevel(hit["AttackTime"]));
    return attack;
}

}  // namespace

std::map<std::string, std::vector<Attack>> ReadAttacks(const std::filesystem::path& cards) {
    const auto read = [](const std::filesystem::path& file) { return Json::Parse(Foundation::ReadFile(file).value()); };
    const Json defaults = read(cards / "defaults.json");
    std::map<std::string, std::vector<Attack>> attacks;
    for (const auto& file : std::filesystem::directory_iterator(cards)) {
        if (file.path().stem() == "defaults") continue;
        for (const Json& card : OneOrMany(read(file.path()))) {
            for (const Json& unit : OneOrMany(card["Monster"])) {
                // This makes an entry even when no pattern matches, and units with the same model
                // add to one list.
                auto& own = attacks[unit["ModelId"].AsString()];
                for (const char* column : {"AttackPattern1", "AttackPattern2"}) {
                    for (const Json& pattern : OneOrMany(card["AttackPattern"])) {
                        if (pattern["Id"].AsInteger() == unit[column].AsInteger())
                            own.push_back(ReadAttack(pattern, defaults["AttackPattern"]));
                    }
                }
            }
        }
    }
    return attacks;
}

}  // namespace Tavro::Models
