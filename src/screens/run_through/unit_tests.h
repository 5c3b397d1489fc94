#pragma once

#include <functional>

#include "engine/core/routine.h"
#include "engine/core/scene_object.h"
#include "engine/core/type_registry.h"

namespace Tavro::Gameplay::Halvane {

/// One step of a run-through. It may stand in several schedules, so its routine is made anew for each run.
class UnitTestBase : public Engine::Component {
public:
    void RegisterUnitTest(std::function<Engine::Routine()> step) { _unitTestFunc = std::move(step); }
    /// For the scheduler to run: it may outlive the unit.
    virtual Engine::Routine RunUnitTest();

private:
    std::function<Engine::Routine()> _unitTestFunc;
};

/// A step on a screen, which may open another screen or close its own.
class UITestBase : public UnitTestBase {
public:
    float DelaySecs = 0;
    float TimeOut = 0;  ///< seconds until the next step has to begin; 0 for ever
    bool SwitchToNextScheduler = false, SwitchToPrevScheduler = false;

    Engine::Routine RunUnitTest() override;

    static void Describe(Engine::Type<UITestBase>& type);
};

/// Clicks the button of its object.
class UIButtonTest : public UITestBase {
public:
    UIButtonTest();

    static void Describe(Engine::Type<UIButtonTest>& type) { type.Inherit<UITestBase>(); }

private:
    Engine::Routine Click();
};

/// Lets a frame pass.
class IntegrationTestPause : public UnitTestBase {
public:
    IntegrationTestPause();

    static void Describe(Engine::Type<IntegrationTestPause>&) {}
};

}  // namespace Tavro::Gameplay::Halvane
