/*
 * Tests the loaders that walk a list of items, the weights of a combined loader and the events
 * tied to a point in an animator state. The slicing tests step a loader by hand under a manual
 * clock, which makes the number of frames exact. The agent and the state events run in a real
 * game, where the diary or the agent's own results are checked.
 */
#include "flow/loaders/asset_loader.h"
#include "framework/state_event.h"
#include "tests/flow/flow_rig.h"

namespace Tavro {
namespace {

using namespace Engine;
using namespace Framework;

/// Each item is so many milliseconds of work, and asks for the next frame afterwards.
struct WorkingLoader : BatchLoader<int> {
    Foundation::ManualClock Clock;
    // Puts the manual clock in place of the real one for the loader's lifetime. It is declared
    // after Clock because it refers to it, and so is removed first.
    Foundation::ClockScope Scope{Clock};
    std::vector<float> Seen;

    Routine OnEachLoad(int milliseconds) override {
        // Noted before the item's work, so it shows the progress made by the items before it.
        Seen.push_back(Progress);
        Clock.Advance(std::chrono::milliseconds(milliseconds));
        co_await NextFrame();
    }
    int CountFrames() {
        // Starts at 1 because the first Step already runs in a frame; each Step that returns true
        // has stopped for another one.
        int frames = 1;
        for (Routine load = Load(); load.Step();)
            ++frames;
        return frames;
    }
};

TEST(Loader, ASliceEndsAfterThirtyMillisecondsOfWork) {
    // Sliced, an item's request for the next frame is granted only once 30 ms are used up: 29 fits
    // in one frame and 30 needs a second. Five items of 10 break after the third, and the other 20
    // ms fit in the second frame. Unsliced, three items wait once each, which makes four frames.
    const struct {
        bool IsSliced;
        std::vector<int> Work;
        int Frames;
    } cases[] = {
        {true, {29}, 1}, {true, {30}, 2}, {true, {10, 10, 10, 10, 10}, 2}, {false, {0, 0, 0}, 4}, {true, {}, 1}};
    for (const auto& [isSliced, work, frames] : cases) {
        WorkingLoader loader;
        loader.IsFullLoading = isSliced;
        loader.LoadObjects = work;
        EXPECT_EQ(loader.CountFrames(), frames) << work.size() << " items";
    }
}

TEST(Loader, ProgressFollowsTheWalkAndIsCompleteWhenItCallsBack) {
    WorkingLoader loader;
    loader.LoadObjects = {0, 0, 0, 0};
    loader.OnFinish = [&](Loader& finished) { loader.Seen.push_back(finished.Progress); };
    loader.CountFrames();
    // Four items make steps of a quarter, which floats hold exactly; the final 1 comes from the
    // callback.
    EXPECT_EQ(loader.Seen, (std::vector<float>{0, 0.25f, 0.5f, 0.75f, 1}));
}

TEST(Loader, WeightsAreSharesOfTheirSumAndBadOnesChangeNothing) {
    SceneSequenceMultiLoaderBase loader;
    // The sum is 4, so the shares are 0.25, 0.5 and 0.25.
    loader.SetProgressWeights(1, 2, 1);
    EXPECT_THROW(loader.SetProgressWeights(0, 0, 0), std::invalid_argument);
    // Refused for the negative weight alone, since the sum of 3 would be usable. The shares
    // checked below are still those of the first call.
    EXPECT_THROW(loader.SetProgressWeights(-1, 3, 1), std::invalid_argument);
    EXPECT_EQ(loader.WeightOfPreloadProgress(), 0.25f);
    EXPECT_EQ(loader.WeightOfLoadProgress(), 0.5f);
}

TEST(Loader, AnAgentHoldsItsAssetsInOrderAndNoneForAMissingOne) {
    FlowRig game;
    game.StartFlow();
    game.Build(R"([{"TemplateLoadAgent": {"LoadObjects": ["title/puppet.prefab", "no/such.prefab"]}}])");
    const auto* agent = game.Game.Scenes.FindFirst<TemplateLoadAgent>();
    ASSERT_TRUE(game.RunUntil([&] { return agent->Progress() == 1; }));
    // A missing asset keeps its place as an empty entry, so indices match those of LoadObjects,
    // and progress still reaches 1.
    ASSERT_EQ(agent->Assets().size(), 2u);
    EXPECT_EQ(agent->Assets()[0]->Prototype().Name(), "Puppet");
    EXPECT_FALSE(agent->Assets()[1]);
    game.TakeErrors("no/such");
}

class DiaryEvent : public Gameplay::Core::StateEvent {
public:
    // Takes over the described fields of StateEvent, such as TriggerRatio, which the machines
    // below set from JSON.
    static void Describe(Type<DiaryEvent>& type) { type.Inherit<StateEvent>(); }

private:
    void OnTriggerEvent(Animator&, const AnimatorStateInfo&, int) override { Diary::Current().push_back("trigger"); }
    void OnTransitionBegin(Animator&, const AnimatorStateInfo&, int) override { Diary::Current().push_back("leave"); }
};

TEST(StateEvent, FiresOnceAtItsPointOrOnceALoop) {
    const struct {
        // Two different loops: this one belongs to the animator state, while a "Loop" inside
        // Fields belongs to the event.
        std::string Fields, Loop;
        double LeftAfter;
        std::string Diary;
    } cases[] = {
        {R"("TriggerRatio": 0.5)", "true", 2.7, "trigger"},
        {R"("TriggerRatio": 0.5, "Loop": true)", "true", 2.7, "trigger trigger trigger"},
        {R"("TriggerRatio": 0, "Loop": true)", "true", 0.95, "trigger"},  // no new loop while it is being left
        {R"("TriggerRatio": 1.5)", "true", 1.2, ""},
        {R"("TriggerRatio": 0.8, "MustTrigger": true)", "false", 0.3, "trigger"},
        {R"("TriggerRatio": 0.8, "MustTrigger": true)", "true", 0.3, ""},
        {R"("UseTransitionEvent": true)", "false", 0.5, "trigger leave"},  // not for the transition into it
    };
    // The points are measured in loops of the state. Left after 2.7 s, a looping event at 0.5 has
    // fired at 0.5, 1.5 and 2.5. One at 1.5 is not reached when left after 1.2 s. MustTrigger
    // makes up for a missed point on leaving, but not in a looping state.
    for (const auto& [fields, loop, leftAfter, diary] : cases) {
        HeadlessGame game;
        game.Game.Types.Add<DiaryEvent>();
        game.Game.Content.Provide("machine.json", R"({"parameters": {"Go": true}, "states": {
            "Before": {"transitions": [{"to": "Play", "when": "Go", "duration": 0.1}]},
            "Play": {"loop": )" + loop + R"(, "DiaryEvent": {)" +
                                                      fields + R"(},
                     "transitions": [{"to": "After", "when": "!Go", "duration": 0.2}]},
            "After": {}}})");
        game.Build(R"([{"Animator": {"machine": "machine"}}])");
        game.Run(leftAfter);
        game.Game.Scenes.FindFirst<Animator>()->SetBool("Go", false);
        // Long enough for the 0.2 s transition to finish, so events fired while leaving are in the
        // diary as well.
        game.Run(0.5);
        EXPECT_EQ(Diary::Take(), diary) << fields;
    }
}

}  // namespace
}  // namespace Tavro
