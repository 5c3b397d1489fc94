#include "foundation/internal_logger.h"

namespace Tavro::Foundation {

namespace {
std::atomic<ILogger*> installed = nullptr;
}

ILogger& InternalLoggerHelper::Default() {
    ILogger* logger = installed.load(std::memory_order_acquire);
    return logger ? *logger : NullLogger::Default();
}

void InternalLoggerHelper::SetDefault(ILogger* logger) { installed.store(logger, std::memory_order_release); }

}  // namespace Tavro::Foundation
