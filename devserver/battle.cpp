/*
 * Runs one battle on the server for one or two players. The constructor draws up the opening state
 * and sends it out, and ticks begin once the fighters have loaded or the time for it is up.
 * Requests only put orders in a queue; a tick plays them on the field, steps it and sends the news
 * to everyone. When the field has ended, rewards and results follow in that same tick.
 */
#include "devserver/battle.h"

#include <algorithm>

#include "battle/simulation/catalogue/game_parameters.h"
#include "devserver/session.h"
#include "records/battle_payloads.h"
#include "tables/economy_rows.h"
#include "tools/battle/drill_battle.h"

namespace Tavro::DevServer {

using namespace Foundation;
using namespace Gameplay::Halvane;
using Gameplay::Payload::RecordPayload;

namespace {

constexpr auto TickTime = std::chrono::milliseconds(100);
constexpr auto LongestLoading = std::chrono::minutes(1);
constexpr int32_t HandCards = 4;

// These numbers go out as message codes, so a change here needs the same change at the receiver.
enum Code : int16_t {
    DeployAnswer = 7,
    DeployEvent = 14,
    InitEvent = 16,
    CardsEvent = 18,
    TickEvent = 19,
    ReadyEvent = 20,
    EmojiEvent = 22,
    ResultEvent = 23,
    DetailsEvent = 25
};

void Send(const Profile& fighter, int16_t code, const std::optional<Params>& parameters) {
    // A fighter without a live session simply misses the message; the battle goes on without them.
    if (const auto session = fighter.Online.lock()) session->Send(SubsystemCategory::HVBattleSystem, code, parameters);
}

/// Who fights for a camp without a player.
Profile ComputerOpponent(Random& random) {
    Profile computer{.PlayerId = 1, .PlayerName = "Puppet"};
    PlayerStore::GiveStarterSet(computer);
    computer.SelectedDeckId = random.Below(static_cast<int32_t>(computer.Decks.size()));
    return computer;
}

HVPlayerBattleStatusInfoData StartOf(const Profile& fighter, HVCamp camp, Random& random) {
    HVPlayerBattleStatusInfoData start{.CampId = static_cast<uint8_t>(camp), .HandCardNum = HandCards};
    start.Mana = HVPlayerBattleStatus::InitMana();
    start.ManaMax = HVPlayerBattleStatus::InitManaMax();
    const auto deck = std::ranges::find(fighter.Decks, fighter.SelectedDeckId, &HVDeckInfoData::DeckId);
    // A selected id that matches no deck gives a start with mana but without cards or profession.
    if (deck == fighter.Decks.end()) return start;
    start.Profession = deck->Profession;
    for (const int32_t id : deck->CardList) {
        // The deck holds only ids; the level comes from the player's collection, and a card
        // missing there is left out.
        const auto card = std::ranges::find(fighter.Cards, id, &HVCardInfoData::CardId);
        if (card != fighter.Cards.end()) start.CardList.push_back({id, card->CardLevel});
    }
    random.Shuffle(start.CardList);
    return start;
}

/// What a ranked battle is worth: points that lead through the stages, and for the winner Orb.
void Reward(HVMiscDataInfoData& progress, HVCamp camp, HVCamp winner) {
    const auto& stages = *Gameplay::AttributeData::RankSettingSoParser::Instance();
    const int32_t stake = HVParameterAttrDataPostLoader::Param(ParamType::LadderRankParam, 0) / 2;
    if (winner == camp) {
        progress.RankScore += stake;
        // The Orb is that of the stage held before this win, as the stage is worked out again only
        // below.
        progress.Dust += stages.GetData(progress.RankStage)->WinOrb;
    } else if (winner != HVCamp::Obeserver) {
        // A loss stops at zero: with a stake of 25, a score of 10 becomes 0. A battle without a
        // winner leaves the score alone.
        progress.RankScore = std::max(progress.RankScore - stake, 0);
    }
    // The last row whose RankMin is reached wins, so the rows must ascend. With minimums of 0, 100
    // and 200, a score of 150 ends at the second; a lower score can also bring the stage down.
    for (const auto& stage : stages.Data()) {
        if (stage.RankMin <= progress.RankScore) progress.RankStage = stage.ID;
    }
    progress.RankStageMax = std::max(progress.RankStageMax, progress.RankStage);
    progress.RankScoreMaxThisSeason = std::max(progress.RankScoreMaxThisSeason, progress.RankScore);
    progress.RankScoreMaxAllTime = std::max(progress.RankScoreMaxAllTime, progress.RankScore);
}

}  // namespace

// The uid seeds the random numbers, so the same uid and fighters give the same shuffles. Until the
// battle begins, _nextTick is the deadline for loading and _loading lists those still awaited.
Battle::Battle(int64_t uid, std::vector<Fighter> fighters, bool isRanked)
    : _fighters(std::move(fighters)),
      _isRanked(isRanked),
      _random(static_cast<uint64_t>(uid)),
      _init{.BattlefieldUid = uid},
      _field(nullptr, uid, true),
      _planner(_field, NullLogger::Default(), Random(static_cast<uint64_t>(uid))),
      _loading(_fighters),
      _nextTick(Clock::Current().Monotonic() + LongestLoading) {
    const Profile computer = ComputerOpponent(_random);
    _details.BattleStage = _fighters[0]->Progress.RankStage;
    for (const HVCamp camp : {HVCamp::Player1, HVCamp::Player2}) {
        // Camps count from 1 and fighters from 0. With a single fighter, index 1 is out of range
        // and the computer takes the second camp.
        const size_t index = static_cast<size_t>(camp) - 1;
        const Profile& fighter = index < _fighters.size() ? *_fighters[index] : computer;
        const auto campId = static_cast<uint8_t>(camp);
        _init.Fighters.push_back({fighter.PlayerName, fighter.PlayerId, campId, "", fighter.Progress.RankScore});
        _details.PlayerDataList.push_back({fighter.PlayerId, campId, fighter.Progress.SelectedHeadIconId});
        _cards.PlayerStatusArray.push_back(StartOf(fighter, camp, _random));
        _statuses.emplace_back(_cards.PlayerStatusArray.back());
    }
    _details.Build();
    // The field reports mana in whole units and the status counts thousandths, so 1.5 is added as
    // 1500.
    _field.OnPlayerManaChangeEvent.Add(
        [this](HVCamp camp, float mana, HVEntityUnit*) { StatusOf(camp).AddMana(static_cast<int64_t>(mana * 1000)); });
    SendToAll(DetailsEvent, RecordPayload<HVBattleMiscInfoData>::CreatePayload(_details));
    SendToAll(CardsEvent, RecordPayload<HVAllPlayerBattleStatusInfoData>::CreatePayload(_cards));
    SendToAll(InitEvent, RecordPayload<HVInitInfoData>::CreatePayload(_init));
}

HVCamp Battle::CampOf(const Fighter& fighter) const {
    const auto found = std::ranges::find(_fighters, fighter);
    return found == _fighters.end() ? HVCamp::Obeserver : static_cast<HVCamp>(found - _fighters.begin() + 1);
}

void Battle::SendToAll(int16_t code, const std::optional<Params>& parameters) const {
    for (const auto& fighter : _fighters)
        Send(*fighter, code, parameters);
}

// --- Requests ---

void Battle::OnLoaded(const Fighter& fighter) {
    // A second report from the same fighter erases nothing, so it can't begin the battle again.
    if (std::erase(_loading, fighter) > 0 && _loading.empty()) Begin();
}

// Reached when the last fighter has loaded or when Run finds the deadline past, hence the
// clearing. An empty _loading is what tells OnDeploy and Run that the battle is under way.
void Battle::Begin() {
    _loading.clear();
    _nextTick = Clock::Current().Monotonic() + TickTime;
    SendToAll(ReadyEvent, std::nullopt);
}

// Success means only that the order is queued; whether the card could be played is told by the
// DeployAnswer of a later tick. Positions arrive in hundredths, so 250 is 2.5.
HVBattleAck Battle::OnDeploy(const Fighter& fighter, const Params& parameters) {
    int32_t card = 0, x = 0, y = 0, target = 0, serial = 0;
    int64_t uid = 0;
    if (!HVBattlePayload::ReqDeploy::Parse(parameters, card, x, y, target, uid, serial))
        return HVBattleAck::ParseReqError;
    if (uid != _field.BattleFieldUid) return HVBattleAck::InvalidBattleField;
    if (!_loading.empty()) return HVBattleAck::DeployAtInvalidTick;
    _orders.push_back(
        {CampOf(fighter), card, static_cast<float>(x) / 100, static_cast<float>(y) / 100, target, serial});
    return HVBattleAck::Success;
}

void Battle::OnEmoji(const Fighter& fighter, int32_t emojiId) {
    SendToAll(EmojiEvent, HVBattlePayload::EventEmoji::Create(CampOf(fighter), emojiId));
}

// Gives a returning player the opening state and the commands played since, from which the battle
// can be run again up to the present.
HVReinitInfoData Battle::GenReinitInfo() const {
    HVDeployCmdQueueInfoData played;
    for (const auto& [tick, commands] : _field.CmdQueue)
        played.TickInfoDataList.push_back(_field.CmdQueue.GenTickInfoData(tick));
    return {_init, _details, _cards, played};
}

// --- Ticks ---

void Battle::Run() {
    while (!HasEnded() && Clock::Current().Monotonic() >= _nextTick) {
        if (!_loading.empty()) return Begin();  // whoever has not loaded by now may come back later
        // Adding to the due time rather than to the present keeps the pace: a call that comes 250
        // ms late runs three ticks, those due 250, 150 and 50 ms ago.
        _nextTick += TickTime;
        Tick();
    }
}

void Battle::Tick() {
    // The computer decides before the orders are played, so its move belongs to this tick. The
    // tick's number is likewise read before the step, under which the commands count.
    if (_fighters.size() == 1) OrderForComputer();
    HVTickInfoData tick{.Tick = _field.CurTick, .DeployList = WireArray<HVDeployInfoData>::Empty()};
    PlayOrders(tick);
    _field.Step();

    HVTickFullInfoData news{
        .BattlefieldUid = _field.BattleFieldUid, .TickData = tick, .TickTime = Clock::Current().Now()};
    for (auto& status : _statuses) {
        // Mana grows after the orders were played, so what is gained here can be spent from the
        // next tick on.
        status.Tick(_field.ManaRegenFactor());
        news.PlayerDataList.push_back({static_cast<uint8_t>(status.OwnCamp), status.Mana(), status.ManaTicking()});
    }
    SendToAll(TickEvent, RecordPayload<HVTickFullInfoData>::CreatePayload(news));
    if (HasEnded()) SendResults();
}

void Battle::PlayOrders(HVTickInfoData& tick) {
    // Taking the whole list leaves an empty one behind, so an order is tried once, whether it
    // succeeds or not.
    for (const Order& order : std::exchange(_orders, {})) {
        const HVBattleAck ack = Play(order, tick);
        if (ack == HVBattleAck::Success)
            SendToAll(DeployEvent, HVBattlePayload::EventDeploy::Create(order.Camp, order.CardIndex));
        const size_t fighter = static_cast<size_t>(order.Camp) - 1;
        // The computer's camp has no entry among the fighters, so nobody is sent an answer for it.
        if (fighter >= _fighters.size()) continue;
        Send(*_fighters[fighter], DeployAnswer,
             HVBattlePayload::RespDeploy::Create(ack, _field.BattleFieldUid, order.Serial, order.CardIndex));
    }
}

HVBattleAck Battle::Play(const Order& order, HVTickInfoData& tick) {
    auto& status = StatusOf(order.Camp);
    // UseCard changes the status before the field has agreed to the deploy, so this copy is put
    // back if it refuses; the player then loses neither card nor mana.
    const auto before = status;
    const auto card = status.UseCard(order.CardIndex);
    if (!card) return HVBattleAck::UseCardFailed;
    const HVDeployInfoData deploy{static_cast<uint8_t>(order.Camp),
                                  HVBattleCardInfoData{static_cast<int32_t>(card->Id), card->Level}, order.PosX,
                                  order.PosY, order.TargetUid};
    if (!_field.DeployByQueue(deploy)) {
        status = before;
        return HVBattleAck::UnitNotExist;
    }
    tick.DeployList.push_back(deploy);
    return HVBattleAck::Success;
}

void Battle::OrderForComputer() {
    // Without a move the computer lets this tick pass. Its orders carry serial 0, as no answer
    // goes back to be matched.
    const auto move = Tools::PlanMove(StatusOf(HVCamp::Player2), _computerCard, _planner, _random);
    if (!move) return;
    const auto& order = move->Order;
    _orders.push_back({HVCamp::Player2, move->HandIndex, order.PosX, order.PosY, order.TargetUid, 0});
}

void Battle::SendResults() {
    for (const auto& fighter : _fighters) {
        auto& progress = fighter->Progress;
        // The reward comes before the result is filled in, so the message shows the new stage,
        // score and Orb. An unranked battle changes none of them and reports a score of 0.
        if (_isRanked) Reward(progress, CampOf(fighter), _field.Winner);
        const HVBattleResultInfoData result{.Tick = _field.CurTick,
                                            .Winner = _field.Winner,
                                            .GridP1 = _field.GridP1(),
                                            .GridP2 = _field.GridP2(),
                                            .RankStage = progress.RankStage,
                                            .RankScore = _isRanked ? progress.RankScore : 0,
                                            .Orb = progress.Dust,
                                            .PlayerLevel = 1};
        Send(*fighter, ResultEvent, RecordPayload<HVBattleResultInfoData>::CreatePayload(result));
    }
}

}  // namespace Tavro::DevServer
