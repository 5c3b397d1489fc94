#include "foundation/xml.h"

#include <pugixml.hpp>

#include "foundation/files.h"

namespace Tavro::Foundation {

namespace {

constexpr int Deepest = 200;

XmlElement Convert(const pugi::xml_node& node, int depth) {
    if (depth > Deepest) throw XmlError("The XML document is nested too deeply.");
    XmlElement element;
    element.Name = node.name();
    for (const auto& attribute : node.attributes())
        element.Attributes.emplace_back(attribute.name(), attribute.value());
    for (const auto& child : node.children()) {
        if (child.type() == pugi::node_element) {
            element.Children.push_back(Convert(child, depth + 1));
            element.Text += element.Children.back().Text;
        }
        if (child.type() == pugi::node_pcdata || child.type() == pugi::node_cdata) element.Text += child.value();
    }
    return element;
}

}  // namespace

const std::string* XmlElement::Attribute(std::string_view name) const {
    for (const auto& [key, value] : Attributes) {
        if (key == name) return &value;
    }
    return nullptr;
}

const XmlElement* XmlElement::Child(std::string_view name) const {
    for (const auto& child : Children) {
        if (child.Name == name) return &child;
    }
    return nullptr;
}

XmlElement XmlElement::Parse(std::string_view document) {
    pugi::xml_document parsed;
    const auto result = parsed.load_buffer(document.data(), document.size(),
                                           pugi::parse_default | pugi::parse_ws_pcdata_single, pugi::encoding_utf8);
    if (!result) {
        throw XmlError(std::string(result.description()) + " at byte " + std::to_string(result.offset));
    }
    if (!parsed.document_element()) throw XmlError("The XML document has no root element.");
    return Convert(parsed.document_element(), 0);
}

XmlElement XmlElement::Load(const std::string& path) {
    const auto content = ReadFile(path);
    if (!content) throw XmlError("The file " + path + " can't be read.");
    return Parse(*content);
}

}  // namespace Tavro::Foundation
