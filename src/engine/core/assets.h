#pragma once

#include <functional>
#include <memory>
#include <string>
#include <typeindex>
#include <unordered_map>
#include <unordered_set>
#include <vector>

#include "engine/core/described.h"

namespace Tavro::Engine {

/// A shared handle on something loaded from the content; it is freed with its last handle.
template <class T>
using Asset = std::shared_ptr<T>;

/// Loads assets by path and remembers which are loaded, so that one path is one asset.
class AssetTable {
public:
    /// The running game's.
    static AssetTable& Current();

    template <class T>
    using Loader = std::function<Asset<T>(const std::string& path)>;

    /// Says how a kind of asset is made from its path; the loader answers none when there is no such thing.
    template <class T>
    void SetLoader(Loader<T> loader) {
        _loaders[typeid(T)] = [loader](const std::string& path) -> std::shared_ptr<void> { return loader(path); };
    }

    /// The asset, loaded now if it is not; none when it is missing, and then the caller says so, or broken, which is
    /// reported. A described type without a loader of its own is read from "<path>.json" through its description.
    template <class T>
    Asset<T> Load(const std::string& path) {
        return std::static_pointer_cast<T>(LoadAny(typeid(T), path));
    }

    /// All loaded assets of exactly that type, in the order in which they were loaded.
    template <class T>
    std::vector<Asset<T>> FindLoaded() const {
        std::vector<Asset<T>> found;
        for (auto& asset : FindAny(typeid(T)))
            found.push_back(std::static_pointer_cast<T>(asset));
        return found;
    }

    /// Enters an asset that was made in code; it is found as long as somebody holds it.
    template <class T>
    void Insert(const std::string& path, const Asset<T>& asset) {
        InsertAny(typeid(T), path, asset);
    }

    /// Load, for a type that is known only at run time.
    std::shared_ptr<void> LoadAny(std::type_index type, const std::string& path);
    /// None when it isn't loaded.
    std::shared_ptr<void> FindLoaded(std::type_index type, const std::string& path) const;
    std::unordered_set<std::string> LoadedPaths() const;
    /// Its file has changed: who holds it, or a part of it, keeps the old one, and the next load reads it anew.
    void Forget(const std::string& path);

private:
    std::vector<std::shared_ptr<void>> FindAny(std::type_index type) const;
    void InsertAny(std::type_index type, const std::string& path, const std::shared_ptr<void>& asset);

    struct Entry {
        std::string Path;
        std::weak_ptr<void> Loaded;
    };
    std::unordered_map<std::type_index, std::function<std::shared_ptr<void>(const std::string&)>> _loaders;
    std::unordered_map<std::type_index, std::vector<Entry>> _loaded;
    std::vector<std::pair<std::type_index, std::string>> _loading;  // one inside the other
};

}  // namespace Tavro::Engine
