/*
 * Builds and reads the payloads for authenticating, creating a player and entering the game. In
 * the answers entry 0 holds the result as a byte, and further entries follow only on success. The
 * parsers keep two things apart: the return value says whether the payload could be read, while
 * the result says what was answered, so a readable refusal returns true. Result bytes are cast
 * without a range check, so values without a name can come out.
 */
#include "net/session/entry_commands.h"

#include "foundation/collection_extension.h"
#include "foundation/log.h"

namespace Tavro::Gameplay::Common {

using namespace Foundation;

namespace {

ILogger& Log() { return ShareLogger::Instance(); }
Bytes ToBytes(const Guid& key) { return {key.Bytes.begin(), key.Bytes.end()}; }

}  // namespace

Params AuthenticateReqCmdHelper::CreatePayload(const Guid& authKey) { return {{0, ToBytes(authKey)}}; }

// Leaves authKey untouched when entry 0 is missing or has another type, but sets it to the empty
// key when the bytes don't make a Guid.
bool AuthenticateReqCmdHelper::ParsePayload(const Params& payload, Guid& authKey) {
    Bytes bytes;
    if (!TryGetAndCastValue(payload, 0, bytes)) return false;
    const auto key = Guid::FromBytes(bytes);
    authKey = key.value_or(Guid());
    return key.has_value();
}

Params AuthenticateRespCmdHelper::CreatePayload(AuthResult result, const Guid& nextSessionKey) {
    Params payload{{0, static_cast<uint8_t>(result)}};
    // Success gives two entries and a refusal one, which fits the one or two that the parser
    // accepts.
    if (result == AuthResult::Success) payload.Set(1, ToBytes(nextSessionKey));
    return payload;
}

bool AuthenticateRespCmdHelper::ParsePayload(const Params& payload, AuthResult& result) {
    // Set first, so the caller has a defined result on each early return; later failures replace
    // it with a more exact one.
    result = AuthResult::RespParseFailed;
    if (payload.empty() || payload.size() > 2) {
        Log().Error("[AuthenticateRespCmdHelper.ParsePayload] The payload is null or error count.");
        return false;
    }
    uint8_t number = 0;
    if (!TryGetAndCastValue(payload, 0, number)) {
        result = AuthResult::RespParseResultFailed;
        return false;
    }
    result = static_cast<AuthResult>(number);
    // A refusal needs no key: a payload with only 3 in entry 0 returns true with
    // SessionKeyNotMatch.
    if (result != AuthResult::Success) return true;

    // The key is checked for presence, type and length, but not handed to the caller.
    const Value* key = payload.Find(1);
    const Bytes* bytes = key ? key->Get<Bytes>() : nullptr;
    if (!bytes) {
        Log().Warn("[AuthenticateRespCmdHelper.ParsePayload] Failed to try get and cast next session key.");
        result = AuthResult::RespParseSession1Failed;
        return false;
    }
    if (bytes->size() != sizeof(Guid)) {
        Log().Warn("[AuthenticateRespCmdHelper.ParsePayload] The next session key length is not {0}", sizeof(Guid));
        result = AuthResult::RespParseSession2Failed;
        return false;
    }
    return true;
}

Params CreatePlayerRespCmdHelper::CreatePayload(Result result, int64_t playerId, const std::string& name) {
    Params payload{{0, static_cast<uint8_t>(result)}};
    // One entry for a refusal, three for success; the parser rejects other counts.
    if (result == Result::Success) {
        payload.Set(1, playerId);
        payload.Set(2, name);
    }
    return payload;
}

bool CreatePlayerRespCmdHelper::ParsePayload(const Params& payload, Result& result, int64_t& playerId,
                                             std::string& name) {
    // The outputs are reset first, so a refusal leaves playerId 0 and an empty name. After false
    // only the return value counts, as result may already have been read as Success.
    result = Result::ParseRespPayloadError;
    playerId = 0;
    name.clear();
    if (payload.size() != 1 && payload.size() != 3) {
        Log().Warn("[GetMyPlayerListRespParam.ParsePayload] The payload is null or error count.");
        return false;
    }
    uint8_t number = 0;
    if (!TryGetAndCastValue(payload, 0, number)) return false;
    result = static_cast<Result>(number);
    if (result != Result::Success) return true;
    // Also catches a Success that came with a single entry, which the count check lets through.
    if (!TryGetAndCastValue(payload, 1, playerId)) {
        Log().Warn("[GetMyPlayerListRespParam.ParsePayload] Failed to try get and cast playerID.");
        return false;
    }
    if (!TryGetAndCastValue(payload, 2, name)) {
        Log().Warn("[GetMyPlayerListRespParam.ParsePayload] Failed to try get and cast name.");
        return false;
    }
    return true;
}

Params EnterGameRespCmdHelper::CreatePayload(EnterGameResult result, int64_t memberId, int64_t playerId) {
    Params payload{{0, static_cast<uint8_t>(result)}};
    if (result == EnterGameResult::Success) {
        payload.Set(1, memberId);
        payload.Set(2, playerId);
    }
    return payload;
}

bool EnterGameRespCmdHelper::ParsePayload(const Params& payload, EnterGameResult& result, int64_t& memberId,
                                          int64_t& playerId) {
    // Resets all outputs, because a later entry can fail after earlier ones were stored. With 0,
    // 77 and a text as entries, memberId is already 77 when playerId fails, yet the caller gets
    // ParseError and two zeros. EnterGameAgent relies on this, as it doesn't look at the return
    // value.
    const auto fail = [&](std::string_view complaint) {
        Log().Error(complaint);
        result = EnterGameResult::ParseError;
        memberId = playerId = 0;
        return false;
    };
    memberId = playerId = 0;
    if (payload.size() != 1 && payload.size() != 3)
        return fail("[EnterGameRespCmdHelper.ParsePayload] payload length error");
    uint8_t number = 0;
    if (!TryGetAndCastValue(payload, 0, number))
        return fail("[EnterGameRespCmdHelper.ParsePayload] resultByte parse failed");
    // A byte above VersionCheckFailBase, such as 51, is passed on unchanged and counts as a
    // readable refusal.
    result = static_cast<EnterGameResult>(number);
    if (result != EnterGameResult::Success) return true;
    if (!TryGetAndCastValue(payload, 1, memberId))
        return fail("[EnterGameRespCmdHelper.ParsePayload] memberId parse failed");
    if (!TryGetAndCastValue(payload, 2, playerId))
        return fail("[EnterGameRespCmdHelper.ParsePayload] playerId parse failed");
    return true;
}

}  // namespace Tavro::Gameplay::Common
