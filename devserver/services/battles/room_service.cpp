#include "devserver/services/battles/room_service.h"

#include "devserver/battles/arena.h"
#include "devserver/battles/battle.h"
#include "devserver/rules/names.h"
#include "devserver/world/boards.h"

namespace Tavro::DevServer {

using namespace Foundation;
using namespace Gameplay::Halvane;
using namespace Gameplay::MatchByRoom;
using RoomCode = HVPvpRoomProxyCommand;

namespace {

constexpr size_t RoomKeyLength = 4, LongestRoomName = 40, MostRoomsInAList = 50;
/// Without those that are easily mistaken for one another.
constexpr std::string_view RoomKeyLetters = "abcdefghjkmnpqrstuvwxyz23456789";
constexpr auto ComputerHesitation = std::chrono::seconds(3);

Acks RoomAcks(RoomCode answer) {
    return Acks::Of<RoomAck>([answer](RoomAck ack) {
        return answer == RoomCode::RespCreateTournamentKey
                   ? PayloadOf(HVPvpRoomRespCreateTournamentKeyInfoDataBase{ack, "", answer})
                   : PayloadOf(HVPvpRoomRespInfoDataBase{ack, answer});
    });
}

bool IsRoomKey(const std::string& key) {
    return key.size() == RoomKeyLength &&
           std::ranges::all_of(key, [](char c) { return (c >= 'a' && c <= 'z') || (c >= '0' && c <= '9'); });
}

}  // namespace

RoomService::RoomService(World& world, Arena& arena)
    : GameService(world, SubsystemCategory::PvpRoomSystem), _arena(arena) {
    using enum RoomCode;
    const auto on = [this](RoomCode request, RoomCode answer, Answer (RoomService::*handle)(const Request&)) {
        On(request, answer, handle).Acks = RoomAcks(answer);
    };
    on(ReqCreate, RespCreate, &RoomService::Create);
    on(ReqJoin, RespJoin, &RoomService::Join);
    on(ReqLeave, RespLeave, &RoomService::Leave);
    on(ReqGetList, RespGetList, &RoomService::GetList);
    on(ReqStartMatch, RespStartMatch, &RoomService::StartMatch);
    on(ReqSetReady, RespSetReady, &RoomService::SetReady);
    on(ReqCreateTournamentKey, RespCreateTournamentKey, &RoomService::CreateTournamentKey);
    on(ReqCreateTournament, RespCreateTournament, &RoomService::CreateTournament);
    on(ReqQueryTournament, RespQueryTournament, &RoomService::QueryTournament);
    on(ReqJoinTournament, RespJoinTournament, &RoomService::JoinTournament);
    on(ReqCheckOwnRoom, RespCheckOwnRoom, &RoomService::CheckOwnRoom);
    world.OnGuildLeft.Add(this, &RoomService::OnGuildLeft);
}

// --- Rooms ---

std::vector<RoomService::Member> RoomService::Room::Those(PvpRoomJoinType joinType) const {
    std::vector<Member> those;
    std::ranges::copy_if(Members, std::back_inserter(those),
                         [=](const Member& member) { return member.JoinType == static_cast<uint8_t>(joinType); });
    return those;
}

Params RoomService::Room::Info() const {
    return PayloadOf(HVPvpRoomEventInfoInfoData{
        .RoomInfo = PvpRoomInfoData{static_cast<uint8_t>(Type), Key, Name, Members.front(),
                                    Those(PvpRoomJoinType::Fighter), Those(PvpRoomJoinType::Observer), InvitedId}});
}

RoomAck RoomService::MayEnter(int64_t playerId) {
    if (RoomOf(playerId)) return RoomAck::AlreadyHasRoom;
    return _arena.IsEngaged(playerId) ? RoomAck::HVPvpIng : RoomAck::Success;
}

std::string RoomService::NewKey() {
    std::string key(RoomKeyLength, ' ');
    do {
        for (char& letter : key)
            letter = RoomKeyLetters[static_cast<size_t>(_world.Chance.Below(RoomKeyLetters.size()))];
    } while (_rooms.contains(key));
    return key;
}

RoomService::Room* RoomService::RoomOf(int64_t playerId) {
    for (auto& [key, room] : _rooms) {
        if (FindEntry(room.Members, &Member::PlayerId, playerId)) return &room;
    }
    return nullptr;
}

RoomService::Room* RoomService::Find(PvpRoomType type, const std::string& key) {
    const auto found = _rooms.find(key);
    return found != _rooms.end() && found->second.Type == type ? &found->second : nullptr;
}

void RoomService::TellAll(const Room& room, RoomCode code, const Switchboard::Parameters& parameters) {
    for (const Member& member : room.Members)
        _world.Clients.Tell(member.PlayerId, Category, static_cast<int16_t>(code), parameters);
}

void RoomService::Open(Room room, const Player& owner) {
    room.Since = Clock::Current().Monotonic();
    const std::string key = room.Key;
    Add(_rooms[key] = std::move(room), owner, PvpRoomJoinType::Fighter);
}

void RoomService::Add(Room& room, const Player& player, PvpRoomJoinType joinType) {
    const Member member{player.Id, player.Name, static_cast<uint8_t>(joinType), player.IsComputer};
    TellAll(room, RoomCode::EventSomeoneJoin, PayloadOf(HVPvpRoomEventSomeoneJoinInfoData{.MemberInfo = member}));
    room.Members.push_back(member);
    if (!player.IsComputer) _arena.Waiting.insert(player.Id);
    _world.Clients.Tell(player.Id, Category, static_cast<int16_t>(RoomCode::EventInfo), room.Info());
}

/// A private room goes on with its next fighter. A guild's is the invitation of who opened it, and ends with him.
void RoomService::Remove(int64_t playerId) {
    Room* room = RoomOf(playerId);
    if (!room) return;
    const bool wasOwner = room->Members.front().PlayerId == playerId;
    std::erase(room->Members, Member{.PlayerId = playerId});
    _arena.Waiting.erase(playerId);
    TellAll(*room, RoomCode::EventSomeoneLeave, PayloadOf(HVPvpRoomEventSomeoneLeaveInfoData{.PlayerId = playerId}));
    if (!wasOwner) return;
    if (room->Members.empty() || room->GuildId != 0) {
        TellAll(*room, RoomCode::RespLeave, PayloadOf(HVPvpRoomRespInfoDataBase{RoomAck::NoRoom, RoomCode::RespLeave}));
        return Close(*room);
    }
    // The battle is for its fighters to start, not for who came to watch.
    const auto heir =
        std::ranges::find(room->Members, static_cast<uint8_t>(PvpRoomJoinType::Fighter), &Member::JoinType);
    if (heir != room->Members.end()) std::rotate(room->Members.begin(), heir, heir + 1);
    // Clients that came at different times would each choose another heir.
    TellAll(*room, RoomCode::EventInfo, room->Info());
}

/// A former member is no opponent for the guild, nor is his invitation one to take up.
void RoomService::OnGuildLeft(int64_t playerId) {
    if (const Room* room = RoomOf(playerId); !room || room->GuildId == 0) return;
    Remove(playerId);
    _world.Clients.Tell(playerId, Category, static_cast<int16_t>(RoomCode::RespLeave),
                        PayloadOf(HVPvpRoomRespInfoDataBase{RoomAck::Success, RoomCode::RespLeave}));
}

void RoomService::Close(const Room& room) {
    for (const Member& member : room.Members)
        _arena.Waiting.erase(member.PlayerId);
    const int64_t invitation = room.InvitationId;
    _rooms.erase(std::string(room.Key));
    Boards::CloseInvitation(_world, invitation);
}

void RoomService::Start(Room& room) {
    const auto fighters = room.Those(PvpRoomJoinType::Fighter), observers = room.Those(PvpRoomJoinType::Observer);
    const MatchType type = room.Type == PvpRoomType::Tournament ? MatchType::Tournament : MatchType::Room;
    TellAll(room, RoomCode::EventBattleStarted, std::nullopt);
    Close(room);
    Battle& battle = _arena.Start(type, {fighters[0].PlayerId, fighters[1].PlayerId});
    for (const Member& observer : observers) {
        if (!battle.Observers().contains(observer.PlayerId)) _arena.AddObserver(battle, observer.PlayerId);
    }
}

void RoomService::Update() {
    for (auto& [key, room] : _rooms) {
        if (room.GuildId == 0 || room.Those(PvpRoomJoinType::Fighter).size() != 1 ||
            Clock::Current().Monotonic() < room.Since + ComputerHesitation)
            continue;
        std::vector<int64_t> computers;
        bool mayPlayerCome = false;
        for (const PlayerSummary& member : _world.Players.InGuild(room.GuildId)) {
            if (member.Id == room.Members.front().PlayerId || (room.InvitedId != 0 && member.Id != room.InvitedId))
                continue;
            if (member.IsComputer) computers.push_back(member.Id);
            mayPlayerCome |= _world.Clients.SessionOf(member.Id) != nullptr;
        }
        _world.Chance.Shuffle(computers);
        if (!computers.empty() && !mayPlayerCome)
            Add(room, _world.Players.Get(computers.front()), PvpRoomJoinType::Fighter);
    }
}

// --- Requests ---

Answer RoomService::Create(const Request& request) {
    const auto wish = request.Record<HVPvpRoomReqCreateInfoData>();
    const Player& me = request.Me();
    if (const RoomAck verdict = MayEnter(me.Id); verdict != RoomAck::Success) return verdict;
    const bool isOfGuild = wish.RoomType == PvpRoomType::Guild;
    if (wish.RoomType > PvpRoomType::Guild || (isOfGuild && me.Progress.GuildId == 0)) return RoomAck::InvalidRoomType;
    if (wish.PlayerId == me.Id) return RoomAck::SamePlayer;
    const Player* invited = _world.Players.Find(wish.PlayerId);
    if (wish.PlayerId != 0 && (!invited || (isOfGuild && invited->Progress.GuildId != me.Progress.GuildId)))
        return RoomAck::NoPlayer;
    // Two who call from the guild's board at once (only such a call has no name), or who challenge each other, would
    // each wait for the other.
    const auto awaiting = std::ranges::find_if(_rooms, [&](const auto& entry) {
        const Room& room = entry.second;
        const bool isWanted = wish.PlayerId == 0 ? wish.RoomName.empty() && room.Name.empty() && room.InvitedId == 0
                                                 : room.Members.front().PlayerId == wish.PlayerId &&
                                                       (room.InvitedId == 0 || room.InvitedId == me.Id);
        return room.GuildId == me.Progress.GuildId && isWanted && room.Those(PvpRoomJoinType::Fighter).size() == 1;
    });
    if (isOfGuild && awaiting != _rooms.end())
        return Enter(me, {.RoomType = PvpRoomType::Guild, .CustomKey = std::string(awaiting->first)});
    if (isOfGuild && !_invitations.Take(me.Id)) return RoomAck::UnknownError;

    const bool hasNothingToSee = IsBlank(wish.RoomName) && !(isOfGuild && wish.RoomName.empty());
    Room room{.Type = wish.RoomType,
              .Key = NewKey(),
              .Name = Tidied(hasNothingToSee ? me.Name : wish.RoomName, LongestRoomName),
              .InvitedId = wish.PlayerId};
    if (isOfGuild) {
        // Title, key, and who challenges; by the id the client knows a challenge to one alone.
        std::string title = room.Name;
        std::ranges::replace(title, ',', ' ');
        const HVMsgData invitation{HVMsgType::Battle, invited ? HVMsgSubType::Private : HVMsgSubType::Public,
                                   Format("{0},{1},{2},{3}", title, room.Key, me.Name, invited ? me.Id : 0)};
        room.GuildId = me.Progress.GuildId;
        room.InvitationId =
            Boards::Invite(_world, room.GuildId, Boards::Draft(me, HVMsgData::Pack(invitation), invited));
    }
    Open(std::move(room), me);
    return {};
}

Answer RoomService::Join(const Request& request) {
    const auto wish = request.Record<HVPvpRoomReqJoinInfoData>();
    Request::Require(wish.JoinType <= PvpRoomJoinType::Observer);
    return Enter(request.Me(), wish);
}

RoomAck RoomService::Enter(const Player& me, const HVPvpRoomReqJoinInfoData& wish) {
    if (const RoomAck verdict = MayEnter(me.Id); verdict != RoomAck::Success) return verdict;
    Room* room = Find(wish.RoomType, wish.CustomKey);
    if (!room || (room->GuildId != 0 && room->GuildId != me.Progress.GuildId)) return RoomAck::NoRoom;
    const bool isFighter = wish.JoinType == PvpRoomJoinType::Fighter;
    if (room->Those(wish.JoinType).size() >= (isFighter ? 2 : Battle::MostObservers)) return RoomAck::RoomLocked;
    if (isFighter && room->InvitedId != 0 && room->InvitedId != me.Id) return RoomAck::RoomLocked;
    Add(*room, me, wish.JoinType);
    // A tournament's screens neither get ready nor start.
    if (room->Type == PvpRoomType::Tournament && room->Those(PvpRoomJoinType::Fighter).size() == 2) Start(*room);
    return RoomAck::Success;
}

Answer RoomService::Leave(const Request& request) {
    if (!RoomOf(request.PlayerId)) return RoomAck::NotInRoom;
    Remove(request.PlayerId);
    return {};
}

/// A tournament is known only by its key.
Answer RoomService::GetList(const Request& request) {
    const PvpRoomType type = request.Record<HVPvpRoomReqGetListInfoData>().RoomType;
    if (type > PvpRoomType::Guild) return RoomAck::InvalidRoomType;
    auto rooms = WireArray<PvpRoomBaseInfoData>::Empty();
    for (const auto& [key, room] : _rooms) {
        const bool isOpen = room.Type == type && (room.GuildId == 0 || room.GuildId == request.Me().Progress.GuildId);
        if (isOpen && rooms.size() < MostRoomsInAList)
            rooms.push_back({static_cast<uint8_t>(type), key, room.Name, room.Members.front(),
                             static_cast<int32_t>(room.Members.size())});
    }
    request.Then(RoomCode::EventGetList,
                 PayloadOf(HVPvpRoomEventGetListInfoData{.RoomList = PvpRoomBaseListInfoData{rooms}}));
    return {};
}

Answer RoomService::SetReady(const Request& request) {
    const bool isReady = request.Record<HVPvpRoomReqSetReadyInfoData>().IsReady;
    Room* room = RoomOf(request.PlayerId);
    if (!room) return RoomAck::NotInRoom;
    Member& me = *FindEntry(room->Members, &Member::PlayerId, request.PlayerId);
    me.IsReady = isReady;
    TellAll(*room, RoomCode::EventMemberUpdate, PayloadOf(HVPvpRoomEventMemberUpdateInfoData{.MemberInfo = me}));
    return {};
}

Answer RoomService::StartMatch(const Request& request) {
    Room* room = RoomOf(request.PlayerId);
    if (!room) return RoomAck::NotInRoom;
    if (room->Members.front().PlayerId != request.PlayerId) return RoomAck::NotOwner;
    const auto fighters = room->Those(PvpRoomJoinType::Fighter);
    if (fighters.size() < 2 || !std::ranges::all_of(fighters, &Member::IsReady)) return RoomAck::NotAllReady;
    Start(*room);
    return {};
}

Answer RoomService::CheckOwnRoom(const Request& request) {
    const Room* room = RoomOf(request.PlayerId);
    if (!room) return RoomAck::NotInRoom;
    request.Then(RoomCode::EventInfo, room->Info());
    return {};
}

// --- Tournaments ---

Answer RoomService::CreateTournamentKey(const Request& request) {
    if (const RoomAck verdict = MayEnter(request.PlayerId); verdict != RoomAck::Success) return verdict;
    return PayloadOf(
        HVPvpRoomRespCreateTournamentKeyInfoDataBase{RoomAck::Success, NewKey(), RoomCode::RespCreateTournamentKey});
}

Answer RoomService::CreateTournament(const Request& request) {
    const std::string key = request.Record<HVPvpRoomReqCreateTournamentInfoData>().RoomKey;
    if (const RoomAck verdict = MayEnter(request.PlayerId); verdict != RoomAck::Success) return verdict;
    if (!IsRoomKey(key)) return RoomAck::InvalidTournamentRoomKey;
    if (_rooms.contains(key)) return RoomAck::TournamentHasSameRoomKey;
    Open({.Type = PvpRoomType::Tournament, .Key = key, .Name = key}, request.Me());
    return {};
}

Answer RoomService::QueryTournament(const Request& request) {
    return CheckTournament(request.Record<HVPvpRoomReqQueryTournamentInfoData>().RoomKey);
}

Answer RoomService::JoinTournament(const Request& request) {
    const std::string key = request.Record<HVPvpRoomReqJoinTournamentInfoData>().RoomKey;
    if (const RoomAck verdict = CheckTournament(key); verdict != RoomAck::Success) return verdict;
    return Enter(request.Me(), {.RoomType = PvpRoomType::Tournament, .CustomKey = key});
}

RoomAck RoomService::CheckTournament(const std::string& key) {
    if (!IsRoomKey(key)) return RoomAck::InvalidTournamentRoomKey;
    return Find(PvpRoomType::Tournament, key) ? RoomAck::Success : RoomAck::TournamentNoRoom;
}

}  // namespace Tavro::DevServer
