#include "assets/bundles/bundle_content_list.h"

#include "assets/loading/asset_path.h"

namespace Tavro::Framework::LoadSystem {

namespace {

std::string LastNameOf(const std::string& path) { return path.substr(path.rfind('/') + 1); }

}  // namespace

void BundleContentInfo::Describe(Engine::Type<BundleContentInfo>& type) {
    type.Fields(TAVRO_MEMBERS(BundleContentInfo, BundleName, Variant, Size, CRC, ContentPaths));
}

void BundleContentLists::Describe(Engine::Type<BundleContentLists>& type) {
    type.Fields(TAVRO_MEMBERS(BundleContentLists, VersionHashCode, AllLists));
}

BundleIndex::BundleIndex(const std::vector<BundleContentInfo>& entries) {
    for (const auto& entry : entries) {
        const auto [place, isNew] = _byName.try_emplace(entry.BundleName, _bundles.size());
        if (isNew) _bundles.emplace_back();
        _bundles[place->second] = entry;
    }
    for (size_t bundle = 0; bundle < _bundles.size(); ++bundle) {
        const auto& paths = _bundles[bundle].ContentPaths;
        for (size_t path = 0; path < paths.size(); ++path)
            _byFileName[LastNameOf(paths[path])].push_back({bundle, path});
    }
}

const BundleContentInfo* BundleIndex::Find(const std::string& bundleName) const {
    const auto found = _byName.find(bundleName);
    return found == _byName.end() ? nullptr : &_bundles[found->second];
}

const BundleContentInfo* BundleIndex::FindHolder(const std::string& path) const {
    const auto places = _byFileName.find(LastNameOf(path));
    if (places == _byFileName.end()) return nullptr;
    for (const Place& place : places->second) {
        const BundleContentInfo& bundle = _bundles[place.Bundle];
        if (EndsWithPath(bundle.ContentPaths[place.Path], path)) return &bundle;
    }
    return nullptr;
}

}  // namespace Tavro::Framework::LoadSystem
