/*
 * Ties the tracking service to the scene. The session starts and stops the service and advances it
 * at the start of each frame; the feed draws its picture and reports that it is being watched,
 * without which the simulated device stops tracking; the estimator passes the room's light on to a
 * lamp.
 */
#include "screens/ar/tracking/tracking_components.h"

#include <glm/gtc/matrix_transform.hpp>

#include "engine/core/game.h"
#include "engine/render/camera.h"
#include "screens/ar/tracking/tracking_service.h"

namespace Tavro::Tracking {

void TrackingSession::OnEnable() {
    ITrackingService::Current().SetRunning(true);
    Engine::Game::Current().During(Engine::FrameStep::Start).Add(this, &TrackingSession::Advance);
}

void TrackingSession::OnDisable() {
    Engine::Game::Current().During(Engine::FrameStep::Start).Remove(this, &TrackingSession::Advance);
    ITrackingService::Current().SetRunning(false);
}

void TrackingSession::Advance() { ITrackingService::Current().Advance(); }

void CameraFeed::OnEnable() {
    Renderer::OnEnable();
    // Without a material the picture stays empty, and the feed doesn't count as attached.
    _picture.Clear();
    if (const auto material = SharedMaterial())
        _picture.Append(ITrackingService::Current().Picture(), Engine::Mat4(1), material);
}

void CameraFeed::OnLateUpdate() { ITrackingService::Current().NoteWatched(); }

Engine::Bounds CameraFeed::WorldBounds() const {
    const auto* camera = Object().Get<Engine::Camera>();
    return {Object().Position(), Engine::Vec3(camera ? camera->Far : 0)};
}

void CameraFeed::Draw(Engine::DrawList& list) {
    const Engine::Camera& camera = list.Viewer();
    // Other cameras must not draw it, as it is placed for this one.
    if (&camera.Object() != &Object()) return;
    const ITrackingService& service = ITrackingService::Current();
    const Pose& pose = service.CurrentFrame().CameraPose;
    // Scaled about the eye the picture stays the same, so it is given the size that fills the camera's range.
    const Engine::Mat4 roomToEye = glm::translate(glm::mat4_cast(glm::conjugate(pose.Rotation)), -pose.Position);
    // Read from the right: room to eye, enlarged, then to this camera's place. With Far 100 and a
    // depth of 10 it grows tenfold.
    list.Add(_picture,
             glm::scale(glm::inverse(camera.View()), Engine::Vec3(camera.Far / service.PictureDepth())) * roomToEye);
}

void AmbientLightEstimator::OnEnable() {
    _light = Object().Get<Engine::Light>();
    // Kept as the base for each tint, so that factors don't pile up and a factor of 1 restores it.
    if (_light) _ownAmbient = _light->Ambient;
}

void AmbientLightEstimator::OnUpdate() { Tint(ITrackingService::Current().CurrentFrame().AmbientLight); }

void AmbientLightEstimator::Tint(const Engine::Colour& factor) {
    if (_light) _light->Ambient = _ownAmbient * factor;
}

}  // namespace Tavro::Tracking
