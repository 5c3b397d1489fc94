#pragma once

namespace Tavro {

/// A start hook: gives the rooms below what they need of the flow, and the tables their source. Before the framework's
/// own initialiser.
void StartFlow();

}  // namespace Tavro
