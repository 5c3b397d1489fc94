/*
 * Appends each message with its level to a public list, in the order of arrival, and counts the
 * entries of one level that contain a text.
 */
#pragma once

#include <algorithm>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "foundation/log.h"

namespace Tavro::Foundation {

/// Keeps what was logged, for a test to read.
class RecordingLogger : public LoggerBase {
public:
    explicit RecordingLogger(LogLevel level = LogLevel::Debug) : LoggerBase(level) {}

    std::vector<std::pair<LogLevel, std::string>> Lines;

    /// How many lines of that level contain the text.
    int Count(LogLevel level, std::string_view text = {}) const {
        // The level has to be the same, so an error doesn't count as a warning. An empty text is
        // found in every line, so without one all lines of the level count.
        return static_cast<int>(std::count_if(Lines.begin(), Lines.end(), [&](const auto& line) {
            return line.first == level && line.second.find(text) != std::string::npos;
        }));
    }

private:
    void OnLogDebug(std::string_view text) override { Lines.emplace_back(LogLevel::Debug, text); }
    void OnLogInfo(std::string_view text) override { Lines.emplace_back(LogLevel::Info, text); }
    void OnLogWarn(std::string_view text) override { Lines.emplace_back(LogLevel::Warn, text); }
    void OnLogError(std::string_view text) override { Lines.emplace_back(LogLevel::Error, text); }
};

}  // namespace Tavro::Foundation
