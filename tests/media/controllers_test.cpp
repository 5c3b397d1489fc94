/*
 * Drives the mouse, camera and navigation controllers with simulated input and checks where things
 * end up. The camera and navigation tests build a small scene from JSON, then change input or
 * objects and run frames so that the components can react. Input goes through the shared
 * Input::Current(), so a button or key stays down across frames until it is fed as released.
 * Because input takes effect in the frames run after it, Hold and Click finish with one more frame
 * once they have let go.
 */
#include "engine/device/device.h"
#include "engine/device/sensors.h"
#include "engine/navigation/nav_mesh.h"
#include "media/controllers/camera_controllers.h"
#include "media_test.h"

namespace Tavro::Framework {

using Engine::Input;
using Engine::Key;
using Engine::Vec3;

namespace {

class Controllers : public MediaTest {
protected:
    void Hold(Key key, double seconds) {
        Input::Current().FeedKey(key, true);
        Game.Run(seconds);
        Input::Current().FeedKey(key, false);
        Game.Frame();
    }
    // The closing frame shows the game the button as up; without it a second Click straight after
    // could look like one long press.
    void Click(int button, double seconds = 0.03) {
        Input::Current().FeedMouseButton(button, true);
        Game.Run(seconds);
        Input::Current().FeedMouseButton(button, false);
        Game.Frame();
    }
    // The wall hangs 50 units up, clear of the camera, until a test moves it. The eye starts 5
    // units behind the hero at height 1, and the point it circles is (0, 1, 0).
    Engine::SceneObject& OpenFollowingCamera() {
        Open(R"([{"name": "Hero"}, {"name": "Wall", "position": [0, 50, -3.5], "BoxCollider": {"size": [9, 9, 1]}},
                 {"name": "Eye", "position": [0, 1, -5], "Camera": {}, "ThirdPersonCamera": {"_target": "Hero"},
                  "CameraKeyboardController": {}, "CameraMouseController": {}}])");
        return *Game.Find("Eye");
    }
};

}  // namespace

TEST_F(Controllers, TheMouseTellsClicksFromDoubleClicksAndLongPresses) {
    std::string told;
    MouseManager& mouse = *MouseManager::Instance();
    mouse.MouseClicked.Add([&](auto&, const auto&) { told += "c"; });
    mouse.MouseDoubleClicked.Add([&](auto&, const auto&) { told += "D"; });
    mouse.MouseReleased.Add([&](auto&, const auto&) { told += "."; });
    Game.Frame();
    // The first element names the vector type, so the later ones can be bare braces. Each number
    // is how long one press is held: 0.1 gives ".c", two of 0.1 give "..D", 1.5 gives just ".",
    // and 0.1 then 0.3 give ".c.c", two separate clicks.
    for (const auto& presses : {std::vector{0.1}, {0.1, 0.1}, {1.5}, {0.1, 0.3}}) {
        for (const double seconds : presses)
            Click(0, seconds);
        // A single click is told after its release, once no second one has followed, so this wait
        // must pass before the space closes the group.
        Game.Run(0.3);
        told += " ";
    }
    EXPECT_EQ(told, ".c ..D . .c.c ");
}

TEST_F(Controllers, TheCameraOrbitsAndZoomsWithinItsLimitsAndSwingsBack) {
    Engine::SceneObject& eye = OpenFollowingCamera();
    // A quarter turn in 1.5 seconds, so 60 degrees a second: from 5 behind the hero to 5 beside
    // it.
    Hold(Key::Left, 1.5);
    EXPECT_TRUE(IsNear(eye.Position(), {-5, 1, 0}, 0.01f));
    Game.Press(Key::Return);
    Game.Run(1);
    // The swing back eases out, hence the wider tolerance after one second.
    EXPECT_TRUE(IsNear(eye.Position(), {0, 1, -5}, 0.07f));
    Hold(Key::Home, 2);
    Hold(Key::Up, 6);
    // Both keys are held long enough to run into their limits: the distance ends at 10 and the
    // pitch at 80 degrees.
    EXPECT_NEAR(glm::distance(eye.Position(), Vec3(0, 1, 0)), 10, 0.01f);
    EXPECT_NEAR(eye.LocalEuler().x, 80, 0.01f);
    Game.Find("Hero")->Destroy();
    Game.Frame(2);
    // Losing its target switches the camera component off.
    EXPECT_FALSE(eye.Get<ThirdPersonCamera>()->IsEnabled());
}

TEST_F(Controllers, TheCameraPullsInBeforeAWallAndIgnoresDragsWhileTimeStands) {
    Engine::SceneObject& eye = OpenFollowingCamera();
    Game.Find("Wall")->SetPosition({0, 1, -3.5f});
    Game.Frame();
    // The wall is 1 thick and centred at -3.5, so its face towards the hero is at -3, and there
    // the camera stops.
    EXPECT_TRUE(IsNear(eye.Position(), {0, 1, -3}, 0.05f));
    Game.Find("Wall")->SetActive(false);
    Input::Current().FeedMouseButton(0, true);
    // The pointer moves 50 to the right in both rounds, but the yaw ends at 30, not 60: a drag
    // made while time stands is dropped, not saved up.
    for (const float timeScale : {0.0f, 1.0f}) {
        Game.Clock.SetTimeScale(timeScale);
        Input::Current().FeedPointer(Input::Current().PointerPosition() + Engine::Vec2(50, 0));
        Game.Frame();
        EXPECT_NEAR(eye.LocalEuler().y, 30 * timeScale, 0.01f);
    }
}

TEST_F(Controllers, WhatStandsBeforeTheCameraIsHalfTransparentWhileItDoes) {
    Open(
        R"([{"name": "Eye", "CameraOcclusionTransparent": {"LayerMask": "Default", "HalfExtents": [1, 1, 4], "RefreshRate": 0.1}},
             {"name": "Tree", "position": [0, 0, 6], "BoxCollider": {}, "AlphaModifier": {}}])");
    // At 6 the tree is within the box before the eye, at 12 beyond it. The 0.3 seconds cover
    // several refreshes of 0.1.
    for (const auto& [z, alpha] : {std::pair(6.0f, 0.5f), {12.0f, 1.0f}}) {
        Game.Find("Tree")->SetPosition({0, 0, z});
        Game.Run(0.3);
        EXPECT_EQ(The<AlphaModifier>("Tree").Alpha(), alpha);
    }
}

TEST_F(Controllers, ARightClickSendsTheAgentAroundAGapAndWUnderAnUprightCameraMovesNothing) {
    // A U of ground, open to the south.
    Provide("Slab.json",
            R"({"rotation": [90, 0, 0], "MeshRenderer": {"mesh": "quad"}, "BoxCollider": {"size": [1, 1, 0.1]}})");
    // The slabs leave a hole where x is between -2 and 2 and z is below 2. The straight way from
    // the hero at (-4, 0, -4) to (4, 0, -4) crosses it, so the path has to go round by the north.
    Open(R"([{"name": "Ground", "NavMeshSurface": {}, "children": [
                 {"template": "Slab", "name": "West", "position": [-4, 0, 0], "scale": [4, 12, 1]},
                 {"template": "Slab", "name": "East", "position": [4, 0, 0], "scale": [4, 12, 1]},
                 {"template": "Slab", "name": "North", "position": [0, 0, 4], "scale": [12, 4, 1]}]},
             {"name": "Eye", "Camera": {}, "position": [0, 30, 0], "rotation": [90, 0, 0]},
             {"name": "Hero", "position": [-4, 0, -4], "NavMeshAgent": {}, "NavMouseController": {}, "NavKeyboardController": {}},
             {"name": "Lost", "NavKeyboardController": {}}])");
    // The one error comes from Lost, which has a keyboard controller but no agent.
    EXPECT_EQ(Errors("No Nav Mesh Agent assigned."), 1);
    Engine::SceneObject& hero = *Game.Find("Hero");
    // The camera looks straight down, so its forward has no part along the ground for W to follow.
    Hold(Key::W, 0.2);
    EXPECT_TRUE(IsNear(hero.Position(), {-4, 0, -4}, 0.1f));

    Input::Current().FeedPointer(The<Engine::Camera>("Eye").WorldToScreen({4, 0, -4}));
    Click(1);
    for (int frame = 0; frame < 64 * 8; ++frame) {
        Game.Frame();
        ASSERT_TRUE(std::abs(hero.Position().x) > 2 || hero.Position().z > 2) << "it walks on air";
    }
    EXPECT_TRUE(IsNear(hero.Position(), {4, 0, -4}, 0.15f));
}

TEST_F(Controllers, TheGyroscopeReadsTheProfileOnlyWhileItIsOn) {
    auto& sensors = Engine::Sensors::Current();
    EXPECT_FALSE(sensors.HasGyroscope());
    Foundation::WriteFile(Game.Data.Path() / "device.json",
                          R"({"rotationRate": [1, 2, 3], "acceleration": [0, 0, -1]})");
    Engine::Device::Current().SetProfile(Engine::DeviceProfile::Load(Game.Data.Path() / "device.json"));
    // The profile is loaded, yet the rate stays zero until the gyroscope is switched on.
    EXPECT_EQ(sensors.RotationRate(), Vec3(0));
    sensors.SetGyroscopeEnabled(true);
    // One sum checks both readings: (1, 2, 3) + (0, 0, -1).
    EXPECT_EQ(sensors.RotationRate() + sensors.Acceleration(), Vec3(1, 2, 2));
}

}  // namespace Tavro::Framework
