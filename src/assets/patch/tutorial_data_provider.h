#pragma once

#include <functional>

#include "engine/core/routine.h"
#include "foundation/enum_names.h"

namespace Tavro::Gameplay::Halvane::Tutorial {

TAVRO_ENUM(TutorialStep, int32_t, Invalid = 0, Step01 = 1, Step02 = 2, Step03 = 4, Finish = 8)

/// How far the player has come in the tutorial. Its operations are routines, so that a server could be asked.
class ITutorialDataProvider {
public:
    using StatusCallback = std::function<void(bool success, TutorialStep step)>;

    virtual ~ITutorialDataProvider() = default;

    virtual Engine::Routine QueryStepStatus(StatusCallback onGetStatus) = 0;
    virtual Engine::Routine UpdateStepStatus(TutorialStep status, std::function<void(bool success)> onFinish) = 0;
};

/// Keeps it in the settings store.
class TutorialDataProvider final : public ITutorialDataProvider {
public:
    static constexpr char CacheKey[] = "TutorialStatus";

    /// Where nothing is stored, the tutorial counts as finished from now on.
    Engine::Routine Init(StatusCallback onFinish);
    /// The first query initialises; a later one fails when nothing is stored.
    Engine::Routine QueryStepStatus(StatusCallback onGetStatus) override;
    Engine::Routine UpdateStepStatus(TutorialStep status, std::function<void(bool success)> onFinish) override;

private:
    bool _isInit = false;
};

}  // namespace Tavro::Gameplay::Halvane::Tutorial
