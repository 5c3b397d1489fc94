#include "engine/device/permissions.h"

#include "engine/core/game.h"
#include "engine/device/device.h"
#include "foundation/text.h"

namespace Tavro::Engine {

Permissions& Permissions::Current() { return Game::Current().System<Permissions>(); }

int Permissions::ApiLevel() const {
    constexpr int32_t desktopLevel = 28;
    int32_t level = 0;
    return Foundation::ParseNumber(Device::Current().Fact("apiLevel"), level) ? level : desktopLevel;
}

PermissionState Permissions::StateOf(const std::string& name) const {
    constexpr int firstLevelThatAsks = 23;  // before it, installing a program granted everything
    if (ApiLevel() < firstLevelThatAsks) return PermissionState::Granted;
    if (const auto answered = _answered.find(name); answered != _answered.end()) return answered->second;
    return Foundation::ParseEnum<PermissionState>(Device::Current().Fact(name)).value_or(PermissionState::Granted);
}

Task<std::vector<bool>> Permissions::Request(std::vector<std::string> names) {
    return Task<std::vector<bool>>::AfterFrames(3, [this, names = std::move(names)] {
        std::vector<bool> granted;
        for (const auto& name : names)
            granted.push_back(Answer(name));
        return granted;
    });
}

bool Permissions::Answer(const std::string& name) {
    using enum PermissionState;
    const PermissionState before = StateOf(name);
    if (before == Granted || before == Refused) return before == Granted;
    const bool grants = Device::Current().Fact("permissionAnswer") != "Refuse";
    _answered[name] = grants ? Granted : before == NotAsked ? RefusedOnce : Refused;
    return grants;
}

}  // namespace Tavro::Engine
