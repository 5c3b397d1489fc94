#include "devserver/battles/battle.h"

#include "devserver/faults.h"
#include "records/battle_payloads.h"
#include "simulation/battle_rules.h"
#include "simulation/catalogue/catalogue.h"
#include "simulation/catalogue/game_parameters.h"
#include "simulation/packed_records.h"
#include "simulation/unit_base.h"

namespace Tavro::DevServer {

using namespace Foundation;
using namespace Gameplay::Halvane;

namespace {

constexpr auto TickTime = std::chrono::milliseconds(100);
constexpr auto LongestLoading = std::chrono::minutes(1);
constexpr auto LongestAbsence = std::chrono::seconds(10);
constexpr int32_t HandCards = 4;
constexpr ptrdiff_t MostOrdersInATick = 16;
constexpr int32_t MostEmojisKept = 200;

HVPlayerBattleStatusInfoData StartOf(const Player& player, HVCamp camp, MatchType type, Random& random) {
    const HVDeckInfoData& deck = player.SelectedDeck();
    HVPlayerBattleStatusInfoData start{.CampId = static_cast<uint8_t>(camp),
                                       .Profession = deck.Profession,
                                       .HandCardNum = HandCards,
                                       .Mana = HVPlayerBattleStatus::InitMana(),
                                       .ManaMax = HVPlayerBattleStatus::InitManaMax()};
    for (const int32_t id : deck.CardList) {
        const auto* card = FindEntry(player.Cards, &HVCardInfoData::CardId, id);
        if (card)
            start.CardList.push_back(
                {id, type == MatchType::Tournament ? HVGeneralParam::TournamentHandCardLevel : card->CardLevel});
    }
    random.Shuffle(start.CardList);
    return start;
}

}  // namespace

Battle::Battle(World& world, MatchType type, std::array<int64_t, 2> playerIds)
    : _world(world),
      _type(type),
      _random(world.Chance.NextBits()),
      _field(nullptr, world.NextNumber("battle"), /*recordReplay=*/true),
      _planner(_field, NullLogger::Default(), Random(world.Chance.NextBits())),
      _init{.BattlefieldUid = Uid()},
      _nextTick(Clock::Current().Monotonic() + LongestLoading) {
    const Player &first = world.Players.Get(playerIds[0]), &second = world.Players.Get(playerIds[1]);
    AddSide(first, second);
    AddSide(second, first);
    _details.BattleStage =
        second.IsComputer ? first.Progress.RankStage : std::max(first.Progress.RankStage, second.Progress.RankStage);
    _details.Build();

    _field.OnPlayerManaChangeEvent.Add([this](HVCamp camp, float mana, HVEntityUnit*) {
        SideOf(camp).Status.AddMana(static_cast<int64_t>(mana * 1000));
    });
    _field.OnUnitTouchDownEvent.Add([this](int32_t uid) {
        if (const HVUnitBase* unit = _field.FindUnit(uid)) ++SideOf(unit->OwnCamp).Score.TouchDowns;
    });
    SendToAll(BattleCode::EventBattleMiscData, PayloadOf(_details));
    SendToAll(BattleCode::EventInitCards, PayloadOf(_cards));
    SendToAll(BattleCode::EventInitInfo, PayloadOf(_init));
}

void Battle::AddSide(const Player& player, const Player& opponent) {
    const auto campId = static_cast<uint8_t>(_sides.size() + 1);
    const int32_t score = player.Progress.RankScore;
    _init.Fighters.push_back({player.Name, player.Id, campId, _world.Players.Summary(player.Id)->GuildName, score});
    _details.PlayerDataList.push_back({player.Id, campId, player.Progress.SelectedHeadIconId});
    const auto& start =
        _cards.PlayerStatusArray.emplace_back(StartOf(player, static_cast<HVCamp>(campId), _type, _random));
    _sides.push_back({.Status = HVPlayerBattleStatus(start),
                      .Score = {player.Id, player.IsComputer, score, start.Profession},
                      .IsPresent = !player.IsComputer,
                      .HasLoaded = player.IsComputer,
                      .Pace = player.IsComputer && !opponent.IsComputer
                                  ? ComputerPlayer::PaceAgainst(opponent.BattleCount, opponent.Progress.RankStage)
                                  : Tools::EnergyPace{}});
}

const Battle::Side* Battle::SideOf(int64_t playerId) const {
    const auto found = std::ranges::find(_sides, playerId, [](const Side& side) { return side.Score.PlayerId; });
    return found != _sides.end() ? &*found : nullptr;
}

void Battle::Send(const Side& side, int16_t code, const Switchboard::Parameters& parameters) const {
    if (side.IsPresent) _world.Clients.Tell(side.Score.PlayerId, SubsystemCategory::HVBattleSystem, code, parameters);
}

void Battle::SendToAll(int16_t code, const Switchboard::Parameters& parameters) const {
    for (const int64_t playerId : Audience())
        _world.Clients.Tell(playerId, SubsystemCategory::HVBattleSystem, code, parameters);
}

std::vector<int64_t> Battle::Audience() const {
    std::vector<int64_t> audience(_observers.begin(), _observers.end());
    for (const Side& side : _sides) {
        if (side.IsPresent) audience.push_back(side.Score.PlayerId);
    }
    return audience;
}

// --- Coming and going ---

/// Nobody is told to start before: a loop that ran before its scene stands would show nothing of what was played by
/// then.
void Battle::OnLoaded(int64_t playerId) {
    Side& side = *SideOf(playerId);
    side.HasLoaded = true;
    if (_hasBegun) return Send(side, BattleCode::EventAllFightersReady, std::nullopt);
    if (std::ranges::all_of(_sides, &Side::HasLoaded)) Begin();
}

bool Battle::WaitsInVain() const {
    const auto hasLink = [this](const Side& side) { return _world.Clients.HasLink(side.Score.PlayerId); };
    return !_hasBegun && Clock::Current().Monotonic() >= _nextTick - LongestLoading + LongestAbsence &&
           std::ranges::any_of(_sides, [&](const Side& side) { return side.HasLoaded && hasLink(side); }) &&
           std::ranges::none_of(_sides, [&](const Side& side) { return !side.HasLoaded && hasLink(side); });
}

void Battle::Begin() {
    _hasBegun = true;
    _nextTick = Clock::Current().Monotonic() + std::chrono::milliseconds(BattleRules::Get().DelayStartMs);
    for (const Side& side : _sides) {
        if (side.HasLoaded) Send(side, BattleCode::EventAllFightersReady, std::nullopt);
    }
}

void Battle::Welcome(int64_t playerId) {
    if (Side* side = SideOf(playerId)) {
        side->IsPresent = true;
        side->HasLoaded = false;
    } else {
        _observers.insert(playerId);
    }
    _world.Clients.Tell(playerId, SubsystemCategory::HVBattleSystem, BattleCode::EventReinit,
                        PayloadOf(HVReinitInfoData{_init, _details, _cards, PlayedSince(0)}));
}

void Battle::Dismiss(int64_t playerId) {
    _world.RestoreOnFailure(_observers);
    _observers.erase(playerId);
    Side* side = SideOf(playerId);
    if (!side) return;
    side->IsPresent = false;
    OnLoaded(playerId);  // nobody need wait for who has gone
}

HVDeployCmdQueueInfoData Battle::PlayedSince(int32_t firstTick) const {
    HVDeployCmdQueueInfoData played{WireArray<HVTickInfoData>::Empty()};
    for (const auto& [tick, commands] : _field.CmdQueue) {
        if (tick >= firstTick) played.TickInfoDataList.push_back(_field.CmdQueue.GenTickInfoData(tick));
    }
    return played;
}

// --- Orders ---

HVBattleAck Battle::OnDeploy(int64_t playerId, const Params& parameters) {
    int32_t card = 0, x = 0, y = 0, target = 0, serial = 0;
    int64_t uid = 0;
    if (!HVBattlePayload::ReqDeploy::Parse(parameters, card, x, y, target, uid, serial))
        return HVBattleAck::ParseReqError;
    if (uid != Uid()) return HVBattleAck::InvalidBattleField;
    const HVCamp camp = SideOf(playerId)->Status.OwnCamp;
    if (!_hasBegun || std::ranges::count(_orders, camp, &Order::Camp) >= MostOrdersInATick)
        return HVBattleAck::DeployAtInvalidTick;
    _orders.push_back({camp, card, static_cast<float>(x) / 100, static_cast<float>(y) / 100, target, serial});
    return HVBattleAck::Success;
}

bool Battle::Conjure(const HVDeployInfoData& deploy) {
    if (!_hasBegun || std::ssize(_conjured) >= MostOrdersInATick) return false;
    _conjured.push_back(deploy);
    return true;
}

void Battle::OnEmoji(int64_t playerId, int32_t emojiId) {
    const HVCamp camp = SideOf(playerId)->Status.OwnCamp;
    if (++_emojiCount <= MostEmojisKept) _emojis.Add(_field.CurTick, {static_cast<uint8_t>(camp), emojiId});
    for (const int64_t listener : Audience())
        _world.Clients.Notify(listener, SubsystemCategory::HVBattleSystem, BattleCode::EventEmoji,
                              HVBattlePayload::EventEmoji::Create(camp, emojiId));
}

void Battle::OrderForComputer(Side& side) {
    const auto move = side.Computer({side.Status, _field, _planner, _random});
    if (!move) return;
    _orders.push_back(
        {side.Status.OwnCamp, move->HandIndex, move->Order.PosX, move->Order.PosY, move->Order.TargetUid, 0});
}

// --- Ticks ---

void Battle::Run(Faults& faults) {
    if (WaitsInVain()) return Begin();
    while (!HasEnded() && Clock::Current().Monotonic() >= _nextTick) {
        if (!_hasBegun) return Begin();  // whoever has not loaded by now may come back later
        _nextTick += TickTime;
        const HVTickFullInfoData news = Tick();
        if (!faults.Take("tick")) SendToAll(BattleCode::EventTickSync, PayloadOf(news));
    }
}

void Battle::RunToEnd() {
    while (!HasEnded())
        Tick();
}

HVTickFullInfoData Battle::Tick() {
    for (Side& side : _sides) {
        if (side.Score.IsComputer) OrderForComputer(side);
    }
    HVTickInfoData tick{.Tick = _field.CurTick, .DeployList = WireArray<HVDeployInfoData>::Empty()};
    for (const Order& order : std::exchange(_orders, {})) {
        const HVBattleAck ack = Play(order, tick);
        Send(SideOf(order.Camp), BattleCode::RespDeploy,
             HVBattlePayload::RespDeploy::Create(ack, Uid(), order.Serial, order.CardIndex));
        if (ack == HVBattleAck::Success)
            SendToAll(BattleCode::EventDeploy, HVBattlePayload::EventDeploy::Create(order.Camp, order.CardIndex));
    }
    for (const HVDeployInfoData& deploy : std::exchange(_conjured, {})) {
        if (_field.DeployByQueue(deploy)) tick.DeployList.push_back(deploy);
    }
    _field.Step();

    HVTickFullInfoData news{.BattlefieldUid = Uid(), .TickData = std::move(tick), .TickTime = World::Now()};
    for (Side& side : _sides) {
        HVPlayerBattleStatus& status = side.Status;
        status.Tick(side.Pace.RefillIn(_field));
        news.PlayerDataList.push_back({static_cast<uint8_t>(status.OwnCamp), status.Mana(), status.ManaTicking()});
    }
    return news;
}

HVBattleAck Battle::Play(const Order& order, HVTickInfoData& tick) {
    Side& side = SideOf(order.Camp);
    const auto before = side.Status;
    const auto card = side.Status.UseCard(order.CardIndex);
    if (!card) return HVBattleAck::UseCardFailed;
    const auto id = static_cast<int32_t>(card->Id);
    const HVDeployInfoData deploy{static_cast<uint8_t>(order.Camp), HVBattleCardInfoData{id, card->Level}, order.PosX,
                                  order.PosY, order.TargetUid};
    if (!_field.DeployByQueue(deploy)) {
        side.Status = before;
        return HVBattleAck::UnitNotExist;
    }
    tick.DeployList.push_back(deploy);
    if (const HVCardData* data = HVUnitDataMgr::GetCardData(id, card->Level))
        side.Score.Played.push_back({data->UnitType, data->ElementType});
    return HVBattleAck::Success;
}

// --- The end ---

BattleReport Battle::Report() const {
    BattleReport report{
        .Type = _type, .HasEndedEarly = _field.IsCallGame, .Fighters = {_sides[0].Score, _sides[1].Score}};
    report.Fighters[0].Cells = _field.GridP1();
    report.Fighters[1].Cells = _field.GridP2();
    report.Fighters[0].HasWon = _field.Winner == HVCamp::Player1;
    report.Fighters[1].HasWon = _field.Winner == HVCamp::Player2;
    report.Replay = {Uid(),        _details.BattleStage, static_cast<int32_t>(_type),
                     Pack(_init),  Pack(_cards),         Pack(_field.CmdQueue),
                     Pack(_emojis)};
    report.Heading = {.ReplayId = Uid(),
                      .MatchType = report.Replay.MatchType,
                      .WinnerCamp = static_cast<int32_t>(_field.Winner),
                      .PlayerId1 = report.Fighters[0].PlayerId,
                      .PlayerId2 = report.Fighters[1].PlayerId,
                      .InitData = report.Replay.InitData,
                      .CardData = report.Replay.CardData,
                      .ResultData = Pack(HVBattleResult{_field.GridP1(), _field.GridP2()}),
                      .CreateTime = World::Now(),
                      .PlayerHeadIconId1 = _details.PlayerDataList[0].HeadIconId,
                      .PlayerHeadIconId2 = _details.PlayerDataList[1].HeadIconId};
    return report;
}

void Battle::SendResults() {
    const HVBattleResultInfoData result{
        .Tick = _field.CurTick, .Winner = _field.Winner, .GridP1 = _field.GridP1(), .GridP2 = _field.GridP2()};
    for (const Side& side : _sides) {
        if (!side.IsPresent) continue;
        const auto& progress = _world.Players.Get(side.Score.PlayerId).Progress;
        HVBattleResultInfoData own = result;
        own.RankStage = progress.RankStage;
        own.RankScore = _type == MatchType::Ranked ? progress.RankScore : 0;
        own.Orb = progress.Dust;
        own.PlayerLevel = 1;
        Send(side, BattleCode::EventBattleResult, PayloadOf(own));
    }
    for (const int64_t observer : _observers)
        _world.Clients.Tell(observer, SubsystemCategory::HVBattleSystem, BattleCode::EventBattleResult,
                            PayloadOf(result));
}

}  // namespace Tavro::DevServer
