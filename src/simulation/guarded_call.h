#pragma once

#include "foundation/error_text.h"
#include "foundation/log.h"

namespace Tavro::Gameplay::Halvane::HVUtility {

/// Runs what views have to say about an event: an error there is logged and goes no further, so that no view can stop
/// or change a battle.
template <class Action>
void TryMethod(Foundation::ILogger& logger, const Action& action) {
    try {
        action();
    } catch (...) {
        logger.Error("[HVUtility.TryMethod] Exception = {0}", Foundation::ErrorText());
        logger.Error("[HVUtility.TryMethod] StackTrace = {0}", Foundation::StackText());
    }
}

}  // namespace Tavro::Gameplay::Halvane::HVUtility
