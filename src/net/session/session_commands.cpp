/*
 * Translates the commands that keep a session going to and from dictionaries with small numeric
 * keys. Each CreatePayload has a ParsePayload that reads the same keys with the same types, so the
 * two must be changed together. Parsing fills a local object and returns it only when the required
 * fields could be read; otherwise the result is empty.
 */
#include "net/session/session_commands.h"

#include "foundation/collection_extension.h"

namespace Tavro::Framework {

using namespace Foundation;

namespace {

Value ToValue(const Guid& key) { return Bytes(key.Bytes.begin(), key.Bytes.end()); }
// Null stands for no parameters, while an empty dictionary stays an empty dictionary, so
// ReadParams can tell them apart.
Value ToValue(const std::optional<Params>& parameters) { return parameters ? Value(*parameters) : Value(); }

/// A dictionary, or the null that stands for none.
bool ReadParams(const Params& payload, uint8_t index, std::optional<Params>& parameters) {
    Params present;
    if (!TryGetAndCastValue(payload, index, present)) return false;
    // The cast succeeds for null too and leaves `present` empty, so the stored value is looked at
    // again. A missing index has already failed above, which is why Find needs no check here.
    if (!payload.Find(index)->IsNull()) parameters = std::move(present);
    return true;
}

}  // namespace

bool CmdHelper::ParseByteArrayToGuid(const Params& payload, uint8_t index, Guid& key) {
    const Value* value = payload.Find(index);
    // A missing entry, a value of another type and a wrong length all end the same way: an empty
    // `key` and false.
    const Bytes* bytes = value ? value->Get<Bytes>() : nullptr;
    const auto parsed = bytes ? Guid::FromBytes(*bytes) : std::nullopt;
    key = parsed.value_or(Guid());
    return parsed.has_value();
}

Params StartSessionRequestCmdHelper::CreatePayload() const {
    // Key 2 is written even without ConnectInfo, as null, because the parser refuses a payload
    // that lacks it.
    return {{0, static_cast<uint8_t>(Mode)}, {1, PauseTimeout}, {2, ToValue(ConnectInfo)}};
}

std::optional<StartSessionRequestCmdHelper> StartSessionRequestCmdHelper::ParsePayload(const Params& payload) {
    StartSessionRequestCmdHelper request;
    uint8_t mode = 0;
    if (!TryGetAndCastValue(payload, 0, mode) || !TryGetAndCastValue(payload, 1, request.PauseTimeout) ||
        !ReadParams(payload, 2, request.ConnectInfo))
        return std::nullopt;
    // Any byte converts, since the enum is stored as uint8_t; whoever uses Mode has to allow for
    // numbers without a name.
    request.Mode = static_cast<DiscreteSessionMode>(mode);
    return request;
}

Params StartSessionResponseCmdHelper::CreatePayload() const {
    // A refusal is the flag alone, and the parser asks for the two keys only after an acceptance.
    if (!IsAccepted) return {{0, false}};
    return {{0, true}, {1, ToValue(CredentialKey)}, {2, ToValue(SessionKey)}};
}

std::optional<StartSessionResponseCmdHelper> StartSessionResponseCmdHelper::ParsePayload(const Params& payload) {
    StartSessionResponseCmdHelper answer;
    if (!TryGetAndCastValue(payload, 0, answer.IsAccepted)) return std::nullopt;
    // An acceptance with a missing or malformed key gives no answer at all, which callers must
    // keep apart from an answer whose IsAccepted is false.
    if (answer.IsAccepted && (!CmdHelper::ParseByteArrayToGuid(payload, 1, answer.CredentialKey) ||
                              !CmdHelper::ParseByteArrayToGuid(payload, 2, answer.SessionKey)))
        return std::nullopt;
    return answer;
}

Params ResumeSessionRequestCmdHelper::CreatePayload() const {
    // With LastReceived at 41, the server can tell that its commands from 42 on have not arrived.
    return {{0, ToValue(CredentialKey)}, {1, ToValue(SessionKey)}, {2, LastReceived}};
}

std::optional<ResumeSessionRequestCmdHelper> ResumeSessionRequestCmdHelper::ParsePayload(const Params& payload) {
    ResumeSessionRequestCmdHelper request;
    if (!CmdHelper::ParseByteArrayToGuid(payload, 0, request.CredentialKey) ||
        !CmdHelper::ParseByteArrayToGuid(payload, 1, request.SessionKey) ||
        !TryGetAndCastValue(payload, 2, request.LastReceived))
        return std::nullopt;
    return request;
}

Params ResumeSessionResponseCmdHelper::CreatePayload() const {
    if (!IsAccepted) return {{0, false}};
    // Only the session key is handed out anew; the answer carries no credential key.
    return {{0, true}, {1, ToValue(SessionKey)}, {2, LastReceived}};
}

std::optional<ResumeSessionResponseCmdHelper> ResumeSessionResponseCmdHelper::ParsePayload(const Params& payload) {
    ResumeSessionResponseCmdHelper answer;
    if (!TryGetAndCastValue(payload, 0, answer.IsAccepted)) return std::nullopt;
    if (answer.IsAccepted && (!CmdHelper::ParseByteArrayToGuid(payload, 1, answer.SessionKey) ||
                              !TryGetAndCastValue(payload, 2, answer.LastReceived)))
        return std::nullopt;
    return answer;
}

Params ExternalCommandCmdHelper::CreatePayload() const {
    // There are always four entries: number 7, category 3, code 12 and no parameters give {0: 7,
    // 1: 3, 2: 12, 3: null}. Leaving out the null would make the size 3, and the parser would
    // refuse it.
    return {{0, SN}, {1, SubsystemCategory}, {2, CommandCode}, {3, ToValue(CommandParams)}};
}

std::optional<ExternalCommandCmdHelper> ExternalCommandCmdHelper::ParsePayload(const Params& payload) {
    ExternalCommandCmdHelper command;
    // The size must match exactly here, whereas the session requests and responses above ignore
    // additional entries.
    if (payload.size() != 4 || !TryGetAndCastValue(payload, 0, command.SN) ||
        !TryGetAndCastValue(payload, 1, command.SubsystemCategory) ||
        !TryGetAndCastValue(payload, 2, command.CommandCode) || !ReadParams(payload, 3, command.CommandParams))
        return std::nullopt;
    return command;
}

Params AcknowledgementCmdHelper::CreatePayload() const { return {{0, SN}}; }

std::optional<AcknowledgementCmdHelper> AcknowledgementCmdHelper::ParsePayload(const Params& payload) {
    AcknowledgementCmdHelper acknowledgement;
    if (payload.size() != 1 || !TryGetAndCastValue(payload, 0, acknowledgement.SN)) return std::nullopt;
    return acknowledgement;
}

}  // namespace Tavro::Framework
