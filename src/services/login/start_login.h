#pragma once

namespace Tavro {

/// Makes the owner of the game server's session, registers the outside sign-ins and starts the telemetry. Once, after
/// the first scene.
void StartLogin();

}  // namespace Tavro
