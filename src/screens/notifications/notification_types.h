#pragma once

namespace Tavro::Engine {

class TypeRegistry;

}  // namespace Tavro::Engine

namespace Tavro::Gameplay::Halvane {

void RegisterNotificationTypes(Engine::TypeRegistry& types);

}  // namespace Tavro::Gameplay::Halvane
