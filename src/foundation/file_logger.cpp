#include "foundation/file_logger.h"

#include "foundation/files.h"

namespace Tavro::Foundation {

VexoFileLogger& VexoFileLogger::Instance() {
    static auto& logger = *new VexoFileLogger(FileName());  // outlives every static that logs while it ends
    static const struct Flush {
        ~Flush() { logger._logWriter.Dispose(); }
    } flush;
    return logger;
}

std::string VexoFileLogger::FileName() { return PersistentDataPath().string() + "/Debug.log"; }

void VexoFileLogger::OnLogDebug(std::string_view text) { _logWriter.Log("[Debug]\t" + std::string(text)); }
void VexoFileLogger::OnLogInfo(std::string_view text) { _logWriter.Log("[Info]\t" + std::string(text)); }
void VexoFileLogger::OnLogWarn(std::string_view text) { _logWriter.Log("[Warn]\t" + std::string(text)); }
void VexoFileLogger::OnLogError(std::string_view text) { _logWriter.Log("[Error]\t" + std::string(text)); }

}  // namespace Tavro::Foundation
