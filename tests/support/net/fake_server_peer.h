/*
 * Plays the server's side in memory: each command an agent sends is appended to a public list and
 * gets a preset result back, and the test calls Receive to push a command through the table where
 * agents registered their handlers. No reply comes by itself, so a test reads the list and then
 * answers.
 */
#pragma once

#include <cstdint>
#include <optional>
#include <utility>
#include <vector>

#include "net/session/command_handler_table.h"

namespace Tavro::Framework {

/// A session without a server: keeps what agents send, and lets a test answer.
class FakeServerPeer : public IServerPeer {
public:
    struct Command {
        uint8_t Category;
        int16_t Code;
        std::optional<Foundation::Params> Parameters;
        bool Encrypted;
    };

    std::vector<Command> Sent;
    // SendCommand returns this after it has recorded the command, so a test of a failed send still
    // finds it in Sent.
    SendResult Result = SendResult::SucceededAsync;

    /// False when nobody takes the command.
    bool Receive(uint8_t category, int16_t code, const Foundation::Params& parameters) {
        return _handlers.Dispatch(*this, category, code, parameters, Foundation::ShareLogger::Instance());
    }

    void AddCommandHandler(uint8_t category, int16_t code, const ServerPeerCommandHandler& handler) override {
        _handlers.Add(category, code, handler);
    }
    void RemoveCommandHandler(uint8_t category, int16_t code, const ServerPeerCommandHandler& handler) override {
        _handlers.Remove(category, code, handler);
    }
    SendResult SendCommand(uint8_t category, int16_t code, std::optional<Foundation::Params> parameters,
                           bool encrypted) override {
        Sent.push_back({category, code, std::move(parameters), encrypted});
        return Result;
    }

private:
    CommandHandlerTable _handlers;
};

}  // namespace Tavro::Framework
