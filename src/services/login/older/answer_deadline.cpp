/*
 * Locks the input while a game server's answer is awaited, and offers a relogin if it doesn't come
 * in time. A delayed action can't be called back here, so _wait numbers the waits and an outdated
 * action recognises itself by its number.
 */
#include "services/login/older/answer_deadline.h"

#include "framework/delay_do_helper.h"
#include "framework/input_constraint.h"
#include "services/login/game_server_connection.h"
#include "services/login/older/login_controller.h"
#include "services/login/pipeline/state_process.h"
#include "ui/dialog/ask.h"

namespace Tavro::Gameplay::Core::Login {

using InputConstrainSystem::InputConstraint;

void AnswerDeadline::Start() {
    InputConstraint::Lock();
    // Start makes _wait 1 and the action keeps 1; Stop makes it 2, so the action finds 1 against 2
    // and does nothing. A second Start outdates the first in the same way.
    const auto giveUp = [this, wait = ++_wait] {
        if (wait != _wait) return;
        InputConstraint::Unlock();
        Core::UI::ShowError(LoginController::GetErrorTip(static_cast<int32_t>(GameClientError::GameServerTimeout)),
                            [] { GameModel::LoginSystem::GameServerConnection::Instance()->Relogin(); });
    };
    Framework::DelayDoHelper::DelayDoAction({this, giveUp}, GameModel::LoginSystem::StateBase::TimeoutSeconds);
}

void AnswerDeadline::Stop() {
    InputConstraint::Unlock();
    ++_wait;
}

}  // namespace Tavro::Gameplay::Core::Login
