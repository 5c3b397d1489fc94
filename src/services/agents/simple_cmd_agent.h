#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "net/session/service_peer_agent.h"
#include "records/account_payloads.h"

namespace Tavro::Gameplay {

/// A text for the server's command service; nothing at all for an empty one.
struct SimpleCmdStringInputCmdHelper {
    static constexpr int16_t Code = Common::SimpleCmdCode::ReqStringInput;
    static std::optional<Foundation::Params> CreatePayload(const std::string& text);
};

/// A text from it.
struct SimpleCmdStringMsgCmdHelper {
    static constexpr int16_t Code = Common::SimpleCmdCode::EventStringMsg;
    static bool ParsePayload(const Foundation::Params& payload, std::string& text);
};

namespace Core::Utility {

/// Carries the texts of the developer console: most to the server, whose texts come back; those that begin with
/// "ClientCmd", and all during an arcade battle, to the client's own command router.
class SimpleCmdAgent : public ServiceSystem::GameServicePeerAgent {
public:
    static constexpr std::string_view ClientCmd = "ClientCmd";

    explicit SimpleCmdAgent(std::shared_ptr<ServiceSystem::GameServicePeer> gameServicePeer);

    /// Failed for a text of the client's own while no router is set.
    Framework::SendResult SendStringInput(std::string text);

    /// The server's texts.
    Foundation::Event<const std::string&> UIGmCommandCallFunc;
    std::function<bool()> IsArcadeMode;
    std::function<Framework::SendResult(const std::string&)> SendCommandToClient;

private:
    void OnStringMsg(Framework::IServerPeer&, const Foundation::Params& parameters);
};

}  // namespace Core::Utility

}  // namespace Tavro::Gameplay
