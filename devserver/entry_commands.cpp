/*
 * Takes a client from its first connection into the game: it trades the login's key for a player,
 * tells whether that player has been created, creates it if not, and lets it enter. The steps
 * share session.Player, which authentication sets and the later handlers read; a PlayerId of 0
 * marks an account whose player doesn't exist yet. Each step answers with a result code under
 * PeerManager, so a request out of order gets a refusal and changes nothing.
 */
#include "net/session/entry_commands.h"

#include "devserver/commands.h"
#include "devserver/server.h"

namespace Tavro::DevServer {

using namespace Foundation;
using namespace Gameplay::Common;

namespace {

void Answer(Session& session, int16_t code, Params parameters) {
    session.Send(SubsystemCategory::PeerManager, code, std::move(parameters));
}

void Authenticate(Server& server, Session& session, const Params& parameters) {
    using Result = AuthenticateRespCmdHelper::AuthResult;
    // The lambda gathers all ways to fail into one result, so that a single answer below serves
    // them all.
    const auto result = [&] {
        Guid key;
        if (!AuthenticateReqCmdHelper::ParsePayload(parameters, key)) return Result::ReqParseFailed;
        if (session.Player) return Result::AlreadyAuthing;
        // A key that finds nobody leaves the session without a player, so the same session may try
        // again with another key; after a success it gets AlreadyAuthing.
        session.Player = server.Players.TakeKey(key);
        if (!session.Player) return Result::SessionKeyNotMatch;
        if (const auto former = session.Player->Online.lock()) server.Stop(*former);  // nobody plays in two places
        // Has to follow the lookup of the former session, which this overwrites. The link is weak,
        // so a profile doesn't keep a closed session alive.
        session.Player->Online = session.weak_from_this();
        return Result::Success;
    }();
    // Only a success carries a fresh random id; every refusal carries the default one.
    Answer(session, AuthenticateRespCmdHelper::Code,
           AuthenticateRespCmdHelper::CreatePayload(result, result == Result::Success ? Guid::NewRandom() : Guid()));
}

void HasPlayer(Server&, Session& session, const Params&) {
    const bool hasPlayer = session.Player && session.Player->PlayerId != 0;
    Answer(session, GetMyPlayerInfoRespCmdHelper::Code, GetMyPlayerInfoRespCmdHelper::CreatePayload(hasPlayer));
}

void CreatePlayer(Server& server, Session& session, const Params& parameters) {
    using Result = CreatePlayerRespCmdHelper::Result;
    std::string name;
    Gender gender{};
    int32_t initialId = 0, suffixId = 0;
    // Success means here that nothing speaks against the name. The player is checked before its
    // PlayerId is read, and the search for a taken name comes last, for names of valid length
    // only.
    const auto refusal = [&] {
        if (!CreatePlayerReqCmdHelper::ParsePayload(parameters, name, gender, initialId, suffixId))
            return Result::ParseReqPayloadError;
        if (!session.Player) return Result::NoMemberID;
        if (session.Player->PlayerId != 0) return Result::AlreadyHasPlayer;
        if (!PlayerStore::HasValidLength(name)) return Result::NamingRuleInvalidLength;
        return server.Players.IsNameTaken(name) ? Result::NameUsed : Result::Success;
    }();
    if (refusal != Result::Success)
        return Answer(session, CreatePlayerRespCmdHelper::Code, CreatePlayerRespCmdHelper::CreatePayload(refusal));
    // Comes before the answer, which reads the PlayerId of the finished player.
    server.Players.CreatePlayer(*session.Player, name);
    Answer(session, CreatePlayerRespCmdHelper::Code,
           CreatePlayerRespCmdHelper::CreatePayload(Result::Success, session.Player->PlayerId, name));
}

void EnterGame(Server&, Session& session, const Params& parameters) {
    using Result = EnterGameRespCmdHelper::EnterGameResult;
    Platform platform{};
    std::string mainVersion, subVersion, deviceId;
    const bool isRead = EnterGameReqCmdHelper::ParsePayload(parameters, platform, mainVersion, subVersion, deviceId);
    const auto& player = session.Player;
    // This answer stands for two cases: a request that can't be read, and a readable one from a
    // session without a player. Only when both are in order does the block below replace it.
    Params answer = EnterGameRespCmdHelper::CreatePayload(isRead ? Result::NoMemberId : Result::ReqParseError);
    if (isRead && player) {
        answer = player->PlayerId != 0
                     ? EnterGameRespCmdHelper::CreatePayload(Result::Success, player->MemberId, player->PlayerId)
                     : EnterGameRespCmdHelper::CreatePayload(Result::PlayerInitFail);
    }
    Answer(session, EnterGameRespCmdHelper::Code, std::move(answer));
}

/// An answer that begins with a code in one byte.
Params RefuseWithByte(int32_t code, const Params&) { return {{0, static_cast<uint8_t>(code)}}; }

}  // namespace

void AddEntryCommands(CommandTable& commands) {
    const auto category = SubsystemCategory::PeerManager;
    // Who the client is, the login server's key tells.
    commands.Add(category, 0, {[](Server&, Session&, const Params&) {}});
    commands.Add(category, AuthenticateReqCmdHelper::Code,
                 {Authenticate, AuthenticateRespCmdHelper::Code, RefuseWithByte});
    // This answer has no place for a code, so a refusal looks like an account without a player.
    commands.Add(category, GetMyPlayerInfoReqCmdHelper::Code,
                 {HasPlayer, GetMyPlayerInfoRespCmdHelper::Code,
                  [](int32_t, const Params&) { return GetMyPlayerInfoRespCmdHelper::CreatePayload(false); }});
    commands.Add(category, CreatePlayerReqCmdHelper::Code,
                 {CreatePlayer, CreatePlayerRespCmdHelper::Code, RefuseWithByte});
    commands.Add(category, EnterGameReqCmdHelper::Code, {EnterGame, EnterGameRespCmdHelper::Code, RefuseWithByte});
    // The client has acknowledged its move, so this session is ended.
    commands.Add(category, MigrationAcknowledgementCode,
                 {[](Server& server, Session& session, const Params&) { server.Stop(session); }});
}

}  // namespace Tavro::DevServer
