#pragma once

#include <memory>

#include "engine/core/routine.h"
#include "services/agents/match_agent.h"

namespace Tavro::Gameplay::Halvane {

/// How a mode starts its battle once the scenes have loaded.
class IInitFlow {
public:
    virtual ~IInitFlow() = default;
    virtual void BeforeInit() = 0;
    /// One frame.
    virtual Engine::Routine WaitInit();
    virtual void AfterInit() {}
};

struct InitFlowFactory {
    /// Null for what is no mode.
    static std::unique_ptr<IInitFlow> Create(GameplayMode mode);
};

}  // namespace Tavro::Gameplay::Halvane
