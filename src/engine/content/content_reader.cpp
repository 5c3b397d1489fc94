/*
 * Finds content by its normalised path, first among the texts kept in memory, then on the disk
 * below the roots. Bytes and JSON are made from what ReadText returns, and List merges both
 * sources. One lock guards the roots and the texts in memory; the methods copy what they need
 * under it and ask the disk without it.
 */
#include "engine/content/content_reader.h"

#include <set>

#include "foundation/digest.h"
#include "foundation/files.h"

namespace Tavro::Engine {

namespace fs = std::filesystem;

void ContentReader::AddRoot(fs::path root) {
    const std::lock_guard lock(_lock);
    _roots.push_back(std::move(root));
}

std::vector<fs::path> ContentReader::Roots() const {
    // The copy lets callers walk the roots without the lock while another thread adds one.
    const std::lock_guard lock(_lock);
    return _roots;
}

bool ContentReader::IsInMemory(const std::string& path) const {
    const std::lock_guard lock(_lock);
    return _inMemory.contains(path);
}

void ContentReader::Provide(std::string_view path, std::string text) {
    const std::lock_guard lock(_lock);
    // A path that would leave the root is ignored silently. A second text for the same path
    // replaces the first.
    if (const auto normal = Normalise(path)) _inMemory[*normal] = std::move(text);
}

void ContentReader::Withdraw(std::string_view path) {
    const std::lock_guard lock(_lock);
    if (const auto normal = Normalise(path)) _inMemory.erase(*normal);
}

// Collects the parts on a stack from which ".." takes the last: "a/./b//../c" becomes "a/c", while
// "../a" and "a/../.." give none because the stack is empty when ".." comes.
std::optional<std::string> ContentReader::Normalise(std::string_view path) {
    // File calls of the system end a name at a null character, so such a path could name another
    // file than the one that was checked.
    if (path.find('\0') != std::string_view::npos) return std::nullopt;
    std::vector<std::string_view> parts;
    size_t at = 0;
    while (at <= path.size()) {
        // Without a further separator the last part ends with the path, and the step beyond it
        // ends the loop.
        const size_t end = std::min(path.find_first_of("/\\", at), path.size());
        const std::string_view part = path.substr(at, end - at);
        if (part == "..") {
            if (parts.empty()) return std::nullopt;
            parts.pop_back();
        } else if (!part.empty() && part != ".") {
            parts.push_back(part);
        }
        at = end + 1;
    }
    std::string normal;
    for (const auto part : parts) {
        if (!normal.empty()) normal += '/';
        normal += part;
    }
    return normal;
}

fs::path ContentReader::Locate(std::string_view path) const {
    const auto normal = Normalise(path);
    // An empty path is the root itself, which is no file.
    if (!normal || normal->empty()) return {};
    const auto roots = Roots();
    // Backwards, so that the root added last is asked first.
    for (auto root = roots.rbegin(); root != roots.rend(); ++root) {
        // With an error code, an entry that can't be examined counts as missing instead of raising
        // an exception.
        std::error_code error;
        fs::path file = *root / fs::path(*normal);
        if (fs::is_regular_file(file, error)) return file;
    }
    return {};
}

bool ContentReader::Exists(std::string_view path) const {
    const auto normal = Normalise(path);
    return normal && (IsInMemory(*normal) || !Locate(path).empty());
}

std::optional<std::string> ContentReader::ReadText(std::string_view path) const {
    const auto normal = Normalise(path);
    if (!normal) return std::nullopt;
    {
        // The lock must be released before Locate, which takes it again through Roots; a
        // std::mutex can't be locked twice by one thread.
        const std::lock_guard lock(_lock);
        if (const auto provided = _inMemory.find(*normal); provided != _inMemory.end()) return provided->second;
    }
    const fs::path located = Locate(path);
    if (located.empty()) return std::nullopt;
    return Foundation::ReadFile(located);
}

std::optional<Foundation::Bytes> ContentReader::ReadBytes(std::string_view path) const {
    const auto text = ReadText(path);
    if (!text) return std::nullopt;
    const auto bytes = Foundation::AsBytes(*text);
    return Foundation::Bytes(bytes.begin(), bytes.end());
}

std::optional<Foundation::Json> ContentReader::ReadJson(std::string_view path) const {
    const auto text = ReadText(path);
    if (!text) return std::nullopt;
    try {
        return Foundation::Json::Parse(*text, Foundation::Json::Duplicates::AreErrors);
    } catch (const Foundation::JsonError& error) {
        // The parser knows only the text, so the path is put in front of its message here.
        throw Foundation::JsonError(std::string(path) + ": " + error.what());
    }
}

std::vector<std::string> ContentReader::List(std::string_view folder, std::string_view extension) const {
    const auto normal = Normalise(folder);
    if (!normal) return {};
    // The set sorts the names and keeps one of each, so a file that stands in two roots, or in
    // memory as well, is listed once.
    std::set<std::string> names;
    const auto add = [&](const fs::path& file) {
        if (file.extension() == extension) names.insert(file.stem().string());
    };
    for (const auto& root : Roots()) {
        // A root without this folder sets the error and yields no entries, so the others are still
        // listed.
        std::error_code error;
        for (const auto& entry : fs::directory_iterator(root / *normal, error)) {
            if (entry.is_regular_file(error)) add(entry.path());
        }
    }
    const std::lock_guard lock(_lock);
    for (const auto& [path, text] : _inMemory) {
        // Only direct children count: for "Tables", "Tables/a.json" is listed as "a", but
        // "Tables/old/a.json" isn't.
        if (fs::path(path).parent_path() == *normal) add(path);
    }
    return {names.begin(), names.end()};
}

}  // namespace Tavro::Engine
