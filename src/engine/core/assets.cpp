/*
 * Keeps a table of loaded assets by type and path, with weak references, so the table itself keeps
 * no asset alive. LoadAny answers from it where it can, else calls the loader of the type, or
 * reads a described asset when there is none, and enters the result. A read-ahead in use takes
 * part twice: it resolves the path and holds the asset until the whole load is over.
 */
#include "engine/core/assets.h"

#include <algorithm>

#include "engine/content/read_ahead.h"
#include "engine/core/asset_reader.h"
#include "engine/core/game.h"
#include "engine/core/guard.h"

namespace Tavro::Engine {

AssetTable& AssetTable::Current() { return Game::Current().Assets; }

std::shared_ptr<void> AssetTable::LoadAny(std::type_index type, const std::string& writtenPath) {
    std::string path = writtenPath;
    std::replace(path.begin(), path.end(), '\\', '/');

    ReadAhead* const ahead = ReadAhead::InUse();
    if (ahead) path = ahead->Resolve(path);

    if (auto asset = FindLoaded(type, path)) return asset;
    const std::pair<std::type_index, std::string> key(type, path);
    // A key that is still on the list means that its loader has, directly or through others, asked
    // for the same asset again, which would never end.
    if (std::find(_loading.begin(), _loading.end(), key) != _loading.end())
        throw ContentError("\"" + path + "\" contains itself.");
    _loading.push_back(key);

    std::shared_ptr<void> asset;
    Guard([&] {
        const auto loader = _loaders.find(type);
        asset = loader != _loaders.end() ? loader->second(path) : LoadDescribed(type, path);
    });
    // Nested loads add and remove their keys within the call above, so the last one is this load's
    // again.
    _loading.pop_back();
    // A failed load isn't entered, so the next request tries it anew.
    if (asset) InsertAny(type, path, asset);
    if (asset && ahead) ahead->Hold(asset);
    return asset;
}

std::shared_ptr<void> AssetTable::FindLoaded(std::type_index type, const std::string& path) const {
    const auto entries = _loaded.find(type);
    if (entries == _loaded.end()) return nullptr;
    const auto entry = std::ranges::find(entries->second, path, &Entry::Path);
    // An entry whose asset is gone gives null, just as if it had never been loaded.
    return entry == entries->second.end() ? nullptr : entry->Loaded.lock();
}

std::unordered_set<std::string> AssetTable::LoadedPaths() const {
    std::unordered_set<std::string> paths;
    for (const auto& [type, entries] : _loaded) {
        for (const Entry& entry : entries) {
            if (!entry.Loaded.expired()) paths.insert(entry.Path);
        }
    }
    return paths;
}

// Takes the path out for every type, alone or as either half of a pair: "models/golem" also
// removes "Animations/Unit:models/golem". The colon in the patterns spares "models/golem2". Assets
// that are still held live on, but the next load reads the file again.
void AssetTable::Forget(const std::string& path) {
    const std::string asWhole = path + ":", asPart = ":" + path;
    for (auto& [type, entries] : _loaded) {
        std::erase_if(entries, [&](const Entry& entry) {
            return entry.Path == path || entry.Path.starts_with(asWhole) || entry.Path.ends_with(asPart);
        });
    }
}

std::vector<std::shared_ptr<void>> AssetTable::FindAny(std::type_index type) const {
    std::vector<std::shared_ptr<void>> found;
    const auto entries = _loaded.find(type);
    if (entries == _loaded.end()) return found;
    for (const Entry& entry : entries->second) {
        if (auto asset = entry.Loaded.lock()) found.push_back(std::move(asset));
    }
    return found;
}

void AssetTable::InsertAny(std::type_index type, const std::string& path, const std::shared_ptr<void>& asset) {
    auto& entries = _loaded[type];
    // Dropping dead entries here keeps the list from growing with every reload, and dropping the
    // same path leaves one entry for each.
    std::erase_if(entries, [&](const Entry& entry) { return entry.Loaded.expired() || entry.Path == path; });
    entries.push_back({path, asset});
}

}  // namespace Tavro::Engine
