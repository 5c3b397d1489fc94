/*
 * Checks a pool that reuses idle objects and a recorder whose messages can be played back from a
 * file. The pool is static for each type, so the two pool tests use types of their own to keep
 * apart. The replayer is loaded, given a listener, started and then moved on by time steps.
 */
#include <gtest/gtest.h>

#include "foundation/object_pool.h"
#include "foundation/recorder.h"
#include "support/temporary_folder.h"

namespace Tavro::Foundation {

namespace {

struct Plain {
    int Number = 0;
};
// A type of its own, because the actions set for it stay with its pool and would change the
// numbers that the test with Plain expects.
struct Counted {
    int Number = 0;
};

struct Message {
    std::string Name;
};
// Both directions must use the same key, or a saved message would not come back with its name.
Json ToJson(const Message& message) { return Json::Object{{"name", message.Name}}; }
void FromJson(const Json& json, Message& message) { message.Name = json["name"].AsString(); }

}  // namespace

TEST(ObjectPool, HandsOutTheOldestIdleObjectAsItCameBack) {
    auto a = ObjectPool<Plain>::Spawn(), b = ObjectPool<Plain>::Spawn();
    a->Number = 1;
    b->Number = 2;
    ObjectPool<Plain>::Despawn(std::move(a));
    // Null must not enter the queue; otherwise it would be handed out between the objects 1 and 2.
    ObjectPool<Plain>::Despawn(nullptr);
    ObjectPool<Plain>::Despawn(std::move(b));
    EXPECT_EQ(ObjectPool<Plain>::Spawn()->Number, 1);
    EXPECT_EQ(ObjectPool<Plain>::Spawn()->Number, 2);
    EXPECT_EQ(ObjectPool<Plain>::Spawn()->Number, 0);
}

TEST(ObjectPool, RunsItsActionsOnWhatComesBackAndOnWhatIsCleared) {
    std::vector<int> cleared;
    ObjectPool<Counted>::SetResetAction([](Counted& object) { object.Number += 10; });
    ObjectPool<Counted>::SetClearAction([&](Counted& object) { cleared.push_back(object.Number); });
    // Each action can be set only once for a type; a second attempt throws.
    EXPECT_THROW(ObjectPool<Counted>::SetResetAction([](Counted&) {}), std::logic_error);
    // The reset action adds 10 as each object comes back, so clearing sees 11, 12 and 13, oldest
    // first.
    for (int i : {1, 2, 3})
        ObjectPool<Counted>::Despawn(std::make_unique<Counted>(Counted{i}));
    ObjectPool<Counted>::Clear();
    EXPECT_EQ(cleared, (std::vector{11, 12, 13}));
    ObjectPool<Counted>::Clear();
    EXPECT_EQ(cleared.size(), 3u);
}

TEST(Replayer, PlaysEachMessageAtItsDistanceFromTheFirst) {
    const TemporaryFolder folder;
    Recorder<Message> recorder;
    recorder.Record({"a"}, 10.0f);
    recorder.Record({"b"}, 10.5f);
    recorder.Record({"c"}, 12.0f);
    recorder.Save(folder.Path() / "recording");

    Replayer<Message> replayer;
    EXPECT_THROW(replayer.Load(folder.Path() / "missing"), std::runtime_error);
    replayer.Load(folder.Path() / "recording");
    replayer.Start();
    // Start has no effect without a listener, so OnReplay has to be set before it.
    EXPECT_FALSE(replayer.IsPlaying()) << "nobody would hear it";
    std::string played;
    replayer.OnReplay = [&](const Message& message) { played += message.Name; };
    replayer.Start();
    std::string steps;
    // The messages lie 0, 0.5 and 2 s after the first. In steps of 0.3 s, a is played at 0.3, b at
    // 0.6 and c at 2.1, the seventh step.
    for (int step = 0; step < 8; ++step) {
        replayer.Update(0.3f);
        steps += std::to_string(played.size());
    }
    EXPECT_EQ(steps, "12222233");
    EXPECT_EQ(played, "abc");
    EXPECT_FALSE(replayer.IsPlaying());

    replayer.Load(folder.Path() / "recording");
    replayer.OnReplay = [&, name = std::string("only ")](const Message& message) {
        // Assigning null destroys the stored function while it runs, and name, which it captured,
        // is read right after. The replayer must therefore call something that outlives the
        // assignment.
        replayer.OnReplay = nullptr;
        played = name + message.Name;
    };
    replayer.Start();
    // Five seconds cover all three messages, but after the first there is no listener left.
    replayer.Update(5);
    EXPECT_EQ(played, "only a") << "who hears it may stop hearing";
}

}  // namespace Tavro::Foundation
