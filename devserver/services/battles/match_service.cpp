#include "devserver/services/battles/match_service.h"

#include "devserver/battles/arena.h"
#include "devserver/faults.h"
#include "records/match_records.h"
#include "simulation/catalogue/game_parameters.h"

namespace Tavro::DevServer {

using namespace Foundation;
using namespace Gameplay::Halvane;

namespace {

/// With nobody else online there is nobody to wait for.
constexpr auto PatienceWhenAlone = std::chrono::seconds(3);
constexpr auto LongestSearch = std::chrono::minutes(2);
/// A full disk isn't tried ten times a second.
constexpr auto PauseAfterFailure = std::chrono::seconds(1);
/// So that no ranked battle ends in another season than it began in.
constexpr TimeSpan LastMinutesOfSeason{5 * TimeSpan::PerMinute};

}  // namespace

MatchService::MatchService(World& world, Arena& arena, Faults& faults)
    : GameService(world, SubsystemCategory::HVMatchSystem,
                  Acks::Of<HVMatchAck>([](HVMatchAck ack) { return PayloadOf(HVMatchPayloadResp{ack}); },
                                       HVMatchAck::NoPlayerData)),
      _arena(arena),
      _faults(faults) {
    using namespace MatchCode;
    On(ReqMatchFree, RespMatchFree, [this](const Request& request) { return Seek(request, MatchType::Free); });
    On(ReqMatchRank, RespMatchRank, [this](const Request& request) { return Seek(request, MatchType::Ranked); });
    On(ReqCancelMatch, RespCancelMatch, &MatchService::Cancel);
}

Answer MatchService::Seek(const Request& request, MatchType type) {
    if (_arena.IsEngaged(request.PlayerId)) return HVMatchAck::Busy;
    const bool isRanked = type == MatchType::Ranked;
    const auto season = _world.Calendar.SeasonAt(World::Now());
    if (isRanked && !season) return HVMatchAck::NotInSeason;
    if (isRanked && season->End - World::Now() < LastMinutesOfSeason) return HVMatchAck::AboutToEndSeason;

    const auto& progress = request.Me().Progress;
    const auto& stage = _world.Tables.Stage(progress.RankStage);
    const auto fault = _faults.Take("opponent");
    _seekers.push_back({.PlayerId = request.PlayerId,
                        .Type = type,
                        .RankScore = progress.RankScore,
                        .Since = Clock::Current().Monotonic(),
                        .Patience = std::chrono::seconds(isRanked ? stage.RankMatchAITime : stage.FreeMatchAITime),
                        .Limit = fault && fault->Value > 0 ? std::chrono::milliseconds(fault->Value) : LongestSearch,
                        .IsUnlucky = fault.has_value()});
    _arena.Waiting.insert(request.PlayerId);
    return {};
}

/// The client also cancels a search that has timed out.
Answer MatchService::Cancel(const Request& request) {
    if (_arena.FoughtBy(request.PlayerId)) return HVMatchAck::Busy;
    Remove(request.PlayerId);
    return {};
}

void MatchService::OnLeft(int64_t playerId) { Remove(playerId); }

void MatchService::Remove(int64_t playerId) {
    if (std::erase_if(_seekers, [playerId](const Seeker& seeker) { return seeker.PlayerId == playerId; }) > 0)
        _arena.Waiting.erase(playerId);
}

int64_t MatchService::OpponentOf(const Seeker& seeker) {
    const auto hasLink = [this](int64_t playerId) { return _world.Clients.HasLink(playerId); };
    if (seeker.IsUnlucky || !hasLink(seeker.PlayerId)) return 0;
    const auto waited = Clock::Current().Monotonic() - seeker.Since;
    const bool takesAnybody =
        waited >= seeker.Patience ||
        (waited >= PatienceWhenAlone && std::ranges::count_if(_world.Clients.Online(), hasLink) == 1);
    const int32_t reach = HVParameterAttrDataPostLoader::Param(
        seeker.Type == MatchType::Ranked ? ParamType::LadderMatchParam : ParamType::FreeBattleMatchParam, 0);
    for (const Seeker& other : _seekers) {
        if (other.PlayerId != seeker.PlayerId && other.Type == seeker.Type && !other.IsUnlucky &&
            hasLink(other.PlayerId) && (takesAnybody || std::abs(other.RankScore - seeker.RankScore) <= reach))
            return other.PlayerId;
    }
    if (!takesAnybody) return 0;
    const auto rivals = _world.Store.Numbers(
        "SELECT id FROM (SELECT id FROM players WHERE is_computer ORDER BY abs(score - ?), id LIMIT 8) "
        "WHERE id NOT IN (SELECT player2 FROM replays WHERE player1 = ? ORDER BY id DESC LIMIT 3)",
        {seeker.RankScore, seeker.PlayerId});
    return rivals.empty() ? 0 : rivals[static_cast<size_t>(_world.Chance.Below(static_cast<int32_t>(rivals.size())))];
}

void MatchService::Update() {
    const auto now = Clock::Current().Monotonic();
    if (_seekers.empty()) return;
    _world.RestoreOnFailure(_seekers, _arena.Waiting);  // they search on
    _world.OnFailure([this, now] { _nextStart = now + PauseAfterFailure; });
    constexpr int mostStartsAtOnce = 10;  // more would hold up the running battles
    int starts = 0;
    for (size_t i = 0; i < _seekers.size() && starts < mostStartsAtOnce;) {
        const Seeker seeker = _seekers[i];
        if (const int64_t opponent = now < _nextStart ? 0 : OpponentOf(seeker)) {
            for (const int64_t id : {seeker.PlayerId, opponent}) {
                Remove(id);
                _world.Clients.Tell(id, Category, MatchCode::EventBattleStart);
            }
            _arena.Start(seeker.Type, {seeker.PlayerId, opponent});
            _world.Players.PutBack();
            ++starts;
        } else if (now - seeker.Since >= seeker.Limit) {
            Remove(seeker.PlayerId);
            _world.Clients.Tell(seeker.PlayerId, Category, MatchCode::EventBattleCanceled);
        } else {
            ++i;
        }
    }
}

}  // namespace Tavro::DevServer
