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
/// How long computer members leave an invitation to the players who are online, and when there are none.
constexpr auto DeferenceToPlayers = std::chrono::seconds(30), ComputerHesitation = std::chrono::seconds(3);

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
        .RoomInfo = PvpRoomInfoData{static_cast<uint8_t>(Type), Key, Name, Owner(), Those(PvpRoomJoinType::Fighter),
                                    Those(PvpRoomJoinType::Observer), InvitedId}});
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

const RoomService::Room* RoomService::FindAwaiting(const Player& me, const HVPvpRoomReqCreateInfoData& wish) const {
    const bool isCall = wish.PlayerId == 0 && wish.RoomName.empty();  // from the guild's board, to any member
    for (const auto& [key, room] : _rooms) {
        const bool isWanted =
            isCall ? room.Name.empty() || room.InvitedId == me.Id : room.Owner().PlayerId == wish.PlayerId;
        if (room.GuildId == me.Progress.GuildId && isWanted && HasPlaceFor(me.Id, room)) return &room;
    }
    return nullptr;
}

bool RoomService::HasPlaceFor(int64_t playerId, const Room& room) const {
    const auto players = std::ranges::count_if(
        room.Members, [this](const Member& member) { return member.IsFighter() && !IsComputer(member); });
    return players < 2 && (room.InvitedId == 0 || room.InvitedId == playerId);
}

void RoomService::TellAll(const Room& room, RoomCode code, const Switchboard::Parameters& parameters) {
    for (const Member& member : room.Members)
        _world.Clients.Tell(member.PlayerId, Category, static_cast<int16_t>(code), parameters);
}

void RoomService::Open(Room room, const Player& owner) {
    _world.RestoreOnFailure(_rooms, _arena.Waiting);
    room.Since = Clock::Current().Monotonic();
    const std::string key = room.Key;
    Add(_rooms[key] = std::move(room), owner, PvpRoomJoinType::Fighter);
}

void RoomService::Add(Room& room, const Player& player, PvpRoomJoinType joinType) {
    const Member member{player.Id, player.Name, static_cast<uint8_t>(joinType), player.IsComputer};
    TellAll(room, RoomCode::EventSomeoneJoin, PayloadOf(HVPvpRoomEventSomeoneJoinInfoData{.MemberInfo = member}));
    const auto place =
        member.IsFighter() ? std::ranges::find_if_not(room.Members, &Member::IsFighter) : room.Members.end();
    const bool takesOver = place == room.Members.begin();  // from those who only watch
    room.Members.insert(place, member);
    if (!player.IsComputer) _arena.Waiting.insert(player.Id);
    if (takesOver) return TellAll(room, RoomCode::EventInfo, room.Info());
    _world.Clients.Tell(player.Id, Category, static_cast<int16_t>(RoomCode::EventInfo), room.Info());
}

void RoomService::Remove(int64_t playerId) {
    if (Room* room = RoomOf(playerId)) Remove(*room, playerId);
}

/// A private room goes on with its next fighter. A guild's is the invitation of who opened it, and ends with him.
void RoomService::Remove(Room& room, int64_t playerId) {
    const bool wasOwner = room.Owner().PlayerId == playerId;
    std::erase(room.Members, Member{.PlayerId = playerId});
    _arena.Waiting.erase(playerId);
    TellAll(room, RoomCode::EventSomeoneLeave, PayloadOf(HVPvpRoomEventSomeoneLeaveInfoData{.PlayerId = playerId}));
    if (!wasOwner) return;
    if (room.Members.empty() || room.GuildId != 0) return CallOff(room);
    // Clients that came at different times would each choose another heir.
    TellAll(room, RoomCode::EventInfo, room.Info());
}

/// A former member is no opponent for the guild, nor can he take up what it has sent him.
void RoomService::OnGuildLeft(int64_t playerId) {
    if (Room* room = RoomOf(playerId); room && room->GuildId != 0) {
        Remove(*room, playerId);
        _world.Clients.Tell(playerId, Category, static_cast<int16_t>(RoomCode::RespLeave),
                            PayloadOf(HVPvpRoomRespInfoDataBase{RoomAck::Success, RoomCode::RespLeave}));
    }
    for (auto next = _rooms.begin(); next != _rooms.end();) {
        const Room& room = (next++)->second;
        if (room.GuildId != 0 && room.InvitedId == playerId) CallOff(room);
    }
}

void RoomService::CallOff(const Room& room) {
    TellAll(room, RoomCode::RespLeave, PayloadOf(HVPvpRoomRespInfoDataBase{RoomAck::NoRoom, RoomCode::RespLeave}));
    Close(room);
}

void RoomService::Close(const Room& room) {
    for (const Member& member : room.Members)
        _arena.Waiting.erase(member.PlayerId);
    const int64_t invitation = room.InvitationId;
    _rooms.erase(std::string(room.Key));
    Boards::CloseInvitation(_world, invitation);
}

void RoomService::Start(Room& room) {
    _world.RestoreOnFailure(_rooms, _arena.Waiting);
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
        const auto waited = Clock::Current().Monotonic() - room.Since;
        if (room.GuildId == 0 || room.Those(PvpRoomJoinType::Fighter).size() != 1 || waited < ComputerHesitation)
            continue;
        std::vector<int64_t> computers;
        bool mayPlayerCome = false;
        for (const PlayerSummary& member : _world.Players.InGuild(room.GuildId)) {
            if (member.Id == room.Owner().PlayerId || (room.InvitedId != 0 && member.Id != room.InvitedId)) continue;
            if (member.IsComputer) computers.push_back(member.Id);
            mayPlayerCome |= _world.Clients.SessionOf(member.Id) != nullptr;
        }
        _world.Chance.Shuffle(computers);
        if (!computers.empty() && (!mayPlayerCome || waited >= DeferenceToPlayers))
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
    if (const Room* awaiting = isOfGuild ? FindAwaiting(me, wish) : nullptr)
        return Enter(me, {.RoomType = PvpRoomType::Guild, .CustomKey = std::string(awaiting->Key)});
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
    if (wish.JoinType == PvpRoomJoinType::Observer) {
        if (room->Those(wish.JoinType).size() >= Battle::MostObservers) return RoomAck::RoomLocked;
    } else {
        if (!HasPlaceFor(me.Id, *room)) return RoomAck::RoomLocked;
        _world.RestoreOnFailure(_rooms, _arena.Waiting);  // a tournament begins at once
        const auto computer = std::ranges::find_if(room->Members, [this](const Member& m) { return IsComputer(m); });
        if (computer != room->Members.end()) Remove(*room, computer->PlayerId);
    }
    Add(*room, me, wish.JoinType);
    // A tournament's screens neither get ready nor start.
    if (room->Type == PvpRoomType::Tournament && room->Those(PvpRoomJoinType::Fighter).size() == 2) Start(*room);
    return RoomAck::Success;
}

/// A yes also when the room has just ended, or its battle begun: who wanted to be out of it is.
Answer RoomService::Leave(const Request& request) {
    Remove(request.PlayerId);
    return {};
}

/// A tournament is known only by its key.
Answer RoomService::GetList(const Request& request) {
    const PvpRoomType type = request.Record<HVPvpRoomReqGetListInfoData>().RoomType;
    if (type > PvpRoomType::Guild) return RoomAck::InvalidRoomType;
    std::vector<const Room*> open;
    for (const auto& [key, room] : _rooms) {
        if (room.Type == type && (room.GuildId == 0 || room.GuildId == request.Me().Progress.GuildId))
            open.push_back(&room);
    }
    // The newest comes last: clients renew the list under the player's finger.
    std::ranges::sort(open, {}, &Room::Since);
    auto rooms = WireArray<PvpRoomBaseInfoData>::Empty();
    for (const Room* room : std::span(open).last(std::min(open.size(), MostRoomsInAList)))
        rooms.push_back({static_cast<uint8_t>(type), room->Key,
                         room->Name.empty() ? room->Owner().PlayerName : room->Name, room->Owner(),
                         static_cast<int32_t>(room->Members.size())});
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
    if (room->Owner().PlayerId != request.PlayerId) return RoomAck::NotOwner;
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
