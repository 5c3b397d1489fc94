/*
 * Checks how the AR rig takes over a scene's camera, light and canvas and how it gives them back.
 * Two tests build small scenes from JSON to control exactly what the rig finds, and then look at
 * parents, tags and local poses. The last one needs only the initializer and a headless game,
 * without the AR device.
 */
#include "ar_game.h"
#include "art/render/quality/art_scene_manager.h"
#include "engine/render/light.h"
#include "screens/ar/rig/ar_canvas.h"
#include "screens/ar/rig/ar_mask.h"
#include "services/session_owner.h"

namespace Tavro::Gameplay::AR {
namespace {

using ARRig = ARGame;

TEST_F(ARRig, ALightThatWasBroughtAlongGoesBackToItsLocalPose) {
    ASSERT_TRUE(EnterLobby(_game));
    StartDevice();
    // Debug mode keeps the initializer alive after the camera set is restored, as the last check
    // expects.
    ARInitializer::IsDebug(true);
    Halvane::HVBattleAgent::Instance().OwnerCamp = Halvane::HVCamp::Player1;
    // The lamp's parent is moved and turned, so its local pose differs from its pose in the world.
    // Restoring the wrong one of the two would show.
    _game.Build(R"([
        {"name": "Look", "position": [5, 0, 0], "rotation": [0, 90, 0], "ArtSceneManager": {"enabled": false},
         "children": [{"name": "Lamp", "position": [0, 3, 1], "rotation": [40, 0, 0], "Light": {}}]},
        {"name": "Rig", "CameraManager": {"_camera": "Film", "_cameraUI": "Film"}, "GameCameraSwitcher": {},
         "children": [{"name": "Film", "tag": "MainCamera", "Camera": {}, "CameraController": {}}]},
        {"name": "SetUp", "ARInitializer": {"m_addARCamera": true, "_bringLight": true}}
    ])");
    Engine::SceneObject &lamp = *_game.Find("Lamp"), &film = *_game.Find("Film");
    EXPECT_EQ(lamp.Parent(), _game.Find("Rig/ARCamera"));
    EXPECT_EQ(&_game.Find("Look")->Get<TechArt::ArtSceneManager>()->CustomPostEffectCamera->Object(), &film);
    // The tag goes to the AR camera, so the scene's own camera must give it up until the restore.
    EXPECT_NE(film.Tag(), "MainCamera");

    // A second run finds the lamp already under the AR camera. It must not take that for the
    // lamp's original parent, or the restore would put it back in the wrong place.
    ARInitializer::Find()->ReInitialize();
    EXPECT_EQ(lamp.Parent(), _game.Find("Rig/ARCamera"));
    ARInitializer::Find()->RestoreCameraSet();
    _game.Frame();
    EXPECT_EQ(lamp.Parent(), _game.Find("Look"));
    EXPECT_TRUE(IsNear(lamp.LocalPosition(), {0, 3, 1}) && IsNear(lamp.LocalEuler(), {40, 0, 0}));
    EXPECT_EQ(film.Tag(), "MainCamera");
    EXPECT_FALSE(_game.Find("ARCamera"));
    EXPECT_TRUE(ARInitializer::Find()) << "in debug mode it stays";
}

TEST_F(ARRig, ANewCanvasReplacesTheOldAndGesturesStandInForItsMissingButtons) {
    ASSERT_TRUE(StartCalibration());
    // This canvas has buttons for zoom and turning, so gestures are off and the drag below must
    // not turn the field.
    EXPECT_FALSE(ARInitializer::UseTouchZoom() || ARInitializer::UseTouchRotate());
    _game.Drag(Pixel(0.5f, 0.5f), Pixel(0.8f, 0.5f));
    EXPECT_NEAR(FieldHeading(), 0, 0.01f);

    const auto showsPlanes = [] {
        return Engine::LayerMask{ARInitializer::Find()->ARCamera()->CullingMask}.Has(Engine::LayerOf("ARCalibration"));
    };
    EXPECT_TRUE(showsPlanes());
    // The first call returns the event and the second raises it.
    Core::IGameServerConnection::OnReLogin()();
    EXPECT_FALSE(showsPlanes());

    // The new canvas has one zoom button and none for turning. One is enough to keep the zoom
    // gesture off, while turning falls to the fingers. The scale of 3000 is shown divided by 100.
    _game.Build(R"([{"template": "ui/screen", "name": "Second", "UIARCanvas": {"_btnZoomIn": "Plus"},
        "UIUnitScaleRate": {"_currentValue": "Hundreds", "_divided100": true},
        "children": [{"template": "ui/button", "name": "Plus"}, {"name": "Hundreds", "text": ""}]}])");
    _game.Run(0.1);
    EXPECT_FALSE(_game.Find("Calibration"));
    // The component is gone once its canvas has been taken over, though the object stays.
    EXPECT_FALSE(_game.Find("Second")->Get<UIARCanvas>());
    EXPECT_FALSE(ARInitializer::UseTouchZoom());
    EXPECT_TRUE(ARInitializer::UseTouchRotate());
    EXPECT_EQ(_game.TextOf("Hundreds"), "30.0");
}

TEST(ARDebug, AButtonForDevelopersGoesThroughTheScenesInTurn) {
    Engine::HeadlessGame game;
    game.Game.Types.Add<ARInitializer>();
    // Both scenes carry the button, so the second tap can wrap around from the last scene to the
    // first.
    for (const char* scene : {"Scenes/First.json", "Scenes/Second.json"})
        game.Game.Content.Provide(scene, R"([{"ARInitializer": {"d_changeSceneBtn": true}}])");
    game.Game.Scenes.Load("First");
    game.Frame(2);
    for (const char* next : {"Second", "First"}) {
        // The button is reached by its pixel, 20 in from two edges of the screen, not by a name.
        game.Tap(Engine::Vec2(20, Engine::RenderSystem::Current().Size().y - 20));
        game.Frame(2);
        EXPECT_EQ(game.Game.Scenes.Active()->Name(), next);
    }
}

}  // namespace
}  // namespace Tavro::Gameplay::AR
