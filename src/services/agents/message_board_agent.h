#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "foundation/event.h"
#include "net/session/service_peer_agent.h"
#include "records/board_records.h"

namespace Tavro::Gameplay::Core::MsgBoard {

/// Reads message boards and posts to them. Every chat has an agent of its own.
class MsgBoardAgent : public ServiceSystem::GameServicePeerAgent {
public:
    using RecentMsgHandler = Foundation::Handler<void(const GetRecentMsgResponseCmdHelper::PayloadData&)>;
    using CurrentMsgHandler = Foundation::Handler<void(const SendMsgResponseCmdHelper::PayloadData&)>;

    explicit MsgBoardAgent(std::shared_ptr<ServiceSystem::GameServicePeer> gameServicePeer);

    /// The callback is subscribed to every answer from now on, and only once however often it is given.
    void SendGetRecentMsgRequest(int64_t boardId, const RecentMsgHandler& callback);
    /// Receiver 0 is the whole board.
    void SendMsgRequest(int64_t boardId, int64_t receiverId, const std::string& message);
    /// The callback hears of posts, and only once however often it is given.
    void RigistCurrentMessageCallback(const CurrentMsgHandler& callback);

    Foundation::Event<const GetRecentMsgResponseCmdHelper::PayloadData&> OnGetRecentMsgResponse;
    Foundation::Event<const SendMsgResponseCmdHelper::PayloadData&> OnGetCurrentMsgResponse;
    Foundation::Event<const ModifyMsgEventCmdHelper::PayloadData&> OnGetModifyMsgEvent;

private:
    void OnReceiveGetRecentMsgResponse(Framework::IServerPeer&, const Foundation::Params& parameters);
    void OnReceiveSendMsgResponse(Framework::IServerPeer&, const Foundation::Params& parameters);
    void OnReceiveModifyMsgEvent(Framework::IServerPeer&, const Foundation::Params& parameters);
};

}  // namespace Tavro::Gameplay::Core::MsgBoard
