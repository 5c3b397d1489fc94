#pragma once

#include <optional>

#include "battle/views/camera/camera_config.h"
#include "media/fades/scenery_fader.h"

namespace Tavro::Gameplay::Halvane {

/// Sets one camera up: the one that it is given, or that of its own object.
class CameraController : public Engine::Component {
public:
    /// The settings that were applied last.
    std::optional<CameraInitData> InitData;

    Engine::Camera* Camera() const;
    void Init(const CameraInitData& initable);
    /// A screen that is twice as high as wide, or more, gets a wider angle than the settings say.
    void InitCamera();
    void Release() { InitData.reset(); }

    static void Describe(Engine::Type<CameraController>& type) {
        type.Fields(TAVRO_MEMBERS(CameraController, _camera));
    }

private:
    Engine::Ref<Engine::Camera> _camera;
};

/// The rig that carries the battle's camera and that of its interface.
class CameraManager : public Engine::Component, public Framework::IBattleCameraProvider {
public:
    Halvane::CameraController* CameraController() const { return _camera.Get(); }
    Halvane::CameraController* CameraControllerUI() const { return _cameraUI.Get(); }
    Engine::Camera* BattleCamera() const override { return _camera ? _camera->Camera() : nullptr; }

    /// Sets both cameras up and places the rig.
    void InitCamera(CameraType type);

    static void Describe(Engine::Type<CameraManager>& type);

private:
    Engine::Ref<Halvane::CameraController> _camera, _cameraUI;
};

/// Sets the rig up for the battle's mode and side when the scene starts.
class GameCameraSwitcher : public Engine::Component {
public:
    static CameraType GetCameraType();
    Halvane::CameraManager* CameraManager() const;

    static void Describe(Engine::Type<GameCameraSwitcher>& type);

private:
    void OnStart() override;

    Engine::Ref<Halvane::CameraManager> _cameraManager;
};

/// A node of the rig that moves along its axis, so that the field fills the screen's width at any shape and angle.
class CameraDolly : public Engine::Component {
public:
    static void Describe(Engine::Type<CameraDolly>& type);

private:
    void OnLateUpdate() override;

    Engine::Ref<Engine::Camera> _camera;
    /// The rig's pose is composed for this angle and shape; wider screens show more to the sides.
    float _fieldOfView = 60, _aspect = 1;
    /// From the rig to what must keep its width: the near end of the field.
    float _distance = 1;
};

}  // namespace Tavro::Gameplay::Halvane
