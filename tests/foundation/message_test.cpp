/*
 * Checks messages sent by name to listeners whose argument types must match. Typed Message
 * constants wrap the static MessageManager, which works on top of HashMessageManager; a second,
 * stricter MessageManager in Foundation::Utilities throws where the first returns false. Listeners
 * are held in static state, so the fixture cleans up both managers after each test. Hooks on both
 * layers show the order in which a broadcast passes through them.
 */
#include <gtest/gtest.h>

#include <optional>

#include "foundation/message_manager.h"
#include "foundation/messenger.h"

namespace Tavro::Gameplay::MessageSystem {

namespace {

constexpr Message<float> Remain{"Remain"};
constexpr Message<std::string, bool, int> Many{"Many"};

struct Listener : Foundation::Tracked {
    ~Listener() { EndLifetime(); }
    void Hear(float seconds) { Heard.push_back(seconds); }
    std::vector<float> Heard;
};

class MessageTest : public testing::Test {
protected:
    // The handlers of many tests capture locals by reference. Cleaning up here keeps a later test
    // from calling them after those locals are gone.
    ~MessageTest() override {
        MessageManager::Cleanup();
        Foundation::Utilities::MessageManager::Cleanup();
    }
};

}  // namespace

TEST_F(MessageTest, NamesHashOverTheirUtf16Units) {
    // The values fit h = h * 31 + unit: "abc" gives 97, then 3105, then 96354. Large results wrap
    // in 32 bits and may be negative. The last name is a single UTF-16 unit, so its hash is that
    // unit; hashing its UTF-8 bytes would differ.
    const std::pair<const char*, int32_t> cases[] = {
        {"", 0}, {"abc", 96354}, {"UseCard", 1516122391}, {"BadConnection", -637303645}, {"火", 0x706B}};
    for (const auto& [name, hash] : cases)
        EXPECT_EQ(StringToHash(name), hash) << name;
}

TEST_F(MessageTest, ReachesOnlyListenersOfExactlyItsArguments) {
    Listener listener;
    Remain.AddListener(&listener, &Listener::Hear);
    Remain.AddListener(&listener, &Listener::Hear);
    // The typed constant converts the int 2 to float before sending. The calls by bare name below
    // fix their own argument types, match no listener and return false.
    EXPECT_TRUE(Remain.Broadcast(2));
    EXPECT_FALSE(MessageManager::Broadcast("Remain"));
    EXPECT_FALSE(MessageManager::Broadcast<int>("Remain", 3));
    EXPECT_EQ(listener.Heard, (std::vector{2.0f, 2.0f}));
    // A broadcast with the wrong types merely returns false, but adding a listener with other
    // types than those present is an error.
    EXPECT_THROW(MessageManager::AddListener<int>("Remain", [](int) {}), std::invalid_argument);
    EXPECT_EQ(MessageManager::TryGetListenerType("Remain").Name(), "(float)");

    Remain.RemoveListener(&listener, &Listener::Hear);
    EXPECT_TRUE(Remain.Broadcast(1));
    EXPECT_EQ(listener.Heard.size(), 3u) << "one removal takes out one of two equal handlers";
    Remain.RemoveListener(&listener, &Listener::Hear);
    EXPECT_FALSE(Remain.HaveListener());
    // The last removal also forgets the name, so one more is out of range instead of being
    // ignored.
    EXPECT_THROW(Remain.RemoveListener(&listener, &Listener::Hear), std::out_of_range);

    std::string heard;
    Many.AddListener([&](const std::string& text, bool flag, int number) {
        heard = text + (flag ? "+" : "-") + std::to_string(number);
    });
    EXPECT_TRUE(Many.Broadcast("text", true, 7)) << "a literal travels as a text";
    EXPECT_EQ(heard, "text+7");
}

TEST_F(MessageTest, AnEmptyHandlerIsAFlagThatNobodyHears) {
    constexpr MessageFlag flag{"IsOtherPlayerInfo"};
    EXPECT_FALSE(flag.IsSet());
    // Setting the flag registers a handler with nothing to call. That is enough for HaveListener,
    // but a broadcast reaches nobody and there is no listener type to report.
    flag.Set();
    EXPECT_TRUE(MessageManager::HaveListener("IsOtherPlayerInfo"));
    EXPECT_FALSE(MessageManager::Broadcast("IsOtherPlayerInfo"));
    EXPECT_FALSE(MessageManager::TryGetListenerType("IsOtherPlayerInfo"));
    flag.Clear();
    EXPECT_FALSE(flag.IsSet());
}

TEST_F(MessageTest, ChangesDuringABroadcastCountFromTheNextOne) {
    std::string ran;
    // The handler has to name itself for its own removal, so it lives in an optional that is
    // filled after the lambda can refer to it.
    std::optional<MessageHandler<>> self;
    const MessageHandler<> late([&] { ran += "late "; });
    self = MessageHandler<>([&] {
        ran += "self ";
        // The running broadcast keeps the list it began with: "rest" is still reached and "late"
        // is not. From the next one on, "late" comes after "rest".
        MessageManager::RemoveListener("M", *self);
        MessageManager::AddListener("M", late);
    });
    MessageManager::AddListener("M", *self);
    MessageManager::AddListener("M", [&] { ran += "rest "; });
    MessageManager::Broadcast("M");
    EXPECT_EQ(ran, "self rest ");
    ran.clear();
    MessageManager::Broadcast("M");
    EXPECT_EQ(ran, "rest late ");
}

TEST_F(MessageTest, AListenerThatEndedLeavesNothingBehind) {
    {
        Listener listener;
        Remain.AddListener(&listener, &Listener::Hear);
    }
    // Nobody removed the listener; its destructor alone must be enough for the name to count as
    // unused.
    EXPECT_FALSE(Remain.Broadcast(1));
    EXPECT_FALSE(Remain.HaveListener());
    // This would throw invalid_argument if the float signature of the ended listener were still on
    // record.
    MessageManager::AddListener<int>("Remain", [](int) {});
}

TEST_F(MessageTest, HooksTellOfEachCallInBothLayers) {
    std::string told;
    // The hooks pass different arguments, so the returned lambda accepts any. It copies the word,
    // since the parameter ends with this call, and refers to told, which lives on.
    const auto note = [&](std::string what) { return [&told, what](auto&&...) { told += what + " "; }; };
    const auto removed = [&](const MessageName& name, HandlerType) {
        // Asking at the moment the hook runs shows whether the removal is already complete by
        // then; "gone" is expected.
        told += name.Text;
        told += MessageManager::HaveListener(name) ? " stays " : " gone ";
    };
    using Core = HashMessageManager;
    const auto a = MessageManager::OnBroadcastStartEvent.Add(note("start"));
    const auto b = Core::OnBroadcastStartEvent.Add(note("core-start"));
    const auto c = Core::OnBroadcastingEvent.Add(note("run"));
    const auto d = Core::OnBroadcastEndEvent.Add(note("core-end"));
    const auto e = MessageManager::OnListenerRemoveEndEvent.Add(removed);
    // This one is kept as a handler so that it can be removed by equality; the others are removed
    // by what Add returned.
    Foundation::Handler<void(const MessageName&)> end(note("end"));
    const MessageHandler<> handler([&] { MessageManager::OnBroadcastEndEvent.Add(end); });

    MessageManager::AddListener("M", handler);
    MessageManager::Broadcast("M");
    EXPECT_EQ(told, "start core-start run core-end end ") << "a hook added by a handler hears the end of its broadcast";
    told.clear();
    MessageManager::RemoveListener("M", handler);
    MessageManager::Broadcast("M");
    // Without a listener only "run" is missing: the start and end hooks of both layers fire all
    // the same.
    EXPECT_EQ(told, "M gone start core-start core-end end ");

    // The hooks are static while told is local, so each is taken off before the test returns.
    MessageManager::OnBroadcastStartEvent.Remove(a);
    Core::OnBroadcastStartEvent.Remove(b);
    Core::OnBroadcastingEvent.Remove(c);
    Core::OnBroadcastEndEvent.Remove(d);
    MessageManager::OnListenerRemoveEndEvent.Remove(e);
    MessageManager::OnBroadcastEndEvent.Remove(end);
}

TEST_F(MessageTest, CleanupSparesWhatIsPermanent) {
    // The handler captures nothing, so it can outlive this test: the fixture's Cleanup spares it
    // as well.
    MessageManager::AddListener("Permanent", [] {});
    MessageManager::AddListener("Passing", [] {});
    MessageManager::MarkAsPermanent("Permanent");
    MessageManager::Cleanup();
    EXPECT_TRUE(MessageManager::Broadcast("Permanent"));
    EXPECT_FALSE(MessageManager::HaveListener("Passing"));
}

TEST_F(MessageTest, TheScreensMessengerIsStrict) {
    using Messenger = Foundation::Utilities::MessageManager;
    std::string heard;
    const MessageHandler<std::string> hear([&](const std::string& text) { heard += text; });
    // Hands back the text of the error for an exact comparison, or an empty text if nothing was
    // thrown. Exceptions that are no logic_error pass through and fail the test.
    const auto complaint = [](const auto& call) -> std::string {
        try {
            call();
        } catch (const std::logic_error& error) {
            return error.what();
        }
        return "";
    };
    // With no listener at all even the strict messenger stays silent; it throws only once
    // listeners of another signature are there.
    Messenger::Broadcast("Lobby");
    Messenger::AddListener<std::string>("Lobby", hear);
    Messenger::Broadcast<std::string>("Lobby", "hello");
    EXPECT_EQ(heard, "hello");
    EXPECT_THROW(Messenger::Broadcast("Lobby"), Messenger::BroadcastException);
    EXPECT_THROW((Messenger::Broadcast<int, int>("Lobby", 1, 2)), Messenger::BroadcastException);
    EXPECT_EQ(complaint([] { Messenger::AddListener("Lobby", [] {}); }),
              "Attempting to add listener with inconsistent signature for event type Lobby. Current listeners have "
              "type (std.string) and listener being added has type ()");
    Messenger::Cleanup();
    EXPECT_EQ(complaint([&] { Messenger::RemoveListener<std::string>("Lobby", hear); }),
              "Attempting to remove listener for type \"Lobby\" but Messenger doesn't know about this event type.");
    EXPECT_EQ(heard, "hello");
}

}  // namespace Tavro::Gameplay::MessageSystem
