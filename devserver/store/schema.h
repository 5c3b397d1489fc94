#pragma once

#include <span>
#include <string_view>

namespace Tavro::DevServer {

/// The scripts that lead from an empty store to today's. A store's version is the number of steps that it has taken; a
/// step that was released never changes.
std::span<const std::string_view> SchemaSteps();

}  // namespace Tavro::DevServer
