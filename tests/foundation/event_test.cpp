/*
 * Checks events, handlers and references that notice when the object they point to has ended.
 * Listeners derive from Tracked and call EndLifetime in their destructor; from then on handlers
 * bound to them are skipped and references to them read as empty. The tests cover order, removal,
 * and handlers that destroy things while an event is being told.
 */
#include "foundation/event.h"

#include <gtest/gtest.h>

namespace Tavro::Foundation {

namespace {

struct Listener : Tracked {
    std::vector<int>* Heard;
    int Factor = 1;
    explicit Listener(std::vector<int>* heard, int factor) : Heard(heard), Factor(factor) {}
    // The body of the most derived destructor runs before members and bases are destroyed, so the
    // end is announced while the object is still whole.
    ~Listener() { EndLifetime(); }
    void Hear(int value) { Heard->push_back(value * Factor); }
};

}  // namespace

TEST(Event, TellsInOrderAndRemovesTheLatestEqualHandler) {
    std::vector<int> heard;
    Event<int> event;
    Listener a(&heard, 1), b(&heard, 10);
    event.Add(&a, &Listener::Hear);
    event.Add(&b, &Listener::Hear);
    event.Add(&a, &Listener::Hear);
    event(1);
    EXPECT_EQ(heard, (std::vector{1, 10, 1}));
    heard.clear();
    // Of a, b, a the last a goes, leaving 2, 20; removing the first would give 20, 2.
    EXPECT_TRUE(event.Remove(&a, &Listener::Hear));
    event(2);
    EXPECT_EQ(heard, (std::vector{2, 20}));
}

TEST(Event, SurvivesChangesAndItsOwnEndInsideAHandler) {
    std::vector<int> heard;
    auto event = std::make_unique<Event<int>>();
    auto gone = std::make_unique<Listener>(&heard, 1);
    // The first handler destroys both the next handler's owner and the event itself, so the
    // running call can't rely on members of the event afterwards.
    event->Add([&](int) {
        gone.reset();
        event.reset();
    });
    event->Add(gone.get(), &Listener::Hear);
    event->Add([&](int value) { heard.push_back(-value); });
    (*event)(3);
    EXPECT_EQ(heard, std::vector{-3}) << "the handler whose owner went is skipped, the others still hear";
}

TEST(Handler, NotifyLeavesOutWhatIsNotThere) {
    std::vector<int> heard;
    auto listener = std::make_unique<Listener>(&heard, 1);
    const Handler<void(int)> none, single(listener.get(), &Listener::Hear);
    // Wrapping an empty std::function must give an empty handler, or Notify would throw
    // bad_function_call.
    const Handler<void(int)> fromEmpty = std::function<void(int)>();
    none.Notify(1);
    fromEmpty.Notify(1);
    EXPECT_THROW(none(1), std::bad_function_call);
    single.Notify(2);
    listener.reset();
    single.Notify(3);
    EXPECT_EQ(heard, std::vector{2});
}

TEST(Ref, ReadsAsNoneAfterTheEnd) {
    struct IThing {
        virtual ~IThing() = default;
    };
    struct Thing : Tracked, IThing {
        ~Thing() override { EndLifetime(); }
    };
    auto thing = std::make_unique<Thing>();
    Ref<Thing> ref(thing.get());
    // IThing is not Tracked itself, yet a reference through it must still notice the end of the
    // whole Thing.
    Ref<IThing> face(static_cast<IThing*>(thing.get()));
    EXPECT_EQ(face.Get(), thing.get());
    thing.reset();
    EXPECT_FALSE(ref);
    EXPECT_FALSE(face);
    EXPECT_THROW((void)*ref, std::logic_error);
}

}  // namespace Tavro::Foundation
