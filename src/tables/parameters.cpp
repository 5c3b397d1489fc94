/*
 * Finds one number of a parameter row by the row's text key and a zero-based index, scanning the
 * loaded table from its start at each call.
 */
#include "tables/parameters.h"

#include "tables/battle_rows.h"

namespace Tavro::Gameplay::AttributeData {

std::optional<int32_t> FindParameter(std::string_view key, size_t index) {
    const auto* table = ParameterSoParser::Instance();
    const auto* row =
        table ? table->TryGetData([key](const ParameterAttrData& one) { return one.Key == key; }) : nullptr;
    if (!row || index >= row->Param.size()) return std::nullopt;
    return row->Param[index];
}

}  // namespace Tavro::Gameplay::AttributeData
