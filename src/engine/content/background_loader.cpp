/*
 * Runs loads in two halves: Load starts a read-ahead and queues the load, and HandOver, in the
 * scenes step of a frame, makes assets of those whose reading is done. The queue holds each
 * operation weakly, so a load that nobody waits for any more is dropped without being made.
 */
#include "engine/content/background_loader.h"

#include "engine/core/game.h"

namespace Tavro::Engine {

namespace {

/// How long a frame may spend on making assets; it makes one at least.
constexpr std::chrono::milliseconds HandOverTime{6};

}  // namespace

BackgroundLoader& BackgroundLoader::Current() { return Game::Current().System<BackgroundLoader>(); }

BackgroundLoader::BackgroundLoader(Game& game) : _game(game) {
    game.During(FrameStep::Scenes).Add(this, &BackgroundLoader::HandOver);
}

std::shared_ptr<ReadAhead> BackgroundLoader::Read(const std::string& path, const std::string& folder) {
    // Read-aheads that start before the next HandOver share one set, which is then dropped, since
    // it goes out of date as assets come and go.
    if (!_loadedPaths) _loadedPaths = std::make_shared<ReadAhead::Paths>(_game.Assets.LoadedPaths());
    return std::make_shared<ReadAhead>(path, folder, _loadedPaths);
}

std::shared_ptr<const AssetOperation> BackgroundLoader::Load(std::type_index type, const std::string& path,
                                                             const std::string& folder) {
    const auto operation = std::make_shared<AssetOperation>();
    Running load{operation, type, path, Foundation::Clock::Current().FrameCount(), nullptr, nullptr};
    load.Loaded = _game.Assets.FindLoaded(type, folder + path);
    if (!load.Loaded && ReadAhead::HasFile(_game.Content, folder + path)) load.Ahead = Read(path, folder);
    // With neither a loaded asset nor a file there is nothing to wait for, so the operation is
    // done at once and isn't queued.
    operation->Done = !load.Loaded && !load.Ahead;
    if (!operation->Done) _running.push_back(std::move(load));
    return operation;
}

void BackgroundLoader::HandOver() {
    _loadedPaths = nullptr;
    const auto& clock = Foundation::Clock::Current();
    const auto end = clock.Monotonic() + HandOverTime;
    for (auto load = _running.begin(); load != _running.end() && clock.Monotonic() <= end;) {
        // An asset that was loaded already still waits for a later frame. A load that is still
        // reading is passed over, so later ones may overtake it.
        if (load->AskedInFrame == clock.FrameCount() || (load->Ahead && !load->Ahead->IsDone())) {
            ++load;
            continue;
        }
        if (const auto operation = load->Operation.lock()) {
            if (load->Ahead) {
                // LoadAny resolves the path against the folder of the read-ahead in use, which is
                // why the path is kept without its folder.
                const ReadAhead::Use use(*load->Ahead);
                load->Loaded = _game.Assets.LoadAny(load->Type, load->Path);
            }
            *operation = {load->Loaded, true};
        }
        load = _running.erase(load);
    }
}

}  // namespace Tavro::Engine
