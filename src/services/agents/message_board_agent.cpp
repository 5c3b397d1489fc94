/*
 * Sends message board requests and spreads the answers to listeners. The constructor ties three
 * codes to receiving methods, and these leave the work to Pass, which parses the payload and
 * raises the matching event. Answers go to everyone subscribed on this agent, not just to whoever
 * sent the request.
 */
#include "services/agents/message_board_agent.h"

#include <utility>

#include "foundation/log.h"
#include "foundation/type_name.h"
#include "records/subsystem_category.h"

namespace Tavro::Gameplay::Core::MsgBoard {

using namespace Foundation;
using Framework::IServerPeer;

namespace {

// Removing the handler before adding it leaves a single subscription, however often the same one
// is given.
template <class Event, class Handler>
void AddOnce(Event& event, const Handler& handler) {
    event.Remove(handler);
    event.Add(handler);
}

/// Reads the answer and tells the event's listeners, or logs that it can't be read.
template <class CmdHelper, class Event>
void Pass(const Params& parameters, const Event& event, std::string_view complaint) {
    // The data lives only for the duration of this call, so a listener that needs it later must
    // keep a copy.
    typename CmdHelper::PayloadData data;
    if (CmdHelper::ParsePayload(parameters, data)) {
        event(data);
    } else {
        ShareLogger::Instance().Error(complaint, TypeName<MsgBoardAgent>());
    }
}

}  // namespace

MsgBoardAgent::MsgBoardAgent(std::shared_ptr<ServiceSystem::GameServicePeer> gameServicePeer)
    : GameServicePeerAgent(std::move(gameServicePeer), SubsystemCategory::MsgBoardSubsystem) {
    Initialize({{MsgBoardCode::RespGetRecentMsg, {this, &MsgBoardAgent::OnReceiveGetRecentMsgResponse}},
                {MsgBoardCode::RespSendMsg, {this, &MsgBoardAgent::OnReceiveSendMsgResponse}},
                {MsgBoardCode::EventModifyMsg, {this, &MsgBoardAgent::OnReceiveModifyMsgEvent}}});
}

void MsgBoardAgent::SendGetRecentMsgRequest(int64_t boardId, const RecentMsgHandler& callback) {
    // Subscribed before sending, so the answer finds the callback in place. The subscription isn't
    // bound to the board: the callback also hears the answers for other boards asked through this
    // agent.
    AddOnce(OnGetRecentMsgResponse, callback);
    SendCommand(MsgBoardCode::ReqGetRecentMsg, GetRecentMsgRequestCmdHelper::Create(boardId));
}

void MsgBoardAgent::SendMsgRequest(int64_t boardId, int64_t receiverId, const std::string& message) {
    // Create takes the message between the two ids. Both ids have the same type, so the compiler
    // won't notice if they are swapped.
    SendCommand(MsgBoardCode::ReqSendMsg, SendMsgRequestCmdHelper::Create("", boardId, message, receiverId));
}

// Sends nothing; the callback hears the answers to SendMsgRequest, which takes no callback itself.
void MsgBoardAgent::RigistCurrentMessageCallback(const CurrentMsgHandler& callback) {
    AddOnce(OnGetCurrentMsgResponse, callback);
}

void MsgBoardAgent::OnReceiveGetRecentMsgResponse(IServerPeer&, const Params& parameters) {
    Pass<GetRecentMsgResponseCmdHelper>(parameters, OnGetRecentMsgResponse,
                                        "[{0}.OnReceiveGetRecentMsgResponse] Failed to parse payload.");
}

void MsgBoardAgent::OnReceiveSendMsgResponse(IServerPeer&, const Params& parameters) {
    Pass<SendMsgResponseCmdHelper>(parameters, OnGetCurrentMsgResponse,
                                   "[{0}.OnReceiveSendMsgResponse] Failed to parse payload.");
}

// No method here subscribes to this event, so listeners add themselves to OnGetModifyMsgEvent
// directly.
void MsgBoardAgent::OnReceiveModifyMsgEvent(IServerPeer&, const Params& parameters) {
    Pass<ModifyMsgEventCmdHelper>(parameters, OnGetModifyMsgEvent,
                                  "[{0}.OnReceiveModifyMsgEvent] Failed to parse payload.");
}

}  // namespace Tavro::Gameplay::Core::MsgBoard
