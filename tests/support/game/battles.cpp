/*
 * Brings a whole game from the lobby into a running battle, steers it, and takes it back to the
 * lobby. The entering functions go through the lobby, start or request a battle through the shared
 * agents, and then run frames until the fighting begins. They return false if the lobby or the
 * fight isn't reached, and the functions for orders and for the end expect a battle that was
 * entered before.
 */
#include "support/game/battles.h"

#include "battle/session/arcade_mode.h"
#include "battle/session/modes/phase_flows.h"
#include "engine/render/camera.h"
#include "engine/render/render_system.h"
#include "flow/machine/game_flow.h"
#include "services/agents/card_agent.h"
#include "services/agents/misc_data_agent.h"
#include "simulation/packed_records.h"
#include "tables/battle_rows.h"

namespace Tavro {

using namespace Gameplay::Halvane;

namespace {

constexpr size_t DeckSize = 8;

const HVDeckInfoData* SelectedDeck() {
    return HVCardAgent::Instance().FindDeck(HVCardAgent::Instance().SelectedDeckID());
}

// Cards of the setup come first, and the selected deck fills up to eight without repeating any:
// two cards in the setup leave room for six. A setup with more than eight keeps them all. What
// isn't overwritten here stays as it was in the given start.
HVPlayerBattleStatusInfoData PlayerStart(const ArcadeSetup& setup, HVPlayerBattleStatusInfoData start) {
    std::vector<int32_t> cards = setup.Cards;
    for (const int32_t id : SelectedDeck()->CardList) {
        if (cards.size() < DeckSize && std::ranges::count(cards, id) == 0) cards.push_back(id);
    }
    start.CampId = static_cast<uint8_t>(HVCamp::Player1);
    start.Profession = SelectedDeck()->Profession;
    start.CardList.clear();
    for (const int32_t id : cards)
        start.CardList.push_back({id, setup.Level});
    return start;
}

}  // namespace

bool EnterArcadeBattle(WholeGame& game, const ArcadeSetup& setup) {
    if (!EnterLobby(game)) return false;
    // The opponent is the first recorded one in the table: its cards, its status and, if wanted,
    // its deploys.
    const auto& opponent = Gameplay::AttributeData::ReplayAiSoParser::Instance()->Data().front();
    auto opponentStart = *Unpack<HVAllPlayerBattleStatusInfoData>(opponent.CardData).PlayerStatusArray.Slot(0);
    opponentStart.CampId = static_cast<uint8_t>(HVCamp::Player2);
    HVDeployCmdQueue deploys;
    if (setup.HasOpponent) {
        deploys = Unpack<HVDeployCmdQueue>(opponent.ReplayData);
        // Must come before SetCamp: it keeps the deploys of the camp the opponent had in the
        // recording, and once all belong to camp 2 they could no longer be told apart.
        deploys.Filter(static_cast<HVCamp>(opponent.Camp));
        deploys.SetCamp(HVCamp::Player2);
    }
    HVInitInfoData init;
    init.Fighters = {{"Ann", OwnPlayerId(), static_cast<uint8_t>(HVCamp::Player1), "", 0},
                     {OpponentName(opponent.PlayerName), 0, static_cast<uint8_t>(HVCamp::Player2), "", 0}};

    auto& agent = HVBattleAgent::Instance();
    // Without an opponent the queue passed here is empty, though camp 2 still has its fighter and
    // its status.
    agent.ArcadeStart(init, opponent.AvatarIcon,
                      {.PlayerStatusArray = {PlayerStart(setup, opponentStart), opponentStart}}, std::move(deploys));
    if (setup.HasEndlessEnergy) agent.OnArcadeCommand({"ManaFull", "true"});
    return RunUntilFighting(game);
}

bool EnterMatchedBattle(WholeGame& game) {
    if (!EnterLobby(game)) return false;
    HVMatchAgent::Instance().SendReqMatchRank();
    return RunUntilFighting(game);
}

// Whoever asks first is camp 1.
bool EnterMatchedBattle(WholeGame& game, DevServer::ScriptedPlayer& opponent, HVCamp ownCamp) {
    if (!EnterLobby(game)) return false;
    const auto opponentAsks = [&] {
        opponent.Ask(Gameplay::SubsystemCategory::HVMatchSystem, MatchCode::ReqMatchRank);
    };
    // The order of the two requests decides the camps, so the opponent asks before us when we are
    // to be camp 2.
    if (ownCamp == HVCamp::Player2) opponentAsks();
    HVMatchAgent::Instance().SendReqMatchRank();
    // A few frames let our request go out before the opponent's.
    game.Frame(3);
    if (ownCamp == HVCamp::Player1) opponentAsks();
    if (!RunUntilFighting(game)) return false;
    EXPECT_EQ(HVBattleAgent::Instance().OwnerCamp, ownCamp);
    return true;
}

// Only an event sent after this call is noticed, so nothing may run frames between the start of
// the battle and this.
bool RunUntilFighting(WholeGame& game) {
    struct : Foundation::Tracked {
        bool IsFighting = false;
    } phase;
    Gameplay::MessageSystem::MessageCmd::OnBattleFighting.AddListener(
        &phase, [&phase](const Gameplay::MessageSystem::ReadyCollector&) { phase.IsFighting = true; });
    return game.RunUntil([&] { return phase.IsFighting; }, 60);
}

// Only gives the command; RunUntilBattleEnd or LeaveBattle then runs the frames in which the
// battle ends.
void EndArcadeBattle(HVCamp winner) {
    HVBattleAgent::Instance().OnArcadeCommand({"SetBattleEnd", std::to_string(static_cast<int>(winner))});
}

bool RunUntilBattleEnd(WholeGame& game) {
    // The end shows in the agent no longer being ready, so before a battle has started this would
    // be true at once. The limit leaves 30 beyond the field's own end time.
    return game.RunUntil([] { return !HVBattleAgent::Instance().IsBattleReady(); },
                         HVBattleField::GetTickEndTime() + 30);
}

// Waits for the end by itself, so it can directly follow EndArcadeBattle.
bool LeaveBattle(WholeGame& game) {
    if (!RunUntilBattleEnd(game)) return false;
    BattleFlowHelper::LeaveBattle();
    return game.RunUntilSettled("Lobby");
}

bool DeployCard(HVCamp camp, int32_t cardId, const Engine::Vec2& place, int32_t level, int32_t targetUid) {
    HVDeployInfoTargetData order;
    order.OwnCamp = camp;
    order.DeployId = cardId;
    order.DeployLevel = level;
    order.PosX = place.x;
    order.PosY = place.y;
    order.TargetUid = targetUid;
    HVBattleAck ack{};
    // Goes straight to the field, not through the agent. The acknowledgement is dropped, so the
    // caller learns only whether the order was taken.
    return HVBattleAgent::Instance().BattleField()->Deploy(order, ack);
}

Engine::Vec2 ScreenPointOf(const Engine::Vec2& place) {
    // The field's y is the world's z, on the ground at height 0: the place (3, -2) is the point
    // (3, 0, -2).
    return Engine::RenderSystem::Current().MainCamera()->WorldToScreen({place.x, 0, place.y});
}

}  // namespace Tavro
