#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "framework/web_request_sender.h"

namespace Tavro::WebService {

/// Posts a text. The answer is 0 and the body, or a status and what went wrong.
using SendWebRequest =
    std::function<void(const std::string& url, const std::string& body, Framework::WebRequestSender::Response)>;

/// Whether nobody on the way can read what is sent there: HTTPS, or plain HTTP that stays on this machine. A no
/// is logged.
bool MayCarrySecrets(std::string_view url);

/// For requests with an account, a token or a password in them: any other address is answered with 403, unasked.
void PostCredentials(const std::string& url, const std::string& body, Framework::WebRequestSender::Response onResponse);

}  // namespace Tavro::WebService
