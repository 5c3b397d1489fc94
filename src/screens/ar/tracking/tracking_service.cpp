/*
 * Keeps the running game's one tracking service, which is the simulated room until another is
 * installed.
 */
#include "screens/ar/tracking/tracking_service.h"

#include "engine/core/game.h"
#include "screens/ar/tracking/sim_tracking.h"

namespace Tavro::Tracking {

namespace {

struct InstalledService {
    std::unique_ptr<ITrackingService> Service = std::make_unique<SimTracking>();
};

}  // namespace

ITrackingService& ITrackingService::Current() { return *Engine::Game::Current().System<InstalledService>().Service; }

// The former service is destroyed here, so references from Current must not be kept across it.
void ITrackingService::Install(std::unique_ptr<ITrackingService> service) {
    Engine::Game::Current().System<InstalledService>().Service = std::move(service);
}

}  // namespace Tavro::Tracking
