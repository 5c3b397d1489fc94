/*
 * Helpers that work on the text of content paths alone and never look for a file.
 */
#include "assets/loading/asset_path.h"

#include <algorithm>

namespace Tavro::Framework::LoadSystem {

std::string WithoutExtension(std::string path) {
    std::ranges::replace(path, '\\', '/');
    // The later of the two signs decides: "a/b.c" becomes "a/b", but "a.b/c" keeps the dot of its
    // folder.
    const size_t last = path.find_last_of("./");
    if (last != std::string::npos && path[last] == '.') path.erase(last);
    return path;
}

bool EndsWithPath(const std::string& path, const std::string& tail) {
    return path.ends_with(tail) && (path.size() == tail.size() || path[path.size() - tail.size() - 1] == '/');
}

std::string BareName(const std::string& path) {
    const std::string bare = WithoutExtension(path);
    // Without a slash rfind gives npos, and adding 1 wraps it to 0, which keeps the whole name.
    return bare.substr(bare.rfind('/') + 1);
}

}  // namespace Tavro::Framework::LoadSystem
