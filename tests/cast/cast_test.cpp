/*
 * Reads the rows of the built XML tables for the content tests and passes their pictures on to the
 * contact sheets.
 */
#include "cast/cast_test.h"

#include "support/contact_sheet.h"

namespace Tavro::Engine {

std::vector<Foundation::XmlElement> CastTest::Rows(const std::string& table) {
    return Foundation::XmlElement::Load(BinaryDir() / "content/tables/AttributeData" / (table + "AttrData.xml"))
        .Children;
}

std::string CastTest::Cell(const Foundation::XmlElement& row, const std::string& column) {
    const auto* cell = row.Child(column);
    return cell ? cell->Text : "";
}

std::set<std::string> CastTest::Column(const std::string& table, const std::string& column) {
    std::set<std::string> texts;
    for (const auto& row : Rows(table)) {
        for (const auto& cell : row.Children) {
            // The name is cut at its first digit, so "AttackTime" also finds "AttackTime2". A name
            // asked for with a digit in it finds nothing, and that fails the test through the
            // check below.
            if (cell.Name.substr(0, cell.Name.find_first_of("0123456789")) == column && !cell.Text.empty())
                texts.insert(cell.Text);
        }
    }
    EXPECT_FALSE(texts.empty()) << table << " has no " << column;
    return texts;
}

void CastTest::LeaveSheet(const std::string& name, std::span<const Image> pictures, glm::ivec2 cell, int columns) {
    LeaveContactSheet("cast_" + name, pictures, cell, columns);
}

}  // namespace Tavro::Engine
