#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>

#include "assets/bundles/asset_bundle.h"

namespace Tavro::Framework::LoadSystem {

/// The getting of a bundle; something a routine can wait for. It ends with the bundle or with an error.
struct BundleOperation {
    std::shared_ptr<const AssetBundle> Bundle;
    std::string Error;
    bool Done = false;

    bool IsDone() const { return Done; }
};

/// Which bundle is wanted, and what its archive is checked by.
struct BundleOrder {
    std::string Source;  // an address of the web, or a folder, with its closing "/"
    std::string Name;
    std::string Hash{};             // then it is cached under this
    std::optional<uint32_t> Crc{};  // or else as version 1
    size_t Bytes = 0;               // when known
};

/// From the cache, or else from the source into the cache, on other threads. Nothing is cached or handed out that
/// hasn't passed its check; a cached copy that fails it is fetched anew.
std::shared_ptr<const BundleOperation> DownloadCached(BundleOrder order);

/// From the source, unchecked and past the cache: for the manifest, by which all else is checked.
std::shared_ptr<const BundleOperation> DownloadFresh(std::string source, std::string name);

}  // namespace Tavro::Framework::LoadSystem
