#pragma once

#include <string>
#include <vector>

#include "assets/loading/asset_manager.h"
#include "engine/core/template.h"
#include "flow/loaders/batch_load_agent.h"
#include "framework/config.h"

namespace Tavro::Framework {

/// Loads assets of one kind by their paths, into a pool that all asset loaders share.
template <class T>
class AssetLoader : public BatchLoader<std::string> {
public:
    /// In the order of their paths; none for one that is missing or of another kind.
    const std::vector<Engine::Asset<T>>& Assets() const { return _assets; }

protected:
    Engine::Routine OnEachLoad(std::string path) override {
        AssetManager::EnsurePool(_poolName, AssetPoolType::Custom, /*cacheTime=*/10);
        const AsyncAssetHandle request = AssetManager::GetAssetAsync<T>(path, _poolName);
        co_await request;
        _assets.push_back(request->Asset.As<T>());
    }

private:
    static constexpr char _poolName[] = "AssetLoader";
    std::vector<Engine::Asset<T>> _assets;
};

/// Holds the assets of its list, which it loads when it starts.
template <class T>
class AssetLoadAgent : public BatchLoadAgent<std::string> {
public:
    std::vector<Engine::Asset<T>> Assets() const {
        return _loader ? _loader->Assets() : std::vector<Engine::Asset<T>>();
    }

protected:
    std::unique_ptr<BatchLoader<std::string>> CreateBatchLoader() override {
        auto loader = std::make_unique<AssetLoader<T>>();
        _loader = loader.get();
        return loader;
    }

private:
    const AssetLoader<T>* _loader = nullptr;  // the base owns it
};

class TemplateLoadAgent : public AssetLoadAgent<Engine::Template> {};

/// A list of names as an asset.
class LoadList : public Config<LoadList> {
public:
    static constexpr std::string_view Folder = "Framework";
    std::vector<std::string> Names;

    static void Describe(Engine::Type<LoadList>& type) { type.Fields(TAVRO_MEMBERS(LoadList, Names)); }
};

}  // namespace Tavro::Framework
