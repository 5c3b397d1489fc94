#include "assets/bundles/bundle_manifest.h"

#include "foundation/json.h"

namespace Tavro::Framework::LoadSystem {

using Foundation::Json;

namespace {

constexpr char ManifestFile[] = "manifest.json";

const std::string& CheckedBundleName(const std::string& name) {
    if (!IsSafeName(name)) throw BundleError("The manifest has an unsafe name.");
    return name;
}

}  // namespace

BundleManifest BundleManifest::Read(const AssetBundle& bundle) {
    const auto file = bundle.Files.find(ManifestFile);
    if (file == bundle.Files.end()) throw BundleError("It is no manifest.");
    Json json;
    try {
        json = Json::Parse(file->second);
    } catch (const Foundation::JsonError& error) {
        throw BundleError(error.what());
    }

    BundleManifest manifest;
    for (const auto& [name, about] : json.Members()) {
        Entry& entry = manifest.Bundles[CheckedBundleName(name)];
        entry.Hash = about["hash"].AsString();
        if (entry.Hash.size() != 64 || entry.Hash.find_first_not_of("0123456789abcdef") != std::string::npos ||
            about["bytes"].AsInteger() <= 0)
            throw BundleError("The manifest lacks hash or size of " + name + ".");
        entry.Bytes = static_cast<size_t>(about["bytes"].AsInteger());
        for (const auto& dependency : about["dependencies"].Items())
            entry.Dependencies.push_back(CheckedBundleName(dependency.AsString()));
    }
    return manifest;
}

AssetBundle BundleManifest::Write() const {
    Json json;
    for (const auto& [name, entry] : Bundles) {
        json.Set(name,
                 Json::Object{{"hash", entry.Hash},
                              {"bytes", static_cast<int64_t>(entry.Bytes)},
                              {"dependencies", Json::Array(entry.Dependencies.begin(), entry.Dependencies.end())}});
    }
    return {{{ManifestFile, json.Dump(2)}}};
}

std::string BundleManifest::WithVariant(const std::string& name, const std::vector<std::string>& variants) const {
    const std::string base = name.substr(0, name.find('.')) + ".";
    for (const auto& variant : variants) {
        if (Bundles.contains(base + variant)) return base + variant;
    }
    if (Bundles.contains(name)) return name;
    const auto any = Bundles.lower_bound(base);
    return any != Bundles.end() && any->first.starts_with(base) ? any->first : name;
}

}  // namespace Tavro::Framework::LoadSystem
