/*
 * Sends messages between components that are wired up in scene text, over two separate buses:
 * MessageManager for MessageBroadcaster and MessageReceiver, and Messenger for the screen
 * components. A Counter stands at the receiving end and records the calls and texts that reach it.
 * Both buses outlive a single test, so the fixture empties them when it ends. The last test reads
 * the source of the message names and compares their hashes.
 */
#include "framework/message_components.h"

#include <regex>
#include <set>

#include "engine/core/type_registry.h"
#include "foundation/files.h"
#include "foundation/messenger.h"
#include "framework/framework.h"
#include "framework/message_cmd.h"
#include "framework/message_logger.h"
#include "support/headless_game.h"
#include "support/paths.h"

namespace Tavro::Gameplay::MessageSystem {

using Engine::ConsoleEntryType;
using Messenger = Foundation::Utilities::MessageManager;

namespace {

/// Counts what scenes wire to it.
class Counter : public Engine::Component {
public:
    // Scenes can only call what is registered here: "Counter.Count" in the scene text finds its
    // method by this name.
    static void Describe(Engine::Type<Counter>& type) {
        type.Operation("Count", &Counter::Count);
        type.Operation("Hear", &Counter::Hear);
    }
    void Count() { ++Calls; }
    // Texts are joined, so a message that is heard twice shows up as a doubled text.
    void Hear(std::string text) { Text += text; }
    int Calls = 0;
    std::string Text;
};

class MessageComponentsTest : public testing::Test {
protected:
    MessageComponentsTest() {
        Framework::RegisterFrameworkTypes(Game.Game.Types);
        Game.Game.Types.Add<Counter>();
        MessageLogger::InitializeOnLoadMethod();
    }
    ~MessageComponentsTest() override {
        MessageManager::Cleanup();
        Messenger::Cleanup();
    }

    Engine::HeadlessGame Game;
};

}  // namespace

TEST_F(MessageComponentsTest, ScenesSendAndHearMessagesWithoutCode) {
    Game.Build(R"([
        {"name": "Sender", "MessageBroadcaster": {"MessageCmd": "UIToDiamondShop"}},
        {"name": "Shop", "Counter": {},
         "MessageReceiver": {"MessageCmd": "UIToDiamondShop", "OnReceiverEvent": [{"on": "Shop", "call": "Counter.Count"}]}}
    ])");
    auto* sender = Game.Find("Sender")->Get<MessageBroadcaster>();
    const auto* counter = Game.Find("Shop")->Get<Counter>();
    sender->Broadcast();
    // The receiver listens without arguments, so the same name sent with an int passes it by and
    // the count stays at 1.
    MessageManager::Broadcast<int>("UIToDiamondShop", 1);
    EXPECT_EQ(counter->Calls, 1) << "a message with an argument is another one";
    Game.Find("Shop")->DestroyNow();
    // Destroying the object has taken its receiver off the bus, so this message finds nobody and
    // is logged as an error.
    sender->Broadcast();
    EXPECT_EQ(Game.Take(ConsoleEntryType::Error, "None object register MessageCmd: UIToDiamondShop."), 1);
}

TEST_F(MessageComponentsTest, AScreenListenerEndsWithItsObject) {
    Game.Build(R"([
        {"name": "Sender", "ScreenMessageBroadcaster": {"EventType": "News", "Message": "hello"}},
        {"name": "Board", "Counter": {},
         "MessageListener": {"EventType": "News", "OnListen": [{"on": "Board", "call": "Counter.Hear"}]}}
    ])");
    auto* sender = Game.Find("Sender")->Get<Framework::MessageSystem::ScreenMessageBroadcaster>();
    auto* listener = Game.Find("Board")->Get<Framework::MessageSystem::MessageListener>();
    sender->Broadcast();
    EXPECT_EQ(Game.Find("Board")->Get<Counter>()->Text, "hello");

    // A new event type moves the subscription: the old name is given up in the same call.
    listener->SetEventType("Other");
    EXPECT_FALSE(Messenger::HaveListener("News"));
    // The listener still believes it is subscribed to "Other"; leaving a name that the messenger
    // no longer knows must not stop it from joining the next.
    Messenger::Cleanup();
    listener->SetEventType("News");
    EXPECT_TRUE(Messenger::HaveListener("News")) << "also after a scene change has emptied the messenger";

    Game.Find("Board")->DestroyNow();
    EXPECT_FALSE(Messenger::HaveListener("News"));
    sender->Broadcast();
}

TEST_F(MessageComponentsTest, AScreenListenerNamedBeforeItsObjectIsActiveListensOnce) {
    const auto* scene = Game.Build(R"([
        {"name": "Board", "active": false, "Counter": {},
         "MessageListener": {"OnListen": [{"on": "Board", "call": "Counter.Hear"}]}}
    ])");
    auto* board = scene->Roots().front().get();
    // The name is set while the object is inactive, and activation follows. If both subscribed,
    // the text would be "hellohello".
    board->Get<Framework::MessageSystem::MessageListener>()->SetEventType("News");
    board->SetActive(true);
    Messenger::Broadcast<std::string>("News", "hello");
    EXPECT_EQ(board->Get<Counter>()->Text, "hello");
}

TEST_F(MessageComponentsTest, NamedEventsAnswerWhileTheReceiverIsEnabled) {
    Game.Build(R"([
        {"name": "Door", "Counter": {},
         "EventReceiver": {"EventObjects": [{"Name": "Open", "Event": [{"on": "Door", "call": "Counter.Count"}]}]}}
    ])");
    auto* receiver = Game.Find("Door")->Get<EventReceiver>();
    receiver->Receive("Open");
    receiver->Receive("Unknown");
    receiver->SetEnabled(false);
    receiver->Receive("Open");
    // Only the first of the three calls counts: the second names no event, and the third comes
    // while the receiver is disabled.
    EXPECT_EQ(Game.Find("Door")->Get<Counter>()->Calls, 1);
}

TEST_F(MessageComponentsTest, MisuseOfTheBusIsLogged) {
    constexpr Message<int> number{"Number"};
    number.AddListener([](int) {});
    EXPECT_EQ(Game.Take(ConsoleEntryType::Error), 0) << "the first listener of a name is no misuse";
    // The first listener fixes the argument types of a name, and a later one with others is
    // refused. The extra parentheses keep the macro from splitting at the commas of the template
    // arguments.
    EXPECT_THROW((MessageManager::AddListener<int, int>("Number", [](int, int) {})), std::invalid_argument);
    EXPECT_EQ(Game.Take(ConsoleEntryType::Error,
                        "Current listeners have type (int) and listener being added has type "
                        "(int, int)"),
              1);
    // Removing from an unknown name throws, whereas sending to a name without listeners, as below,
    // only leaves a warning.
    EXPECT_THROW(MessageManager::RemoveListener("Nobody", [] {}), std::out_of_range);
    EXPECT_EQ(Game.Take(ConsoleEntryType::Error, "\"Nobody\" but Messenger doesn't know"), 1);
    MessageCmd::Lobby_Ready.Broadcast(nullptr);
    EXPECT_EQ(Game.Take(ConsoleEntryType::Warning, "Broadcasting message \"Lobby_Ready\" but no listener found."), 1);
}

TEST(MessageCmdTest, EveryNameHasAHashOfItsOwn) {
    const auto source = Foundation::ReadFile(SourceDir() / "src/framework/message_cmd.h");
    ASSERT_TRUE(source);
    // Captures the quoted text, not the name of the constant, as the hash is made from the text.
    // The raw string needs its own delimiter because the pattern contains a bracket followed by a
    // quote.
    const std::regex name(R"re(\w+\{\s*"(\w+)"\};)re");
    std::set<int32_t> hashes;
    int names = 0;
    for (std::sregex_iterator at(source->begin(), source->end(), name), end; at != end; ++at, ++names)
        hashes.insert(StringToHash((*at)[1].str()));
    // Both counts rise with every new message name. If only the second falls short, two names
    // share a hash or a text.
    EXPECT_EQ(names, 76);
    EXPECT_EQ(hashes.size(), 76u);
    // A constant and its text may differ, so renaming the constant leaves the hash as it is.
    EXPECT_EQ(MessageCmd::TempBoosterPackAddReward.Name().Text, "BoosterPackAddReward");
    EXPECT_EQ(MessageCmd::UseCard.Name().Hash, 1516122391);
    EXPECT_EQ(MessageCmd::BadConnection.Name().Hash, -637303645);
}

}  // namespace Tavro::Gameplay::MessageSystem
