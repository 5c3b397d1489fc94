/*
 * Follows a room's members as they join, leave, change sides and get ready. The fixture builds a
 * room with fighters A and B and observer C, and the tests check the owner, the order within each
 * list and the errors that are logged.
 */
#include "records/pvp_room.h"

#include <gtest/gtest.h>

#include "support/recording_logger.h"

namespace {

using namespace Tavro::Foundation;
using namespace Tavro::Gameplay::MatchByRoom;

// The members, _room included, are built before the constructor body installs the log, so whatever
// building the room logs is not recorded.
class PvpRoomModel : public testing::Test {
protected:
    PvpRoomModel() { ShareLogger::Instance().SetInner(&_log); }
    ~PvpRoomModel() override { ShareLogger::Instance().SetInner(nullptr); }

    // Joins the names in list order, so one comparison checks both who is in a list and where.
    static std::string Names(const PvpRoom::Members& members) {
        std::string names;
        for (const auto& member : members)
            names += member->PlayerName;
        return names;
    }

    RecordingLogger _log;
    // The values are id, name, side (0 fighter, 1 observer) and ready flag. These members must
    // stay declared above _room, whose initializer uses them.
    const PvpRoomMemberInfoData _a{1, "A", 0, 1}, _b{2, "B", 0, 0}, _c{3, "C", 1, 1}, _d{4, "D", 0, 0};
    PvpRoom _room{{.RoomType = 1, .RoomKey = "key", .Owner = _a, .FighterList = {_a, _b}, .ObserverList = {_c}}};
};

TEST_F(PvpRoomModel, TheNextMemberInheritsTheRoom) {
    EXPECT_EQ(Names(_room.AllList()), "ABC");
    bool isEmpty = true;
    _room.Remove(3, isEmpty);
    EXPECT_EQ(_room.Owner()->PlayerName, "A");
    _room.Remove(1, isEmpty);
    EXPECT_EQ(_room.Owner()->PlayerName, "B");
    EXPECT_FALSE(isEmpty);
    _room.Remove(2, isEmpty);
    EXPECT_TRUE(isEmpty);
    // The last owner stays in place when the room becomes empty.
    EXPECT_EQ(_room.Owner()->PlayerName, "B");
    EXPECT_TRUE(_log.Lines.empty());
    _room.Remove(2, isEmpty);
    EXPECT_EQ(_log.Count(LogLevel::Error), 4);
}

TEST_F(PvpRoomModel, AMemberChangesSidesInEveryList) {
    EXPECT_FALSE(_room.IsAllReady());
    EXPECT_FALSE(_room.Add(_a, PvpRoom::ClientGroupId()));
    EXPECT_TRUE(_room.Add(_d, PvpRoom::ClientGroupId()));
    // B moves to the end of the observers but keeps its place in the full list, where the new name
    // shows too.
    _room.Update({2, "B!", 1, 1});
    EXPECT_EQ(Names(_room.FighterList()), "AD");
    EXPECT_EQ(Names(_room.ObserverList()), "CB!");
    EXPECT_EQ(Names(_room.AllList()), "AB!CD");
    _room.Update({4, "D", 0, 1});
    EXPECT_TRUE(_room.IsAllReady());
    EXPECT_TRUE(_log.Lines.empty());
    _room.Update({9, "X", 0, 1});
    EXPECT_EQ(_log.Count(LogLevel::Error, "[PvpRoom.Update] HasPlayer failed"), 1);
}

TEST_F(PvpRoomModel, PrintsItsMembers) {
    _room.Print(_log);
    // One line each for type, key and owner, two fighters and one observer make six.
    ASSERT_EQ(_log.Lines.size(), 6u);
    EXPECT_EQ(_log.Lines[0].second, "[PvpRoom.Print] _type = Friend");
    EXPECT_EQ(_log.Lines[2].second, "[PvpRoom.Print] _owner = PvpRoomMemberInfoData(1, A, Fighter, 1)");
    EXPECT_EQ(_log.Lines[5].second, "[PvpRoom.Print] _observerList[0] = PvpRoomMemberInfoData(3, C, Observer, 1)");
}

}  // namespace
