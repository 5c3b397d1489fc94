#pragma once

#include <cstdint>
#include <optional>
#include <string_view>
#include <vector>

#include "foundation/enum_names.h"

namespace Tavro::DevServer {

/// What the server can do wrong when a request comes: refuse it with a code, say nothing, answer with broken records,
/// break the connection before it has taken the request, or take its time, in ms.
TAVRO_ENUM(FaultKind, uint8_t, Refuse, Silent, Malformed, Drop, Delay)

struct Fault {
    uint8_t Category = 0;
    int16_t Code = 0;
    FaultKind Kind = FaultKind::Silent;
    int32_t Value = 0;  ///< the code or the delay
    int32_t Times = 1;  ///< how many requests it meets; below 0 all

    /// Reads "28/2=Refuse:14", "0/9=Silent*3" or "31/0=Delay:2000*-1": category and code of a request, what goes wrong,
    /// and how often.
    static std::optional<Fault> Parse(std::string_view text);
};

/// The faults that tests and developers have ordered.
class Faults {
public:
    void Add(const Fault& fault) { _faults.push_back(fault); }
    void Clear() { _faults.clear(); }
    /// What goes wrong with this request, if anything does.
    std::optional<Fault> Take(uint8_t category, int16_t code);

private:
    std::vector<Fault> _faults;
};

}  // namespace Tavro::DevServer
