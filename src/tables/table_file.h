#pragma once

#include <cstdint>
#include <functional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <variant>
#include <vector>

namespace Tavro::Foundation {
struct XmlElement;
}

namespace Tavro::Gameplay::AttributeData {

/// Tells which column holds something that it should not.
class TableError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

/// One column of a table: the member of the row that takes it. A list is a run of numbered elements, of which those
/// that are missing or empty are left out.
template <class Row>
struct Column {
    using Member =
        std::variant<int32_t Row::*, float Row::*, bool Row::*, std::string Row::*, std::vector<int32_t> Row::*,
                     std::vector<float> Row::*, std::vector<std::string> Row::*>;

    std::string_view Name;
    Member Field;
    int First = 0;
    int Last = 0;
    /// Only the tools that author the tables read it.
    bool IsAuthoringOnly = false;
};

// How a cell reads by its type. A missing one leaves the value as it is; one that doesn't fit throws a TableError.

void ReadCell(const Foundation::XmlElement& line, const std::string& name, int32_t& value);
void ReadCell(const Foundation::XmlElement& line, const std::string& name, float& value);
void ReadCell(const Foundation::XmlElement& line, const std::string& name, bool& value);
void ReadCell(const Foundation::XmlElement& line, const std::string& name, std::string& value);
bool IsCellFilled(const Foundation::XmlElement& line, const std::string& name);

/// Calls back with each row of a table file and its number, counted from 1. An error is logged with table and row, and
/// ends the table there; then it answers false.
bool ReadLines(std::string_view file, std::string_view xmlFileName,
               const std::function<void(const Foundation::XmlElement& line, size_t number)>& onLine);

template <class T>
inline constexpr bool IsList = false;
template <class T>
inline constexpr bool IsList<std::vector<T>> = true;

template <class Row>
void ReadColumn(const Foundation::XmlElement& line, const Column<Row>& column, Row& row) {
    const auto read = [&](auto member) {
        auto& value = row.*member;
        const std::string name(column.Name);
        if constexpr (IsList<std::remove_reference_t<decltype(value)>>) {
            for (int number = column.First; number <= column.Last; ++number) {
                const std::string numbered = name + std::to_string(number);
                if (IsCellFilled(line, numbered)) ReadCell(line, numbered, value.emplace_back());
            }
        } else {
            ReadCell(line, name, value);
        }
    };
    std::visit(read, column.Field);
}

}  // namespace Tavro::Gameplay::AttributeData
