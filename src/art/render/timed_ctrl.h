#pragma once

#include "engine/core/component.h"

namespace Tavro::TechArt {

/// Runs one routine from each enabling on. Disabling stops it where it stands.
class TimedCtrl : public Engine::Component {
protected:
    /// Cuts off what a component that many controllers share is doing, and starts it with other settings.
    template <class Settings, class Shared>
    static void RestartWith(Shared& shared, const Settings& settings) {
        shared.SetEnabled(false);
        static_cast<Settings&>(shared) = settings;
        shared.SetEnabled(true);
    }

private:
    void OnEnable() final { _delayWork = StartRoutine(SetupCtrl()); }
    void OnDisable() final { StopRoutine(_delayWork); }

    virtual Engine::Routine SetupCtrl() = 0;

    Engine::Routine _delayWork;
};

}  // namespace Tavro::TechArt
