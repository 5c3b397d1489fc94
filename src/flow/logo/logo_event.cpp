#include "flow/logo/logo_event.h"

#include "flow/logo/logo_players.h"
#include "flow/machine/game_flow.h"

namespace Tavro::Gameplay::Core {

void LogoEvent::Describe(Engine::Type<LogoEvent>& type) {
    type.Inherit<LoadMultiSceneEvent>();
    type.Fields(TAVRO_MEMBERS(LogoEvent, _skipLogo));
}

void LogoEvent::OnStateEnter(Engine::Animator&, const Engine::AnimatorStateInfo&, int) {
    _isCurrent = true;
    if (_skipLogo) return Finish();
    OnFinish = {this, &LogoEvent::WaitForPlayer};
    ChangeScene();
}

void LogoEvent::WaitForPlayer() {
    // It may wait for its turn behind another logo, or be through already.
    auto* player = Engine::Game::Current().Scenes.FindFirst<LogoPlayer>(/*includeInactive=*/true);
    if (!player) return Framework::DebugLogger::LogError("LogoPlayer is missing.");
    if (player->HasFinished()) return Finish();
    player->OnFinished.Add(this, &LogoEvent::Finish);
}

// A player also finishes when its scene goes; that must not end the state that took it away.
void LogoEvent::Finish() {
    if (_isCurrent && GameFlow::Controller()) GameFlow::Controller()->SetTrigger(GameFlow::IsFinished);
}

}  // namespace Tavro::Gameplay::Core
