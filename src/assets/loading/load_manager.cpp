/*
 * Loads assets and scenes from a sequence of sources and passes bundle work on to the registered
 * bundle system. Asynchronous loads are shared: the table in LoadState holds one LoadRequest for
 * each path under way, each caller gets an AssetRequest in it, and RunLoad tries the sources in
 * turn and then finishes the handles in order. The state belongs to the current game. Work with
 * bundles needs a successful InitBundleSystem first, and Init has to set its listener before that
 * initialisation ends.
 */
#include "assets/loading/load_manager.h"

#include <algorithm>
#include <unordered_map>

#include "assets/frame_waits.h"
#include "assets/loading/asset_path.h"
#include "engine/content/background_loader.h"
#include "engine/core/guard.h"
#include "engine/render/shader.h"

namespace Tavro::Framework::LoadSystem {

using Engine::Game;
using Engine::Routine;

namespace {

// StartRoutine puts its routines into this group, so that StopAll can end them together.
constexpr std::string_view GroupOfLoads = "Loads";

// Declared ahead because a load lists its handles and each handle points back to its load.
class AssetRequest;

/// The one load of a path that is under way.
struct LoadRequest {
    std::vector<std::shared_ptr<AssetRequest>> Handles;  // in the order in which they were made
    // Kept so that the last Dispose can stop it and a later request can start the same routine
    // again.
    Routine Work;
};

/// One caller's share in a load.
class AssetRequest final : public IAsyncAsset {
public:
    AssetRequest(std::weak_ptr<LoadRequest> load, LoadAssetFinishDelegate onFinish)
        : _load(std::move(load)), _onFinish(std::move(onFinish)) {}

    void Finish(const AnyAsset& asset) {
        if (std::exchange(_load, {}).expired()) return;  // disposed by the callback of an earlier one
        Asset = asset;
        Done = true;
        // The handle is filled and done by now, so the callback can read it. Moving the delegate
        // out makes it run once at most and lets go of what it captured.
        Engine::Guard([&] { std::exchange(_onFinish, {}).Notify(asset); });
    }

    /// A load that nobody waits for pauses, and goes on with the next request for its path.
    void Dispose() override {
        IAsyncAsset::Dispose();
        _onFinish = {};
        // Taking the link out means that a second Dispose finds no load and returns.
        const auto load = std::exchange(_load, {}).lock();
        if (!load) return;
        std::erase_if(load->Handles, [&](const auto& handle) { return handle.get() == this; });
        if (load->Handles.empty()) LoadManager::StopRoutine(load->Work);
    }

private:
    // Weak because the load owns its handles; a strong pointer back would keep both alive for
    // good.
    std::weak_ptr<LoadRequest> _load;
    LoadAssetFinishDelegate _onFinish;
};

struct LoadState {
    // Copied from the config when the state is made; later changes go through
    // ChangeLoadAssetDelegate.
    std::vector<LoadSequenceType> Sources = LoadConfig::Instance().LoadSequence;
    std::unordered_map<std::string, std::shared_ptr<LoadRequest>> Requests;
    std::shared_ptr<IBundleSystem> BundleSystem;
    ActiveCallback OnInitFinish;
    // While it is unset, LoadSceneAsync treats the game as not patched and doesn't ask the bundles
    // for the scene.
    std::function<bool()> IsPatched;
    int CurrentBundle = 0, TotalBundles = 0;

    static LoadState& Current() { return Game::Current().System<LoadState>(); }
};

/// The engine knows shaders by their whole file name, and all else without an extension.
std::string EnginePath(const std::string& path, std::type_index type) {
    // The extension is cut off and put back for shaders, so "fx/Glow" and "fx/Glow.shader" both
    // give "fx/Glow.shader", while a sprite "cards/Knight.png" gives "cards/Knight".
    return WithoutExtension(path) + (type == typeid(Engine::Shader) ? ".shader" : "");
}

// The caller gets an owning pointer, so a routine that waits on the system keeps it alive
// meanwhile.
std::shared_ptr<IBundleSystem> BundleSystemFor(std::string_view operation) {
    const auto& system = LoadState::Current().BundleSystem;
    if (!system) DebugLogger::LogWarning("[LoadManager.{0}] Null bundle system. Stop request.", operation);
    return system;
}

// Differs from BundleSystemFor only in the text of the warning.
std::shared_ptr<IBundleSystem> BundleSystemForLoad(std::string_view operation) {
    const auto& system = LoadState::Current().BundleSystem;
    if (!system)
        DebugLogger::LogWarning("[LoadManager.{0}] Using null bundle system. Stop the load request.", operation);
    return system;
}

// Takes its parameters by value, because the routine lives on after the call that made it and
// references could dangle across the wait.
Routine LoadAssetFromResources(std::string path, std::type_index type, AsyncAssetHandle request) {
    const auto operation = Engine::BackgroundLoader::Current().Load(type, EnginePath(path, type));
    co_await WaitUntil([&] { return operation->IsDone(); });
    // A null asset counts as none whatever its type, so a miss sends RunLoad on to the next
    // source.
    request->Asset = {type, operation->Asset};
}

// Not a coroutine itself: the full path is built here and copied into the routine that it returns,
// so a reference is enough. With the default folder "Hero.png" becomes
// "Resources/ResourcesAB/Hero.png".
Routine LoadAssetFromResourcesAB(const std::string& path, std::type_index type, AsyncAssetHandle request) {
    return LoadAssetFromResources(LoadConfig::Instance().ResourcesAB + "/" + path, type, std::move(request));
}

// Without a bundle system the request stays empty, which RunLoad takes as a miss.
Routine LoadAssetFromAssetBundle(std::string path, std::type_index type, AsyncAssetHandle request) {
    if (const auto system = BundleSystemForLoad("LoadAssetFromAssetBundle"))
        co_await system->LoadAssetAsync(path, type, request);
}

Routine LoadFromSource(LoadSequenceType source, const std::string& path, std::type_index type,
                       const AsyncAssetHandle& request) {
    switch (source) {
        case LoadSequenceType::Resources: return LoadAssetFromResources(path, type, request);
        case LoadSequenceType::ResourcesAB: return LoadAssetFromResourcesAB(path, type, request);
        case LoadSequenceType::AssetBundle: return LoadAssetFromAssetBundle(path, type, request);
        // None loads nothing and leaves the request empty.
        default: return {};
    }
}

/// The table of requests owns the load, and the load this routine.
Routine RunLoad(std::string path, std::type_index type) {
    // The sources fill this private handle, so the callers' handles aren't done until an asset is
    // found or the last source has been tried.
    const auto found = std::make_shared<IAsyncAsset>();
    // A copy, so a change of the sequence during the waits affects only loads that begin later.
    const auto sources = LoadState::Current().Sources;
    for (size_t i = 0; i < sources.size() && !found->Asset; ++i)
        co_await LoadFromSource(sources[i], path, type, found);

    // Out of the table first: a callback that asks for the same path starts a new load.
    const auto entry = LoadState::Current().Requests.extract(path);
    // StopAll may have emptied the table, and then there is nobody left to tell.
    if (!entry) co_return;
    // The list is moved out before the loop, since a callback may dispose handles, which erases
    // from the load's own list.
    for (const auto& handle : std::exchange(entry.mapped()->Handles, {}))
        handle->Finish(found->Asset);
}

Routine LoadSceneFromBulitIn(std::string sceneName, bool isAdditive, SceneProgressCallback progressCallback) {
    const auto operation =
        Game::Current().Scenes.Load(sceneName, isAdditive ? Engine::LoadMode::Additive : Engine::LoadMode::Single);
    while (true) {
        // Told before the test for the end, so even a load that is done at once reports its
        // progress one time, and the last report comes from the finished operation.
        if (progressCallback) progressCallback(sceneName, operation->Progress);
        if (operation->IsDone()) co_return;
        co_await LaterFrame();
    }
}

Routine LoadSceneFromSceneBundle(std::string sceneName, bool isAdditive, SceneProgressCallback progressCallback) {
    if (const auto system = BundleSystemForLoad("LoadSceneAsync")) {
        co_await system->LoadSceneAsync(sceneName, isAdditive, progressCallback);
    } else {
        // Without a bundle system the scene counts as failed; for "scenes/Town.vexo" the listeners
        // get "Town".
        Engine::RaiseGuarded(Game::Current().Scenes.OnFailed, BareName(sceneName));
    }
}

}  // namespace

// Asks the built-in content only; the sequence of sources and the table of requests play no part.
AnyAsset LoadManager::LoadAsset(const std::string& path, std::type_index type) {
    return {type, Game::Current().Assets.LoadAny(type, EnginePath(path, type))};
}

AsyncAssetHandle LoadManager::LoadAssetAsync(const std::string& path, std::type_index type,
                                             LoadAssetFinishDelegate onFinish) {
    auto& load = LoadState::Current().Requests[path];
    if (!load) {
        load = std::make_shared<LoadRequest>();
        load->Work = RunLoad(path, type);
    }
    const auto handle = std::make_shared<AssetRequest>(load, std::move(onFinish));
    load->Handles.push_back(handle);
    // A count of 1 means a new load, or a paused one whose handles were all disposed; with more,
    // the routine has been started already. The handle must be in the list before the start, and
    // load mustn't be used after it, as a load that ends takes its entry out of the table.
    if (load->Handles.size() == 1) StartRoutine(load->Work);
    return handle;
}

Routine LoadManager::LoadSceneAsync(std::string path, bool isAdditive, SceneProgressCallback progressCallback) {
    const auto& state = LoadState::Current();
    // The content list names scenes with this extension: "scenes/Town" is looked up as
    // "scenes/Town.vexo".
    const std::string inBundle = WithoutExtension(path) + SceneExtension;
    const bool usesBundle =
        state.BundleSystem && state.IsPatched && state.IsPatched() && state.BundleSystem->TryGetBundleName(inBundle);
    // A bundle that holds the scene wins over the built-in one, unless UseSceneBundle is off. With
    // it on, a scene that neither side knows still goes to the bundle branch.
    if ((!usesBundle && Game::Current().Scenes.CanLoad(path)) || !LoadConfig::Instance().UseSceneBundle) {
        co_await LoadSceneFromBulitIn(path, isAdditive, progressCallback);
    } else {
        co_await LoadSceneFromSceneBundle(inBundle, isAdditive, progressCallback);
    }
}

void LoadManager::ChangeLoadAssetDelegate(std::vector<LoadSequenceType> sequence) {
    LoadState::Current().Sources = std::move(sequence);
}

void LoadManager::SetPatchedQuery(std::function<bool()> isPatched) {
    LoadState::Current().IsPatched = std::move(isPatched);
}

Routine LoadManager::StartRoutine(Routine routine) {
    Game& game = Game::Current();
    // While the game quits, the routine is handed back without being started.
    return game.IsQuitting() ? routine : game.Routines.Start(std::move(routine), nullptr, GroupOfLoads);
}

void LoadManager::StopRoutine(const Routine& routine) { Game::Current().Routines.Stop(routine); }

void LoadManager::StopAll() {
    // Stopped first, because clearing the table lets go of the loads that hold these routines.
    // Handles that callers still keep never become done, and their callbacks don't run.
    Game::Current().Routines.StopGroup(GroupOfLoads);
    LoadState::Current().Requests.clear();
}

bool LoadManager::InitBundleSystem(bool isLoadFromAssetBundle) {
    const auto system = BundleSystemFactory::Create(isLoadFromAssetBundle, [](bool isInitSuccess) {
        // The listener is looked up when the initialisation ends, so Init may also come after this
        // call. It is copied, so that it can call Init without replacing itself while it runs.
        if (const auto callback = LoadState::Current().OnInitFinish) callback(isInitSuccess);
    });
    if (system) {
        LoadState::Current().BundleSystem = system;
    } else {
        // A system from an earlier call stays in use.
        DebugLogger::LogError("Failed to get the bundle system. The remote bundle download is not functional.");
    }
    return system != nullptr;
}

void LoadManager::Init(ActiveCallback onInitFinish) { LoadState::Current().OnInitFinish = std::move(onInitFinish); }

bool LoadManager::IsInitialized() {
    const auto& system = LoadState::Current().BundleSystem;
    // Stays false without a system, so a wait for it doesn't end until InitBundleSystem has
    // succeeded.
    return system && system->IsInitialized();
}

bool LoadManager::IsAssetBundleActive() {
    const auto& system = LoadState::Current().BundleSystem;
    return system && system->IsAssetBundleActive();
}

Routine LoadManager::RefreshBundleSystem(ActiveCallback onFinish) {
    // Without a system onFinish isn't run, so a caller can't rely on it to learn that the routine
    // has ended.
    if (const auto system = BundleSystemFor("RefreshBundleSystem")) co_await system->RefreshSystem(onFinish);
}

// The flag has to outlive the routine; without a system it keeps the caller's value.
Routine LoadManager::CheckManifest(bool* isOutdated) {
    if (const auto system = BundleSystemFor("CheckManifest")) co_await system->CheckManifest(isOutdated);
}

// With an empty name or no system the routine ends after a warning, and onFinish isn't run.
Routine LoadManager::LoadBundleAsync(std::string assetBundleName, bool includeDependencies, BundleCallback onFinish) {
    if (assetBundleName.empty()) {
        DebugLogger::LogWarning("[LoadManager.LoadBundleAsync] Null or empty AssetBundle name.");
    } else if (const auto system = BundleSystemForLoad("LoadBundleAsync")) {
        co_await system->DownloadAssetBundleAsync(assetBundleName, includeDependencies, onFinish);
    }
}

// Loads one bundle after another in the order of the names. The count rises after each, whether or
// not it arrived, so four names take the progress from 0 through 0.25 to 1.
Routine LoadManager::LoadBundlesAsync(std::vector<std::string> names, bool includeDependencies, BundleCallback onFinish,
                                      std::function<Routine()> onAllFinished) {
    SetBundleProgress(0, static_cast<int>(names.size()));
    for (const auto& name : names) {
        Game::Current().Console.Error("LoadBundle: {0}", name);
        co_await LoadBundleAsync(name, includeDependencies, onFinish);
        ++LoadState::Current().CurrentBundle;
    }
    // Started on its own and not awaited, so this routine ends without waiting for it.
    if (onAllFinished) StartRoutine(onAllFinished());
}

void LoadManager::UnloadAssetBundle(const std::string& bundleName) {
    if (const auto system = BundleSystemFor("UnloadAssetBundle")) system->UnloadAssetBundle(bundleName);
}

void LoadManager::UnloadAllAssetBundles() {
    if (const auto system = BundleSystemFor("UnloadAllAssetBundles")) system->UnloadAllAssetBundles();
}

std::optional<std::string> LoadManager::TryGetBundleName(const std::string& path) {
    const auto system = BundleSystemFor("TryGetBundleName");
    return system ? system->TryGetBundleName(path) : std::nullopt;
}

std::optional<BundlesInfo> LoadManager::TryGetBundlesInfo() {
    const auto system = BundleSystemFor("TryGetBundlesInfo");
    return system ? system->TryGetBundlesInfo() : std::nullopt;
}

DownloadList LoadManager::NeedDownloadNewVersion(const std::vector<std::string>& names) {
    const auto system = BundleSystemFor("NeedDownloadNewVersion");
    // An empty list converts to false, so without a system a caller sees nothing to download.
    return system ? system->NeedDownloadNewVersion(names) : DownloadList{};
}

DownloadList LoadManager::NeedDownloadNewVersion(const std::string& name) {
    const auto system = BundleSystemFor("NeedDownloadNewVersion");
    return system ? system->NeedDownloadNewVersion(name) : DownloadList{};
}

DownloadList LoadManager::NeedDownloadNewVersionExcept(const std::vector<std::string>& names) {
    const auto system = BundleSystemFor("NeedDownloadNewVersionExcept");
    return system ? system->NeedDownloadNewVersionExcept(names) : DownloadList{};
}

int LoadManager::CurrentBundle() { return LoadState::Current().CurrentBundle; }
int LoadManager::TotalBundles() { return LoadState::Current().TotalBundles; }

float LoadManager::GetBundleProgress() {
    // A total of 0 would be divided by, so it gives 0. The casts keep the fraction: 3 of 4 is
    // 0.75, where whole numbers would give 0.
    return TotalBundles() < 1 ? 0 : static_cast<float>(CurrentBundle()) / static_cast<float>(TotalBundles());
}

// One pair of numbers serves the whole game, so two runs of LoadBundlesAsync at once would share
// and reset the same count.
void LoadManager::SetBundleProgress(int currentBundle, int totalBundles) {
    LoadState::Current().CurrentBundle = currentBundle;
    LoadState::Current().TotalBundles = totalBundles;
}

}  // namespace Tavro::Framework::LoadSystem
