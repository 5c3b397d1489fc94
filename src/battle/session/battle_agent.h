#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "battle/session/deploy_ledger.h"
#include "records/battle_records.h"
#include "records/replay_records.h"
#include "services/agents/match_agent.h"
#include "simulation/battle_rules.h"
#include "simulation/command_queues.h"

namespace Tavro::Gameplay::Halvane {

class HVAIMachine;
class HVBattleField;
class HVMissile;
class HVUnitBase;

/// What the simulation logs through: the shared logger, without the debug lines unless they are switched on.
class HVBattleFieldLogger final : public Foundation::ILogger {
public:
    bool IsDebug = false;

    bool Passes(Foundation::LogLevel level) const override;
    void Write(Foundation::LogLevel level, std::string_view text) override;
};

/// The client's one battle, of whatever mode. It owns the battle field and steps it in lock-step with the server, or
/// with a local ticker in replays and arcade battles: a tick runs only once it has been announced, so a card that the
/// player drops reaches the field when it comes back in a tick. Views follow the events and read.
class HVBattleAgent : public GameAgent<HVBattleAgent> {
public:
    HVBattleAgent();
    ~HVBattleAgent() override;

    // --- State and camps (battle_agent.cpp). All of it outlasts the battle, for the result screens, but the flags ---

    /// Null before the first battle.
    HVBattleField* BattleField() const { return _battlefield.get(); }
    GameplayMode Mode = GameplayMode::Battle;
    /// The camp for which the player fights; none when watching.
    HVCamp OwnerCamp = HVCamp::Obeserver;
    /// The camp from whose side the player sees the battle, and the other.
    HVCamp PlayerCamp() const;
    HVCamp EnemyCamp() const;

    // Null for a camp without a record, and for the observers'.
    const HVPlayerInfoData* TryGetPlayerInfoDataByCamp(HVCamp camp) const;
    const HVBattlePlayerMiscInfoData* TryGetPlayerBattleMiscInfoDataByCamp(HVCamp camp) const;
    HVPlayerBattleStatus* TryGetPlayerBattleStatusByCamp(HVCamp camp);
    const HVPlayerInfoData* TryGetPlayerInfoDataByID(int64_t playerId) const;
    static int32_t GetDataIndexByCamp(HVCamp camp) { return static_cast<int32_t>(camp) - 1; }

    const HVPlayerInfoData* PlayerInfoData() const { return TryGetPlayerInfoDataByCamp(PlayerCamp()); }
    const HVPlayerInfoData* EnemyInfoData() const { return TryGetPlayerInfoDataByCamp(EnemyCamp()); }
    const HVBattlePlayerMiscInfoData* PlayerBattleMiscInfoData() const;
    const HVBattlePlayerMiscInfoData* EnemyBattleMiscInfoData() const;
    HVPlayerBattleStatus* PlayerBattleInfoData() { return TryGetPlayerBattleStatusByCamp(PlayerCamp()); }
    HVPlayerBattleStatus* EnemyBattleInfoData() { return TryGetPlayerBattleStatusByCamp(EnemyCamp()); }

    /// The battle's details, fighters and cards have arrived.
    bool IsMiscInfoReady = false, IsFighterInfoReady = false, IsCardInfoReady = false;
    /// The loop runs.
    bool IsBattleReady() const { return _session && _session->IsBattleReady; }
    /// The loop catches up without pacing itself.
    bool IsFastForwarding() const { return _session && _session->IsFastForwarding; }
    /// Every announced tick has run.
    bool IsSync() const;
    /// The server's result, from its arrival until OnBattleResultEvent has been raised.
    std::optional<HVBattleResultInfoData> BattleResultCache() const {
        return _session ? _session->BattleResultCache : std::nullopt;
    }
    /// When the last tick was due.
    Foundation::DateTime LastTickTime() const { return _session ? _session->LastTickTime : Foundation::DateTime(); }
    /// The battle fields that are built from now on write a dump.
    bool IsBattlefiledNeedDump = false;
    /// What the player is called in arcade and tutorial battles.
    std::string PlayerName;

    /// The one place where a battle ends.
    void OnBattleResult();

    // --- Set-up and rejoining (battle_agent_setup.cpp) ---

    void NormalStart(const HVInitInfoData& init);
    void ReinitStart(const HVReinitInfoData& reinit);
    /// The whole set-up in one call. False, with nothing changed, when the cards are unusable.
    bool LaunchBattlefieldDirectly(HVDeployCmdQueue deploys, const HVBattleMiscInfoData& details,
                                   const HVAllPlayerBattleStatusInfoData& cards, const HVInitInfoData& init,
                                   GameplayMode mode, std::optional<HVEmojiQueue> emojis = std::nullopt);
    /// The details of a battle that no server describes.
    static HVBattleMiscInfoData GenBattleMiscInfoData(const HVInitInfoData& init, int32_t battleStage,
                                                      int32_t opponentIcon);
    void SetDeployQueue(HVDeployCmdQueue queue) { _deployQueue = std::move(queue); }
    void SetEmojiQueue(HVEmojiQueue queue) { _emojiQueue = std::move(queue); }

    /// The battle's scenes have loaded.
    void SendEventFromClientLoadDone();
    /// Rejoins the battle that the player is still in, if there is one.
    void SendReqCheckBattling();
    void SendReqReinit();

    // --- The loop (battle_agent_loop.cpp) ---

    /// Does nothing while it runs, and without a battle.
    void StartBattleLoop();
    /// A tick is announced.
    void OnEventTickSync(const HVTickFullInfoData& news);
    /// Asks for the ticks from that one on; until they come, announcements are only counted.
    void SendReqTickComplement(int32_t firstMissingTick);
    /// Tells of every unit on the field as if it had just been deployed, for views that come late.
    void SpawnAllUnit();

    // --- The player's requests (battle_agent_commands.cpp) ---

    /// The card at that place of the hand has been played, there.
    void SendReqDeploy(int32_t cardIndex, float posX, float posY, int32_t targetUid);
    void SendReqEmoji(int32_t emojiId);
    void SendReqQuitObserver();
    void OnClientCommand(const ConsoleWords& words);

    // --- Battles without a server (battle_agent_local.cpp) ---

    void ReplayStart(const HVReplayInfoData& replay);
    /// Against the recorded commands of camp 2.
    void ArcadeStart(const HVInitInfoData& init, int32_t opponentIcon, const HVAllPlayerBattleStatusInfoData& cards,
                     HVDeployCmdQueue deploys);
    /// The same, fast-forwarded to TutorialStartTick.
    void TutorialStart(const HVInitInfoData& init, const HVAllPlayerBattleStatusInfoData& cards,
                       HVDeployCmdQueue deploys);
    int32_t TutorialStartTick = 0;
    /// The local ticker waits for the fighting phase.
    bool IsWaitingForFlow() const { return _session && _session->IsWaitingForFlow; }
    void FinishFlowWaiting() {
        if (_session) _session->IsWaitingForFlow = false;
    }

    // The command is the first word. Each acts only in its own mode.
    void OnArcadeCommand(const ConsoleWords& words);
    void OnReplayCommand(const ConsoleWords& words);
    void OnObserverCommand(const ConsoleWords& words);

    // --- Events. An error in one listener keeps neither the others nor the loop from going on ---

    Foundation::Event<> OnBattleStartEvent;
    Foundation::Event<> OnBattleResultEvent;
    /// The loop found IsBattleReady cleared.
    Foundation::Event<> OnBattleEndEvent;
    Foundation::Event<> OnQuitObserverEvent;
    /// The camp and the emoji's id.
    Foundation::Event<HVCamp, int32_t> OnPlayEmoticonEvent;
    /// The server's hand is not the one that the client had reckoned with; the player's status has been put right.
    Foundation::Event<> OnHandCorrectedEvent;
    /// Uid, unit, deploy seconds, and the id of its auto deploy or 0.
    Foundation::Event<int32_t, HVUnitBase&, float, int32_t> OnUnitDeployEvent;
    /// Uid, and whether its time ran out.
    Foundation::Event<int32_t, bool> OnUnitDeadEvent;
    Foundation::Event<int32_t> OnUnitVanishEvent;
    Foundation::Event<int32_t> OnUnitTouchDownEvent;
    Foundation::Event<const std::shared_ptr<HVMissile>&> OnUnitMissileEvent;
    /// Uid, old and new scale.
    Foundation::Event<int32_t, float, float> OnUnitScaleChangeEvent;
    /// After every tick, in this order: the energy's rate, of which 10000 is normal; uid and position of each monster;
    /// column, row and HVGridValue of each cell that changed.
    Foundation::Event<float> OnManaRecoveryChangeEvent;
    Foundation::Event<int32_t, float, float> OnUnitMoveEvent;
    Foundation::Event<uint8_t, uint8_t, uint8_t> OnGridChangeEvent;

private:
    /// What lasts from the building of a battle field to the end of its battle. It owns the subscriptions to the field,
    /// and its routines end with it, so that nothing of one battle reaches into the next.
    struct BattleSession : Foundation::Tracked {
        ~BattleSession();
        Engine::Routine Start(Engine::Routine routine);

        bool IsBattleReady = false;
        bool IsFastForwarding = false;
        bool IsWaitingForFlow = false;
        std::optional<HVBattleResultInfoData> BattleResultCache;
        Foundation::DateTime LastTickTime;
        int32_t ServerTick = -1;  // the last one announced
        /// While missing ticks are asked for: the highest tick that has been announced meanwhile.
        std::optional<int32_t> TickComplementUntil;
        std::vector<std::pair<HVGridPos, HVGridValue>> GridChanges;
        DeployLedger Deploys;
        std::unique_ptr<HVAIMachine> AiMachine;  // places the recorded opponent's cards
        bool DisableAi = false;
        bool IsManaUnlimited = false;
        Engine::Routine Loop;
        std::vector<Engine::Routine> Routines;
    };

    /// Of the fighters of a battle that no server describes.
    static constexpr int32_t DefaultHeadIcon = 1090101;

    void ForgetPlayer() override { PlayerName.clear(); }
    bool IsLocal() const { return Mode == GameplayMode::Replay || Mode == GameplayMode::Arcade; }
    void ClearBattleState();

    void OnEventInitInfo(const HVInitInfoData& init);
    void OnEventInitCards(const HVAllPlayerBattleStatusInfoData& cards);
    void OnEventBattleMiscData(const HVBattleMiscInfoData& details);
    void OnRespCheckBattling(HVBattleAck ack);
    void OnEventReinit(const HVReinitInfoData& reinit);
    /// A battle of others for which nobody waits any more. It changes nothing here.
    bool LeavesAtOnce(const HVInitInfoData& init);
    bool OnInitCards(const HVAllPlayerBattleStatusInfoData& cards);
    void OnBattleMiscData(const HVBattleMiscInfoData& details);
    void OnInitInfo(const HVInitInfoData& init, GameplayMode mode);
    void InitFighters(const HVInitInfoData& init, GameplayMode mode);
    void GenBattleField(int64_t battlefieldUid);
    void BridgeFieldEvents();
    void OnGridChange(HVGridPos cell, HVGridValue value);
    void OnArcadeManaChangeEvent(HVCamp camp, float change);

    Engine::Routine BattleLoop();
    bool IsTickDue() const;
    void RunTick();
    void UpdateCmd();
    void Deploy(HVDeployInfoData command);
    void UpdatePlayerStatus();
    void UpdateUnitMove();
    void UpdateGridChange();
    void ApplyEndRule();
    void QueueDeploys(const HVTickInfoData& tick);
    void TakeEnergy(const HVTickFullInfoData& news);
    void OnRespTickComplement(HVBattleAck ack);
    void OnEventTickComplement(const HVDeployCmdQueueInfoData& ticks);
    void OnEventBattleResult(const HVBattleResultInfoData& result);

    void OnRespDeploy(const Params& parameters);
    void OnEventDeploy(HVCamp camp, int32_t cardIndex);
    void OnEventDrop(HVCamp camp, int32_t cardIndex);
    void OnBattleEmoticon(HVCamp camp, int32_t emojiId);
    void OnEventQuitObserver();

    bool LaunchArcade(const HVInitInfoData& init, int32_t opponentIcon, const HVAllPlayerBattleStatusInfoData& cards,
                      HVDeployCmdQueue deploys);
    void EnterLocalBattle(void (HVBattleAgent::*energy)());
    Engine::Routine CreateAiMachine();
    Engine::Routine WaitForFlow(Engine::Routine then);
    /// Plays the server's part: announces a tick every 0.1 s of game time, and refills the energy.
    Engine::Routine LocalTicking(void (HVBattleAgent::*energy)());
    void TickReplayEnergy();
    void TickArcadeEnergy();
    void QuitWatching(GameplayMode mode, const ConsoleWords& words);

    // Camp N stands at N - 1.
    std::vector<HVPlayerInfoData> _playerInfoDataList;
    std::vector<HVBattlePlayerMiscInfoData> _playerBattleMiscInfoData;
    std::vector<HVPlayerBattleStatus> _playerBattleStatusList;

    HVBattleFieldLogger _battleLogger;
    std::unique_ptr<HVBattleField> _battlefield;
    HVDeployCmdQueue _deployQueue;
    HVEmojiQueue _emojiQueue;
    std::unique_ptr<BattleSession> _session;  // none between battles

    // These two carry over from one arcade battle to the next.
    bool _arcadeManaBoostMode = true;
    std::optional<int32_t> _arcadeManaRegenFactor;
};

}  // namespace Tavro::Gameplay::Halvane
