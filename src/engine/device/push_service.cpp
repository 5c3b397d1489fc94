#include "engine/device/push_service.h"

#include "engine/core/game.h"
#include "engine/device/device.h"

namespace Tavro::Engine {

PushService& PushService::Current() { return Game::Current().System<PushService>(); }

void PushService::CheckDependencies(std::function<void(PushDependencyStatus)> onDone) {
    const std::string fact = Device::Current().Fact("pushStatus");
    const auto status = fact.empty()
                            ? PushDependencyStatus::Available
                            : Foundation::ParseEnum<PushDependencyStatus>(fact).value_or(PushDependencyStatus::Unknown);
    _worker = std::jthread(std::move(onDone), status);
}

}  // namespace Tavro::Engine
