// Makes the game's models: make_models NAME FILE.glb writes one of them. Without arguments it lists all, with their
// size.
#include <cstdio>
#include <cstring>
#include <exception>

#include "tools/models/figures.h"

int main(int count, char** arguments) {
    using namespace Tavro::Models;
    try {
        for (const auto& [name, make] : AllFigures()) {
            if (count < 3) {
                std::printf("%-10s %5zu triangles\n", name, make().TriangleCount());
            } else if (std::strcmp(name, arguments[1]) == 0) {
                make().Write(arguments[2]);
                return 0;
            }
        }
        if (count < 3) return 0;
        std::fprintf(stderr, "There is no figure \"%s\".\n", arguments[1]);
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
    }
    return 1;
}
