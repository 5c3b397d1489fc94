#pragma once

#include <functional>
#include <map>
#include <optional>
#include <type_traits>

#include "devserver/world/world.h"

namespace Tavro::DevServer {

struct BattleReport;
class Battle;

/// A command of a client, while it is handled.
class Request {
public:
    Request(World& world, Session& from, SubsystemCategory category, const Params& parameters)
        : From(from), PlayerId(from.PlayerId), Parameters(parameters), _world(world), _category(category) {}

    Session& From;
    const int64_t PlayerId;
    const Params& Parameters;

    Player& Me() const { return _world.Players.Get(PlayerId); }

    /// Takes what a payload's Parse says. Like Record it throws a DecodeError, and the request is refused as
    /// unreadable.
    static void Require(bool isRead) {
        if (!isRead) throw Gameplay::Payload::DecodeError("The request can't be read.");
    }
    template <class R>
    R Record() const {
        std::optional<R> record;
        Require(Gameplay::Payload::RecordPayload<R>::ParsePayload(Parameters, record) && record);
        return std::move(*record);
    }
    /// The value of a payload that holds one.
    template <class Payload, class T>
    T Read() const {
        T value{};
        Require(Payload::Parse(Parameters, value));
        return value;
    }

    /// An event of the same service that follows the answer.
    void Then(auto code, Switchboard::Parameters parameters = std::nullopt) const {
        _world.Clients.Tell(PlayerId, _category, static_cast<int16_t>(code), std::move(parameters));
    }

private:
    World& _world;
    const SubsystemCategory _category;
};

/// How a request went. With any ack but success nothing has happened: its changes are undone, its events not sent.
struct Answer {
    /// Success.
    Answer() = default;
    template <class E>
    requires std::is_enum_v<E> Answer(E ack) : Ack(static_cast<int32_t>(ack)) {}
    /// Success, with more to say than that.
    Answer(Params payload) : Payload(std::move(payload)) {}
    /// Success; the service sends the answer itself.
    static Answer Later() {
        Answer answer;
        answer.IsDue = false;
        return answer;
    }

    int32_t Ack = 0;
    std::optional<Params> Payload;
    bool IsDue = true;
};

/// How a service says no, or just yes.
struct Acks {
    using Writer = std::function<Params(int32_t ack, const Params& request)>;

    Writer Write;
    int32_t Unreadable = 1, NoPlayer = 1, Failed = 1;

    /// With the numbers of that enumeration, and `write` making the answer of one of its values.
    template <class Ack>
    static Acks Of(auto write, Ack failed = Ack::UnknownError) {
        return {[write](int32_t ack, const Params&) { return write(static_cast<Ack>(ack)); },
                static_cast<int32_t>(Ack::ParseReqError), static_cast<int32_t>(Ack::NoPlayer),
                static_cast<int32_t>(failed)};
    }
    /// For the services whose answers are two bytes at key 0.
    template <class Ack>
    static Acks Plain() {
        return Of<Ack>(&Gameplay::Payload::AckPayload<Ack>::Create);
    }
};

/// One kind of request.
struct Command {
    static constexpr int16_t None = -1;

    std::function<Answer(const Request&)> Handle;
    int16_t AnswerCode = None;
    /// Without a writer a refusal is silence.
    DevServer::Acks Acks;
    /// An event that repeats a refusal, where screens listen only to that.
    int16_t RefusalEvent = None;
    bool NeedsPlayer = true;
};

/// The server's side of one category of commands. Handlers and notices run inside a transaction of the world.
class GameService {
public:
    virtual ~GameService() = default;
    GameService(const GameService&) = delete;

    const SubsystemCategory Category;
    /// By the request's code.
    const std::map<int16_t, Command>& Commands() const { return _commands; }

    /// Ten times a second.
    virtual void Update() {}
    /// The player's session is over.
    virtual void OnLeft(int64_t /*playerId*/) {}
    virtual void OnBattleStarted(Battle&) {}
    virtual void OnBattleEnded(const BattleReport&) {}

protected:
    GameService(World& world, SubsystemCategory category, Acks acks = {})
        : Category(category), _world(world), _acks(std::move(acks)) {}

    template <class S, class Code, class AnswerCode>
    Command& On(Code request, AnswerCode answer, Answer (S::*handle)(const Request&)) {
        return On(request, answer,
                  [this, handle](const Request& given) { return (static_cast<S*>(this)->*handle)(given); });
    }
    template <class Code, class AnswerCode>
    Command& On(Code request, AnswerCode answer, std::function<Answer(const Request&)> handle) {
        return _commands[static_cast<int16_t>(request)] = {std::move(handle), static_cast<int16_t>(answer), _acks};
    }

    World& _world;

private:
    const Acks _acks;
    std::map<int16_t, Command> _commands;
};

}  // namespace Tavro::DevServer
