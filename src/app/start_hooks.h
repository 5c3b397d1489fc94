#pragma once

namespace Tavro {

// What the rooms do once at the start of a game, in a fixed order.

void RunHooksBeforeFirstScene();
/// When its objects are created, and before any of them starts.
void RunHooksAfterFirstScene();

}  // namespace Tavro
