/*
 * Gathers content files by the patterns of a recipe, packs them into bundles in memory, and writes
 * the lot once everything has been checked. Builder lists the content folder once, and each call
 * of AddFromRecipe then adds an archive, a manifest entry, a line of the content list and a line
 * of the group settings. Finish must come after the last of these calls, since it packs the list
 * and the groups as they stand. Any misfit in the recipe throws while the output folder is still
 * untouched.
 */
#include "tools/bundles/bundle_builder.h"

#include <fnmatch.h>

#include <set>

#include "assets/loading/asset_path.h"
#include "assets/patch/bundle_group_settings.h"
#include "foundation/files.h"
#include "foundation/text.h"

namespace Tavro::Tools {

namespace fs = std::filesystem;
using namespace Framework::LoadSystem;
using Foundation::Json;

namespace {

// As LoadConfig and KessarinConfig have them.
const std::string Root = "Assets/ResourcesAB/";
const std::string ContentListName = "bundlecontentlist";
const std::string SettingsBundle = "config";

/// The files that an asset is made of, by the extension with which the game asks for it. The first must be there.
std::vector<std::string> FileExtensions(const std::string& kind) {
    // A pattern for "a.png" thus packs a.png and, where there is one, a.json beside it.
    if (kind == ".png" || kind == ".tga") return {".png", ".json"};
    if (kind == ".asset" || kind == ".mat" || kind == ".prefab" || kind == SceneExtension) return {".json"};
    if (kind == ".bytes") return {".bank"};
    return {kind};
}

class Builder {
public:
    explicit Builder(fs::path content) : _content(std::move(content)) {
        // The set keeps the relative paths sorted, so the order of the content list doesn't hang
        // on the order in which the disk gives its files.
        for (const auto& file : fs::recursive_directory_iterator(_content)) {
            if (file.is_regular_file()) _files.insert(file.path().lexically_relative(_content).generic_string());
        }
    }

    void AddFromRecipe(const std::string& writtenName, const Json& about) {
        const std::string name = Foundation::ToLowerAscii(writtenName);
        AssetBundle bundle;
        Json::Array paths;
        for (const auto& pattern : about["content"].Items())
            Gather(pattern.AsString(), bundle, paths);
        for (const auto& group : about["groups"].Items()) {
            if (!Foundation::ParseEnum<Gameplay::Halvane::Patch::BundleGroupType>(group.AsString()))
                throw BundleError("There is no group \"" + group.AsString() + "\".");
        }
        // This goes before the dependencies: Add assigns a whole new manifest entry, which would
        // wipe out any already noted.
        AddListed(name, bundle, std::move(paths));
        for (const auto& needed : about["needs"].Items())
            _manifest.Bundles[name].Dependencies.push_back(Foundation::ToLowerAscii(needed.AsString()));
        _groups.emplace_back(
            Json::Object{{"BundleName", name.substr(0, name.find('.'))}, {"GroupType", about["groups"].Items()}});
    }

    BundleManifest Finish(int64_t version, const fs::path& folder) {
        const std::string settings =
            Root + "AssetBundles/Config/" + Gameplay::Halvane::Patch::BundleGroupSettings::AssetName;
        // The game asks for an .asset, but the bundle holds a .json, the same pairing as in
        // FileExtensions.
        AddListed(SettingsBundle, Holding(settings, {{"Settings", _groups}}), {settings + ".asset"});
        // Packed with Add and not AddListed, because the list can't hold its own size and
        // checksum.
        Add(ContentListName, Holding(Root + ContentListName, {{"VersionHashCode", version}, {"AllLists", _list}}));
        // Checked only now, so that a bundle may need one that comes later in the recipe.
        for (const auto& [name, entry] : _manifest.Bundles) {
            for (const auto& needed : entry.Dependencies) {
                if (!_manifest.Bundles.contains(_manifest.WithVariant(needed, {})))
                    throw BundleError(name + " needs " + needed + ", which there isn't.");
            }
        }

        // The manifest last: until then, a server goes on announcing the bundles of before.
        for (const auto& [name, archive] : _archives)
            Write(folder / name, archive);
        Write(folder / BundleManifest::PlatformName, _manifest.Write().Pack());
        return _manifest;
    }

private:
    static AssetBundle Holding(const std::string& asset, Json::Object fields) {
        return {{{asset + ".json", Json(std::move(fields)).Dump(2)}}};
    }

    static void Write(const fs::path& file, const std::string& bytes) {
        if (!Foundation::WriteFile(file, bytes)) throw BundleError(file.string() + " can't be written.");
    }

    void Gather(const std::string& pattern, AssetBundle& bundle, Json::Array& paths) const {
        const std::string stem = WithoutExtension(pattern), kind = pattern.substr(stem.size());
        const auto extensions = FileExtensions(kind);
        const size_t before = paths.size();
        for (const auto& file : _files) {
            if (fnmatch((stem + extensions.front()).c_str(), file.c_str(), FNM_PATHNAME) != 0) continue;
            const std::string asset = WithoutExtension(file);
            // The listed path keeps the extension the game asks for, while the packed file has its
            // real one: .bytes in the list, .bank in the bundle.
            paths.emplace_back(Root + asset + kind);
            for (const auto& extension : extensions) {
                if (auto bytes = Foundation::ReadFile(_content / (asset + extension)))
                    bundle.Files[Root + asset + extension] = std::move(*bytes);
            }
        }
        // `paths` grows over all patterns of a bundle, so only the count from before shows whether
        // this one found anything.
        if (paths.size() == before) throw BundleError("The content has nothing like \"" + pattern + "\".");
    }

    const std::string& Add(const std::string& name, const AssetBundle& bundle) {
        if (!IsSafeName(name) || _archives.contains(name))
            throw BundleError("No bundle can be named \"" + name + "\".");
        // The map doesn't move its elements, so the returned reference outlasts later additions.
        const std::string& archive = _archives[name] = bundle.Pack();
        _manifest.Bundles[name] = {AssetBundle::HashOf(archive), archive.size()};
        return archive;
    }

    void AddListed(const std::string& name, const AssetBundle& bundle, Json::Array paths) {
        const size_t dot = name.find('.');
        const std::string base = name.substr(0, dot);
        // Files are held by base name: "ui.hd" and "ui.sd" may both contain a file, as variants of
        // "ui", but no second base may.
        for (const auto& [file, bytes] : bundle.Files) {
            const std::string& holder = _holders.try_emplace(file, base).first->second;
            if (holder != base) throw BundleError(file + " is in " + holder + " and in " + base + ".");
        }
        const std::string& archive = Add(name, bundle);
        // Size is in thousands of bytes, so an archive of 2500 bytes is listed as 2.5.
        _list.emplace_back(Json::Object{{"BundleName", base},
                                        {"Variant", dot == name.npos ? "" : name.substr(dot + 1)},
                                        {"Size", static_cast<double>(archive.size()) / 1000},
                                        {"CRC", int64_t{AssetBundle::CrcOf(archive)}},
                                        {"ContentPaths", std::move(paths)}});
    }

    const fs::path _content;
    std::set<std::string> _files;
    std::map<std::string, std::string> _archives;  // by name
    std::map<std::string, std::string> _holders;   // the bundle of each file
    BundleManifest _manifest;
    Json::Array _list, _groups;
};

}  // namespace

BundleManifest BuildBundles(const Json& recipe, const fs::path& content, const fs::path& output) {
    Builder builder(content);
    for (const auto& [name, about] : recipe["bundles"].Members())
        builder.AddFromRecipe(name, about);
    return builder.Finish(recipe["version"].AsInteger(), output / BundleManifest::PlatformName);
}

}  // namespace Tavro::Tools
