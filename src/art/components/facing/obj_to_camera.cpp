/*
 * Puts an object on the camera, hidden, and lets a clock show and hide it. Enabling starts the
 * clock with the delay, at whose end Show makes the object visible; updates advance the clock and
 * hide the object once Duration has passed. To keep the object, Show stops the clock, so that this
 * end doesn't come.
 */
#include "art/components/facing/obj_to_camera.h"

#include "engine/render/camera.h"
#include "engine/render/render_system.h"

namespace Tavro::TechArt {

namespace {

/// The one camera that all such objects go to, for as long as it lives.
struct CarryingCamera {
    Engine::Ref<Engine::Camera> Now;
};

}  // namespace

void ObjToCamera::Describe(Engine::Type<ObjToCamera>& type) {
    type.Fields(TAVRO_MEMBERS(ObjToCamera, DelayTime, Duration, KeepObjAfterDuration, ObjTransform));
}

void ObjToCamera::OnEnable() {
    auto& console = Engine::Console::Current();
    if (!ObjTransform) {
        console.Warn("Miss ObjectTransform !!");
        return SetEnabled(false);
    }
    auto& camera = Engine::Game::Current().System<CarryingCamera>().Now;
    // A later change of the main camera doesn't matter while the first one lives, so all the
    // objects stay together.
    if (!camera) camera = Engine::RenderSystem::Current().MainCamera();
    if (!camera) {
        console.Info("Miss MainCamera !!");
        return SetEnabled(false);
    }

    console.Info("Delegate=={0}", "DisableUpdate");
    // Done once; enabling again only restarts the clock. The object is hidden before it moves, and
    // the cleared local pose puts it exactly at the camera.
    if (!_skillObj) {
        _skillObj = ObjTransform;
        _skillObj->SetActive(false);
        _skillObj->SetParent(&camera->Object(), /*keepWorldPose=*/false);
        _skillObj->SetLocalEuler(Engine::Vec3(0));
        _skillObj->SetLocalPosition(Engine::Vec3(0));
        _skillObj->SetLocalScale(Engine::Vec3(1));
    }
    _clock.Start(*this, DelayTime, [this] { Show(); });
}

void ObjToCamera::Show() {
    if (KeepObjAfterDuration) _clock.Stop(*this);
    if (_skillObj) _skillObj->SetActive(true);
}

void ObjToCamera::OnUpdate() {
    // Called directly, this hides the object and stops the clock, but the component stays enabled.
    if (_clock.Advance() && _clock.Time() > Duration) OnDisable();
}

void ObjToCamera::OnDisable() {
    _clock.Stop(*this);
    if (_skillObj) _skillObj->SetActive(false);
}

void ObjToCamera::OnDestroy() {
    // The object now hangs on the camera, so it wouldn't go with this component's own object.
    if (_skillObj) _skillObj->DestroyNow();
}

}  // namespace Tavro::TechArt
