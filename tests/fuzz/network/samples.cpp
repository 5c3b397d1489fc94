/*
 * Supplies the fuzz targets with sound material to damage: commands as clients and as servers send
 * them, and packets from before there are keys. ServerTarget draws client commands and plain
 * packets from here, and sends them whole or changed. Damaged takes a dictionary through its
 * encoding, lets the mutator change the bytes and decodes them again, so that the result fits into
 * a command once more.
 */
#include "fuzz/network/samples.h"

#include "net/realtime/messages.h"
#include "net/realtime/value_codec.h"
#include "net/session/entry_commands.h"
#include "records/account_payloads.h"
#include "records/board_records.h"
#include "records/login_payloads.h"
#include "support/servers/sample_requests.h"

namespace Tavro::Fuzz {

using namespace Foundation;
using namespace Framework;
using namespace Gameplay::Common;
using namespace Gameplay::Core;
using namespace Gameplay::Payload;

// What comes back can be read, but its keys, types and values may be others than before. Such a
// dictionary gets past the decoder and on to the code behind it, where random bytes would seldom
// arrive.
std::optional<Params> Damaged(const Params& parameters, Mutator& mutator) {
    BinaryWriter writer;
    WriteParams(writer, parameters);
    const Bytes damaged = mutator.Mutate(writer.Take());
    try {
        BinaryReader reader(damaged);
        return ReadParams(reader);
    } catch (const DecodeError&) {
        // Only a DecodeError counts as unreadable. Any other exception goes on to the caller, so a
        // decoder that fails in another way is not hidden here.
        return std::nullopt;
    }
}

// SN is left to the sender: ServerTarget's player sets it anew for each command.
std::vector<ExternalCommandCmdHelper> ClientCommands() {
    std::vector<ExternalCommandCmdHelper> commands = {
        {0, 0, 0, LoginSystem::LoginParamsPayloadHelper::CreatePayload({}, "Ann", "token", 0)},
        {0, 0, AuthenticateReqCmdHelper::Code, AuthenticateReqCmdHelper::CreatePayload(Guid::NewRandom())},
        {0, 0, GetMyPlayerInfoReqCmdHelper::Code, Params()},
        {0, 0, CreatePlayerReqCmdHelper::Code, CreatePlayerReqCmdHelper::CreatePayload("Ann", Gender::Male, 0, 0)},
        {0, 0, EnterGameReqCmdHelper::Code,
         EnterGameReqCmdHelper::CreatePayload(Platform::Standalone, "Dev.0.0.0", "0.0.0", "device")}};
    // A request that is added to the samples of the development server is fuzzed too, without a
    // change here.
    for (const auto& request : DevServer::SampleRequests())
        commands.push_back({0, static_cast<uint8_t>(request.Category), request.Code, request.Parameters});
    // These share one code and differ only in the line of text under key 0.
    for (const char* line : {"Migrate", "Give 10000002 1000", "Give 100030200 9", "SetRank 700",
                             "UnitDeploy 2 100010100 1 1.5 3", "PreRegisterObserver", "DumpClientReplayEnd"})
        commands.push_back({0, static_cast<uint8_t>(Gameplay::SubsystemCategory::SimpleCmdSystem),
                            SimpleCmdCode::ReqStringInput, Params{{0, line}}});
    return commands;
}

std::vector<ExternalCommandCmdHelper> ServerCommands() {
    using namespace MsgBoard;
    using ServiceSystem::AuthCmdPayloadHelper;
    const MessageData message{.MsgId = 1, .Msg = "hi"};
    // The second number is the category and the third the code, written out where no helper names
    // them.
    return {{0, 0, AuthCmdPayloadHelper::Command, AuthCmdPayloadHelper::CreatePayload(0, Bytes(40, 1))},
            {0, 0, AuthenticateRespCmdHelper::Code,
             AuthenticateRespCmdHelper::CreatePayload(AuthenticateRespCmdHelper::AuthResult::Success, {})},
            {0, 0, CreatePlayerRespCmdHelper::Code,
             CreatePlayerRespCmdHelper::CreatePayload(CreatePlayerRespCmdHelper::Result::Success, 1, "Ann")},
            {0, 0, EnterGameRespCmdHelper::Code,
             EnterGameRespCmdHelper::CreatePayload(EnterGameRespCmdHelper::EnterGameResult::Success, 1, 2)},
            {0, 0, MigrationRequestCode, Params{{0, "S"}, {1, "host:1"}, {2, Bytes(16, 1)}}},
            {0, 7, 3, PlayerInfoDataPropLongCmdHelper::CreatePayload({}, 0, 5)},
            {0, 7, 8, GetPlayerInfoRequestRespCmdHelper::CreatePayload({{{}, 5}}, {{{}, "Ann"}})},
            {0, 15, 1, GetRecentMsgResponseCmdHelper::CreatePayload({5, {message, message}})},
            {0, 15, 3, SendMsgResponseCmdHelper::CreatePayload({"", 5, message})},
            {0, 15, 7, ModifyMsgEventCmdHelper::CreatePayload({5, message})}};
}

std::vector<Bytes> PlainPackets() {
    // The kind takes one byte before the content, so the Ping below is 1 byte long and the
    // KeyRequest 33.
    const auto packet = [](PacketKind kind, const Bytes& content) {
        Bytes bytes{static_cast<uint8_t>(kind)};
        bytes.insert(bytes.end(), content.begin(), content.end());
        return bytes;
    };
    // ServerTarget's player sends the same request once it has keys; here it goes out before there
    // are any.
    const StartSessionRequestCmdHelper start{DiscreteSessionMode::AutoRecovery, 95000, std::nullopt};
    const auto message = [](MessageKind kind) {
        // Key 0 holds the code and key 1 the parameters. The result is dereferenced unchecked, so
        // a sample must be one that EncodeMessage can encode.
        return *EncodeMessage({kind, 0, {{0, StartSessionRequestCmdHelper::Code}, {1, Params{{0, true}}}}});
    };
    // The MessagePart carries a whole encoded message, not a piece of one.
    return {packet(PacketKind::Hello, EncodeHello({ProtocolVersion, "Login"})),
            packet(PacketKind::Welcome, {}),
            packet(PacketKind::KeyRequest, Bytes(32, 9)),
            packet(PacketKind::KeyAnswer, EncodeKeyAnswer({})),
            packet(PacketKind::Message,
                   *EncodeMessage({MessageKind::Operation, 0, {{0, start.Code}, {1, start.CreatePayload()}}})),
            packet(PacketKind::Message, message(MessageKind::Event)),
            packet(PacketKind::MessagePart, message(MessageKind::Operation)),
            packet(PacketKind::Ping, {}),
            packet(PacketKind::Goodbye, EncodeStatus(StatusCode::Disconnect))};
}

}  // namespace Tavro::Fuzz
