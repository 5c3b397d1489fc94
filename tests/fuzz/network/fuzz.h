#pragma once

#include <stdexcept>
#include <string>

#include "fuzz/network/mutator.h"

namespace Tavro::Fuzz {

/// What must never happen.
class Failure : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

/// One of the program's targets: a round throws a Failure, or crashes, when damaged data does harm.
class Target {
public:
    virtual ~Target() = default;
    virtual void Round(Mutator& mutator) = 0;
    /// How deep the rounds came.
    virtual std::string Summary() const = 0;
};

}  // namespace Tavro::Fuzz
