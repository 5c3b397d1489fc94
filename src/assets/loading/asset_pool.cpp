/*
 * A cache whose entries carry the time of their last use: adding and looking up renew it, and
 * ReformCache compares it with the cache time. Contains leaves it alone.
 */
#include "assets/loading/asset_pool.h"

#include <algorithm>

#include "foundation/clock.h"

namespace Tavro::Framework {

using Foundation::Clock;

std::optional<AnyAsset> AssetPool::TryGetAsset(const std::string& name) {
    const auto found = _entries.find(name);
    if (found == _entries.end()) return std::nullopt;
    found->second.AccessTime = Clock::Current().Monotonic();
    return found->second.Asset;
}

void AssetPool::Add(const std::string& name, AnyAsset asset) {
    // An existing entry keeps its number and gets a new asset and time. The counter rises even
    // then, so numbers can have gaps but stay in order.
    CacheAsset& entry = _entries.try_emplace(name, CacheAsset{{}, {}, _made++}).first->second;
    entry.Asset = std::move(asset);
    entry.AccessTime = Clock::Current().Monotonic();
}

bool AssetPool::Contains(const AnyAsset& asset) const {
    // Assets are equal when they are the same object, so none matches an entry of a load that
    // found nothing.
    return std::ranges::any_of(_entries, [&](const auto& entry) { return entry.second.Asset == asset; });
}

std::string AssetPool::GetAssetName(const AnyAsset& asset) {
    // The map has no order of its own, so the lowest number decides between several paths of one
    // asset.
    decltype(_entries)::value_type* oldest = nullptr;
    for (auto& entry : _entries) {
        if (entry.second.Asset == asset && (!oldest || entry.second.Number < oldest->second.Number)) oldest = &entry;
    }
    if (!oldest) return {};
    oldest->second.AccessTime = Clock::Current().Monotonic();
    return oldest->first;
}

void AssetPool::ReformCache() {
    const auto now = Clock::Current().Monotonic();
    std::erase_if(_entries, [&](const auto& entry) {
        // Needs a cache time above 0, the only kind for which CreatePool schedules it; with -1
        // every age would be too great.
        return CacheTime < std::chrono::duration<float>(now - entry.second.AccessTime).count();
    });
}

}  // namespace Tavro::Framework
