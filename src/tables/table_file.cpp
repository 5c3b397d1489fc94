/*
 * Splits the XML text of a table into rows and reads single cells into typed values. ReadLines
 * parses the file and hands each Line element to its callback, which can read cells through the
 * ReadCell overloads. A cell that doesn't fit throws a TableError, which travels back through the
 * callback to ReadLines; that logs it and stops. Rows handed over before then stay with the
 * caller.
 */
#include "tables/table_file.h"

#include <cmath>
#include <string>

#include "foundation/format.h"
#include "foundation/log.h"
#include "foundation/text.h"
#include "foundation/xml.h"

namespace Tavro::Gameplay::AttributeData {
namespace {

using Foundation::XmlElement;

[[noreturn]] void Refuse(const std::string& name, std::string_view text, std::string_view wanted) {
    throw TableError(Foundation::Format("{0} holds \"{1}\", which is no {2}", name, text, wanted));
}

template <class T>
bool ParseCell(std::string_view text, T& value) {
    text = Foundation::Trim(text);
    // One leading plus is dropped, so "+5" is parsed as "5". "+-5" keeps its plus, or it would
    // turn into "-5".
    if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
    // Infinity and NaN are refused as well. The test matters for floats alone, since an int32_t is
    // finite after the cast.
    return Foundation::ParseNumber(text, value) && std::isfinite(static_cast<float>(value));
}

}  // namespace

void ReadCell(const XmlElement& line, const std::string& name, int32_t& value) {
    const auto* cell = line.Child(name);
    if (cell && !ParseCell(cell->Text, value)) Refuse(name, cell->Text, "whole number");
}

void ReadCell(const XmlElement& line, const std::string& name, float& value) {
    const auto* cell = line.Child(name);
    if (!cell) return;
    std::string text = cell->Text;
    // Works on a copy, so that the error still quotes the cell as written: "1,250.5" is parsed as
    // "1250.5".
    std::erase(text, ',');  // between groups of digits
    if (!ParseCell(text, value)) Refuse(name, cell->Text, "number");
}

void ReadCell(const XmlElement& line, const std::string& name, bool& value) {
    const auto* cell = line.Child(name);
    if (!cell) return;
    const std::string text = Foundation::ToLowerAscii(Foundation::Trim(cell->Text));
    if (text != "true" && text != "false") Refuse(name, cell->Text, "True or False");
    value = text == "true";
}

void ReadCell(const XmlElement& line, const std::string& name, std::string& value) {
    if (const auto* cell = line.Child(name)) value = cell->Text;
}

bool ReadLines(std::string_view file, std::string_view xmlFileName,
               const std::function<void(const XmlElement&, size_t)>& onLine) {
    auto& log = Foundation::ShareLogger::Instance();
    XmlElement root;
    try {
        root = XmlElement::Parse(file);
    } catch (const Foundation::XmlError& error) {
        log.Error("[{0}] All rows are missing: {1}.", xmlFileName, error.what());
        return false;
    }
    size_t number = 0;
    for (const auto& element : root.Children) {
        if (element.Name != "Line") continue;
        ++number;
        try {
            onLine(element, number);
        } catch (const TableError& error) {
            std::string key;
            // Read as text, which can't throw, so the report works even when the ID is the cell
            // that doesn't fit.
            ReadCell(element, "ID", key);
            log.Error("[{0}] Row {1} (ID {2}) and all after it are missing: {3}.", xmlFileName, number, key,
                      error.what());
            return false;
        }
    }
    return true;
}

bool IsCellFilled(const XmlElement& line, const std::string& name) {
    const auto* cell = line.Child(name);
    return cell && !cell->Text.empty();
}

}  // namespace Tavro::Gameplay::AttributeData
