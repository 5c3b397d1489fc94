#pragma once

#include <map>
#include <string>
#include <vector>

#include "assets/bundles/asset_bundle.h"

namespace Tavro::Framework::LoadSystem {

/// Which bundles there are at a source. It is itself a bundle, named like the folder in which they all stand.
struct BundleManifest {
    static constexpr char PlatformName[] = "Android";

    struct Entry {
        std::string Hash;  // of its archive
        size_t Bytes = 0;
        std::vector<std::string> Dependencies{};

        bool operator==(const Entry&) const = default;
    };
    /// By their names, which are in lower case and end with ".<variant>" where they have one.
    std::map<std::string, Entry> Bundles;

    /// Throws a BundleError when it is broken or names anything unsafely.
    static BundleManifest Read(const AssetBundle& bundle);
    AssetBundle Write() const;

    /// The bundle of that base name with the earliest of the variants, or else with any; the name itself when it has no
    /// variants.
    std::string WithVariant(const std::string& name, const std::vector<std::string>& variants) const;
};

}  // namespace Tavro::Framework::LoadSystem
