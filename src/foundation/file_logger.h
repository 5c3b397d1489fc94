#pragma once

#include <string>

#include "foundation/log.h"
#include "foundation/log_writer.h"

namespace Tavro::Foundation {

/// Appends to a file, each line with its time and level.
class VexoFileLogger final : public LoggerBase {
public:
    /// The one that writes to FileName.
    static VexoFileLogger& Instance();
    /// "/Debug.log" in the persistent data folder.
    static std::string FileName();

    explicit VexoFileLogger(std::string fileName) : LoggerBase(LogLevel::Debug), _logWriter(std::move(fileName)) {}

private:
    void OnLogDebug(std::string_view text) override;
    void OnLogInfo(std::string_view text) override;
    void OnLogWarn(std::string_view text) override;
    void OnLogError(std::string_view text) override;

    LogWriter _logWriter;
};

}  // namespace Tavro::Foundation
