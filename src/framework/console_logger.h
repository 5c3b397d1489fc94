#pragma once

#include "foundation/log.h"

namespace Tavro::Framework {

/// Writes to the running game's console, as it is.
class VexoConsoleLogger final : public Foundation::LoggerBase {
public:
    static VexoConsoleLogger& Instance();
    VexoConsoleLogger() : LoggerBase(Foundation::LogLevel::Debug) {}

private:
    void OnLogDebug(std::string_view text) override;
    void OnLogInfo(std::string_view text) override;
    void OnLogWarn(std::string_view text) override;
    void OnLogError(std::string_view text) override;
};

}  // namespace Tavro::Framework
