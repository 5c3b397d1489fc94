#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <unordered_map>

#include "foundation/event.h"

namespace Tavro::Gameplay::Core::ErrorSystem {

/// Texts for error codes, and the dialog that shows one.
class ErrorHelper {
public:
    static inline std::string Title = "Error";

    /// Throws std::invalid_argument for a code that has one already.
    static void AddMessage(int32_t errorCode, std::function<std::string()> producer);
    static void RemoveMessage(int32_t errorCode) { _errorTips.erase(errorCode); }
    /// The code's text, if it has one, and a line with the code.
    static std::string GetMessage(int32_t errorCode);
    static void OpenUI(int32_t errorCode, const Foundation::Handler<void()>& onConfirm = nullptr);

private:
    static inline std::unordered_map<int32_t, std::function<std::string()>> _errorTips;
};

}  // namespace Tavro::Gameplay::Core::ErrorSystem
