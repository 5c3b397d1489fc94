#pragma once

#include <map>
#include <string>

#include "engine/core/template.h"
#include "screens/ar/placement/fix_center.h"

namespace Tavro::Gameplay::AR {

/// The anchoring of the manager's object: shows the planes that were found, listens to the AR canvas, and takes the
/// commands of ARAbility.
class ARFixCenterWithAnchorPlanes : public ARFixCenterBase {
public:
    using Plane = std::shared_ptr<const Tracking::Plane>;

    /// Places the field below the device, for when no plane is found.
    void FakeCalibration();
    // Both take a display scale, and ignore what is no finite number above 0.
    void SetUnitScaleRate(float value);
    /// This one is applied again at each enable.
    void SetUnitScaleRateText(const std::string& text);
    void RotateAngle(float angle);
    void RotateAround() { RotateAngle(180); }
    void SetFixCenterUsingAnchorCenter(bool isOn) { _centerCalibration = isOn; }
    /// Exchanges the camera's feed for that of the calibration, or back.
    void SetClearMaterial(bool isCalibrating);

    /// Also scales the field to the plane.
    Engine::Vec3 GetCenter(const Tracking::Trackable* identifier) override;
    void CheckCameraRotNow() override;
    /// Whether the pointer is over the AR canvas.
    bool CheckGuiRaycastObjects() const;

    void AddAnchor(const Plane& plane);
    void UpdateAnchor(const Plane& plane);
    void RemoveAnchor(const Plane& plane);
    void ClearPlane();
    void UpdatePlaneScale();

    static void Describe(Engine::Type<ARFixCenterWithAnchorPlanes>& type);

private:
    void OnCreate() override;
    void OnEnable() override;
    void OnStart() override { ResetChain(); }
    void OnUpdate() override;
    void OnDisable() override;
    void OnDestroy() override;

    void HandleTouches();
    void ListenTo(const ARInitializer& widgets);
    void MakeStartPlacement();
    void ResetChain();
    bool Rescale(float displayScale);
    void OnTouchPlane(const Engine::Vec3&, const Engine::Quat&);
    void Turn(const Engine::Quat& turn);
    Engine::Quat TurnNow() const;
    void BeforeSceneChanged(const std::string& scene);
    Engine::Routine ExchangeFeed(Engine::Ref<Engine::Camera> camera, bool isCalibrating);

    Engine::Asset<Engine::Template> m_planePrefab;
    Engine::Ref<ARManager> _ARMgr;

    float _initUnitScaleRate = 3000;
    std::map<Plane, Engine::Ref<Engine::SceneObject>> _planeAnchorMap;
    Engine::Ref<Engine::SceneObject> m_planeAnchorParent;
    std::string _cameraScene;  // its initializer is gone by the time that it has unloaded
    bool _hasInitial = false;
};

}  // namespace Tavro::Gameplay::AR
