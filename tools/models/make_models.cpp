// Makes all of the game's models, and tells their sizes: make_models CONTENT_SOURCES CONTENT
#include <cstdio>
#include <exception>
#include <regex>
#include <set>
#include <stdexcept>

#include "foundation/files.h"
#include "tools/models/recipes.h"

namespace {

using namespace Tavro::Models;
using std::filesystem::path;

std::set<path> made;

void Save(const Figure& figure, const path& folder) {
    const path file = folder / (figure.Name() + ".glb");
    figure.Write(file);
    made.insert(file);
    std::printf("%-18s %5zu triangles\n", figure.Name().c_str(), figure.TriangleCount());
}

/// What the game spawns: the pattern with the figure's name, the size of its shadow and its own components filled in.
/// Those, if it has any, stand in a file of its name beside the pattern.
void SaveTemplate(const Figure& figure, const path& pattern, const path& folder) {
    std::string text =
        std::regex_replace(Tavro::Foundation::ReadFile(pattern).value(), std::regex("@ModelId@"), figure.Name());
    text = std::regex_replace(text, std::regex("@ShadowSize@"), std::to_string(figure.Girth() * 1.2f + 0.28f));
    const auto own = Tavro::Foundation::ReadFile(pattern.parent_path() / (figure.Name() + ".json.in"));
    text = std::regex_replace(text, std::regex("@OwnComponents@"), own.value_or(""));
    const path file = folder / (figure.Name() + ".json");
    if (!Tavro::Foundation::WriteFile(file, text)) throw std::runtime_error("can't write " + file.string());
    made.insert(file);
}

/// Whoever stands at an end of the field: players, and computer opponents of any kind.
void SaveSymbol(const Figure& figure, const path& sources, const path& content) {
    SaveTemplate(figure, sources / "models/symbol.json.in", content / "symbols");
}

void MakeUnits(const path& sources, const path& content) {
    const auto attacks = ReadAttacks(sources / "tables/cards");
    for (const auto make : {MakeRedRoles, MakeBlueRoles, MakeWhiteRoles, MakeGreenRoles, MakeBlackRoles}) {
        for (auto& [figure, acting] : make()) {
            const auto own = attacks.find(figure.Name());
            if (own == attacks.end()) throw std::invalid_argument("no card has the model " + figure.Name());
            Rehearse(figure, acting, own->second);
            Save(figure, content / "figures");
            SaveTemplate(figure, sources / "models/unit.json.in", content / "models");
            SaveSymbol(figure, sources, content);
        }
    }
}

/// What an earlier build made there would still be found.
void RemoveOthers(const path& folder) {
    for (const auto& file : std::filesystem::directory_iterator(folder)) {
        if (!made.contains(file.path())) remove(file.path());
    }
}

}  // namespace

int main(int count, char** arguments) {
    if (count != 3) {
        std::fprintf(stderr, "make_models CONTENT_SOURCES CONTENT\n");
        return 2;
    }
    try {
        const path sources = arguments[1], content = arguments[2];
        for (const Figure& extra : MakeExtras())
            Save(extra, content / "models");
        MakeUnits(sources, content);
        for (const auto make : {MakeProfessions, MakeSpells}) {
            for (const Figure& figure : make()) {
                Save(figure, content / "figures");
                SaveSymbol(figure, sources, content);
            }
        }
        for (const char* folder : {"models", "figures", "symbols"})
            RemoveOthers(content / folder);
        return 0;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "error: %s\n", error.what());
        return 1;
    }
}
