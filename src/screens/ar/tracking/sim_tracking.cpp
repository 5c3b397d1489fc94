/*
 * Simulates a tracked device that the player steers through the configured room. Advance drives it
 * once a frame: it settles the status, then moves the eye, lets surfaces be found and grow, and
 * leaves the results in the frame that others read. That happens only while the status is Tracking
 * and somebody has noted the picture as watched since the last Advance. Eye and angles are kept in
 * the room's own measure and are scaled when they go into the frame.
 */
#include "screens/ar/tracking/sim_tracking.h"

#include <algorithm>
#include <cmath>
#include <glm/gtc/matrix_transform.hpp>

#include "engine/canvas/input_field.h"
#include "engine/device/device.h"
#include "engine/device/permissions.h"
#include "engine/input/event_system.h"
#include "engine/render/render_system.h"
#include "screens/ar/tracking/sim_room.h"

namespace Tavro::Tracking {

namespace {

constexpr int FramesToAnswer = 3;
constexpr float MetresPerSecond = 0.7f, MetresPerWheelTurn = 0.06f, DegreesPerScreenHeight = 90;
/// How much of a surface is known when it is found.
constexpr float FirstShare = 0.4f;

// A fact that doesn't parse as a value of the enum counts as not given.
template <class T>
T FactOr(std::string_view name, T otherwise) {
    return Foundation::ParseEnum<T>(Engine::Device::Current().Fact(name)).value_or(otherwise);
}

// Keeps letters that are typed into a field from moving the device as well.
bool IsPlayerTyping() {
    const Engine::SceneObject* selected = Engine::EventSystem::Current().Selected();
    const auto* field = selected ? selected->Get<Engine::InputField>() : nullptr;
    return field && field->IsActivated();
}

}  // namespace

// A successful install outweighs the profile, which would go on saying that the service is
// lacking.
Availability SimTracking::AvailabilityNow() const {
    return _wasInstalled ? Availability::SupportedInstalled
                         : FactOr("arAvailability", Availability::SupportedInstalled);
}

Engine::Task<Availability> SimTracking::CheckAvailability() {
    return Engine::Task<Availability>::AfterFrames(FramesToAnswer, [this] { return AvailabilityNow(); });
}

// The outcome is settled when the frames have passed, not at the call. The task uses this object,
// which must still be there then.
Engine::Task<InstallResult> SimTracking::RequestInstall(bool) {
    return Engine::Task<InstallResult>::AfterFrames(FramesToAnswer, [this] {
        const InstallResult result = FactOr("arInstall", InstallResult::Success);
        // Once set it stays: a later refusal doesn't undo an install.
        _wasInstalled |= result == InstallResult::Success;
        return result;
    });
}

void SimTracking::SetRunning(bool isRunning) {
    _isRunning = isRunning;
    _hasRun |= isRunning;
    // Each start has to warm up again: the first two calls of Advance still leave the status at
    // Initialising, and the third reaches Tracking.
    _framesRun = 0;
    _frame.NewPlanes.clear();
    _frame.UpdatedPlanes.clear();
    if (!isRunning) return;
    // Like a phone's service it asks for the camera by itself, but only the first time.
    auto& permissions = Engine::Permissions::Current();
    if (!_firstRequest && permissions.StateOf(CameraPermission) == Engine::PermissionState::NotAsked)
        _firstRequest = permissions.Request({CameraPermission});
}

// The order of the checks decides which obstacle is reported. A missing service hides the lack of
// a permission, and a request that is still open reads as Initialising, not as a refusal.
SessionStatus SimTracking::Status() const {
    if (AvailabilityNow() != Availability::SupportedInstalled) return SessionStatus::ServiceUnavailable;
    if (!_hasRun) return SessionStatus::None;
    if (_firstRequest) return SessionStatus::Initialising;
    if (!Engine::Permissions::Current().IsGranted(CameraPermission)) return SessionStatus::PermissionNotGranted;
    if (!_isRunning) return SessionStatus::NotTracking;
    return _framesRun < FramesToAnswer ? SessionStatus::Initialising : SessionStatus::Tracking;
}

void SimTracking::Advance() {
    // Must come before the status is read below, since an open request holds it at Initialising.
    if (_firstRequest && _firstRequest->IsDone()) _firstRequest.reset();
    _framesRun = std::min(_framesRun + 1, FramesToAnswer);
    _frame.NewPlanes.clear();
    _frame.UpdatedPlanes.clear();
    // The mark is taken back in each call, whatever the status, so the picture must be noted anew
    // for every frame. If it isn't, the planes are forgotten and the search starts from zero, but
    // the eye keeps its place.
    if (!std::exchange(_isWatched, false) || Status() != SessionStatus::Tracking) {
        _planes.clear();
        _secondsLooked = 0;
        return;
    }
    // Unscaled, so that the device can still be moved while the game's time scale is 0.
    const float seconds = Foundation::Clock::Current().UnscaledDeltaTime();
    Steer(seconds);
    FindPlanes(seconds);
    _frame.AmbientLight = SimRoom::Instance().Light;
}

void SimTracking::Steer(float seconds) {
    const SimRoom& room = SimRoom::Instance();
    // The room's starting pose is taken once; later starts go on from where the device was left.
    if (!std::exchange(_isHeld, true)) {
        _eye = room.Eye;
        _angles = room.EyeAngles;
    }
    const auto& input = Engine::Input::Current();
    // The pointer is followed with the button up, too, or a drag would begin with a jump. The
    // frame of the press itself doesn't turn the view.
    const Engine::Vec2 moved = input.PointerPosition() - std::exchange(_pointer, input.PointerPosition());
    if (input.MouseButtons().IsDown(1) && !input.MouseButtons().WentDown(1)) {
        const float height = static_cast<float>(Engine::RenderSystem::Current().Size().y);
        // On a screen 1000 high, a drag of 100 turns by 9 degrees.
        _angles += Engine::Vec3(-moved.y, moved.x, 0) * (DegreesPerScreenHeight / height);
        _angles.x = std::clamp(_angles.x, 5.0f, 80.0f);
    }
    const Engine::Quat rotation = Engine::FromEuler(_angles);
    // The wheel moves along the line of sight, while the walk below uses the heading alone, so
    // that looking down doesn't lead into the floor.
    _eye += rotation * Engine::Vec3(0, 0, input.Wheel() * MetresPerWheelTurn);
    if (!IsPlayerTyping()) {
        const auto rise = static_cast<float>(input.IsKeyDown(Engine::Key::E) - input.IsKeyDown(Engine::Key::Q));
        const Engine::Vec3 way(input.HorizontalAxis(), rise, input.VerticalAxis());
        _eye += Engine::AngleAxis(_angles.y, {0, 1, 0}) * way * (MetresPerSecond * seconds);
    }
    // The limits are in the measure of the file, so they must be applied before the scale.
    _eye = glm::clamp(_eye, room.EyeMin, room.EyeMax);
    _frame.CameraPose = {_eye * room.Scale, rotation};
}

void SimTracking::FindPlanes(float seconds) {
    const SimRoom& room = SimRoom::Instance();
    _secondsLooked += seconds;
    _planes.resize(room.Surfaces.size());
    for (size_t i = 0; i < _planes.size(); ++i) {
        const SimRoom::Surface& surface = room.Surfaces[i];
        const float known = _secondsLooked - surface.FoundAfter;
        if (known < 0) continue;
        const float grown = surface.GrowsFor > 0 ? known / surface.GrowsFor : 1;
        const Engine::Vec2 size = surface.Size * (room.Scale * Engine::Lerp(FirstShare, 1.0f, grown));
        auto& plane = _planes[i];
        // A plane is reported as new in one frame and as updated in later ones, never as both at
        // once. It is changed in place, so whoever holds it sees it grow.
        if (!plane) {
            plane = std::make_shared<Plane>();
            plane->CenterPose.Position = surface.At * room.Scale;
            _frame.NewPlanes.push_back(plane);
        } else if (plane->ExtentX != size.x) {
            // Both sides grow by the same share, so comparing one is enough. The old extent must
            // still be there for it.
            _frame.UpdatedPlanes.push_back(plane);
        }
        plane->ExtentX = size.x;
        plane->ExtentZ = size.y;
    }
}

Engine::Mat4 SimTracking::Projection(float near, float far) const {
    // At least one pixel each way, so that a screen without size doesn't divide by zero.
    const Engine::Vec2 screen = glm::max(Engine::Vec2(Engine::RenderSystem::Current().Size()), 1.0f);
    // The lens is measured on a screen of 9 : 16; a taller one sees more above and below, not less to the sides.
    const float aspect = screen.x / screen.y;
    // At 9 : 18 the factor is 0.5625 / 0.5 = 1.125 on the tangent of the half angle. On wider
    // screens it is 1.
    const float half = std::tan(glm::radians(SimRoom::Instance().FieldOfView) / 2) * std::max(1.0f, 9.0f / 16 / aspect);
    return glm::perspectiveLH_NO(2 * std::atan(half), aspect, near, far);
}

bool SimTracking::RayCast(const Engine::Vec2& pixel, uint8_t kinds, std::vector<Hit>& hits) const {
    // Near and far don't matter here: just the two factors for width and height are read.
    const Engine::Mat4 lens = Projection(1, 2);
    // Maps the screen to -1 to 1, with pixel row 0 at the lower edge.
    const Engine::Vec2 clip = pixel / Engine::Vec2(Engine::RenderSystem::Current().Size()) * 2.0f - 1.0f;
    const Pose& eye = _frame.CameraPose;
    const Engine::Vec3 way = eye.Rotation * glm::normalize(Engine::Vec3(clip.x / lens[0][0], clip.y / lens[1][1], 1));

    const size_t before = hits.size();
    for (const auto& plane : _planes) {
        if (!plane || way.y == 0) continue;
        const Engine::Vec3& centre = plane->CenterPose.Position;
        // From a height of 1, a ray that falls by 0.5 per metre meets the floor after 2 metres.
        // Zero or less means that the plane isn't ahead.
        const float distance = (centre.y - eye.Position.y) / way.y;
        if (distance <= 0) continue;
        Engine::Vec3 at = eye.Position + way * distance;
        at.y = centre.y;  // to the last bit: two hits on one plane are told by their equal heights
        const bool isWithin =
            std::abs(at.x - centre.x) <= plane->ExtentX / 2 && std::abs(at.z - centre.z) <= plane->ExtentZ / 2;
        // The surfaces are rectangles, so polygon and bounds are the same test.
        const auto all = static_cast<uint8_t>(OnInfinitePlane | (isWithin ? WithinPolygon | WithinBounds : 0));
        if (all & kinds) hits.push_back({at, distance, all, plane});
    }
    // Hits that the caller already had in the list keep their place in front.
    std::sort(hits.begin() + static_cast<std::ptrdiff_t>(before), hits.end(),
              [](const Hit& a, const Hit& b) { return a.Distance < b.Distance; });
    return hits.size() > before;
}

const Engine::TriangleBatch& SimTracking::Picture() {
    // Painted once and kept. Steering by no time puts a valid pose into the frame before tracking
    // has begun.
    if (_picture.IsEmpty()) {
        _picture = SimRoom::Instance().Paint();
        Steer(0);
    }
    return _picture;
}

float SimTracking::PictureDepth() const { return SimRoom::Instance().Depth * SimRoom::Instance().Scale; }

}  // namespace Tavro::Tracking
