/*
 * Builds SVG documents that stand on their own from shared symbols. The constructor reads a folder
 * of SVG files and notes the ids found directly under their roots; Compose copies one picture into
 * a new document and sends Expand through it. Expand goes down replacing "use" nodes and
 * collecting definitions, and lays the rims on its way back up. Edits are made to copies, so one
 * Symbols can serve a whole sheet.
 */
#include "tools/pictures/symbols.h"

#include <sstream>
#include <stdexcept>

namespace Tavro::Pictures {
namespace {

void Set(pugi::xml_node node, const char* name, const std::string& value) {
    (node.attribute(name) ? node.attribute(name) : node.append_attribute(name)) = value.c_str();
}

/// Turns a drawing into its silhouette, grown by `width`. Shadows and what is see-through have no part in it.
void Silhouette(pugi::xml_node node, const std::string& colour, float width) {
    node.remove_attribute("filter");
    // What is not filled stays so; otherwise an open line would become a solid patch.
    if (node.attribute("fill") && std::string(node.attribute("fill").value()) != "none") Set(node, "fill", colour);
    Set(node, "stroke", colour);
    // A stroke lies half inside the edge, so growing by `width` takes twice that: a stroke of 2
    // with a rim of 5 becomes 12. Without the attribute it counts from 0.
    Set(node, "stroke-width", std::to_string(node.attribute("stroke-width").as_float() + 2 * width));
    for (pugi::xml_node child = node.first_child(), next; child; child = next) {
        // Fetched first, because the child may be removed.
        next = child.next_sibling();
        if (child.attribute("opacity")) {
            node.remove_child(child);
        } else {
            Silhouette(child, colour, width);
        }
    }
}

/// data-rim="#FFFBF2 5" lays a rim of that colour and width under a group: a puppet's paper edge, an icon's outline.
void AddRim(pugi::xml_node group) {
    std::string colour;
    float width = 0;
    if (!(std::istringstream(group.attribute("data-rim").value()) >> colour >> width))
        throw std::invalid_argument("a rim needs a colour and a width");
    group.remove_attribute("data-rim");
    // First in the group means painted first, so the rim lies beneath. Copying starts at the node
    // after it, which keeps the rim out of its own copy.
    pugi::xml_node rim = group.prepend_child("g");
    for (pugi::xml_node child = rim.next_sibling(); child; child = child.next_sibling())
        rim.append_copy(child);
    Silhouette(rim, colour, width);
}

}  // namespace

void Read(pugi::xml_document& document, const std::filesystem::path& file) {
    if (const auto result = document.load_file(file.c_str()); !result)
        throw std::invalid_argument(file.string() + ": " + result.description());
}

Symbols::Symbols(const std::filesystem::path& folder) {
    for (const auto& file : std::filesystem::directory_iterator(folder)) {
        if (file.path().extension() != ".svg") continue;
        // The nodes in _byId point into these documents. A list leaves them in place while it
        // grows, as a vector might not.
        Read(_files.emplace_back(), file.path());
        for (const pugi::xml_node shared : _files.back().document_element()) {
            const std::string id = shared.attribute("id").value();
            // Ids must be unique across the whole folder, not just within a file.
            if (!id.empty() && !_byId.emplace(id, shared).second) throw std::invalid_argument(id + " stands twice");
        }
    }
}

pugi::xml_node Symbols::Named(const std::string& id) const {
    const auto found = _byId.find(id);
    if (found == _byId.end()) throw std::invalid_argument("there is no symbol " + id);
    return found->second;
}

void Symbols::Expand(pugi::xml_node node, pugi::xml_node definitions, const std::string& mood) const {
    if (std::string(node.name()) == "use") {
        // In the mood "happy", a "data-happy" attribute replaces the href; without one the href
        // holds.
        const auto other = node.attribute(("data-" + mood).c_str());
        const std::string href = (other ? other : node.attribute("href")).value();
        // The node becomes a group and keeps its other attributes, such as a transform. The
        // symbol's children are copied into it, but not the symbol's own attributes.
        node.set_name("g");
        node.remove_attribute("href");
        for (const pugi::xml_node part : Named(href.substr(href.find('#') + 1)))
            node.append_copy(part);
    }
    for (const pugi::xml_attribute attribute : node.attributes()) {
        const std::string value = attribute.value();
        if (!value.starts_with("url(#")) continue;
        // Drops the 5 characters of "url(#" and the closing bracket: "url(#glow)" gives "glow". A
        // definition is copied once, however often it is used.
        const std::string id = value.substr(5, value.size() - 6);
        if (!definitions.find_child_by_attribute("id", id.c_str())) definitions.append_copy(Named(id));
    }
    // Runs after the copying, so symbols within symbols are expanded too. A symbol must not use
    // itself, directly or through others.
    for (const pugi::xml_node child : node)
        Expand(child, definitions, mood);
    // Comes last, so that the silhouette is taken from finished shapes and not from "use" nodes.
    if (node.attribute("data-rim")) AddRim(node);
}

std::string Symbols::Compose(pugi::xml_node sheet, pugi::xml_node picture) const {
    pugi::xml_document document;
    pugi::xml_node root = document.append_child("svg");
    Set(root, "stroke-linejoin", "round");
    Set(root, "stroke-linecap", "round");
    for (const pugi::xml_attribute attribute : sheet.attributes())
        Set(root, attribute.name(), attribute.value());
    const pugi::xml_node definitions = root.append_child("defs");
    pugi::xml_node drawing = root.append_copy(picture);
    drawing.remove_attribute("id");
    if (std::string(drawing.name()) == "svg") {
        drawing.set_name("g");
        for (const char* measure : {"width", "height", "viewBox"}) {
            // The sheet's attributes are already on the root, so the picture's own measures win.
            Set(root, measure, drawing.attribute(measure).value());
            drawing.remove_attribute(measure);
        }
    }
    Expand(drawing, definitions, drawing.attribute("data-mood").value());
    std::ostringstream text;
    // Written without indentation. The same input gives the same text, by which make_pictures
    // tells whether a drawing changed.
    document.save(text, "", pugi::format_raw);
    return text.str();
}

}  // namespace Tavro::Pictures
