/*
 * Runs the lobby's menu bar and the count of unread mail beside it. A press, the back key or
 * InitLobbyMenu ends in OnClickMenu, which stores the new index, tells the scroll view and
 * animates the widths and icons. _isMoving turns further choices away until the mask's animation
 * completes. UILobbyMailCount is independent of the menu: it keeps the mail agent's count and its
 * own label in step.
 */
#include "screens/lobby/lobby_menu.h"

#include <algorithm>
#include <utility>

#include "engine/animation/tween_animation.h"
#include "engine/canvas/layout_element.h"
#include "engine/canvas/text.h"
#include "engine/text/localisation.h"
#include "flow/scenes/multi_scene_manager.h"
#include "framework/message_cmd.h"
#include "records/subsystem_category.h"
#include "services/agents/mail_agent.h"
#include "ui/dialog/ask.h"
#include "ui/input/ui_input_event_helper.h"
#include "ui/view/ui_safe_set.h"

namespace Tavro::Gameplay::Halvane {

namespace {

/// Also where a layout gives it its width.
Engine::TweenHandle TweenWidth(Engine::Rectangle& rectangle, float to, float seconds) {
    // A layout would set the width back, so the element's minimum and preferred widths follow
    // along while its heights are kept.
    const auto set = [&rectangle](float width) {
        rectangle.SetWidth(width);
        if (auto* element = rectangle.Object().Get<Engine::LayoutElement>()) {
            element->SetMinSize({width, element->MinSize().y});
            element->SetPreferredSize({width, element->PreferredSize().y});
        }
    };
    return Engine::TweenTo(&rectangle, [&rectangle] { return rectangle.Width(); }, set, to, {seconds});
}

void TellScrollView(int index) { MessageSystem::MessageCmd::OnClickLobbyMenu.BroadcastIfHeard(index); }

}  // namespace

void UILobbyMenu::OnStart() {
    MessageSystem::MessageCmd::InitLobbyMenu.AddListener(this, &UILobbyMenu::InitLobbyMenu);
    MessageSystem::MessageCmd::OnLobbyScrollChanged.AddListener(this, &UILobbyMenu::OnScrollChanged);
    if (auto* backKey = Object().Get<UIInputEventHelper>()) {
        // The back key stays off until the scenes have loaded, so it can't change the page or ask
        // about quitting before then.
        backKey->SetEnabled(false);
        Framework::MultiSceneManager::Instance()->AddOnLoadEndDelegates(
            {backKey, [backKey] { backKey->SetEnabled(true); }});
    }

    // Durations and the icon scale are read from the animations placed on the two groups; where
    // there is none, the members keep their values.
    if (const auto* widths = _backgroundGroup->Get<Engine::TweenAnimation>()) _widthSeconds = widths->Duration;
    if (const auto* icons = _toggleGroup->Get<Engine::TweenAnimation>()) {
        _scaleSeconds = icons->Duration;
        _activeScale = icons->EndFloat();
    }
    // Entries and backgrounds are paired by position, and surplus children of either group are
    // ignored.
    for (size_t i = 0; i < std::min(_toggleGroup->ChildCount(), _backgroundGroup->ChildCount()); ++i) {
        Engine::SceneObject& entry = *_toggleGroup->Child(i);
        if (auto* toggle = entry.Get<Engine::Toggle>()) {
            toggle->OnValueChanged.Add(this, [this, i](bool isOn) {
                // The toggle that goes off reports a change as well, and only the one that goes on
                // is a choice.
                if (isOn) OnClickMenu(static_cast<int>(i));
            });
        }
        _toggles.emplace_back(&Engine::Rectangle::Of(entry));
        // The first background has to be laid out at the active width and the others at the normal
        // one: widths of 300, 180 and 180 give 300 for active and 180 for normal.
        _backgrounds.emplace_back(&Engine::Rectangle::Of(*_backgroundGroup->Child(i)));
        (i == 0 ? _activeWidth : _normalWidth) = _backgrounds.back()->Width();
        if (std::cmp_equal(i, _activeIndex) && entry.Child(0))
            entry.Child(0)->SetLocalScale(Engine::Vec3(_activeScale));
    }
    // OnClickMenu turns negative indexes away, so -1 reaches the listeners only from here.
    TellScrollView(-1);
}

void UILobbyMenu::OnClickMenu(int index) {
    if (_isMoving || index == _activeIndex || index < 0 || index >= std::ssize(_toggles)) return;
    // The flag and the index are set before the toggle is switched on, because its change handler
    // leads back into this method and must be turned away there.
    _isMoving = true;
    _activeIndex = index;
    TellScrollView(index);
    Animate();
    SwitchActiveToggleOn();
}

void UILobbyMenu::Animate() {
    for (size_t i = 0; i < _toggles.size(); ++i) {
        const bool isActive = std::cmp_equal(i, _activeIndex);
        if (auto* icon = _toggles[i]->Object().Child(0))
            Engine::TweenLocalScale(*icon, Engine::Vec3(isActive ? _activeScale : 1), {_scaleSeconds});
        TweenWidth(*_toggles[i], isActive ? _activeWidth : _normalWidth, _widthSeconds);
        TweenWidth(*_backgrounds[i], isActive ? _activeWidth : _normalWidth, _widthSeconds);
        // The mask moves under the chosen background and keeps its local placement, so it lands on
        // that entry. It then grows from the normal to the active width, and its end stands for
        // the end of the whole movement.
        if (isActive) _mask->Object().SetParent(&_backgrounds[i]->Object(), /*keepWorldPose=*/false);
    }
    _mask->SetWidth(_normalWidth);
    TweenWidth(*_mask, _activeWidth, _widthSeconds)->OnComplete.Add(this, [this] { _isMoving = false; });
}

// Doesn't check the index itself; OnClickMenu stores only those that are in range.
void UILobbyMenu::SwitchActiveToggleOn() {
    if (auto* toggle = _toggles[static_cast<size_t>(_activeIndex)]->Object().Get<Engine::Toggle>())
        toggle->SetIsOn(true);
}

void UILobbyMenu::InitLobbyMenu(int index) {
    _initIndex = index;
    // Puts the choice off to the second late update. The first finds 1, blocks clicks and leaves
    // 0; the second finds 0, lifts the block, leaves -1 and calls OnClickMenu; from then on the
    // counter is negative and nothing more happens.
    _counter = 1;
}

void UILobbyMenu::OnLateUpdate() {
    if (!_toggles.empty()) SwitchActiveToggleOn();  // a press that was ignored has lit its own entry
    if (_counter < 0) return;
    _isMoving = _counter-- > 0;
    if (!_isMoving) OnClickMenu(_initIndex);
}

void UILobbyMenu::OnClickEscape() {
    // From any other page the back key leads to the first one, and only there does it ask about
    // quitting.
    if (_activeIndex > 0) return OnClickMenu(0);
    const std::string* question = Engine::Localisation::Current().Find(_exitGameTipKey);
    Core::UI::Ask("Tip", question ? *question : "Quit?", [] { Engine::Game::Current().Quit(); });
}

void UILobbyMenu::Describe(Engine::Type<UILobbyMenu>& type) {
    // These three are used without a test for null, so they can't be optional.
    type.Required(TAVRO_MEMBERS(UILobbyMenu, _backgroundGroup, _toggleGroup, _mask));
    type.Fields(TAVRO_MEMBERS(UILobbyMenu, _exitGameTipKey));
    type.Operation("OnClickMenu", &UILobbyMenu::OnClickMenu);
    type.Operation("OnClickEscape", &UILobbyMenu::OnClickEscape);
}

void UILobbyMailCount::OnStart() {
    auto& agent = Mail::MailAgent::Instance();
    // Both listeners are in place before the request goes out, and they ignore failures and other
    // mailboxes.
    agent.CheckReadMailEvent.Add(this, [this](SubsystemCategory box, bool result, int32_t count) {
        if (box == SubsystemCategory::MailSystem && result) Show(count);
    });
    agent.DelMailEvent.Add(this, [this](SubsystemCategory box, bool result, int64_t) {
        if (box == SubsystemCategory::MailSystem && result) Show(Mail::MailAgent::Instance().MailCount - 1);
    });
    agent.SendCheckMailRequest(SubsystemCategory::MailSystem);
    UISafeSet::SetActive(_mailNotice, false);
}

void UILobbyMailCount::Show(int32_t count) {
    // The agent keeps the full count and only the label stops at 99, because a deletion subtracts
    // from the stored number: 120 becomes 119 while the label still reads 99.
    Mail::MailAgent::Instance().MailCount = count;
    UISafeSet::SetText(Engine::Ref<Engine::Text>(Object().Get<Engine::Text>()), std::min(count, 99));
    UISafeSet::SetActive(_mailNotice, count > 0);
}

void UILobbyMailCount::Describe(Engine::Type<UILobbyMailCount>& type) {
    type.Fields(TAVRO_MEMBERS(UILobbyMailCount, _mailNotice));
}

}  // namespace Tavro::Gameplay::Halvane
