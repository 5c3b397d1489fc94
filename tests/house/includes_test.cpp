#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <map>
#include <set>
#include <sstream>

#include "support/paths.h"

namespace {

namespace fs = std::filesystem;

const fs::path Source = SourceDir() / "src";

/// The table of src/rooms.txt: who may include whom.
struct House {
    std::map<std::string, std::set<std::string>> MayUse;

    House() {
        std::ifstream table(Source / "rooms.txt");
        for (std::string line; std::getline(table, line);) {
            if (line.empty() || line[0] == '#') continue;
            const size_t less = line.find('<');
            const std::string room = line.substr(0, line.find(':'));
            MayUse[room].insert(room);
            if (less == std::string::npos) continue;
            std::istringstream used(line.substr(less + 1));
            for (std::string other; used >> other;)
                MayUse[room].insert(other);
        }
    }

    /// The room of a path below src/, or an empty text.
    std::string RoomOf(const fs::path& path) const {
        const std::string room = path.begin()->string();
        return MayUse.contains(room) ? room : std::string();
    }

    /// Complains of a file's includes that point the wrong way.
    std::vector<std::string> Check(const fs::path& path, std::istream& content) const {
        std::vector<std::string> complaints;
        const std::string room = RoomOf(path);
        if (room.empty()) return {path.string() + " stands in no room"};
        for (std::string line; std::getline(content, line);) {
            if (!line.starts_with("#include \"")) continue;
            const std::string target = line.substr(10, line.find('"', 10) - 10);
            const std::string other = RoomOf(target);
            if (other.empty()) {
                complaints.push_back(path.string() + " includes " + target + ", which is in no room");
            } else if (!MayUse.at(room).contains(other)) {
                complaints.push_back(path.string() + " includes " + target + ", but " + room + " may not use " + other);
            }
        }
        return complaints;
    }
};

}  // namespace

TEST(House, IncludesPointOnlyToAllowedRooms) {
    const House house;
    size_t files = 0;
    for (const auto& entry : fs::recursive_directory_iterator(Source)) {
        const auto extension = entry.path().extension();
        if (extension != ".h" && extension != ".cpp") continue;
        ++files;
        std::ifstream content(entry.path());
        for (const auto& complaint : house.Check(fs::relative(entry.path(), Source), content))
            ADD_FAILURE() << complaint;
    }
    EXPECT_GT(files, 0u);
}

TEST(House, AForbiddenIncludeIsFound) {
    std::istringstream upwards("#include \"engine/scene.h\"\n");
    EXPECT_EQ(House().Check("foundation/log.h", upwards).size(), 1u);
    std::istringstream allowed("#include \"foundation/log.h\"\n#include <vector>\n");
    EXPECT_TRUE(House().Check("engine/scene.h", allowed).empty());
}

TEST(House, RoomsAreListedLowestFirst) {
    const House house;
    std::ifstream table(Source / "rooms.txt");
    std::set<std::string> above;
    for (std::string line; std::getline(table, line);) {
        if (line.empty() || line[0] == '#') continue;
        const std::string room = line.substr(0, line.find(':'));
        above.insert(room);
        for (const auto& used : house.MayUse.at(room))
            EXPECT_TRUE(above.contains(used)) << room << " uses " << used;
    }
}
