/*
 * Writes rows as the XML that ReadLines takes, one Line element for each, going through the same
 * column descriptions as ReadColumn.
 */
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "foundation/format.h"
#include "tables/table_file.h"

namespace Tavro::Gameplay::AttributeData {

/// Appends a cell as the tables' reader takes it.
void WriteCell(std::string& xml, const std::string& name, std::string_view text);

/// The rows as a table file. Lists are written without gaps.
template <class TData>
std::string WriteTable(const std::vector<TData>& rows) {
    std::string xml = "<?xml version=\"1.0\" encoding=\"utf-8\" standalone=\"yes\"?>\n<Root>\n";
    for (const auto& row : rows) {
        xml += "  <Line>";
        // Columns for authoring alone are written too; in rows that were read for the game they
        // hold their defaults.
        for (const auto& column : TData::Columns()) {
            const auto write = [&](auto member) {
                const auto& value = row.*member;
                const std::string name(column.Name);
                if constexpr (IsList<std::decay_t<decltype(value)>>) {
                    // Numbers run on from First: with First 1, three items become Name1 to Name3.
                    // ReadColumn stops at Last, so a list reads back whole only if it has at most
                    // Last - First + 1 items.
                    int number = column.First;
                    for (const auto& item : value)
                        WriteCell(xml, name + std::to_string(number++), Foundation::Format("{0}", item));
                } else {
                    WriteCell(xml, name, Foundation::Format("{0}", value));
                }
            };
            std::visit(write, column.Field);
        }
        xml += "</Line>\n";
    }
    return xml + "</Root>\n";
}

}  // namespace Tavro::Gameplay::AttributeData
