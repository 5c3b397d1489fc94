// Makes all of the game's models, and tells their sizes: make_models CARDS UNIT_TEMPLATE CONTENT
#include <cstdio>
#include <exception>
#include <stdexcept>

#include "foundation/files.h"
#include "foundation/text.h"
#include "tools/models/recipes.h"

namespace {

using namespace Tavro::Models;
using std::filesystem::path;

void Save(const Figure& figure, const path& folder) {
    figure.Write(folder / (figure.Name() + ".glb"));
    std::printf("%-18s %5zu triangles\n", figure.Name().c_str(), figure.TriangleCount());
}

void MakeUnits(const path& cards, const path& unitTemplate, const path& content) {
    const auto attacks = ReadAttacks(cards);
    const std::string pattern = Tavro::Foundation::ReadFile(unitTemplate).value();
    for (const auto make : {MakeRedRoles, MakeBlueRoles, MakeWhiteRoles, MakeGreenRoles, MakeBlackRoles}) {
        for (auto& [figure, acting] : make()) {
            const auto own = attacks.find(figure.Name());
            if (own == attacks.end()) throw std::invalid_argument("no card has the model " + figure.Name());
            Rehearse(figure, acting, own->second);
            Save(figure, content / "figures");
            const path file = content / "models" / (figure.Name() + ".json");
            if (!Tavro::Foundation::WriteFile(file, Tavro::Foundation::(pattern, "@ModelId@", figure.Name())))
                throw std::runtime_error("can't write " + file.string());
        }
    }
}

}  // namespace

int main(int count, char** arguments) {
    if (count != 4) {
        std::fprintf(stderr, "make_models CARDS UNIT_TEMPLATE CONTENT\n");
        return 2;
    }
    try {
        const path content = arguments[3];
        for (const Figure& extra : MakeExtras())
            Save(extra, content / "models");
        MakeUnits(arguments[1], arguments[2], content);
        return 0;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "error: %s\n", error.what());
        return 1;
    }
}
