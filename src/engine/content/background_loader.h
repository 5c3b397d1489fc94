#pragma once

#include <list>
#include <memory>
#include <string>
#include <typeindex>

#include "engine/content/read_ahead.h"
#include "engine/core/described.h"

namespace Tavro::Engine {

class Game;

/// A running load of an asset; something a routine can wait for.
struct AssetOperation {
    std::shared_ptr<void> Asset;  // of the type that was asked for; none when it is missing or broken
    bool Done = false;
    bool IsDone() const { return Done; }
};

/// Loads assets asynchronously: their files are read and decoded on worker threads, and a few milliseconds of each
/// frame make assets of what has arrived.
class BackgroundLoader final : public Described {
public:
    static BackgroundLoader& Current();
    explicit BackgroundLoader(Game& game);

    /// Done in a later frame, and dropped when nobody holds it any more. Only what has no file is done at once.
    /// `folder`: see ReadAhead.
    std::shared_ptr<const AssetOperation> Load(std::type_index type, const std::string& path,
                                               const std::string& folder = {});

    /// The first half alone, for what is built elsewhere.
    std::shared_ptr<ReadAhead> Read(const std::string& path, const std::string& folder);

private:
    struct Running {
        std::weak_ptr<AssetOperation> Operation;
        std::type_index Type;
        std::string Path;
        int64_t AskedInFrame;
        std::shared_ptr<void> Loaded;      // it was there already
        std::shared_ptr<ReadAhead> Ahead;  // it wasn't
    };

    void HandOver();

    Game& _game;
    std::list<Running> _running;                           // in the order in which they were asked for
    std::shared_ptr<const ReadAhead::Paths> _loadedPaths;  // taken once a frame at most
};

}  // namespace Tavro::Engine
