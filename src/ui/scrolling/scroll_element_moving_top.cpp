#include "ui/scrolling/scroll_element_moving_top.h"

#include <cmath>

#include "engine/canvas/scroll_view.h"
#include "engine/input/input.h"
#include "framework/debug_logger.h"
#include "framework/delay_do_helper.h"

namespace Tavro::Gameplay::Halvane {

Engine::ScrollView& ScrollElementMovingTop::Scroll() const {
    return *Engine::Ref<Engine::ScrollView>(Object().Get<Engine::ScrollView>());
}

void ScrollElementMovingTop::SetTargetAndMove(Engine::Rectangle* element) {
    _target = element;
    StartMove();
}

void ScrollElementMovingTop::StartMove() {
    if (!_target) return Framework::DebugLogger::LogError("[ScrollElementMovingTop][StartMove] Not Found Target.");
    if (!_moving) Framework::DelayDoHelper::DelayDoAction({this, &ScrollElementMovingTop::BeginMove});
}

void ScrollElementMovingTop::BeginMove() {
    _tempScrollInertia = _tempScrollInertia || Scroll().HasInertia();
    Scroll().SetInertia(false);
    _moving = true;
}

void ScrollElementMovingTop::EndMove() {
    _moving = false;
    Framework::DelayDoHelper::DelayDoAction({this, [this] {
                                                 if (!_moving && std::exchange(_tempScrollInertia, false))
                                                     Scroll().SetInertia(true);
                                             }});
}

void ScrollElementMovingTop::OnUpdate() {
    if (_target && Engine::Input::Current().WentDown(Engine::Key::A)) StartMove();  // for trying it out
    if (!_moving) return;
    const Engine::Rectangle& content = *Scroll().Content();
    const float range = content.Height() - Scroll().Viewport().Height();
    if (range < 0 || !_target) return EndMove();

    const float goal = std::max(std::abs(_target->Position().y) - std::abs(_disFromTop), 0.0f);
    const float y = Engine::MoveTowards(content.Position().y, goal, Foundation::Clock::Current().DeltaTime() * _speed);
    SetContentY(y > range ? range + 1 : y);
    if (y == goal || y > range) EndMove();
}

void ScrollElementMovingTop::SetContentY(float y) {
    Engine::Rectangle& content = *Scroll().Content();
    content.SetPosition({content.Position().x, y});
}

void ScrollElementMovingTop::Describe(Engine::Type<ScrollElementMovingTop>& type) {
    using Self = ScrollElementMovingTop;
    type.Fields(TAVRO_MEMBERS(Self, _target, _disFromTop, _speed));
    type.Operation("SetTargetAndMove", &Self::SetTargetAndMove).Operation("StartMove", &Self::StartMove);
    type.Operation("ContentGoTop", &Self::ContentGoTop);
}

}  // namespace Tavro::Gameplay::Halvane
