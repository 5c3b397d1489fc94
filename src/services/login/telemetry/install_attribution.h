#pragma once

#include <optional>
#include <string>

#include "foundation/event.h"
#include "foundation/json.h"
#include "services/login/telemetry/operation_support.h"

namespace Tavro::Brakk::Varsk {

/// One of the service's standard events, or one of the game's own, with its fields.
struct AttributionEvent {
    std::string Name;
    Foundation::Json Fields;
};

/// Where a platform's client of the install-attribution service joins. On a desktop nobody listens, and nothing leaves
/// the machine.
struct AttributionClient {
    static AttributionClient& Current();

    std::string AppGuid;
    int32_t LogLevel = 0;
    bool RequestsAttribution = false, LimitsAdTracking = false, IsStarted = false;
    Foundation::Event<const AttributionEvent&> OnEvent;
};

/// Tells the install attribution of four kinds of telemetry event.
struct TallyoInterface {
    static void Initialize();
    static std::optional<AttributionEvent> PackEvent(EventCode code, const EventValues& values);
    static void PackAndSendEvent(EventCode code, const EventValues& values);
};

}  // namespace Tavro::Brakk::Varsk
