#include "net/realtime/host_lookup.h"

#include <netdb.h>
#include <sys/socket.h>

#include <algorithm>
#include <mutex>
#include <system_error>
#include <thread>

namespace Tavro::Framework {

namespace {

std::vector<std::string> Find(const std::string& host, int family, int flags) {
    const addrinfo hints{.ai_flags = flags, .ai_family = family, .ai_socktype = SOCK_STREAM};
    addrinfo* found = nullptr;
    std::vector<std::string> addresses;
    if (getaddrinfo(host.c_str(), nullptr, &hints, &found) != 0) return addresses;
    for (const addrinfo* each = found; each; each = each->ai_next) {
        char text[NI_MAXHOST];
        if (getnameinfo(each->ai_addr, each->ai_addrlen, text, sizeof(text), nullptr, 0, NI_NUMERICHOST) == 0 &&
            std::find(addresses.begin(), addresses.end(), text) == addresses.end())
            addresses.emplace_back(text);
    }
    freeaddrinfo(found);
    return addresses;
}

}  // namespace

struct HostLookup::State {
    std::mutex Lock;
    std::optional<std::vector<std::string>> Result;
};

HostLookup::HostLookup(const std::string& host, bool onlyIPv4) : _state(std::make_shared<State>()) {
    const int family = onlyIPv4 ? AF_INET : AF_UNSPEC;
    if (auto numeric = Find(host, family, AI_NUMERICHOST); !numeric.empty()) {
        _state->Result = std::move(numeric);
        return;
    }
    try {
        std::thread([state = _state, host, family] {
            auto addresses = Find(host, family, AI_ADDRCONFIG);
            // Offline that refuses even this machine's own name.
            if (addresses.empty()) addresses = Find(host, family, 0);
            const std::lock_guard lock(state->Lock);
            state->Result = std::move(addresses);
        }).detach();
    } catch (const std::system_error&) {
        _state->Result.emplace();  // no thread to be had: as good as not found
    }
}

std::optional<std::vector<std::string>> HostLookup::Result() const {
    const std::lock_guard lock(_state->Lock);
    return _state->Result;
}

}  // namespace Tavro::Framework
