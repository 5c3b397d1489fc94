#pragma once

#include <chrono>
#include <optional>
#include <string>
#include <unordered_map>

#include "assets/loading/async_asset.h"
#include "foundation/enum_names.h"

namespace Tavro::Framework {

/// Pools of the type Level are emptied together.
TAVRO_ENUM(AssetPoolType, int32_t, Level, Custom)

/// One named cache of assets by path. A load that found nothing is kept too, as none.
class AssetPool : public Foundation::Tracked {
public:
    static constexpr float InfiniteCacheTime = -1;

    AssetPool(std::string name, AssetPoolType type, float cacheTime)
        : Name(std::move(name)), Type(type), CacheTime(cacheTime) {}

    const std::string Name;
    const AssetPoolType Type;
    /// In seconds of real time; with 0 or less nothing expires.
    const float CacheTime;

    /// Counts as a use.
    std::optional<AnyAsset> TryGetAsset(const std::string& name);
    void Add(const std::string& name, AnyAsset asset);
    bool Remove(const std::string& name) { return _entries.erase(name) > 0; }
    bool Contains(const std::string& name) const { return _entries.contains(name); }
    bool Contains(const AnyAsset& asset) const;
    /// Of the oldest entry that holds it, which counts as a use; empty when none does.
    std::string GetAssetName(const AnyAsset& asset);
    void Clear() { _entries.clear(); }

    /// Drops what hasn't been used for longer than the cache time.
    void ReformCache();

private:
    struct CacheAsset {
        AnyAsset Asset;
        std::chrono::nanoseconds AccessTime;
        uint64_t Number;  // in the order in which they were made
    };

    std::unordered_map<std::string, CacheAsset> _entries;
    uint64_t _made = 0;
};

}  // namespace Tavro::Framework
