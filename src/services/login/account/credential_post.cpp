#include "services/login/account/credential_post.h"

#include <arpa/inet.h>

#include "framework/debug_logger.h"

namespace Tavro::WebService {

namespace {

bool IsPrivate(std::string_view url) {
    if (url.starts_with("https://")) return true;
    constexpr std::string_view plain = "http://";
    if (!url.starts_with(plain)) return false;
    url.remove_prefix(plain.size());
    std::string_view host = url.substr(0, url.find_first_of("/?#"));
    if (const size_t port = host.find_last_not_of("0123456789"); port != host.npos && host[port] == ':')
        host = host.substr(0, port);
    if (host == "localhost" || host == "[::1]") return true;
    in_addr address{};
    return inet_pton(AF_INET, std::string(host).c_str(), &address) == 1 && ntohl(address.s_addr) >> 24 == 127;
}

}  // namespace

bool MayCarrySecrets(std::string_view url) {
    if (IsPrivate(url)) return true;
    Framework::DebugLogger::LogError("Accounts and passwords go only over HTTPS or to this machine, not to {0}", url);
    return false;
}

void PostCredentials(const std::string& url, const std::string& body,
                     Framework::WebRequestSender::Response onResponse) {
    if (!MayCarrySecrets(url)) return onResponse.Notify(403, "Credentials are sent only over HTTPS.");
    Framework::WebRequestSender::SendRequest(url, body, std::move(onResponse));
}

}  // namespace Tavro::WebService
