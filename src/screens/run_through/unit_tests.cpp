#include "screens/run_through/unit_tests.h"

#include "engine/canvas/button.h"
#include "framework/debug_logger.h"
#include "screens/run_through/integration_test_scheduler.h"

namespace Tavro::Gameplay::Halvane {

namespace {

Engine::Routine OneFrame() { co_await Engine::NextFrame(); }

}  // namespace

Engine::Routine UnitTestBase::RunUnitTest() {
    if (_unitTestFunc) co_await _unitTestFunc();
}

Engine::Routine UITestBase::RunUnitTest() {
    const Engine::Ref<UITestBase> self = this;
    const Engine::Ref<IntegrationTestHandler> handler = IntegrationTestHandler::Instance();
    const int32_t stackNum = IntegrationTestScheduler::Instance()->StackNum;

    handler->ResetTimeout();
    co_await Engine::Seconds(DelaySecs);
    if (!self) co_return;
    if (SwitchToPrevScheduler) --handler->CurrentStackNum;
    // Before the step, since the screen that it opens may start its own scheduler while the step still waits.
    if (SwitchToNextScheduler) ++handler->CurrentStackNum;
    handler->SetTimeout(TimeOut);
    co_await UnitTestBase::RunUnitTest();
    while (stackNum < handler->CurrentStackNum)
        co_await Engine::NextFrame();
}

void UITestBase::Describe(Engine::Type<UITestBase>& type) {
    type.Fields(TAVRO_MEMBERS(UITestBase, DelaySecs, TimeOut, SwitchToNextScheduler, SwitchToPrevScheduler));
}

UIButtonTest::UIButtonTest() {
    RegisterUnitTest([this] { return Click(); });
}

Engine::Routine UIButtonTest::Click() {
    Framework::DebugLogger::LogWarning("[IntegrationTest/{0}] UIButton:{1}.Click()",
                                       IntegrationTestScheduler::CurrentName(), Object().Name());
    if (const auto* button = Object().Get<Engine::Button>()) button->OnClick();
    co_await Engine::NextFrame();
}

IntegrationTestPause::IntegrationTestPause() { RegisterUnitTest(&OneFrame); }

}  // namespace Tavro::Gameplay::Halvane
