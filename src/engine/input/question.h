#pragma once

#include "engine/core/component.h"
#include "engine/core/type_registry.h"

namespace Tavro::Engine {

/// Stands on a row of buttons. If there are several, they are answers, which only a finger that has rested can give.
class Question final : public Component {
public:
    static void Describe(Type<Question>&) {}
};

}  // namespace Tavro::Engine
