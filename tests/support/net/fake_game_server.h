#pragma once

#include <gtest/gtest.h>

#include <memory>
#include <utility>
#include <vector>

#include "framework/data_keys.h"
#include "records/subsystem_category.h"
#include "services/game_agent.h"
#include "services/session_owner.h"
#include "support/net/fake_server_peer.h"

namespace Tavro::Gameplay {

/// A session with a game server whose every word is the test's: it is plugged into the running game, for player 7.
class FakeGameServer : public Core::IGameServerConnection, public Foundation::Tracked {
public:
    static constexpr int64_t PlayerId = 7;

    FakeGameServer() {
        using namespace Core::DataDepositorySystem;
        DataDepositoryCenter::SetData(DataKeys::PlayerPlayerID, PlayerId);
        Instance = this;
        StartSession();
    }
    ~FakeGameServer() override { Core::DataDepositorySystem::DataDepositoryCenter::ClearData(); }

    /// In place of the last one, as after a migration; with another player, as after a relogin.
    void StartSession(bool isAnotherPlayer = false) {
        if (isAnotherPlayer) OnForgetPlayer()();
        Peer = std::make_shared<Framework::FakeServerPeer>();
        GameServicePeer()->SetPeer(Peer);
    }

    /// False when no agent takes it.
    bool Send(SubsystemCategory service, Halvane::CommandCode code, const Foundation::Params& parameters = {}) {
        return Peer->Receive(static_cast<uint8_t>(service), code.Value, parameters);
    }
    template <Payload::Record R>
    bool Send(SubsystemCategory service, Halvane::CommandCode code, const R& record) {
        return Send(service, code, Payload::RecordPayload<R>::CreatePayload(record));
    }

    /// The parameters of all requests of that kind so far.
    std::vector<Foundation::Params> Requests(SubsystemCategory service, Halvane::CommandCode code) const {
        std::vector<Foundation::Params> requests;
        for (const auto& sent : Peer->Sent) {
            if (sent.Category == static_cast<uint8_t>(service) && sent.Code == code.Value)
                requests.push_back(sent.Parameters.value_or(Foundation::Params()));
        }
        return requests;
    }
    /// The record of the latest of them.
    template <Payload::Record R>
    R LastRecord(SubsystemCategory service, Halvane::CommandCode code) const {
        std::optional<R> record;
        Payload::RecordPayload<R>::ParsePayload(Requests(service, code).at(Requests(service, code).size() - 1), record);
        return record.value();
    }
    /// The codes of what was sent since the last call.
    std::vector<int> TakeCodes() {
        std::vector<int> codes;
        for (const auto& sent : std::exchange(Peer->Sent, {}))
            codes.push_back(sent.Code);
        return codes;
    }

    void OnSessionStopped(Framework::StatusCode) override {}
    void SelfDisconnect() override { ++Disconnections; }

    std::shared_ptr<Framework::FakeServerPeer> Peer;
    int Disconnections = 0;
};

}  // namespace Tavro::Gameplay
