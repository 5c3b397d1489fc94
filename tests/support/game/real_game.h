#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/core/math.h"
#include "support/servers/child_process.h"
#include "support/servers/server_process.h"
#include "support/temporary_folder.h"

namespace Tavro {

/// The programs tavro and devserver as a player runs them, in an empty data folder: a window with real GL on a display
/// of its own, a real mouse, the real clock. Places are parts of the window, from its top left.
class RealGame {
public:
    struct Sight {
        bool IsThere = false;
        /// Unless something covers it.
        std::optional<Engine::Vec2> Place;
    };

    /// Display and servers run, and the game not yet. Whatever can't be started throws std::runtime_error.
    RealGame();
    ~RealGame();

    void Start();
    /// As closing its window does; false unless it ends cleanly.
    bool Close();

    /// Of objects by their names, all in one frame. Throws when the game has ended.
    std::vector<Sight> Look(const std::vector<std::string>& names);
    void Click(const Engine::Vec2& place);
    void Drag(const Engine::Vec2& from, const Engine::Vec2& to);

    /// The errors and exceptions in the logs of both programs.
    std::vector<std::string> Errors() const;
    /// To screenshots/<name>.xwd in the build folder.
    void Screenshot(const std::string& name) const;

private:
    /// With the words of xdotool, after moving it there.
    void UseMouse(const Engine::Vec2& place, std::vector<std::string> deed);

    TemporaryFolder _folder;
    ChildProcess _display;
    std::string _displayVariable;
    DevServer::ServerProcess _servers;
    std::optional<ChildProcess> _game;
};

}  // namespace Tavro
