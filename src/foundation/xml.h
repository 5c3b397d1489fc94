#pragma once

#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace Tavro::Foundation {

class XmlError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

/// An XML element with what our files use: attributes, child elements in document order, and the text in it and
/// in all below it.
struct XmlElement {
    std::string Name;
    std::string Text;
    std::vector<std::pair<std::string, std::string>> Attributes;
    std::vector<XmlElement> Children;

    /// The attribute's value, or null when it is missing.
    const std::string* Attribute(std::string_view name) const;
    /// The first child element of that name, or null.
    const XmlElement* Child(std::string_view name) const;

    /// The root element of a document. Throws XmlError.
    static XmlElement Parse(std::string_view document);
    static XmlElement Load(const std::string& path);
};

}  // namespace Tavro::Foundation
