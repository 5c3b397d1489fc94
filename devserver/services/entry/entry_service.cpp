/*
 * Lets clients into the game server by keys that work once, and moves them from one session to
 * another. IssueKey files a ticket for a member; Authenticate takes it out and binds the session
 * to that member and to the player, if there is one, and the later entry requests build on that
 * binding. Migrate hands out a marked key and notes the member in _migrating. That note holds back
 * the leave until the new session authenticates or Update finds the time over.
 */
#include "devserver/services/entry/entry_service.h"

#include "devserver/rules/names.h"
#include "devserver/sessions/session_host.h"
#include "devserver/world/newcomers.h"
#include "net/session/entry_commands.h"
#include "records/login_payloads.h"

namespace Tavro::DevServer {

using namespace Foundation;
using namespace Gameplay::Common;
using Gameplay::Halvane::HVProfession;

namespace {

constexpr auto KeyLife = std::chrono::minutes(5), LongestMigration = std::chrono::minutes(1);

/// For answers that begin with their result in one byte.
Acks ByteAcks(auto unreadable, auto failed) {
    return {.Write =
                [](int32_t result, const Params&) {
                    return Params{{0, static_cast<uint8_t>(result)}};
                },
            .Unreadable = static_cast<int32_t>(unreadable),
            .Failed = static_cast<int32_t>(failed)};
}

}  // namespace

EntryService::EntryService(World& world, SessionHost& sessions)
    : GameService(world, SubsystemCategory::PeerManager), _sessions(sessions) {
    using Auth = AuthenticateRespCmdHelper::AuthResult;
    using Created = CreatePlayerRespCmdHelper::Result;
    using Entered = EnterGameRespCmdHelper::EnterGameResult;
    // On fills in the service's own acks, and this constructor passes none. So a command opened
    // without acks has no writer and refuses in silence.
    const auto open = [](Command& command, Acks acks = {}) {
        command.NeedsPlayer = false;
        command.Acks = std::move(acks);
    };
    // Who the client is, the login server's key tells.
    open(On(Gameplay::Core::ServiceSystem::AuthCmdPayloadHelper::RequestCode, Command::None,
            [](const Request&) { return Answer(); }));
    open(On(AuthenticateReqCmdHelper::Code, AuthenticateRespCmdHelper::Code, &EntryService::Authenticate),
         ByteAcks(Auth::ReqParseFailed, Auth::NoAccountAgent));
    // Whatever goes wrong, the refusal reads as "no player yet".
    open(On(GetMyPlayerInfoReqCmdHelper::Code, GetMyPlayerInfoRespCmdHelper::Code, &EntryService::HasPlayer),
         {[](int32_t, const Params&) { return GetMyPlayerInfoRespCmdHelper::CreatePayload(false); }});
    open(On(CreatePlayerReqCmdHelper::Code, CreatePlayerRespCmdHelper::Code, &EntryService::CreatePlayer),
         ByteAcks(Created::ParseReqPayloadError, Created::DbError));
    open(On(EnterGameReqCmdHelper::Code, EnterGameRespCmdHelper::Code, &EntryService::EnterGame),
         ByteAcks(Entered::ReqParseError, Entered::PlayerInitFail));
    open(On(MigrationAcknowledgementCode, Command::None, &EntryService::LeaveForMigration));
}

// The member's earlier ticket goes first, so there is never more than one key per member. The new
// one is for an ordinary login until Migrate marks it.
Guid EntryService::IssueKey(int64_t memberId) {
    std::erase_if(_keys, [memberId](const auto& entry) { return entry.second.MemberId == memberId; });
    const Guid key = Guid::NewRandom();
    _keys.emplace(key, Ticket{memberId, Clock::Current().Monotonic() + KeyLife});
    return key;
}

std::string EntryService::AddressFor(const Session& session) const { return _sessions.AddressOf(session.Mode); }

Answer EntryService::Authenticate(const Request& request) {
    using Result = AuthenticateRespCmdHelper::AuthResult;
    Session& session = request.From;
    Guid key;
    Request::Require(AuthenticateReqCmdHelper::ParsePayload(request.Parameters, key));
    if (_world.Settings.IsClosed()) return Result::NoAccountAgent;  // the key is from before
    if (session.MemberId() != 0) return Result::AlreadyAuthing;
    // Extracting removes the ticket before its age is checked, so even a key that came too late is
    // used up. The refusals above leave it in place.
    const auto ticket = _keys.extract(key);
    if (!ticket || ticket.mapped().Until < Clock::Current().Monotonic()) return Result::SessionKeyNotMatch;

    const int64_t memberId = ticket.mapped().MemberId, playerId = Players::IdOfMember(memberId);
    const auto former = _world.Clients.SessionOf(playerId);
    // The erase stands first so that it runs whatever the key is. A member who logs in afresh
    // during a migration ends the migration too, but counts as a newcomer and not as arriving.
    const bool isArriving = _migrating.erase(memberId) > 0 && ticket.mapped().IsForMigration;
    // This has to come before Connect: Leave disconnects by player id and would cut off the new
    // session.
    if (former && !isArriving) Leave(memberId);
    session.SignIn(memberId);
    // The id follows from the member even before a player exists, so the session gets it only once
    // there is a summary. Until then its PlayerId stays 0 and CreatePlayer is open to it.
    if (_world.Players.Summary(playerId)) session.PlayerId = playerId;
    _world.Clients.Connect(playerId, session.shared_from_this());
    if (former) _sessions.Stop(*former);  // nobody plays in two places
    if (former && isArriving) session.TakeOver(*former);
    return AuthenticateRespCmdHelper::CreatePayload(Result::Success, Guid::NewRandom());
}

Answer EntryService::HasPlayer(const Request& request) {
    return GetMyPlayerInfoRespCmdHelper::CreatePayload(request.PlayerId != 0);
}

Answer EntryService::CreatePlayer(const Request& request) {
    using Result = CreatePlayerRespCmdHelper::Result;
    std::string name;
    Gender gender{};
    int32_t initialId = 0, suffixId = 0;
    Request::Require(CreatePlayerReqCmdHelper::ParsePayload(request.Parameters, name, gender, initialId, suffixId));
    const int64_t memberId = request.From.MemberId();
    if (memberId == 0) return Result::NoMemberID;
    // The request copied this id from the session when it was made, so it still reads 0 after the
    // session gets its new player below.
    if (request.PlayerId != 0) return Result::AlreadyHasPlayer;
    switch (JudgeName(name, LongestPlayerName)) {
        case NameVerdict::WrongLength: return Result::NamingRuleInvalidLength;
        case NameVerdict::WrongCharacter:
        case NameVerdict::DirtyWord: return Result::NamingRuleInvalidChar;  // the client has words for it
        case NameVerdict::Good: break;
    }
    if (_world.Players.IdOf(name) != 0) return Result::NameUsed;

    const auto hero = gender == Gender::Male ? HVProfession::Sage : HVProfession::SwordMan;  // as the client shows them
    const int64_t playerId = DevServer::CreatePlayer(_world, memberId, name, hero).Id;
    _world.Clients.Discard();  // the client has no record yet to which the first items could be added
    _world.Players.Flush();
    // Registered ahead of the assignment, so that a request that fails later leaves the session
    // without a player, as it was.
    _world.RestoreOnFailure(request.From.PlayerId);
    request.From.PlayerId = playerId;
    return CreatePlayerRespCmdHelper::CreatePayload(Result::Success, playerId, name);
}

Answer EntryService::EnterGame(const Request& request) {
    using Result = EnterGameRespCmdHelper::EnterGameResult;
    Platform platform{};
    std::string mainVersion, subVersion, deviceId;
    Request::Require(
        EnterGameReqCmdHelper::ParsePayload(request.Parameters, platform, mainVersion, subVersion, deviceId));
    // Without a member the client has not authenticated; with a member but no player it has yet to
    // create one. The platform, versions and device id must be readable but don't affect the
    // result.
    if (request.From.MemberId() == 0) return Result::NoMemberId;
    if (request.PlayerId == 0) return Result::PlayerInitFail;
    return EnterGameRespCmdHelper::CreatePayload(Result::Success, request.From.MemberId(), request.PlayerId);
}

// --- Leaving ---

void EntryService::Migrate(Session& session) {
    // A second call would issue another key and so void the one that the client is already using.
    if (session.IsMigrating()) return;
    const Guid key = IssueKey(session.MemberId());
    _keys.at(key).IsForMigration = true;
    // Must go out before BeginMigration, since from then on messages wait for the new session and
    // the client would never hear of the move.
    session.Send(Category, MigrationRequestCode,
                 Params{{0, ServerName}, {1, AddressFor(session)}, {2, Bytes(key.Bytes.begin(), key.Bytes.end())}});
    session.BeginMigration();
    _migrating[session.MemberId()] = Clock::Current().Monotonic() + LongestMigration;
}

Answer EntryService::LeaveForMigration(const Request& request) {
    // The note in _migrating is still there, so OnSessionEnded doesn't take this end for a leave.
    _sessions.Stop(request.From);
    return {};
}

void EntryService::OnSessionEnded(Session& session) {
    // A session that has been replaced may end after its successor is connected; only the end of
    // the current one can mean that the player left.
    const bool isCurrent = _world.Clients.SessionOf(Players::IdOfMember(session.MemberId())).get() == &session;
    if (isCurrent && !_migrating.contains(session.MemberId())) Leave(session.MemberId());
}

void EntryService::Leave(int64_t memberId) {
    _leavers.push_back(Players::IdOfMember(memberId));
    _world.Clients.Disconnect(_leavers.back());
}

void EntryService::Update() {
    const auto now = Clock::Current().Monotonic();
    std::erase_if(_keys, [now](const auto& entry) { return entry.second.Until < now; });
    // Walks a copy, because the loop erases from the map itself. A migration begun at second 100
    // is due at 160: an update at 159 passes it over, one at 160 ends it. Its key lasts until 400,
    // but from then on it opens an ordinary login.
    for (const auto& [memberId, until] : std::map(_migrating)) {
        if (until > now) continue;
        _migrating.erase(memberId);
        // Fetched before Leave disconnects the player. Stopping it afterwards reports no second
        // leave, as it is no longer the current session.
        const auto session = _world.Clients.SessionOf(Players::IdOfMember(memberId));
        Leave(memberId);
        if (session) _sessions.Stop(*session);
    }
}

}  // namespace Tavro::DevServer
