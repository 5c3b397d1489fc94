#include "assets/bundles/bundle_manager.h"

#include <algorithm>

#include "assets/bundles/bundle_cache.h"
#include "assets/frame_waits.h"
#include "assets/loading/asset_path.h"
#include "assets/loading/load_config.h"
#include "engine/content/background_loader.h"
#include "engine/content/text_asset.h"
#include "engine/store/settings_store.h"
#include "foundation/text.h"

namespace Tavro::Framework::LoadSystem {

using Engine::Game;
using Engine::Routine;
using Engine::SettingsStore;

namespace {

std::string FolderOfBundles() { return LoadConfig::Instance().ResourcesABInEditor + "/"; }

}  // namespace

BundleManager& BundleManager::Current() { return Game::Current().System<BundleManager>(); }

void BundleManager::SetSourceAddress(std::string address) {
    if (!address.ends_with('/')) address += '/';
    _source = address + BundleManifest::PlatformName + "/";
}

void BundleManager::SetDevelopmentServer() {
    const auto asset = Game::Current().Assets.Load<Engine::TextAsset>("AssetBundleServerURL");
    const std::string address(asset ? Foundation::Trim(asset->Text) : "");
    if (address.empty()) return DebugLogger::LogError("[BundleManager] \"AssetBundleServerURL\" names no server.");
    SetSourceAddress(address);
}

Routine BundleManager::FetchManifest(std::optional<BundleManifest>* manifest) const {
    const auto download = DownloadFresh(_source, BundleManifest::PlatformName);
    co_await WaitUntil([&] { return download->IsDone(); });
    manifest->reset();
    try {
        if (!download->Bundle) throw BundleError(download->Error);
        *manifest = BundleManifest::Read(*download->Bundle);
    } catch (const BundleError& error) {
        DebugLogger::LogError("[BundleManager] There is no manifest: {0}", error.what());
    }
}

Routine BundleManager::CheckManifest(bool* isOutdated) {
    std::optional<BundleManifest> now;
    co_await FetchManifest(&now);
    *isOutdated = now && _manifest && now->Bundles != _manifest->Bundles;
}

Routine BundleManager::LoadManifest() {
    co_await FetchManifest(&_manifest);
    if (!_manifest) co_return;
    for (const auto& [name, load] : std::map(_loads)) {
        if (load->Hash != OrderByHash(name).Hash) Drop(name);
    }
}

std::string BundleManager::FullName(const std::string& name) const {
    const std::string lower = Foundation::ToLowerAscii(name);
    return _manifest ? _manifest->WithVariant(lower, ActiveVariants) : lower;
}

BundleOrder BundleManager::OrderByHash(const std::string& name) const {
    BundleOrder order{_source, FullName(name)};
    if (_manifest && _manifest->Bundles.contains(order.Name)) {
        order.Hash = _manifest->Bundles.at(order.Name).Hash;
        order.Bytes = _manifest->Bundles.at(order.Name).Bytes;
    }
    return order;
}

BundleOrder BundleManager::OrderByCrc(const std::string& name) const {
    BundleOrder order = OrderByHash(name);
    order.Hash.clear();
    if (_crcMap && _crcMap->contains(order.Name)) order.Crc = _crcMap->at(order.Name);
    return order;
}

void BundleManager::RecordCrc(const std::string& name) {
    const BundleOrder order = OrderByCrc(name);
    if (order.Crc) SettingsStore::Current().SetText(order.Name, std::to_string(*order.Crc));
}

bool BundleManager::IsCached(const std::string& name) {
    const BundleCache cache;
    if (!_crcMap) {
        const BundleOrder order = OrderByHash(name);
        return !order.Hash.empty() && cache.Has(order.Name, order.Hash);
    }
    const BundleOrder order = OrderByCrc(name);
    if (!order.Crc || !cache.HasAnyVersion(order.Name)) return false;
    const std::string recorded = SettingsStore::Current().GetText(order.Name);
    if (recorded == std::to_string(*order.Crc)) return true;
    if (!recorded.empty()) cache.Remove(order.Name);
    return false;
}

BundleManager::Names BundleManager::WithDependencies(const Names& names) const {
    Names all;
    const auto add = [&](const Names& more) {
        for (const auto& name : more) {
            if (std::string full = FullName(name); std::ranges::find(all, full) == all.end()) all.push_back(full);
        }
    };
    add(names);
    for (size_t i = 0; i < all.size() && _manifest; ++i) {
        if (_manifest->Bundles.contains(all[i])) add(_manifest->Bundles.at(all[i]).Dependencies);
    }
    return all;
}

BundleManager::Names BundleManager::DownloadList(const Names& names) {
    if (!_manifest) {
        DebugLogger::LogError("[BundleManager] Without a manifest there is nothing to download.");
        return {};
    }
    Names list = WithDependencies(names);
    std::erase_if(list, [&](const std::string& name) { return IsCached(name); });
    return list;
}

Routine BundleManager::LoadOne(std::string fullName, std::shared_ptr<Load> load) {
    const BundleOrder byCrc = OrderByCrc(fullName);
    const auto download = DownloadCached(byCrc.Crc ? byCrc : OrderByHash(fullName));
    co_await download;
    if (load->Result.Done) co_return;  // dropped meanwhile

    load->Result = *download;
    const auto isOutside = [](const auto& file) { return !file.first.starts_with(FolderOfBundles()); };
    if (download->Bundle && std::ranges::any_of(download->Bundle->Files, isOutside))
        load->Result = {.Error = "It holds a file outside " + FolderOfBundles(), .Done = true};
    if (!load->Result.Bundle) {
        DebugLogger::LogError("[BundleManager] The bundle {0} can't be loaded: {1}", fullName, load->Result.Error);
        co_return;
    }
    RecordCrc(fullName);
    for (const auto& [path, content] : download->Bundle->Files)
        Game::Current().Content.Provide(path, content);
    if (LogMode == BundleLogMode::All) DebugLogger::Log("[BundleManager] Loaded the bundle {0}.", fullName);
}

Routine BundleManager::LoadAll(std::string name, std::shared_ptr<BundleOperation> operation) {
    std::vector<std::shared_ptr<Load>> loads;
    for (const auto& fullName : WithDependencies({name})) {
        auto& load = _loads[fullName];
        if (!load || !load->Result.Error.empty()) {
            load = std::make_shared<Load>(Load{{}, OrderByHash(fullName).Hash});
            Game::Current().Routines.Start(LoadOne(fullName, load));
        }
        loads.push_back(load);
    }
    co_await WaitUntil([&] { return std::ranges::all_of(loads, [](const auto& load) { return load->Result.Done; }); });
    *operation = GetLoaded(name);
    if (!operation->Bundle && operation->Error.empty()) operation->Error = "It was unloaded.";
}

std::shared_ptr<const BundleOperation> BundleManager::LoadBundle(const std::string& name) {
    const auto operation = std::make_shared<BundleOperation>();
    Game::Current().Routines.Start(LoadAll(name, operation));
    return operation;
}

Routine BundleManager::LoadAsset(std::string bundleName, std::string path, std::type_index type,
                                 AsyncAssetHandle request) {
    const auto bundle = LoadBundle(bundleName);
    co_await WaitUntil([&] { return bundle->IsDone(); });
    const auto found = bundle->Bundle ? bundle->Bundle->FindAsset(path) : std::nullopt;
    if (!found) co_return;
    const std::string folder = FolderOfBundles();
    const auto operation = Engine::BackgroundLoader::Current().Load(type, found->substr(folder.size()), folder);
    co_await WaitUntil([&] { return operation->IsDone(); });
    request->Asset = {type, operation->Asset};
}

std::shared_ptr<const Engine::SceneOperation> BundleManager::LoadScene(const AssetBundle& bundle,
                                                                       const std::string& path, bool isAdditive) {
    if (!bundle.FindAsset(path)) return nullptr;
    return Game::Current().Scenes.LoadFrom(FolderOfBundles(), path,
                                           isAdditive ? Engine::LoadMode::Additive : Engine::LoadMode::Single);
}

bool BundleManager::IsDownloading(const std::string& name) const {
    const auto load = _loads.find(FullName(name));
    return load != _loads.end() && !load->second->Result.Done;
}

bool BundleManager::IsLoaded(const std::string& name) const {
    const auto load = _loads.find(FullName(name));
    return load != _loads.end() && load->second->Result.Bundle;
}

BundleOperation BundleManager::GetLoaded(const std::string& name) const {
    bool isComplete = true;
    for (const auto& fullName : WithDependencies({name})) {
        const auto load = _loads.find(fullName);
        if (load != _loads.end() && !load->second->Result.Error.empty()) return load->second->Result;
        isComplete = isComplete && IsLoaded(fullName);
    }
    return isComplete ? _loads.at(FullName(name))->Result : BundleOperation{.Done = true};
}

void BundleManager::Drop(const std::string& fullName) {
    const auto entry = _loads.extract(fullName);
    if (!entry) return;
    const auto bundle = std::exchange(entry.mapped()->Result, {.Done = true}).Bundle;
    if (!bundle) return;
    for (const auto& [path, content] : bundle->Files) {
        Game::Current().Content.Withdraw(path);
        Game::Current().Assets.Forget(WithoutExtension(path));
    }
}

void BundleManager::Unload(const std::string& name) { Drop(FullName(name)); }

void BundleManager::UnloadAll() {
    while (!_loads.empty())
        Drop(std::string(_loads.begin()->first));
}

}  // namespace Tavro::Framework::LoadSystem
