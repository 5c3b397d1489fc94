#include "battle/simulation/guarded_call.h"

#include "foundation/type_name.h"

namespace Tavro::Gameplay::Halvane {

void HVUtility::LogFailedMethod(Foundation::ILogger& logger, const std::exception* error) {
    logger.Error("[HVUtility.TryMethod] Exception = {0}", error ? error->what() : "unknown");
    // Nothing is left of the stack by now; the error's type tells best where it comes from.
    logger.Error("[HVUtility.TryMethod] StackTrace = {0}", error ? Foundation::DottedName(typeid(*error)) : "");
}

}  // namespace Tavro::Gameplay::Halvane
