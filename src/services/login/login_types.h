#pragma once

namespace Tavro::Engine {
class TypeRegistry;
}

namespace Tavro {

/// The screens of the login, and its states and steps in the flow.
void RegisterLoginTypes(Engine::TypeRegistry& types);

}  // namespace Tavro
