#include "screens/run_through/integration_test_scheduler.h"

#include <utility>

#include "engine/core/game.h"
#include "foundation/clock.h"
#include "framework/debug_logger.h"

namespace Tavro::Gameplay::Halvane {

namespace {

struct RunThrough {
    Engine::Ref<IntegrationTestHandler> Handler;
    Engine::Ref<IntegrationTestScheduler> Scheduler;
    std::string SchedulerName;

    static RunThrough& Current() { return Engine::Game::Current().System<RunThrough>(); }
};

float GameTime() { return static_cast<float>(Foundation::Clock::Current().Time()); }

}  // namespace

IntegrationTestHandler* IntegrationTestHandler::Instance() { return RunThrough::Current().Handler.Get(); }

void IntegrationTestHandler::OnStart() {
    Object().KeepAcrossScenes();
    RunThrough::Current().Handler = this;
    if (StartTest) StartRoutine(WatchTimeout());
}

void IntegrationTestHandler::SetTimeout(float seconds) {
    _timeout = seconds;
    _checkTimeoutStamp = GameTime();
}

Engine::Routine IntegrationTestHandler::WatchTimeout() {
    for (;;) {
        if (_timeout > 0 && GameTime() - _checkTimeoutStamp >= _timeout) {
            Framework::DebugLogger::LogError("[IntegrationTest/{0}] Timeout", IntegrationTestScheduler::CurrentName());
            --CurrentStackNum;
            _timeout = 0;
        }
        co_await Engine::NextFrame();
    }
}

void IntegrationTestHandler::Describe(Engine::Type<IntegrationTestHandler>& type) {
    type.Fields(TAVRO_MEMBERS(IntegrationTestHandler, StartTest, CurrentStackNum));
}

void IntegrationTestGroup::Describe(Engine::Type<IntegrationTestGroup>& type) {
    type.Fields(TAVRO_MEMBERS(IntegrationTestGroup, TestUnits));
}

void IntegrationTestSchedule::Describe(Engine::Type<IntegrationTestSchedule>& type) {
    type.Fields(TAVRO_MEMBERS(IntegrationTestSchedule, TestGroups));
}

IntegrationTestScheduler* IntegrationTestScheduler::Instance() { return RunThrough::Current().Scheduler.Get(); }
const std::string& IntegrationTestScheduler::CurrentName() { return RunThrough::Current().SchedulerName; }

void IntegrationTestScheduler::ResetInstance() {
    RunThrough::Current().Scheduler = this;
    RunThrough::Current().SchedulerName = SchedulerName;
}

void IntegrationTestScheduler::OnStart() {
    ResetInstance();
    IntegrationTestHandler* handler = IntegrationTestHandler::Instance();
    if (!handler || !handler->StartTest) return;
    StackNum = handler->CurrentStackNum;
    StartRoutine(RunIntegrationTest(handler->CheckNextSchedule(SchedulerName)));
}

Engine::Routine IntegrationTestScheduler::RunIntegrationTest(int32_t index) {
    if (std::cmp_greater_equal(index, TestSchedules.size())) co_return;
    Framework::DebugLogger::LogWarning("[IntegrationTest] Scheduler:{0} RunIntegrationTest:{1}", SchedulerName, index);
    for (const IntegrationTestGroup& group : TestSchedules[static_cast<size_t>(index)].TestGroups) {
        for (const auto& unit : group.TestUnits) {
            ResetInstance();  // the turn comes back from a screen that the unit before has opened
            if (unit) co_await unit->RunUnitTest();
        }
    }
}

void IntegrationTestScheduler::Describe(Engine::Type<IntegrationTestScheduler>& type) {
    using Self = IntegrationTestScheduler;
    type.Fields(TAVRO_MEMBERS(Self, SchedulerName, TestSchedules));
    type.Operation("ResetInstance", &Self::ResetInstance);
}

}  // namespace Tavro::Gameplay::Halvane
