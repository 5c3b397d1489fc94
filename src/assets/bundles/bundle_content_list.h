#pragma once

#include <string>
#include <unordered_map>
#include <vector>

#include "engine/core/type_registry.h"

namespace Tavro::Framework::LoadSystem {

struct BundleContentInfo {
    std::string BundleName;
    std::string Variant;
    float Size = 0;  // of its download, in kilobytes
    uint32_t CRC = 0;
    std::vector<std::string> ContentPaths;

    /// With ".<variant>" where it has one.
    std::string FullName() const { return Variant.empty() ? BundleName : BundleName + "." + Variant; }

    static void Describe(Engine::Type<BundleContentInfo>& type);
};

/// The asset that tells which asset or scene stands in which bundle. It travels in a bundle of its own.
class BundleContentLists : public Engine::Described {
public:
    int32_t VersionHashCode = 0;  // 0 for none
    std::vector<BundleContentInfo> AllLists;

    static void Describe(Engine::Type<BundleContentLists>& type);
};

/// A content list, made ready for looking up.
class BundleIndex {
public:
    /// Of two entries with one name, the later takes the earlier's place.
    explicit BundleIndex(const std::vector<BundleContentInfo>& entries);

    const std::vector<BundleContentInfo>& Bundles() const { return _bundles; }
    const BundleContentInfo* Find(const std::string& bundleName) const;
    /// The first with a content path that is this path, or ends with it after a "/".
    const BundleContentInfo* FindHolder(const std::string& path) const;

private:
    struct Place {
        size_t Bundle, Path;
    };

    std::vector<BundleContentInfo> _bundles;
    std::unordered_map<std::string, size_t> _byName;
    std::unordered_map<std::string, std::vector<Place>> _byFileName;
};

}  // namespace Tavro::Framework::LoadSystem
