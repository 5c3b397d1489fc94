#include "ui/random_name_system.h"

#include <algorithm>
#include <vector>

#include "engine/core/game.h"
#include "tables/account_rows.h"

namespace Tavro::Gameplay::Core::NameSystem {

namespace {

/// A row that is too short for the language has no say.
std::vector<std::string> NameParts(size_t language, NameType type, NamePosition position) {
    std::vector<std::string> parts;
    const auto* table = AttributeData::RandomNameSoParser::Instance();
    if (!table) return parts;
    for (const auto& row : table->Data()) {
        if (language >= std::min({row.Name.size(), row.Position.size(), row.Type.size()})) continue;
        const auto stands = static_cast<NamePosition>(row.Position[language]);
        const auto suits = static_cast<NameType>(row.Type[language]);
        if ((stands == NamePosition::General || stands == position) &&
            (type == NameType::All || suits == NameType::All || suits == type))
            parts.push_back(row.Name[language]);
    }
    return parts;
}

}  // namespace

std::string RandomNameSystem::GenerateName(NameLocalization localization, NameType type) const {
    const auto prefixes = NameParts(static_cast<size_t>(localization), type, NamePosition::Prefix);
    const auto suffixes = NameParts(static_cast<size_t>(localization), type, NamePosition::Suffix);
    if (prefixes.empty() || suffixes.empty()) {
        Foundation::ShareLogger::Instance().Error("[RandomNameSystem] No {0} Data in this Type.",
                                                  prefixes.empty() ? "Prefix" : "Suffix");
        return {};
    }
    std::string name;
    for (const auto* parts : {&prefixes, &suffixes})
        name +=
            (*parts)[static_cast<size_t>(Engine::Game::Current().Random.Below(static_cast<int32_t>(parts->size())))];
    return name;
}

}  // namespace Tavro::Gameplay::Core::NameSystem
