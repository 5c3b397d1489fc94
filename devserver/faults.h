#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "foundation/enum_names.h"

namespace Tavro::DevServer {

/// What the server can do wrong when a request comes: refuse it with a code, say nothing, answer with broken records,
/// break the connection, or take its time, in ms.
TAVRO_ENUM(FaultKind, uint8_t, Refuse, Silent, Malformed, Drop, Delay)

struct Fault {
    /// What it meets: a request by category and code, such as "28/2"; a web service by its name; the search for an
    /// "opponent", which then finds nobody; or the next "tick" of a battle, which is then not told.
    std::string Target;
    FaultKind Kind = FaultKind::Silent;
    int32_t Value = 0;  ///< the code or the delay
    int32_t Times = 1;  ///< how many requests it meets; below 0 all

    /// Reads "28/2=Refuse:14", "config=Silent*3" or "31/0=Delay:2000*-1": the target, what goes wrong, and how often.
    static std::optional<Fault> Parse(std::string_view text);
};

/// The faults that tests and developers have ordered.
class Faults {
public:
    void Add(const Fault& fault) { _faults.push_back(fault); }
    void Clear() { _faults.clear(); }

    /// What goes wrong with this request, if anything does.
    std::optional<Fault> Take(std::string_view target);
    std::optional<Fault> Take(uint8_t category, int16_t code);

private:
    std::vector<Fault> _faults;
};

}  // namespace Tavro::DevServer
