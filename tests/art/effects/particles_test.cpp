/*
 * Checks the components that rewrite the particles of a system or show objects in their place.
 * OpenWith builds a system whose own simulation stands still and puts in one particle of known
 * age, so a change after a frame comes from the component under test. Random choices follow from
 * the seed of the particle, which lets the tests work out the same number beforehand. The last
 * test covers a growing array by itself and needs no scene.
 */
#include "art/effects/fixed_size_array.h"
#include "art/effects/particles/crowd_anime_particle.h"
#include "art/effects/particles/particle_fixer.h"
#include "support/art_test.h"

namespace Tavro::Engine {
namespace {

class ParticleRulesTest : public ArtTest {
protected:
    /// A system that stands still, turned a quarter, with one particle at (2, 0, 0) that is 2.25 of 3 seconds old.
    Particle& OpenWith(const std::string& components, const std::string& space = "Local") {
        Open(R"([{"name": "Eye", "rotation": [30, 0, 0], "Camera": {}}, {"name": "Goal", "position": [0, 0, 2]},
                 {"name": "Swarm", "rotation": [0, 90, 0],
                  "ParticleSystem": {"simulationSpeed": 0, "maxCount": 3, "space": ")" +
             space + "\"}, " + components + "}]");
        // The particle is added after the scene opens. The reference points into the list of the
        // system, so it is good until the list grows or another scene is opened.
        return Living().emplace_back(Particle{
            .Position = {2, 0, 0}, .Velocity = {0, 1, 0}, .StartLifetime = 3, .RemainingLifetime = 0.75f, .Seed = 7});
    }
    std::vector<Particle>& Living() { return The<ParticleSystem>("Swarm").Particles(); }
    static Quat TurnOf(const Particle& particle) { return AngleAxis(particle.Rotation, particle.Axis); }

    // The first number drawn from the particle's seed, with which the rules choose between a
    // maximum and a minimum. It runs from the maximum at 0 to the minimum at 1.
    const float Variant = Foundation::Random(7).NextFloat();
    // A curve of slope 1 from 0 to 9, which gives back the time it is asked for.
    const std::string Rising = "[[0, 0, 1, 1], [9, 9, 1, 1]]";
};

TEST_F(ParticleRulesTest, TheFixerPlacesParticlesByEachKindOfClipTime) {
    // The age of 2.25 is 0.75 of the lifetime. Normalized to a clip of 2 that is 1.5, played once
    // it stays 2.25, and looped it leaves 0.25.
    const std::pair<const char*, float> times[] = {
        {"NormalizeToLifetime", 1.5f}, {"SourceTime_Once", 2.25f}, {"SourceTime_Loop", 0.25f}};
    for (const auto& [type, time] : times) {
        const Particle& particle =
            OpenWith(R"("ParticleFixer": {"UserPSystem": ".", "UserPositionType": "Between_2_Curve_Max_Min",
            "NormalizeClipTime": 2, "PosYMin": 1, "PosYStart": 4, "PosXMax": )" +
                     Rising + R"(, "PosXMin": )" + Rising + R"(, "UserClipTimeType": ")" + type + "\"}");
        Game.Frame(2);
        // Both x curves are the same, so x shows the clip time whatever the random choice. For y
        // the choice between 0 and 1 is multiplied by the start of 4.
        EXPECT_TRUE(Near(particle.Position, {time, 4 * Variant, 0})) << type;
    }
}

TEST_F(ParticleRulesTest, WhatTheGameDrawsByChanceDoesNotFollowFromItsParticles) {
    OpenWith(R"("ParticleFixer": {"UserPSystem": ".", "UserSpaceForceType": "Point", "ForceTransform": "Goal"})");
    // The generator is set after the scene has opened, so that just the two frames below could
    // draw from it. The next number must still be its first.
    Game.Game.Random = Foundation::Random(1);
    Game.Frame(2);
    EXPECT_EQ(Game.Game.Random.NextBits(), Foundation::Random(1).NextBits());
}

TEST_F(ParticleRulesTest, ForcesFallWithTheSquareOfTheDistanceInBothComponentsAndSpaces) {
    // In the system's space the goal is at (-2, 0, 0), and its line runs through the particle.
    const struct {
        const char *Fixer, *Crowd, *Space;
        Vec3 Velocity;
    } cases[] = {{"OFF", "OFF", "Local", {0, 1, 0}},
                 {"Point", "Point", "Local", {0.25f, 1, 0}},
                 {"Time_Curve_Point", "Point_Time", "Local", {0.1875f, 1, 0}},
                 {"Point", "Point", "Custom", {0.35355f, 1, -0.35355f}},
                 {"Zaxis_Line", "Zaxis_Line", "World", {1, 1, 0}},
                 {"Time_Curve_Zaxis_Line", "Zaxis_Line_Time", "World", {0.75f, 1, 0}},
                 {"Zaxis_Line", "Zaxis_Line", "Local", {0, 0, 0}}};
    for (const auto& force : cases) {
        // Both heads leave their braces open for the common settings. The two components use
        // different names for the same timed forces.
        for (const std::string& head :
             {Foundation::Format(R"("ParticleFixer": {{"UserSpaceForceType": "{0}")", force.Fixer),
              Foundation::Format(R"("children": [{{"name": "Bee"}}], "CrowdAuthor": {{}},
                                            "CrowdAnimeParticle": {{"SourceObj": "Bee", "UserSpaceForceType": "{0}")",
                                 force.Crowd)}) {
            SCOPED_TRACE(head + force.Space);
            const Particle& particle = OpenWith(
                head + R"(, "UserPSystem": ".", "StartForceVal": 256, "ScaleForceOverLifetime": )" + Rising + "}",
                force.Space);
            Game.Frame();
            EXPECT_EQ(particle.Velocity, Vec3(0, 1, 0)) << "no force before it has a centre";
            // The centre is set after a first frame, which has to pass without one and leave the
            // velocity alone.
            The<TechArt::ParticleRules>("Swarm").ForceTransform = &At("Goal");
            Game.Frame();
            EXPECT_TRUE(Near(particle.Velocity, force.Velocity));
        }
    }
}

TEST_F(ParticleRulesTest, APulledParticleStopsOnTheCentreAndRatherThanLeapOverIt) {
    OpenWith(R"("ParticleFixer": {"UserPSystem": ".", "UserSpaceForceType": "Point", "ForceTransform": "Goal"})",
             "World");
    // The first particle is on the centre. The second is 0.05 away, where a force of 10 / 0.0025 =
    // 4000 would carry it far past the centre in one frame, so it is stopped instead. The third,
    // at distance 1, simply gains 10 / 64 towards the centre.
    Living() = {{.Position = {0, 0, 2}}, {.Position = {0, 0.05f, 2}}, {.Position = {0, 1, 2}}};
    Game.Frame();
    EXPECT_EQ(Living()[0].Velocity, Vec3(0));
    EXPECT_EQ(Living()[1].Velocity, Vec3(0));
    EXPECT_TRUE(Near(Living()[2].Velocity, {0, -10 / 64.0f, 0}));
}

TEST_F(ParticleRulesTest, ParticlesAndCopiesTurnTheNamedAxisToSpeedOrTarget) {
    const float half = std::sqrt(0.5f);
    const struct {
        const char *Rule, *Space;
        // The start angle lies between 0 and 90 degrees about y, so it is 90 times the variant,
        // and local space adds the quarter turn of the system. For the target, the particle is at
        // (2, 0, 0) in world space and looks along the diagonal to (0, 0, 2). In local space it is
        // at (0, 0, -2) and looks straight along z.
        Vec3 Axis, InWorld;
    } cases[] = {{"EulerAngle", "World", {0, 0, 1}, FromEuler({0, 90 * Variant, 0}) * Vec3(0, 0, 1)},
                 {"EulerAngle", "Local", {0, 0, 1}, FromEuler({0, 90 + 90 * Variant, 0}) * Vec3(0, 0, 1)},
                 {"Local_Z_to_Speed_Dir", "Local", {0, 0, 1}, {0, 1, 0}},
                 {"Local_Y_to_Speed_Dir", "World", {0, 1, 0}, {0, 1, 0}},
                 {"Local_X_to_Speed_Dir", "World", {1, 0, 0}, {0, 1, 0}},
                 {"Local_Z_Look_At_Target", "Local", {0, 0, 1}, {0, 0, 1}},
                 {"Local_Y_Look_At_Target", "World", {0, 1, 0}, {-half, 0, half}},
                 {"Local_X_Look_At_Target", "World", {1, 0, 0}, {-half, 0, half}}};
    for (const auto& turn : cases) {
        SCOPED_TRACE(std::string(turn.Rule) + turn.Space);
        // One rule text serves both components, so the copy and the particle are turned in the
        // same scene and compared with the same direction.
        const std::string rule = R"("UserPSystem": ".", "TargetTfmForLookAt": "Goal", "RotationStartMin": [0, 90, 0],
                                    "UserRotationType": ")" +
                                 std::string(turn.Rule) + "\"}";
        const Particle& particle = OpenWith(R"("children": [{"name": "Bee"}], "CrowdAuthor": {},
            "CrowdAnimeParticle": {"SourceObj": "Bee", )" +
                                                rule + R"(, "ParticleFixer": {)" + rule,
                                            turn.Space);
        Game.Frame();
        const Mat4 toWorld = The<ParticleSystem>("Swarm").SpaceToWorld();
        EXPECT_TRUE(Near(At("Bee").Rotation() * turn.Axis, turn.InWorld));
        EXPECT_TRUE(Near(At("Bee").Position(), Vec3(toWorld * Vec4(2, 0, 0, 1))));
        // The rotation of a particle is relative to the space of its system and has to be taken to
        // world space first, unlike that of the copy.
        EXPECT_TRUE(Near(glm::mat3(toWorld) * (TurnOf(particle) * turn.Axis), turn.InWorld));
    }
    const Particle& spun = OpenWith(R"("ParticleFixer": {"UserPSystem": ".", "UserRotationType": "Local_Y_to_Speed_Dir",
        "UserRotationAxis": "Local_Y", "UserRotationTimeType": "Curve_Max", "RotateMaxOverLifetime": )" +
                                    Rising + "}");
    Game.Frame();
    // Whole turns drop out, which leaves 270 degrees about y and takes z to -x.
    EXPECT_TRUE(Near(TurnOf(spun) * Vec3(0, 0, 1), {-1, 0, 0})) << "three and three quarter turns";
}

TEST_F(ParticleRulesTest, ACrowdShowsACopyForEachParticleInItsSizeColourAndMomentOfTheAnimation) {
    const struct {
        const char *Rig, *Rule;
        // The clip is 1.8 long and the age 2.25, so the time is 1.25 clips: held at 1 when played
        // once and 0.25 when looped. Normalized it is the lived share, 0.75. The Animator is
        // expected at 0.75 under the loop rule too.
        float Time;
    } cases[] = {{"ClipPlayer", "Source_Time_Once", 1},
                 {"ClipPlayer", "Source_Time_Loop", 0.25f},
                 {"ClipPlayer", "Normalize_Time", 0.75f},
                 {"Animator", "Source_Time_Loop", 0.75f}};
    for (const auto& [rig, rule, time] : cases) {
        SCOPED_TRACE(std::string(rig) + rule);
        const bool isClip = rig == std::string("ClipPlayer");
        OpenWith(std::string(R"("children": [{"template": "figures/moss_bear", "name": "Bear", )") +
                 (isClip ? R"("ClipPlayer": {"clips": ["figures/moss_bear:Move"], "speed": 0})"
                         : R"("Animator": {"machine": "Animations/Symbol:figures/moss_bear", "speed": 0})") +
                 R"(}], "CrowdAuthor": {}, "CrowdAnimeParticle": {"SourceObj": "Bear", "SourceTimeLength": 1.8,
                    "UserSizeType": "Between_2_Curve_Max_Min", "SizeMaxOverLifetime": 2, "SizeMinOverLifetime": 3,
                    "UserColorType": "Gradient_Max", "ColorMaxOverLifetime": [[0, "#000000"], [1, "#FFFFFF"]],
                    "UserAnimePlayType": ")" +
                 rule + "\"}");
        EXPECT_EQ(Logged(isClip ? "Rig Lagecy" : "Rig Animator"), 1);
        // The second particle has the same seed, and so the same size, but gets a red start colour
        // that tells it from the first.
        Living().push_back(Living().front());
        Living().back().StartColour = {1, 0, 0, 1};
        Game.Frame(2);
        // The source itself stands for the first particle and copies for the others, up to the
        // system's maximum of 3. The third has no particle and is inactive.
        ASSERT_EQ(At("Swarm").ChildCount(), 3u);
        EXPECT_FALSE(At("Swarm").Child(2)->IsActive());
        const SceneObject& copy = *At("Swarm").Child(1);
        EXPECT_TRUE(Near(copy.LocalScale(), Vec3(2 + Variant)));
        // The gradient is a grey of 0.75 at this age, multiplied by the red of the particle.
        EXPECT_TRUE(Near(copy.GetInChildren<Renderer>()->SharedMaterial()->Get<Vec4>("_Color"), {0.75f, 0, 0, 1}));
        EXPECT_NEAR(isClip ? copy.Get<ClipPlayer>()->NormalizedTime("Move")
                           : copy.Get<Animator>()->CurrentState().NormalizedTime,
                    time, 1e-3f);
    }
    // A copy destroyed from outside must upset neither the next frame nor the clearing, which
    // leaves just the source. The frame after the clearing has no check but has to run through.
    At("Swarm").Child(1)->DestroyNow();
    Game.Frame();
    The<TechArt::CrowdAnimeParticle>("Swarm").ClearCacheObj();
    EXPECT_EQ(Logged("Delete Cache Obj"), 1);
    EXPECT_EQ(At("Swarm").ChildCount(), 1u);
    Game.Frame();
}

TEST_F(ParticleRulesTest, MeshParticlesFaceTheCameraAndRollTheShortWay) {
    for (const char* space : {"Local", "World"}) {
        const Particle& particle =
            OpenWith(R"("ParticleMeshBillbaord": {"UserParticleSystem": ".", "UserRotType": "StartRotAndSpeed",
            "StartRotMax": 350, "StartRotMin": 10, "RotSpeedMax": 40, "RotSpeedMin": 40})",
                     space);
        Game.Frame();
        const Quat inWorld = glm::quat_cast(The<ParticleSystem>("Swarm").SpaceToWorld()) * TurnOf(particle);
        // From 350 to 10 the short way leads through 0, so the start angle is -10 + 20 * variant
        // rather than an angle near 180. The speed of 40 adds the 10 that brings this to 20 *
        // variant.
        EXPECT_LT(AngleBetween(inWorld, At("Eye").Rotation() * AngleAxis(20 * Variant, {0, 0, 1})), 0.3f) << space;
    }
}

TEST_F(ParticleRulesTest, APictureHoldsItsParticlesForItsDuration) {
    Game.Game.Content.Provide("Dots.json",
                              R"({"ParticlePosGroup": [[1, 2, 3], [4, 5, 6]], "ParticleColorGroup": ["#FF0000"]})");
    Particle& particle = OpenWith(
        R"("TextureParticle": {"UserPsystem": ".", "UserParticleData": "Dots", "PositionScale": 2, "Duration": 1})");
    // The scene says 3, but the maximum becomes the number of positions in the data.
    EXPECT_EQ(The<ParticleSystem>("Swarm").MaxCount, 2u);
    Game.Frame(63);
    // The position is (1, 2, 3) times the scale of 2. The data are written again in each frame, up
    // to and including the 63rd.
    EXPECT_EQ(particle.Position, Vec3(2, 4, 6));
    EXPECT_EQ(particle.StartColour, Colour(1, 0, 0, 1));
    particle.Position = Vec3(0);
    // Frame 64 reaches the duration, so the position set by hand is no longer overwritten.
    Game.Frame();
    EXPECT_EQ(particle.Position, Vec3(0));
}

TEST_F(ParticleRulesTest, TheDebugDisplayWritesALineForEachChosenProperty) {
    OpenWith(R"("DebugParticle": {"ShowSpeed": false, "ShowColor": true})", "Custom");
    EXPECT_EQ(Logged("Got"), 3);
    Game.Frame();
    // The custom space is reported as world, and the position is written although the settings do
    // not mention it.
    EXPECT_EQ(Logged("world==Update==ID::0==Pos==(2.00, 0.00, 0.00)"), 1);
    EXPECT_EQ(Logged("==Color==RGBA(255, 255, 255, 255)"), 1);
    EXPECT_EQ(Logged("==Speed=="), 0);
}

TEST(FixedSizeArray, GrowsInBlocksBeforeItIsFullAndFillsItsEndWithTheLastItem) {
    // The capacity is the next multiple of the block above the size asked for, so 61 gives 63,
    // while 63, already a multiple of 3, gives 66.
    EXPECT_EQ(Art::FixedSizeArray<int>(61, 3).Capacity(), 63u);
    EXPECT_EQ(Art::FixedSizeArray<int>(63, 3).Capacity(), 66u);
    Art::FixedSizeArray<int> array;
    EXPECT_TRUE(array.ToArray().empty());
    std::vector<size_t> capacities;
    for (int i = 0; i < 7; ++i) {
        array.Add(i);
        capacities.push_back(array.Capacity());
    }
    // The array grows as soon as an item fills it, by half its size plus one: 2 to 4, 4 to 7 and 7
    // to 11.
    EXPECT_EQ(capacities, (std::vector<size_t>{2, 4, 4, 7, 7, 7, 11}));
    const int* storage = array.ToArray().data();
    array.Clear();
    array.Add(8);
    array.Add(9);
    // Clearing keeps the storage, so refilling it does not move the data.
    EXPECT_EQ(array.ToArray().data(), storage);
    // The array is handed out at its full capacity of 11: the 8, the 9 and nine more copies of the
    // last item.
    EXPECT_EQ(std::ranges::count(array.ToArray(), 9), 10);
}

}  // namespace
}  // namespace Tavro::Engine
