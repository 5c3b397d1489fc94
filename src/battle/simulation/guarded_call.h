#pragma once

#include <exception>

#include "foundation/log.h"

namespace Tavro::Gameplay::Halvane::HVUtility {

void LogFailedMethod(Foundation::ILogger& logger, const std::exception* error);

/// Runs what views have to say about an event: an error there is logged and goes no further, so that no view can stop
/// or change a battle.
template <class Action>
void TryMethod(Foundation::ILogger& logger, const Action& action) {
    try {
        action();
    } catch (const std::exception& error) {
        LogFailedMethod(logger, &error);
    } catch (...) {
        LogFailedMethod(logger, nullptr);
    }
}

}  // namespace Tavro::Gameplay::Halvane::HVUtility
