#pragma once

#include <functional>
#include <string>
#include <vector>

namespace Tavro::Gameplay::AttributeData {

/// A data table for those who know it only by name.
struct TableEntry {
    std::string ParserName;
    void (*LoadSO)(std::function<void()> onFinish);
    bool (*IsLoaded)();
    bool (*IsBroken)();
    void (*Unload)();
    void (*Clear)();
};

const std::vector<TableEntry>& AllTables();

}  // namespace Tavro::Gameplay::AttributeData
