#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace Tavro::Framework {

/// Finds the numeric addresses of a host without holding up the caller: a name can take the system half a minute. It
/// may be let go of while it goes on.
class HostLookup {
public:
    /// With `onlyIPv4` those that UDP links can use.
    HostLookup(const std::string& host, bool onlyIPv4);

    /// None while it goes on; empty when there is no such host.
    std::optional<std::vector<std::string>> Result() const;

private:
    struct State;
    const std::shared_ptr<State> _state;
};

}  // namespace Tavro::Framework
