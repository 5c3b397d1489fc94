#pragma once

#include <optional>

#include "engine/render/triangle_batch.h"
#include "screens/ar/tracking/tracking_service.h"

namespace Tavro::Tracking {

/// Tracking on a desktop: the device is held in the SimRoom. W, A, S, D or the arrows walk, Q and E lower and raise it,
/// the wheel leans in, and the right button of the mouse looks around. The facts of the device's profile say what the
/// service answers:
///
///     "arAvailability": "SupportedNotInstalled"   an Availability; SupportedInstalled unless it is said
///     "arInstall": "Declined"                     an InstallResult; Success unless it is said
class SimTracking : public ITrackingService {
public:
    Engine::Task<Availability> CheckAvailability() override;
    Engine::Task<InstallResult> RequestInstall(bool userAsked) override;

    void SetRunning(bool isRunning) override;
    SessionStatus Status() const override;
    void Advance() override;

    const Frame& CurrentFrame() const override { return _frame; }
    Engine::Mat4 Projection(float near, float far) const override;
    bool RayCast(const Engine::Vec2& pixel, uint8_t kinds, std::vector<Hit>& hits) const override;

    const Engine::TriangleBatch& Picture() override;
    float PictureDepth() const override;
    void NoteWatched() override { _isWatched = true; }

private:
    Availability AvailabilityNow() const;
    void Steer(float seconds);
    void FindPlanes(float seconds);

    bool _wasInstalled = false, _hasRun = false, _isRunning = false, _isWatched = false;
    int _framesRun = 0;
    std::optional<Engine::Task<std::vector<bool>>> _firstRequest;

    Frame _frame;
    bool _isHeld = false;
    Engine::Vec3 _eye{0}, _angles{0};  // in the room's own measure
    Engine::Vec2 _pointer{0};
    float _secondsLooked = 0;
    std::vector<std::shared_ptr<Plane>> _planes;  // by the room's surfaces; null until one is found
    Engine::TriangleBatch _picture;
};

}  // namespace Tavro::Tracking
