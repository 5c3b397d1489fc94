#pragma once

#include <string>

#include "foundation/event.h"

namespace Tavro::Framework {

/// Posts a JSON text. The answer comes on the main thread: 0 and the body for every completed exchange, whatever its
/// status; otherwise the code, or 408 without one, and what went wrong.
class WebRequestSender {
public:
    using Response = Foundation::Handler<void(int, const std::string&)>;
    static void SendRequest(const std::string& postURL, const std::string& postData, Response onResponse);
};

}  // namespace Tavro::Framework
