// Lists what scene files may use: scene_types [NAME]
// The short members of objects, then every type with its fields and operations; or the types that have NAME in theirs.
#include <algorithm>
#include <iostream>
#include <regex>

#include "app/game_types.h"
#include "engine/core/game.h"
#include "foundation/text.h"
#include "tools/spare_types.h"

using namespace Tavro;
using namespace Tavro::Engine;

namespace {

/// What a field holds, as an author would say it.
std::string KindOf(const FieldInfo& field) {
    std::string kind;
    // A type with a fixed set of choices is shown as their names, such as "A | B".
    if (field.Kind->Choices) {
        for (const auto& choice : field.Kind->Choices())
            kind += (kind.empty() ? "" : " | ") + std::string(choice.Name);
        return kind;
    }

    // The order matters, as each pattern works on what the last one left. Four numbers come before
    // the general vector, and both before the prefixes are stripped, since they look for "glm.".
    // So "std.vector<std.shared_ptr<Tavro.Engine.Template> >" ends as "list<Asset<Template>>".
    // Being static, the patterns are compiled once.
    static const std::pair<std::regex, const char*> plainer[] = {
        {std::regex(R"(glm\.vec<4[^>]*>)"), "colour or 4 numbers"},
        {std::regex(R"(glm\.vec<(\d)[^>]*>)"), "$1 numbers"},
        {std::regex(" >"), ">"},
        {std::regex(R"(\w+\.)"), ""},
        {std::regex("shared_ptr"), "Asset"},
        {std::regex("vector"), "list"},
        {std::regex("SceneEvent(<>)?"), "calls"},
    };
    kind = Foundation::DottedName(*field.Kind->Holds);
    for (const auto& [pattern, word] : plainer)
        kind = std::regex_replace(kind, pattern, word);
    return kind;
}

void Print(const TypeInfo& type) {
    std::cout << type.Name << "  (" << type.FullName << ")\n";
    if (const auto reason = Tools::WhySpare(type.Name); !reason.empty())
        std::cout << "    // in no scene of the game: " << reason << "\n";
    for (const auto& field : type.Fields) {
        // Fields that scene files can't set are left out.
        if (field.IsInFiles)
            std::cout << "    " << field.Name << ": " << KindOf(field) << (field.IsRequired ? ", required\n" : "\n");
    }
    for (const auto& operation : type.Operations)
        std::cout << "    " << operation.Name << (operation.Parameter == typeid(void) ? "()\n" : "(with)\n");
}

}  // namespace

int main(int count, char** arguments) {
    Game game;
    // Must come before the types are listed, or the game's own would be missing.
    RegisterGameTypes(game.Types);
    // Both sides are compared in lower case, so "light" finds "Light".
    const std::string wanted = Foundation::ToLowerAscii(count > 1 ? arguments[1] : "");
    if (wanted.empty()) {
        std::cout << "Short members of objects\n";
        for (const Shorthand& shorthand : game.Types.Shorthands())
            std::cout << "    " << shorthand.Name << ": " << shorthand.Meaning << "\n";
    }
    std::vector<const TypeInfo*> types;
    for (const auto& type : game.Types.All()) {
        // An empty text is found in every name, so without an argument the whole list is shown.
        if (Foundation::ToLowerAscii(type->Name).find(wanted) != std::string::npos) types.push_back(type.get());
    }
    // Sorts pointers by the name they lead to; the types stay with the game, which must outlive
    // the list.
    std::ranges::sort(types, {}, &TypeInfo::Name);
    for (const TypeInfo* type : types)
        Print(*type);
    if (types.empty()) std::cerr << "No type has \"" << wanted << "\" in its name.\n";
    // Returns 1 if nothing matched, so that a script can tell.
    return types.empty() ? 1 : 0;
}
