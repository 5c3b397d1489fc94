/*
 * Lets players read and write on channels and on the board of their own guild. Both requests pass
 * MayUse first, and Boards does the storing and reading. A refused read is answered with an empty
 * list. An accepted post gets no direct answer here, because the sender receives it as a reader.
 */
#include "devserver/services/social/board_service.h"

#include "devserver/rules/names.h"
#include "devserver/world/boards.h"

namespace Tavro::DevServer {

using namespace Gameplay::Core::MsgBoard;
using namespace Gameplay::Halvane;

namespace {

constexpr size_t LongestMessage = 200;

/// The service has no refusals on the wire: nothing is posted, and a board looks empty.
enum class BoardAck { Done, Refused };

// Channels are open to everyone. The test for an id above 0 keeps a player without a guild, whose
// GuildId is 0, from matching board 0.
bool MayUse(const Player& player, int64_t boardId) {
    return Boards::IsChannel(boardId) || (boardId > 0 && boardId == player.Progress.GuildId);
}

}  // namespace

BoardService::BoardService(World& world) : GameService(world, SubsystemCategory::MsgBoardSubsystem) {
    using namespace MsgBoardCode;
    // This writes the answer to a refused read: the board id from the request with no messages.
    On(ReqGetRecentMsg, RespGetRecentMsg, &BoardService::GetRecent).Acks.Write = [](int32_t, const Params& request) {
        int64_t boardId = 0;
        GetRecentMsgRequestCmdHelper::Parse(request, boardId);
        return GetRecentMsgResponseCmdHelper::CreatePayload({boardId, {}});
    };
    On(ReqSendMsg, RespSendMsg, &BoardService::Post);
}

Answer BoardService::GetRecent(const Request& request) {
    const auto boardId = request.Read<GetRecentMsgRequestCmdHelper, int64_t>();
    if (!MayUse(request.Me(), boardId)) return BoardAck::Refused;
    return GetRecentMsgResponseCmdHelper::CreatePayload({boardId, Boards::Recent(_world, boardId, request.PlayerId)});
}

Answer BoardService::Post(const Request& request) {
    std::string sessionKey, text;
    int64_t boardId = 0, receiverId = 0;
    Request::Require(SendMsgRequestCmdHelper::Parse(request.Parameters, sessionKey, boardId, text, receiverId));
    const Player* receiver = _world.Players.Find(receiverId);
    // A receiver of 0 means that none is named, while any other id must belong to a known player.
    if (!MayUse(request.Me(), boardId) || (receiverId != 0 && !receiver)) return BoardAck::Refused;

    // On a guild's board the other kinds of message are the server's own word.
    HVMsgData said = Boards::IsChannel(boardId) ? HVMsgData{.Msg = text} : HVMsgData::Unpack(text);
    // Tidying comes before the blank check, so a text of which nothing visible remains is refused
    // too.
    said.Msg = Tidied(said.Msg, LongestMessage);
    // The allowance is asked last, so posts refused for their content don't use it up.
    if (said.Type != HVMsgType::Normal || IsBlank(said.Msg) || !_posts.Take(request.PlayerId)) return BoardAck::Refused;
    Boards::Post(_world, boardId,
                 Boards::Draft(request.Me(), Boards::IsChannel(boardId) ? said.Msg : HVMsgData::Pack(said), receiver));
    return Answer::Later();  // the sender is among the readers
}

}  // namespace Tavro::DevServer
