#pragma once

#include <filesystem>
#include <map>
#include <mutex>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "foundation/json.h"
#include "foundation/value.h"

namespace Tavro::Engine {

/// Reads the game's content: files below its roots, and nothing else. Paths are relative to a root, with '/' or '\' as
/// separators; one that leaves its root names no file. Any thread may read.
class ContentReader {
public:
    /// Files of a root that was added later hide those of earlier ones.
    void AddRoot(std::filesystem::path root);
    /// A file that stands in memory only and hides all others; for open bundles, tests and tools.
    void Provide(std::string_view path, std::string text);
    void Withdraw(std::string_view path);

    bool Exists(std::string_view path) const;
    std::optional<std::string> ReadText(std::string_view path) const;
    std::optional<Foundation::Bytes> ReadBytes(std::string_view path) const;
    /// None when there is no such file; a broken one raises a JsonError that names it.
    std::optional<Foundation::Json> ReadJson(std::string_view path) const;
    /// Where the file stands, for libraries that open it themselves; empty when there is none, or only in memory.
    std::filesystem::path Locate(std::string_view path) const;
    /// The names, without extension, of a folder's own files with that extension (".json"), in alphabetical order.
    std::vector<std::string> List(std::string_view folder, std::string_view extension) const;

    /// The path with '/' between its parts and without "." and ".."; none when it would leave the root.
    static std::optional<std::string> Normalise(std::string_view path);

private:
    std::vector<std::filesystem::path> Roots() const;
    bool IsInMemory(const std::string& path) const;

    mutable std::mutex _lock;  // never held while the disk is asked
    std::vector<std::filesystem::path> _roots;
    std::map<std::string, std::string, std::less<>> _inMemory;
};

}  // namespace Tavro::Engine
