#pragma once

#include "screens/ar/rig/ar_manager.h"

namespace Tavro::Gameplay::AR {

/// With the place and the rotation of the anchoring object.
using FixCenterEvent = Foundation::Event<const Engine::Vec3&, const Engine::Quat&>;

struct AnchorData : ARManager::IAnchorData {
    Engine::Vec3 hitpos{0};
    std::shared_ptr<const Tracking::Trackable> anchorid;

    void SetData(const Engine::Vec3& position, std::shared_ptr<const Tracking::Trackable> trackable) override {
        hitpos = position;
        anchorid = std::move(trackable);
    }
};

/// Decides where in the room the field lies. Its object is the parent of the rig, and so leads from the tracked space
/// into the battle's: with the rotation R and the position R * -H, the field's centre lies on the tracked point H.
/// While it is active a tap places the field, a drag turns it and a pinch scales it.
class ARFixCenterBase : public Engine::Component {
public:
    Engine::Vec3 BasePosition{0}, FixPosition{0};
    Engine::Quat BaseRotation{1, 0, 0, 0}, FixRotation{1, 0, 0, 0};
    /// The unit scale rate and the pixels between the fingers when the pinch began.
    float BaseScaleRate = 0, FixScaleRate = 0;

    static bool IsFixCenterActive();
    void SetFixCenterActive(bool isActive);

    /// Turns the placement so that the device looks along the field.
    virtual void CheckCameraRotNow();
    /// Where on that trackable the field's centre belongs.
    virtual Engine::Vec3 GetCenter(const Tracking::Trackable*) { return BasePosition; }

    void SetFixPosAndRot(const Engine::Vec3& position, const Engine::Quat& rotation);
    /// Multiplies BaseScaleRate, and centres the field on the point. With (0, 0, 0) the factor is the new rate itself,
    /// and the centre stays where it is in the room.
    void ChangeScale(float scale, Engine::Vec3 hitpos);

    static void Describe(Engine::Type<ARFixCenterBase>& type);

protected:
    void OnCreate() override;
    void OnUpdate() override;

    /// The rig, or the camera without one.
    Engine::SceneObject* RigRoot() const;
    /// Where the rig is headed, on the level.
    Engine::Vec3 Heading() const;
    void Place(const Engine::Quat& rotation);

    Engine::Ref<Engine::Camera> _camera;
    Engine::Ref<Engine::SceneObject> _camOrCamRoot;
    FixCenterEvent _onBeganEvent, _onMovedEvent, _onEndedEvent;
    std::vector<AnchorData> _positionCache;
    /// On the centre of the touched plane, not on the touched point.
    bool _centerCalibration = false;
    Engine::Quat _rot{1, 0, 0, 0};

private:
    bool FindHits(const Engine::Vec2& pixel, Tracking::HitKind kind);
    void PlaceAt(const Engine::Vec2& pixel);
    void TurnTo(const Engine::Vec2& pixel);
    void BeginPinch(float distance);
    void Pinch(const Engine::Vec2& middle, float distance);
    void Tell(const FixCenterEvent& event) const { event(Object().Position(), Object().Rotation()); }

    bool _isSingleTouchHit = false, _isDoubleTouchHit = false;
    Engine::Quat _rotOrient{1, 0, 0, 0};  // the share of the screen's orientation in _rot
};

}  // namespace Tavro::Gameplay::AR
