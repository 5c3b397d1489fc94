#pragma once

#include <deque>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "net/realtime/client.h"

namespace Tavro::Framework {

/// A networking client without a network: a test says what the server does, and reads what was sent.
class FakeClient : public IRealtimeClient {
public:
    struct Operation {
        uint8_t Code;
        Foundation::Params Parameters;
        bool Encrypted;
    };

    /// A factory for sessions; `last` is always the client made last.
    static ClientFactory Factory(std::shared_ptr<FakeClient>* last) {
        return [last](Foundation::Ref<IRealtimeListener> listener, Transport transport) {
            return *last = std::make_shared<FakeClient>(listener, transport);
        };
    }

    FakeClient(Foundation::Ref<IRealtimeListener> listener, Transport transport)
        : Listener(listener), Kind(transport) {}

    /// Reports a status in the next Service, with the state that the client is in by then.
    void Report(StatusCode status, ClientState state) {
        _reports.push_back([this, status, state] {
            Now = state;
            if (Listener) Listener->OnStatusChanged(status);
        });
    }
    /// The server accepts the connection, and the keys when `encrypt` is set.
    void Accept(bool encrypt = true) {
        Report(StatusCode::Connect, ClientState::Connected);
        _reports.push_back([this, encrypt] {
            HasKeys = encrypt;
            if (Listener)
                Listener->OnStatusChanged(encrypt ? StatusCode::EncryptionEstablished
                                                  : StatusCode::EncryptionFailedToEstablish);
        });
    }
    void Lose(StatusCode status = StatusCode::TimeoutDisconnect) {
        HasKeys = false;
        Report(status, ClientState::Disconnected);
    }
    void Event(uint8_t code, Foundation::Params parameters) {
        _reports.push_back([this, code, parameters = std::move(parameters)] {
            if (Listener) Listener->OnEvent(code, parameters);
        });
    }

    void SetDisconnectTimeout(int32_t milliseconds) override { DisconnectTimeout = milliseconds; }
    void SetResendAllowance(int32_t count) override { ResendAllowance = count; }
    bool Connect(std::string_view address, std::string_view applicationName) override {
        Address = address;
        ApplicationName = applicationName;
        ++Connects;
        if (RefuseConnect) return false;
        Now = ClientState::Connecting;
        return true;
    }
    void Disconnect() override {
        if (Now == ClientState::Disconnected || Now == ClientState::Disconnecting) return;
        Now = ClientState::Disconnecting;
        if (AnswersDisconnect) Lose(StatusCode::Disconnect);
    }
    void Service() override {
        ++Services;
        for (size_t count = _reports.size(); count > 0 && !_reports.empty(); --count) {
            const auto report = std::move(_reports.front());
            _reports.pop_front();
            report();
        }
    }
    ClientState State() const override { return Now; }
    bool StartEncryption() override { return CanEncrypt; }
    bool IsEncryptionAvailable() const override { return HasKeys; }
    bool SendOperation(uint8_t code, const Foundation::Params& parameters, bool encrypt) override {
        if (RefuseSend) return false;
        Sent.push_back({code, parameters, encrypt});
        return true;
    }

    Foundation::Ref<IRealtimeListener> Listener;
    Transport Kind;
    ClientState Now = ClientState::Disconnected;
    std::vector<Operation> Sent;
    std::string Address, ApplicationName;
    int Connects = 0, Services = 0;
    int32_t DisconnectTimeout = 0, ResendAllowance = 0;
    bool HasKeys = false, CanEncrypt = true, RefuseConnect = false, RefuseSend = false, AnswersDisconnect = true;

private:
    std::deque<std::function<void()>> _reports;
};

}  // namespace Tavro::Framework
