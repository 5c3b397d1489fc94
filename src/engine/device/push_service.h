#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <thread>

#include "foundation/enum_names.h"
#include "foundation/event.h"

namespace Tavro::Engine {

/// Whether the device has what push messages need.
TAVRO_ENUM(PushDependencyStatus, int32_t, Available, Disabled, Missing, Outdated, Unknown)

struct PushMessage {
    std::string Sender, Text;
};

/// The device's push messaging. No sender reaches a desktop: it gets what is injected, and its status is the fact
/// "pushStatus" of the device profile, Available without one.
class PushService {
public:
    /// The running game's.
    static PushService& Current();

    /// `onDone` is called on a worker thread, which is joined when the game ends at the latest.
    void CheckDependencies(std::function<void(PushDependencyStatus)> onDone);

    void InjectToken(const std::string& token) { OnTokenReceived(token); }
    void Inject(const PushMessage& message) { OnMessageReceived(message); }

    /// The registration token is a secret.
    Foundation::Event<const std::string&> OnTokenReceived;
    Foundation::Event<const PushMessage&> OnMessageReceived;

private:
    std::jthread _worker;
};

}  // namespace Tavro::Engine
