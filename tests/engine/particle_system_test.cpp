/*
 * Runs particle systems in game time and checks how many particles they hold and where. The tests
 * start from Make, whose system already plays but emits nothing, and set just what they need.
 * Emission and life are separate: IsPlaying ends with emission, while IsAlive lasts as long as
 * there are particles. Expected counts follow from the times, so the lengths of the runs matter.
 */
#include "engine/render/particle_system.h"

#include <gtest/gtest.h>

#include "support/headless_game.h"

namespace Tavro::Engine {
namespace {

class ParticleSystemTest : public testing::Test {
protected:
    /// One that emits nothing by itself and whose particles stand still for 10 s.
    ParticleSystem* Make(const std::string& name, SceneObject* parent = nullptr) {
        auto* system = SceneObject::Create(name, parent)->AddComponent<ParticleSystem>();
        system->Rate = 0;
        system->Shape = ParticleShape::Point;
        system->StartLifetime = 10;
        system->StartSpeed = 0;
        return system;
    }

    HeadlessGame Game;
};

TEST_F(ParticleSystemTest, EmitsByRateAndBurstsAfterItsDelayUntilItsTurnEnds) {
    auto* system = Make("Sparks");
    // The system plays as soon as it is made; stopping it first lets the delay and the bursts
    // count from Play.
    system->Stop();
    system->Rate = 10;
    system->Bursts = {{0, 5}, {0.5f, 7}};
    system->StartDelay = 1;
    system->Duration = 2;
    system->Loop = false;
    system->Play();

    Game.Run(0.9);
    EXPECT_EQ(system->Particles().size(), 0u);
    Game.Run(0.35);  // a quarter of a second after the delay
    // 0.25 s into its turn there are the burst of 5 and 10 x 0.25 = 2.5, of which 2 are whole. At
    // 0.75 s it is 7 of 7.5 and both bursts, and the full 2 s give 20.
    EXPECT_EQ(system->Particles().size(), 5u + 2u);
    Game.Run(0.5);
    EXPECT_EQ(system->Particles().size(), 5u + 7u + 7u);
    Game.Run(5);
    EXPECT_EQ(system->Particles().size(), 5u + 7u + 20u);
    EXPECT_FALSE(system->IsPlaying());
    EXPECT_TRUE(system->IsAlive()) << "the last ones still live";
    Game.Run(10);
    EXPECT_FALSE(system->IsAlive());
}

TEST_F(ParticleSystemTest, ALoopRepeatsItsBurstsAndStopsAtTheGreatestCount) {
    auto* system = Make("Rain");
    system->Duration = 0.5f;
    system->Bursts = {{0.25f, 4}};
    system->MaxCount = 10;
    // Turns of 0.5 s put bursts at 0.25, 0.75 and 1.25 s: two of 4 by now, while the third would
    // make 12 and is cut to 10.
    Game.Run(1.1);
    EXPECT_EQ(system->Particles().size(), 8u);
    Game.Run(1);
    EXPECT_EQ(system->Particles().size(), 10u);
    system->Stop();
    EXPECT_EQ(system->Particles().size(), 10u) << "those that live go on";
    system->Clear();
    EXPECT_FALSE(system->IsAlive());
}

TEST_F(ParticleSystemTest, OthersMayMoveEachParticle) {
    auto* system = Make("Moths");
    system->Emit(2);
    system->Particles()[1].Velocity = {0, 2, 0};
    system->Particles()[0].RemainingLifetime = 0.1f;
    Game.Run(0.5);
    // The first particle died at 0.1 s, so the other has moved to index 0. It rose 2 x 0.5 = 1,
    // and its age is a share of its life: 0.5 of 10 s is 0.05.
    ASSERT_EQ(system->Particles().size(), 1u);
    EXPECT_NEAR(system->Particles()[0].Position.y, 1, 0.05f);
    EXPECT_NEAR(system->Particles()[0].Age(), 0.05f, 0.01f);
}

TEST_F(ParticleSystemTest, LocalParticlesMoveWithTheObjectAndThoseOfTheWorldStay) {
    auto* local = Make("Local");
    auto* world = Make("World");
    world->Space = ParticleSpace::World;
    for (auto* system : {local, world}) {
        system->Object().SetPosition({1, 0, 0});
        system->Emit(1);
        system->Object().SetPosition({5, 0, 0});
    }
    // A point shape emits at the object itself, so both particles begin at x = 1, and the local
    // one goes along to 5.
    EXPECT_NEAR(local->WorldBounds().Center.x, 5, 1e-4f);
    EXPECT_NEAR(world->WorldBounds().Center.x, 1, 1e-4f);
}

TEST_F(ParticleSystemTest, ParticlesOfWhatGrowsFromNothingAreSeenOnceItHasGrown) {
    auto* system = Make("Arrival");
    system->Gravity = 1;
    system->Object().SetPosition({3, 0, 0});
    // A place in the world can't be turned into the object's own space while its scale is 0; the
    // centre must still come out at x = 3 afterwards.
    system->Object().SetLocalScale(Vec3(0));
    system->Emit(1);
    Game.Run(0.1);
    system->Object().SetLocalScale(Vec3(1));
    EXPECT_NEAR(system->WorldBounds().Center.x, 3, 1e-4f);
}

TEST_F(ParticleSystemTest, ADyingParticleLetsAnotherSystemEmitInItsPlace) {
    auto* rocket = Make("Rocket");
    auto* stars = Make("Stars");
    stars->Object().SetPosition({-8, 0, 0});
    rocket->StartLifetime = 0.5f;
    rocket->SubEmitters = {{stars, ParticleMoment::Death, 6}};
    rocket->Object().SetPosition({0, 3, 0});
    rocket->Emit(1);
    Game.Run(0.4);
    EXPECT_EQ(stars->Particles().size(), 0u);
    Game.Run(0.2);
    ASSERT_EQ(stars->Particles().size(), 6u);
    // The stars come out where the rocket's particle died, not at their own object at x = -8.
    EXPECT_LT(glm::distance(stars->WorldBounds().Center, Vec3(0, 3, 0)), 1e-4f);

    rocket->SubEmittersOn = false;
    rocket->Emit(1);
    Game.Run(0.6);
    EXPECT_EQ(stars->Particles().size(), 6u);
}

TEST_F(ParticleSystemTest, PlaysStopsAndCountsAsAliveWithItsChildren) {
    auto* parent = Make("Parent");
    auto* child = Make("Child", &parent->Object());
    // Stop, Play and IsAlive take in the children unless given false. A stopped child can still
    // emit by hand, which makes the parent count as alive.
    parent->Stop();
    EXPECT_FALSE(child->IsPlaying());
    child->Emit(1);
    EXPECT_TRUE(parent->IsAlive());
    EXPECT_FALSE(parent->IsAlive(false));
    parent->Play(false);
    EXPECT_FALSE(child->IsPlaying());
}

TEST_F(ParticleSystemTest, AnObjectThatIsUsedAgainShowsNothingOfItsLastTime) {
    auto* spark = Make("Spark");
    spark->Loop = false;
    spark->Bursts = {{.Time = 0, .Count = 3}};
    spark->Play();
    Game.Run(0.1);
    ASSERT_EQ(spark->Particles().size(), 3u);
    // Switching the object off has to drop its particles, or the next burst of 3 would make 6.
    spark->Object().SetActive(false);
    spark->Object().SetActive(true);
    EXPECT_EQ(spark->Particles().size(), 0u);
    spark->Play();
    Game.Run(0.1);
    EXPECT_EQ(spark->Particles().size(), 3u);
}

}  // namespace
}  // namespace Tavro::Engine
