/*
 * Runs the real programs on a virtual display and plays the game from outside. Look writes names
 * to the game's input and reads one answer line for each; the mouse is moved by xdotool, and each
 * of its deeds ends with a Look, so that the game has answered before the next. Start must come
 * before anything that looks or clicks.
 */
#include "support/game/real_game.h"

#include <signal.h>

#include <fstream>
#include <sstream>

#include "support/paths.h"

namespace Tavro {

namespace {

// The window opens in the middle of the desktop.
constexpr Engine::Vec2 DesktopSize{800, 1400}, WindowSize{720, 1280};

// Xvfb picks a free display and, by -displayfd 1, prints its number once it is ready, so this also
// waits for it.
std::string DisplayVariableOf(ChildProcess& display) {
    const auto number = display.ReadLine();
    if (!number) throw std::runtime_error("Xvfb doesn't start.");
    return "DISPLAY=:" + *number;
}

}  // namespace

// The members start in the order of their declaration: the folder before the display that writes
// into it, the display before its number is read.
RealGame::RealGame()
    : _display({"Xvfb", "-displayfd", "1", "-nolisten", "tcp", "-noreset", "-fbdir", _folder.Path(), "-screen", "0",
                Foundation::Format("{0:0}x{1:0}x24", DesktopSize.x, DesktopSize.y)}),
      _displayVariable(DisplayVariableOf(_display)),
      _servers(_folder.Path() / "tavro", _folder.Path() / "errors.log") {}

RealGame::~RealGame() {
    // The game goes first, while the display it draws on still stands.
    _game.reset();
    _display.End(SIGTERM);  // so that it takes its socket away
}

void RealGame::Start() {
    const std::string data = "XDG_DATA_HOME=" + _folder.Path().string();
    _game.emplace(std::vector<std::string>{BinaryDir() / "bin/tavro", "--probe"},
                  ChildProcess::Surroundings{{_displayVariable, data, "SDL_VIDEODRIVER=x11", "ALSOFT_DRIVERS=null"},
                                             _folder.Path() / "errors.log"});
}

bool RealGame::Close() { return _game->End(SIGTERM) == 0; }

std::vector<RealGame::Sight> RealGame::Look(const std::vector<std::string>& names) {
    std::string question;
    for (const std::string& name : names)
        question += name + "\n";
    _game->Write(question);
    // The answers are read in the order of the names, exactly one for each; a line left unread
    // would shift all later answers.
    std::vector<Sight> sights(names.size());
    for (Sight& sight : sights) {
        const auto answer = _game->ReadLine();
        if (!answer) throw std::runtime_error("The game has ended.");
        sight.IsThere = answer != "absent";
        // An answer that isn't two numbers leaves Place empty, though the object is there.
        if (Engine::Vec2 place; std::istringstream(*answer) >> place.x >> place.y) sight.Place = place;
    }
    return sights;
}

void RealGame::Click(const Engine::Vec2& place) { UseMouse(place, {"click", "1"}); }

void RealGame::Drag(const Engine::Vec2& from, const Engine::Vec2& to) {
    UseMouse(from, {"mousedown", "1"});
    // Stops on the way, so that the game sees a movement and not one jump.
    for (const float part : {0.3f, 0.7f, 1.0f})
        UseMouse(glm::mix(from, to, part), {});
    UseMouse(to, {"mouseup", "1"});
}

void RealGame::UseMouse(const Engine::Vec2& place, std::vector<std::string> deed) {
    // The window's corner is at (800 - 720) / 2 = 40 and (1400 - 1280) / 2 = 60, so the place
    // {0.5, 0.5} is pixel 400, 700.
    const glm::ivec2 pixel = (DesktopSize - WindowSize) / 2.0f + place * WindowSize;
    deed.insert(deed.begin(), {"xdotool", "mousemove", std::to_string(pixel.x), std::to_string(pixel.y)});
    if (ChildProcess(deed, {{_displayVariable}}).End(0) != 0) throw std::runtime_error("xdotool fails.");
    Look({"Kept"});  // a frame has seen it
}

std::vector<std::string> RealGame::Errors() const {
    std::vector<std::string> errors;
    std::ifstream log(_folder.Path() / "errors.log");
    for (std::string line; std::getline(log, line);) {
        // Error may stand at position 0 or 1, so one character such as a bracket can precede it; a
        // line without it gives npos, which is far larger.
        if (line.find("Error") < 2 || line.starts_with("Exception")) errors.push_back(line);
    }
    return errors;
}

void RealGame::Screenshot(const std::string& name) const {
    const auto file = BinaryDir() / "screenshots" / (name + ".xwd");
    std::filesystem::create_directories(file.parent_path());
    // Xvfb keeps its screen in this file, in the xwd format, because of -fbdir.
    std::filesystem::copy_file(_folder.Path() / "Xvfb_screen0", file,
                               std::filesystem::copy_options::overwrite_existing);
}

}  // namespace Tavro
