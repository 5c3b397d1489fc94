#pragma once

#include <filesystem>
#include <list>
#include <map>
#include <pugixml.hpp>
#include <string>

namespace Tavro::Pictures {

/// What drawings share: the symbols, filters, clips and gradients of the SVG files in a folder, by their ids.
class Symbols {
public:
    /// Throws if a file is broken or an id stands twice.
    explicit Symbols(const std::filesystem::path& folder);

    /// One picture of a sheet as an SVG document that needs no other file. Size and view box are the picture's own, or
    /// else the sheet's. Throws if it uses what isn't there.
    std::string Compose(pugi::xml_node sheet, pugi::xml_node picture) const;

private:
    pugi::xml_node Named(const std::string& id) const;
    void Expand(pugi::xml_node node, pugi::xml_node definitions, const std::string& mood) const;

    std::list<pugi::xml_document> _files;
    std::map<std::string, pugi::xml_node> _byId;
};

/// Reads an SVG file; throws if it can't.
void Read(pugi::xml_document& document, const std::filesystem::path& file);

}  // namespace Tavro::Pictures
