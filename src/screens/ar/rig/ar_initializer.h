#pragma once

#include <span>
#include <string>

#include "engine/core/scene.h"

namespace Tavro::Engine {
class Button;
class Camera;
class InputField;
class Light;
class Toggle;
}  // namespace Tavro::Engine

namespace Tavro::Gameplay::Halvane {
class CameraManager;
}

namespace Tavro::Gameplay::AR {

/// Turns its scene's cameras into an AR rig, brings the AR canvas and the manager, and holds the canvas's widgets for
/// the other AR components. The field stays at the origin: it is the rig that moves.
class ARInitializer : public Engine::Component {
public:
    /// That of the loaded scenes; null when there is none.
    static ARInitializer* Find();

    static int PlaneCounts();
    static void SetPlaneCounts(int count);
    /// The gestures stand in for a pair of buttons that the canvas lacks.
    static bool UseTouchZoom();
    static bool UseTouchRotate();
    /// Builds the rig whatever the flow says, and never gives it up.
    static bool g_Debug();
    static void IsDebug(bool isDebug);
    /// Switches the fix-centre toggle, as a finger would.
    static void SetTrigger(bool isOn);
    static void KillSelf(Engine::Component* component) { Engine::SceneObject::Destroy(component); }

    Engine::Camera* ARCamera() const { return _camera.Get(); }
    /// The name of the scene that the camera came from.
    const std::string& ARCameraScene() const { return _camSceneName; }
    Engine::Light* MainLight() const;
    bool NeedsAmbient() const { return _needAmbient; }
    /// It has yet to ask for the camera, or to hand the rig to the manager.
    bool IsStarting() const { return _start && !_start.IsDone(); }

    Engine::SceneObject* ARCanvas() const { return _ARCanvas.Get(); }
    Engine::Toggle* FixCenter() const { return _fixCenter.Get(); }
    Engine::Toggle* UseAnchorCenter() const { return _useAnchorCenter.Get(); }
    Engine::InputField* ScaleRateText() const { return _inputField.Get(); }
    Engine::Button* RotateAroudButton() const { return _rotateAround.Get(); }
    Engine::Button* RotateRightButton() const { return _rotateRight.Get(); }
    Engine::Button* RotateLeftButton() const { return _rotateLeft.Get(); }
    Engine::Button* ZoomInButton() const { return _zoomIn.Get(); }
    Engine::Button* ZoomOutButton() const { return _zoomOut.Get(); }

    /// In this order, any of them null: something on the canvas, fix-centre toggle, scale field, half turn,
    /// anchor-centre toggle, rotate right, rotate left, zoom in, zoom out.
    void SetWidget(std::span<Engine::Component* const> components);
    /// Gives the battle its own cameras back, and ends.
    void RestoreCameraSet();
    void ReInitialize();

    static void Describe(Engine::Type<ARInitializer>& type);

private:
    void OnCreate() override;
    void OnStart() override { _start = StartRoutine(Begin()); }
    void OnDestroy() override;
    void OnGui() override;

    bool IsWanted() const;
    void TakeBattleRig();
    void AddARCamera(Engine::Camera& battleCamera);
    void BringLight(const Engine::SceneObject& artScene);
    void GiveBackBattleRig();
    void DestroyWhatItMade();
    Engine::Routine Begin();
    /// A root of this scene.
    Engine::SceneObject* Spawn(const std::string& resource);

    Engine::Ref<Engine::Camera> _camera;
    bool _bringLight = false, _needAmbient = true, m_addARCamera = false, d_changeSceneBtn = false;

    Engine::Ref<Engine::SceneObject> _ARCanvas;
    Engine::Ref<Engine::Toggle> _fixCenter, _useAnchorCenter;
    Engine::Ref<Engine::InputField> _inputField;
    Engine::Ref<Engine::Button> _rotateAround, _rotateRight, _rotateLeft, _zoomIn, _zoomOut;

    // As it was before.
    Engine::Ref<Halvane::CameraManager> _camMgr;
    Engine::Ref<Engine::Scene> _camScene;
    std::string _camSceneName;
    Engine::Vec3 _originalpos{0}, _lightpos{0};
    Engine::Quat _originalrot{1, 0, 0, 0}, _lightrot{1, 0, 0, 0};
    Engine::Ref<Engine::Light> _arlight;
    Engine::Ref<Engine::SceneObject> _arlightparent;

    Engine::Ref<Engine::SceneObject> _centermark;
    bool _instanceARCanvas = false;
    Engine::Routine _start;
};

}  // namespace Tavro::Gameplay::AR
