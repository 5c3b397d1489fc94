/*
 * Appends one XML element to a string. The text's markup characters are escaped, but the name goes
 * in as it is, so it must be a valid element name.
 */
#include "tables/table_writer.h"

namespace Tavro::Gameplay::AttributeData {

void WriteCell(std::string& xml, const std::string& name, std::string_view text) {
    xml += "<" + name + ">";
    for (const char c : text) {
        switch (c) {
            case '&': xml += "&amp;"; break;
            case '<': xml += "&lt;"; break;
            case '>': xml += "&gt;"; break;
            default: xml += c;
        }
    }
    xml += "</" + name + ">";
}

}  // namespace Tavro::Gameplay::AttributeData
