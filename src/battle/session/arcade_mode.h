#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"
#include "framework/message_cmd.h"
#include "simulation/participants.h"

namespace Tavro::Framework {
class MusicEventEmitter;
}

namespace Tavro::Gameplay::Halvane {

TAVRO_ENUM(HVPlayerType, int32_t, Player = 0, Faker = 1)

/// A fighter of a battle without a server.
struct HVArcadePlayer : IHVFighter {
    HVPlayerType PlayerType = HVPlayerType::Player;
};

/// A computer opponent's name in the current language; one that is no term stays as it is.
std::string OpponentName(const std::string& termOrName);

/// Starts a battle of the player's selected deck against a recorded opponent.
class ArcadeModeHelper : public Engine::Component {
public:
    /// The opponent's row of the table ReplayAi; any one when it is below 1.
    int32_t ArcadeID = 0;

    void BattleStart() { GameStart(false); }
    void ScenarioStart() { GameStart(true); }
    /// In the story the deck is shuffled.
    void GameStart(bool isScenario);

    static void Describe(Engine::Type<ArcadeModeHelper>& type);
};

/// Starts a practice battle against one of its partners, drawn anew each time.
class PracticeBattleEntry : public Engine::Component {
public:
    void Go();

    static void Describe(Engine::Type<PracticeBattleEntry>& type);

private:
    Engine::Ref<ArcadeModeHelper> _arcade;
    std::vector<int32_t> _partners;  // their ArcadeIDs
};

/// Starts the music with the battle's opening.
class ArcadeMusicTrigger : public Engine::Component {
public:
    static void Describe(Engine::Type<ArcadeMusicTrigger>& type);

private:
    void OnCreate() override;

    Engine::Ref<Framework::MusicEventEmitter> _bgmEmitter;
};

}  // namespace Tavro::Gameplay::Halvane
