#pragma once

#include <string>
#include <string_view>

namespace Tavro::DevServer {

class Database;

/// So many bytes that nobody can guess, as hex digits.
std::string NewSecret(size_t bytes = 16);
/// Compares in a time that doesn't tell where they differ.
bool IsSameSecret(std::string_view a, std::string_view b);
/// The store's secret of that name, made when it is first asked for.
std::string LastingSecret(Database& store, std::string_view name);

}  // namespace Tavro::DevServer
