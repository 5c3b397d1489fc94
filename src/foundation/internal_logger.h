#pragma once

#include "foundation/log.h"

namespace Tavro::Foundation {

/// The logger of the framework's common services: the reconnecting of sessions, timed activities. Silent unless a
/// developer or a test installs one.
class InternalLoggerHelper {
public:
    static ILogger& Default();
    /// Null makes it silent again. The logger must outlive its use.
    static void SetDefault(ILogger* logger);
};

}  // namespace Tavro::Foundation
