/*
 * Builds the AR rig out of the battle's cameras and takes it down again. OnCreate picks the camera
 * and notes where the rig stood; the routine begun at start then brings the canvas, asks for the
 * session and wakes or creates the manager. The canvas reports its widgets through SetWidget,
 * which enables the manager anew so that it meets them. On the way back, the light and the battle
 * rig have to leave the AR camera before that is destroyed.
 */
#include "screens/ar/rig/ar_initializer.h"

#include <algorithm>

#include "art/components/facing/billboards.h"
#include "art/render/quality/art_scene_manager.h"
#include "battle/views/camera/camera_rig.h"
#include "battle/views/viewpoint.h"
#include "engine/canvas/button.h"
#include "engine/canvas/input_field.h"
#include "engine/canvas/toggle.h"
#include "engine/core/template.h"
#include "engine/panels/panels.h"
#include "engine/render/light.h"
#include "engine/render/render_system.h"
#include "flow/machine/game_flow.h"
#include "flow/scenes/multi_scene_manager.h"
#include "screens/ar/ar_ability.h"
#include "screens/ar/rig/ar_manager.h"
#include "screens/ar/rig/ar_utility.h"
#include "screens/ar/session/ar_device.h"
#include "ui/canvases/canvas_components.h"

namespace Tavro::Gameplay::AR {

using Engine::SceneObject;
using Halvane::GameCameraSwitcher;

namespace {

// Kept by the game, so the static getters answer even where no initializer is loaded, and the
// values outlast each scene's own.
struct RigSwitches {
    int PlaneCounts = 0;
    bool UseTouchZoom = false, UseTouchRotate = false, IsDebug = false;
};

RigSwitches& Switches() { return Engine::Game::Current().System<RigSwitches>(); }

Engine::SceneSystem& LoadedScenes() { return Engine::Game::Current().Scenes; }

// A missing resource is logged and gives null, which the callers have to expect.
SceneObject* CloneResource(const std::string& path, SceneObject& parent) {
    const auto resource = Engine::AssetTable::Current().Load<Engine::Template>(path);
    if (!resource) {
        Framework::DebugLogger::LogError("[ARInitializer] {0} is missing.", path);
        return nullptr;
    }
    return resource->Clone(&parent);
}

/// For those who look around only when they are enabled.
void EnableAnew(Engine::Component* component) {
    if (!component) return;
    component->SetEnabled(false);
    component->SetEnabled(true);
}

// A position past the end leaves the widget as it was, while a null or a component of another type
// clears it. A span of three therefore touches only the toggle at 1 and the field at 2.
template <class T>
void TakeWidget(Engine::Ref<T>& widget, std::span<Engine::Component* const> components, size_t position) {
    if (position < components.size()) widget = dynamic_cast<T*>(components[position]);
}

}  // namespace

ARInitializer* ARInitializer::Find() { return LoadedScenes().FindFirst<ARInitializer>(); }
int ARInitializer::PlaneCounts() { return Switches().PlaneCounts; }
void ARInitializer::SetPlaneCounts(int count) { Switches().PlaneCounts = count; }
bool ARInitializer::UseTouchZoom() { return Switches().UseTouchZoom; }
bool ARInitializer::UseTouchRotate() { return Switches().UseTouchRotate; }
bool ARInitializer::g_Debug() { return Switches().IsDebug; }
void ARInitializer::IsDebug(bool isDebug) { Switches().IsDebug = isDebug; }

void ARInitializer::SetTrigger(bool isOn) {
    // Does nothing while there is no initializer or its canvas has not yet handed over the toggle.
    if (const ARInitializer* found = Find(); found && found->_fixCenter) found->_fixCenter->SetIsOn(isOn);
}

Engine::Light* ARInitializer::MainLight() const {
    return _arlight ? _arlight.Get() : LoadedScenes().FindFirst<Engine::Light>();
}

SceneObject* ARInitializer::Spawn(const std::string& resource) {
    SceneObject* object = CloneResource(resource, Object());
    // Cloned below this object and then detached, it keeps its own local pose as its world pose,
    // wherever this object stands.
    if (object) object->SetParent(nullptr, /*keepWorldPose=*/false);
    return object;
}

// ---- Building the rig

bool ARInitializer::IsWanted() const {
    // Debug overrides everything. With a running flow the player's view decides, and without one,
    // as in a scene started by itself, the field m_addARCamera does.
    return g_Debug() || (Halvane::GameFlow::Controller() ? Halvane::IsSeenInAR() : m_addARCamera);
}

void ARInitializer::OnCreate() {
    if (!ARAbility::IsSupported()) return;
    if (!IsWanted()) {
        // With a running flow, a manager left from an earlier battle is of no use to one that is
        // not seen in AR.
        SceneObject* manager = Halvane::GameFlow::Controller() ? ARAbility::FindManagerObject() : nullptr;
        if (manager) manager->Destroy();
        return;
    }
    // A camera that is already set wins, then the battle's, then the main camera. With none of
    // them Begin ends at once too.
    if (!_camera) TakeBattleRig();
    if (!_camera) _camera = Engine::RenderSystem::Current().MainCamera();
    if (!_camera) return;
    // Noted now, because the manager may carry the rig into other scenes, and GiveBackBattleRig
    // needs the way back. The name is a copy, so it can still be read once the scene is gone.
    _camScene = _camera->Object().Scene();
    _camSceneName = _camScene->Name();
    if (!m_addARCamera && !_centermark) _centermark = Spawn("HV\\AR\\CenterMark");
}

void ARInitializer::TakeBattleRig() {
    // The rig of an earlier battle hangs below the manager until that has met this one.
    const auto switchers = LoadedScenes().FindAll<GameCameraSwitcher>();
    const auto own = std::ranges::find_if(switchers, [](const GameCameraSwitcher* switcher) {
        return !switcher->Object().GetInParents<Halvane::KeepAcrossScenesComp>();
    });
    // Without a switcher of its own this leaves _camera unset, and OnCreate falls back to the main
    // camera.
    _camMgr = own == switchers.end() ? nullptr : (*own)->CameraManager();
    Engine::Camera* battleCamera = _camMgr ? _camMgr->BattleCamera() : nullptr;
    if (!battleCamera) return;

    // The manager moves the whole tree that the camera stands in, and the stage is to stay where it is.
    SceneObject& rig = _camMgr->Object();
    rig.SetParent(nullptr);
    if (m_addARCamera) {
        AddARCamera(*battleCamera);
    } else {
        _camera = battleCamera;
    }
    // Read after the rig has become a root and before the manager moves it; this is the pose that
    // GiveBackBattleRig restores.
    _originalpos = rig.Position();
    _originalrot = rig.Rotation();
}

void ARInitializer::AddARCamera(Engine::Camera& battleCamera) {
    SceneObject& rig = _camMgr->Object();
    // An AR camera that already hangs in the rig is used again. A fresh clone is given the same
    // name below, so that this search finds it the next time.
    SceneObject* object = rig.Find("ARCamera");
    if (!object) object = CloneResource("HV\\AR\\ARCamera", rig);
    _camera = object ? object->Get<Engine::Camera>() : nullptr;
    if (!_camera) return;
    // GiveBackBattleRig later passes the AR camera's tag on to the battle camera.
    battleCamera.Object().SetTag(rig.Tag());
    object->SetName("ARCamera");
    object->SetPosition(Engine::Vec3(0));
    object->SetRotation({1, 0, 0, 0});
    _camera->FieldOfView = battleCamera.FieldOfView;

    auto* art = LoadedScenes().FindFirst<TechArt::ArtSceneManager>();
    if (!art) return;
    // Post effects stay with the battle camera, although the AR camera now leads the view.
    art->CustomPostEffectCamera = &battleCamera;
    art->UseCustomPostEffectCamera = true;
    if (_bringLight) BringLight(art->Object());
}

void ARInitializer::BringLight(const SceneObject& artScene) {
    _arlight = artScene.GetInChildren<Engine::Light>();
    if (!_arlight) return;
    SceneObject& light = _arlight->Object();
    // Parent and local pose are noted before the light moves, since they mean nothing relative to
    // the camera.
    _arlightparent = light.Parent();
    _lightpos = light.LocalPosition();
    _lightrot = light.LocalRotation();
    light.SetParent(&_camera->Object());
    // The camera was put at the origin just before, so world zero places the light right on it.
    light.SetPosition(Engine::Vec3(0));
    light.SetRotation({1, 0, 0, 0});
    light.SetLocalScale(Engine::Vec3(1));
}

Engine::Routine ARInitializer::Begin() {
    if (!_camera) co_return;
    if (g_Debug() || !Halvane::GameFlow::Controller()) {
        // Nobody else loads scenes here, so the cameras can be set up at once; with a flow, the
        // rest waits until the loading progress reaches 1.
        if (_camMgr) _camMgr->InitCamera(GameCameraSwitcher::GetCameraType());
    } else {
        while (Framework::MultiSceneManager::Instance()->Progress() < 1)
            co_await Engine::NextFrame();
    }
    // The flag marks a canvas made here, so that DestroyWhatItMade leaves one that belongs to the
    // scene alone.
    if (!_ARCanvas) _instanceARCanvas = Spawn("HV\\AR\\ARCanvas") != nullptr;
    if (!ARAbility::IsSupported()) co_return;

    co_await ARDeviceSettingHelper::RequestSession();
    // The answer is known only once the request has finished, and the manager is woken after it.
    ARAbility::SetUserAllowance(ARDeviceSettingHelper::IsSessionSupported());
    if (const SceneObject* manager = ARAbility::FindManagerObject()) {
        EnableAnew(manager->Get<ARManager>());
    } else {
        Spawn("HV\\AR\\ARManager");
    }
    // The billboards follow one frame later, when the manager has been enabled.
    co_await Engine::NextFrame();
    for (auto* billboard : LoadedScenes().FindAll<TechArt::BillboardSimple>())
        EnableAnew(billboard);
}

void ARInitializer::SetWidget(std::span<Engine::Component* const> components) {
    if (!components.empty()) {
        SceneObject* canvas = components[0] ? &components[0]->Object() : nullptr;
        // A second canvas replaces the first. A null in first place also removes the old one,
        // whereas an empty span keeps it.
        if (_ARCanvas && _ARCanvas != canvas) _ARCanvas->Destroy();
        _ARCanvas = canvas;
    }
    TakeWidget(_fixCenter, components, 1);
    TakeWidget(_inputField, components, 2);
    TakeWidget(_rotateAround, components, 3);
    TakeWidget(_useAnchorCenter, components, 4);
    TakeWidget(_rotateRight, components, 5);
    TakeWidget(_rotateLeft, components, 6);
    TakeWidget(_zoomIn, components, 7);
    TakeWidget(_zoomOut, components, 8);

    if (const SceneObject* manager = ARAbility::FindManagerObject()) EnableAnew(manager->Get<ARManager>());
    // Both buttons of a pair must be missing: a canvas with only zoom in still turns the zoom
    // gesture off.
    Switches().UseTouchZoom = !_zoomIn && !_zoomOut;
    Switches().UseTouchRotate = !_rotateRight && !_rotateLeft;
}

// ---- Taking it down

void ARInitializer::RestoreCameraSet() {
    if (m_addARCamera) {
        // The light hangs below the AR camera and would be destroyed with it, so it goes home
        // first.
        if (_arlight) {
            SceneObject& light = _arlight->Object();
            light.SetParent(_arlightparent.Get());
            ResetLocalPose(light);
            light.SetLocalPosition(_lightpos);
            light.SetLocalRotation(_lightrot);
        }
        // This has to precede the end of the camera, whose tag it still reads.
        if (_camMgr) GiveBackBattleRig();
        if (_camera) {
            // It is out of the way at once, so that a rig that is built anew in this frame makes its own.
            _camera->Object().SetActive(false);
            _camera->Object().SetParent(nullptr);
            _camera->Object().Destroy();
        }
        // With the reference cleared, OnCreate takes the battle rig anew when ReInitialize calls
        // it.
        _camera = nullptr;
    }
    if (!g_Debug()) KillSelf(this);
}

void ARInitializer::GiveBackBattleRig() {
    SceneObject& rig = _camMgr->Object();
    // The rig leaves the manager's tree before it changes scene and pose; as a root, its world
    // pose no longer depends on the manager.
    rig.SetParent(nullptr);
    if (_camScene) rig.MoveToScene(*_camScene);
    rig.SetPosition(_originalpos);
    rig.SetRotation(_originalrot);
    if (_camera) _camMgr->BattleCamera()->Object().SetTag(_camera->Object().Tag());
    // Every camera in the rig may have been given a projection of its own while in AR.
    for (Engine::Camera* camera : rig.GetAllInChildren<Engine::Camera>())
        camera->ResetProjection();
    _camMgr->InitCamera(GameCameraSwitcher::GetCameraType());
}

void ARInitializer::DestroyWhatItMade() {
    // Flag and reference are cleared as they are used, so a second call, as in OnDestroy after
    // ReInitialize, destroys nothing twice.
    if (std::exchange(_instanceARCanvas, false) && _ARCanvas) _ARCanvas->Destroy();
    if (_centermark) std::exchange(_centermark, nullptr)->Destroy();
}

void ARInitializer::OnDestroy() {
    // Whichever of the scene's objects ends first, the next scene's taps must not move the field.
    if (_fixCenter && !Engine::Game::Current().IsQuitting()) _fixCenter->SetIsOn(false);
    DestroyWhatItMade();
    // The manager takes the rig along to the next scenes, where it is neither to draw nor to be the main camera.
    const ARManager* manager = ARManager::InstanceOrNull();
    // Only a rig that the manager is still working with is switched off; if it has moved on to
    // another camera, that one keeps drawing.
    if (manager && _camera && manager->ARCamera() == _camera.Get() && manager->MoveTrans())
        manager->MoveTrans()->SetActive(false);
}

void ARInitializer::ReInitialize() {
    // The order matters: OnCreate makes a new centre mark only when the old one has been let go.
    RestoreCameraSet();
    DestroyWhatItMade();
    OnCreate();
}

void ARInitializer::OnGui() {
    if (!d_changeSceneBtn || !Engine::Panels::Current().Button({0, 0, 150, 50}, "Next Scene")) return;
    const auto names = LoadedScenes().Names();
    // The search relies on sorted names and takes the first one after the active scene: among A, B
    // and C, B leads to C, and C wraps round to A.
    const auto next = std::ranges::upper_bound(names, LoadedScenes().Active()->Name());
    LoadedScenes().Load(next == names.end() ? names.front() : *next);
}

void ARInitializer::Describe(Engine::Type<ARInitializer>& type) {
    using Self = ARInitializer;
    type.Fields(TAVRO_MEMBERS(Self, _camera, m_addARCamera, _bringLight, _needAmbient, d_changeSceneBtn, _ARCanvas,
                              _fixCenter, _useAnchorCenter, _inputField, _rotateAround, _rotateRight, _rotateLeft,
                              _zoomIn, _zoomOut));
    type.Operation("RestoreCameraSet", &Self::RestoreCameraSet).Operation("ReInitialize", &Self::ReInitialize);
}

}  // namespace Tavro::Gameplay::AR
