#pragma once

#include <memory>
#include <vector>

#include "engine/core/math.h"
#include "engine/device/task.h"
#include "foundation/enum_names.h"

namespace Tavro::Engine {
class TriangleBatch;
}

// The platform's side of augmented reality: where the device is, which level surfaces it sees, and the camera's
// picture. All lengths are metres.
namespace Tavro::Tracking {

inline constexpr char CameraPermission[] = "android.permission.CAMERA";

TAVRO_ENUM(Availability, uint8_t, UnknownError, StillChecking, TimedOut, DeviceNotCapable, SupportedNotInstalled,
           SupportedTooOld, SupportedInstalled)
TAVRO_ENUM(InstallResult, uint8_t, Success, Uninitialised, Requested, DeviceNotCompatible, Declined, Error,
           SystemTooOld)
TAVRO_ENUM(SessionStatus, uint8_t, None, Initialising, Tracking, NotTracking, PermissionNotGranted, ServiceUnavailable)

struct Pose {
    Engine::Vec3 Position{0};
    Engine::Quat Rotation{1, 0, 0, 0};
};

/// Something in the room that the service follows. Its address is its identity.
struct Trackable {
    virtual ~Trackable() = default;
};

/// A level surface; it grows as more of it is seen.
struct Plane : Trackable {
    Pose CenterPose;
    float ExtentX = 0, ExtentZ = 0;  // from edge to edge
};

/// Where a ray has met a plane; a bit each.
enum HitKind : uint8_t { WithinPolygon = 1, WithinBounds = 2, OnInfinitePlane = 4 };

struct Hit {
    Engine::Vec3 Position{0};
    float Distance = 0;
    uint8_t Kinds = 0;  // all that apply, also those that weren't asked for
    std::shared_ptr<const Tracking::Trackable> Trackable;
};

/// What the service has found out for one frame of the game.
struct Frame {
    Pose CameraPose;
    std::vector<std::shared_ptr<const Plane>> NewPlanes, UpdatedPlanes;
    /// The room's light as a factor on a scene's own; white changes nothing.
    Engine::Colour AmbientLight{1};
};

class ITrackingService {
public:
    virtual ~ITrackingService() = default;

    /// The running game's: the simulated room, unless another was installed.
    static ITrackingService& Current();
    static void Install(std::unique_ptr<ITrackingService> service);

    virtual Engine::Task<Availability> CheckAvailability() = 0;
    virtual Engine::Task<InstallResult> RequestInstall(bool userAsked) = 0;

    virtual void SetRunning(bool isRunning) = 0;
    /// May throw.
    virtual SessionStatus Status() const = 0;
    /// Once a frame while it runs, before anybody reads it.
    virtual void Advance() = 0;

    virtual const Frame& CurrentFrame() const = 0;
    virtual Engine::Mat4 Projection(float near, float far) const = 0;
    /// Appends the hits of any of these kinds under a pixel, nearest first. False when there is none.
    virtual bool RayCast(const Engine::Vec2& pixel, uint8_t kinds, std::vector<Hit>& hits) const = 0;

    /// What the device's camera sees, as triangles in the room, to be drawn in their order from the camera's pose.
    virtual const Engine::TriangleBatch& Picture() = 0;
    /// No point of the picture is further away.
    virtual float PictureDepth() const = 0;
    /// In each frame in which the picture is shown. While nobody looks, the device counts as put away.
    virtual void NoteWatched() = 0;
};

}  // namespace Tavro::Tracking
