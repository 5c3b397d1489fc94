#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <vector>

namespace Tavro::Models {

/// The timing of an attack pattern at the first level, in seconds.
struct Attack {
    float Period = 1;
    std::vector<float> Blows{0.4f};
};

/// For each ModelId in a folder of cards, the attack patterns of its unit; some have none.
std::map<std::string, std::vector<Attack>> ReadAttacks(const std::filesystem::path& cards);

}  // namespace Tavro::Models
