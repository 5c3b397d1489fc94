/*
 * Builds the error texts for content that can't be read, and resolves object names and colours for
 * the field readers. The failing methods all end in the first Fail, which puts the source and the
 * current place before the problem and throws; code after a call to them can rely on the check
 * having passed.
 */
#include "engine/core/fields.h"

#include <algorithm>

#include "engine/core/game.h"
#include "engine/core/theme.h"

namespace Tavro::Engine {

void FieldReader::Fail(const std::string& problem) const {
    std::string text = Source() + ": ";
    for (size_t i = 0; i < _place.size(); ++i) {
        if (i > 0) text += '.';
        // An empty member name marks a list item, which is shown by its index: item 2 of "Keys"
        // reads "Keys.2".
        text += _place[i].Member.empty() ? std::to_string(_place[i].Item) : std::string(_place[i].Member);
    }
    throw ContentError(text + (_place.empty() ? "" : ": ") + problem);
}

void FieldReader::Fail(const std::string& problem, std::vector<std::string> known) const {
    std::ranges::sort(known);
    // Only neighbours are compared, so the names must be sorted first. Repeats do occur, as when
    // an object has two components of one type.
    known.erase(std::unique(known.begin(), known.end()), known.end());
    std::string list;
    for (const auto& name : known)
        list += (list.empty() ? "" : ", ") + name;
    Fail(problem + " (known: " + (list.empty() ? "none" : list) + ")");
}

void FieldReader::FailEnum(const std::string& name, std::span<const Foundation::EnumEntry> known) const {
    std::vector<std::string> names;
    for (const auto& entry : known)
        names.emplace_back(entry.Name);
    Fail("\"" + name + "\" is none of the names expected here", std::move(names));
}

void FieldReader::FailComponent(const SceneObject& object, const std::string& wanted) const {
    std::vector<std::string> present;
    for (const auto& component : object.Components()) {
        if (const TypeInfo* type = Game::Current().Types.Find(typeid(*component))) present.push_back(type->Name);
    }
    Fail("\"" + object.Name() + "\" has no " + wanted, std::move(present));
}

void FieldReader::FailAsset(const std::string& path, const std::string& wanted) const {
    Fail("there is no " + wanted + " \"" + path + "\"");
}

SceneObject* FieldReader::ReadObject(const Foundation::Json& json) {
    if (json.IsNull()) return nullptr;
    if (!json.IsString()) Fail("the name of an object expected");
    return FindObject(json.AsString());
}

Colour FieldReader::ReadColour(const std::string& text) const {
    // The theme is asked only for names; a text with "#" is parsed without it.
    if (text.starts_with('#')) {
        Colour colour;
        if (!ParseColour(text.c_str(), colour)) Fail("a colour such as \"#1FA7A0\" expected");
        return colour;
    }
    const Theme& theme = Theme::Current();
    const auto colour = theme.FindColour(text);
    if (!colour) Fail("the theme has no colour \"" + text + "\"", theme.ColourNames());
    return *colour;
}

}  // namespace Tavro::Engine
