#pragma once

#include <memory>
#include <string>
#include <vector>

#include "foundation/event.h"
#include "foundation/json.h"

namespace Tavro::Foundation::Satellite {

/// What the plug-ins need of an outside sign-in service's own library. Answers come later, on the main thread.
class IIdentityService {
public:
    /// Null for an error, or when the user has given up.
    using Answer = Handler<void(const Json&)>;

    virtual ~IIdentityService() = default;

    /// Whether this device knows the service at all.
    virtual bool IsAvailable() const = 0;
    /// `onGameShown` hears when the service's own screen hides the game, and when it has gone.
    virtual void Initialize(const std::string& clientId, Handler<void()> onDone, Handler<void(bool)> onGameShown) = 0;
    virtual bool IsInitialized() const = 0;
    /// Gives "user_id" and "access_token".
    virtual void LogIn(const std::vector<std::string>& readPermissions, Answer answer) = 0;
    /// Of the user who is logged in.
    virtual void Get(const std::string& path, Answer answer) = 0;
    virtual void LogOut() = 0;
};

/// The service as the device profile has it: the fact of that name is the user's profile, a JSON object with an "id". A
/// desktop has no such fact, and nobody can log in.
std::unique_ptr<IIdentityService> IdentityServiceOfTheDevice(std::string fact);

}  // namespace Tavro::Foundation::Satellite
