// Builds the bundles of a patch from built content: make_bundles RECIPE CONTENT OUTPUT
#include <iostream>

#include "foundation/files.h"
#include "tools/bundles/bundle_builder.h"

int main(int count, char** arguments) {
    using namespace Tavro;
    // The program's own name counts as the first of the four. Wrong usage returns 2, a failed
    // build 1.
    if (count != 4) {
        std::cerr << "make_bundles RECIPE CONTENT OUTPUT\n";
        return 2;
    }
    try {
        const auto recipe = Foundation::ReadFile(arguments[1]);
        if (!recipe) throw std::runtime_error(std::string(arguments[1]) + " can't be read.");
        const auto manifest = Tools::BuildBundles(Foundation::Json::Parse(*recipe), arguments[2], arguments[3]);
        // Reached only when everything has been written. The bundles that the builder adds itself,
        // the settings and the content list, are printed too.
        for (const auto& [name, entry] : manifest.Bundles)
            std::cout << name << ": " << entry.Bytes << " bytes\n";
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
}
