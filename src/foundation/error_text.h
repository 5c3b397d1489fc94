#pragma once

#include <exception>
#include <string>

namespace Tavro::Foundation {

/// What a log says of an error: its type and its message. Without an argument, the error that is being handled.
std::string ErrorText(const std::exception_ptr& error = std::current_exception());

/// Who called whom up to here, innermost first. `addr2line -Cfie PROGRAM OFFSET` names the lines.
std::string StackText();

}  // namespace Tavro::Foundation
