#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/device/task.h"
#include "foundation/enum_names.h"

namespace Tavro::Engine {

/// After one refusal the system wants the player to be told why; after the second it asks no more.
TAVRO_ENUM(PermissionState, uint8_t, Granted, NotAsked, RefusedOnce, Refused)

/// What a phone lets a program do only with the player's consent. A desktop has no such dialogs, so the facts of the
/// device's profile stand in:
///
///     "apiLevel": "28"
///     "android.permission.CAMERA": "RefusedOnce"   a PermissionState; Granted unless it is said
///     "permissionAnswer": "Refuse"                 otherwise the player grants what is asked for
class Permissions {
public:
    /// The running game's.
    static Permissions& Current();

    int ApiLevel() const;
    PermissionState StateOf(const std::string& name) const;
    bool IsGranted(const std::string& name) const { return StateOf(name) == PermissionState::Granted; }
    bool ShouldShowRationale(const std::string& name) const { return StateOf(name) == PermissionState::RefusedOnce; }

    /// Asks the player; answers for each name whether it is granted now.
    Task<std::vector<bool>> Request(std::vector<std::string> names);

private:
    bool Answer(const std::string& name);

    std::map<std::string, PermissionState> _answered;
};

}  // namespace Tavro::Engine
