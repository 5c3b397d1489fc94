#include "framework/singleton.h"

#include "support/headless_game.h"

namespace Tavro::Framework {

namespace {

class Service : public Singleton<Service> {
public:
    static inline int Ended = 0, HostEnds = 0;

private:
    void OnDestroy() override {
        Singleton::OnDestroy();
        ++Ended;
    }
};

class SceneService : public SceneSingleton<SceneService> {};

}  // namespace

TEST(SingletonTest, MakesOneServiceThatOutlivesScenesAndEndsWithTheGame) {
    Service::Ended = Service::HostEnds = 0;
    {
        Engine::HeadlessGame game;
        game.Game.Content.Provide("Scenes/Next.json", "[]");
        int updates = 0;
        SingletonHost::Current().OnUpdate.Add([&] { ++updates; });
        Service* service = Service::Instance();
        ASSERT_NE(service, nullptr);
        EXPECT_EQ(Service::Instance(), service);
        EXPECT_EQ(&service->Object(), SingletonHost::Instance());
        EXPECT_EQ(SingletonHost::Instance()->Name(), "Singleton");
        game.Game.Scenes.Load("Next");
        game.Frame(3);
        EXPECT_EQ(Service::Instance(), service);
        EXPECT_EQ(updates, 3);

        Service* second = Engine::SceneObject::Create("Stray")->AddComponent<Service>();
        EXPECT_NE(second, nullptr);
        game.Frame(1);
        EXPECT_EQ(Service::Ended, 1) << "a second one removes itself";
        EXPECT_EQ(Service::Instance(), service) << "and leaves the first in place";

        Engine::SceneObject::DestroyNow(service);
        EXPECT_EQ(Service::Instance(), nullptr) << "once it has ended it isn't made again";
        SingletonHost::Current().OnDestroyed.Add([] { ++Service::HostEnds; });
    }
    EXPECT_EQ(Service::HostEnds, 1);
    Engine::HeadlessGame next;
    EXPECT_NE(Service::Instance(), nullptr) << "another game starts anew";
}

TEST(SingletonTest, AServiceOfASceneGoesWithIt) {
    Engine::HeadlessGame game;
    game.Game.Content.Provide("Scenes/Next.json", "[]");
    game.Game.Scenes.Load("Next");
    game.Frame(2);
    const Engine::Ref<SceneService> first = SceneService::Instance();
    ASSERT_TRUE(first);
    game.Game.Scenes.Load("Next");
    game.Frame(2);
    EXPECT_FALSE(first);
    EXPECT_NE(SceneService::Instance(), nullptr);
}

TEST(KeeperTest, KnowsTheFirstObjectOfAName) {
    Engine::HeadlessGame game;
    auto* first = Engine::SceneObject::Create("Flow");
    first->AddComponent<Keeper>();
    Engine::SceneObject::Create("Flow")->AddComponent<Keeper>();
    EXPECT_EQ(Keeper::GetInstance("Flow"), first);
    EXPECT_EQ(Keeper::GetInstance("Other"), nullptr);
    EXPECT_EQ(game.Take(Engine::ConsoleEntryType::Exception, "There is a kept object named \"Flow\""), 1);
}

TEST(UIUpdateAgentTest, TheLatestOneIsKnownWhileItLives) {
    using Gameplay::Core::UIUpdateAgent;
    Engine::HeadlessGame game;
    EXPECT_EQ(UIUpdateAgent::Instance(), nullptr);
    auto* first = Engine::SceneObject::Create("First")->AddComponent<UIUpdateAgent>();
    auto* second = Engine::SceneObject::Create("Second")->AddComponent<UIUpdateAgent>();
    first->Object().DestroyNow();
    EXPECT_EQ(UIUpdateAgent::Instance(), second);
    second->Object().DestroyNow();
    EXPECT_EQ(UIUpdateAgent::Instance(), nullptr);
}

}  // namespace Tavro::Framework
