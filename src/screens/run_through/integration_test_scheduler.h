#pragma once

#include <map>
#include <string>
#include <vector>

#include "screens/run_through/unit_tests.h"

// A run-through plays the real screens without a hand: each scene's scheduler presses its buttons in order, and waits
// while a screen that it has opened plays its own schedule. Switch it on with StartTest in Scenes/Main.json.
namespace Tavro::Gameplay::Halvane {

/// The state of a run: how deep it is among the screens, how often each was entered, and the time-out.
class IntegrationTestHandler : public Engine::Component {
public:
    /// The one that started last; null without one.
    static IntegrationTestHandler* Instance();

    bool StartTest = false;
    int32_t CurrentStackNum = 0;

    /// 0 the first time that a name asks, then 1, and so on.
    int32_t CheckNextSchedule(const std::string& schedulerName) { return _schedulerTimes[schedulerName]++; }
    void ResetTimeout() { SetTimeout(0); }
    /// From now on; 0 is never. When it is up, one waiting scheduler is released.
    void SetTimeout(float seconds);

    static void Describe(Engine::Type<IntegrationTestHandler>& type);

private:
    void OnStart() override;
    Engine::Routine WatchTimeout();

    std::map<std::string, int32_t> _schedulerTimes;
    float _timeout = 0, _checkTimeoutStamp = 0;
};

struct IntegrationTestGroup {
    std::vector<Engine::Ref<UnitTestBase>> TestUnits;

    const Engine::Ref<UnitTestBase>& operator[](size_t index) const { return TestUnits.at(index); }
    static void Describe(Engine::Type<IntegrationTestGroup>& type);
};

struct IntegrationTestSchedule {
    std::vector<IntegrationTestGroup> TestGroups;

    const IntegrationTestGroup& operator[](size_t index) const { return TestGroups.at(index); }
    static void Describe(Engine::Type<IntegrationTestSchedule>& type);
};

/// Runs its next schedule each time that its scene is entered.
class IntegrationTestScheduler : public Engine::Component {
public:
    /// The one whose turn it is; null when its scene has gone.
    static IntegrationTestScheduler* Instance();
    /// Of the one whose turn it is, or was last.
    static const std::string& CurrentName();

    std::string SchedulerName;
    int32_t StackNum = 0;
    std::vector<IntegrationTestSchedule> TestSchedules;

    void ResetInstance();

    static void Describe(Engine::Type<IntegrationTestScheduler>& type);

private:
    void OnStart() override;
    Engine::Routine RunIntegrationTest(int32_t index);
};

}  // namespace Tavro::Gameplay::Halvane
