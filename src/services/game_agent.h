#pragma once

#include <functional>
#include <initializer_list>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <tuple>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/core/game.h"
#include "foundation/log.h"
#include "net/session/service_peer_agent.h"
#include "records/payload.h"
#include "services/awaited_answers.h"

namespace Tavro::Gameplay::Halvane {

/// The words of a line of the developer console.
using ConsoleWords = std::vector<std::string>;

/// The id of the player who has signed in; 0 before.
int64_t OwnPlayerId();

/// The opcode of a command, from whichever enumeration names it.
struct CommandCode {
    template <class Code>
    requires std::is_enum_v<Code> CommandCode(Code code) : Value(static_cast<int16_t>(code)) {}
    int16_t Value;
};

/// A row of an agent's table: an answer or event of the server, how it is read, and what comes of it.
struct AgentCommand {
    using Effect = std::function<void()>;

    /// What the log says, after the handler's tag, when the command can't be read.
    AgentCommand Complaining(std::string text) &&;
    /// It is the answer to that request, which is awaited from now on (LockWhileAwaited).
    AgentCommand Answering(CommandCode request) &&;
    /// The same, and the request guard waits for it, too.
    AgentCommand Unlocking(CommandCode request) &&;
    /// What is done instead when it can't be read.
    AgentCommand Otherwise(Effect fallback) &&;

    CommandCode Code;
    std::string_view Handler;
    std::string Complaint;
    /// No effect, or a DecodeError, when the parameters are not those of this command.
    std::function<Effect(const Foundation::Params&)> Read;
    std::optional<CommandCode> AnsweredRequest;
    bool IsGuarded = false;
    Effect Fallback;
};

/// The partner of one service of the game server, in every session. It logs what comes and goes, drops what can't be
/// read and serves the request guard, so that an agent is a table of commands, a cache and its rules.
class HVGameServicePeerAgent : public Core::ServiceSystem::GameServicePeerAgent {
public:
    /// Whether the server still has to answer it. The agent's table must tell the answer (Answering).
    bool IsAwaited(CommandCode request) const;
    /// What costs or gives something is asked for once: as long as one of these requests is awaited, the control can't
    /// be used, and looks so. Screens say it in OnCreate, since they may be opened during the wait.
    void LockWhileAwaited(Engine::Control& control, std::initializer_list<CommandCode> requests) const;

protected:
    using Params = Foundation::Params;

    HVGameServicePeerAgent(SubsystemCategory category, std::string name);

    static Foundation::ILogger& Log() { return Foundation::ShareLogger::Instance(); }

    /// Takes the table, once.
    void Handle(std::vector<AgentCommand> table);
    /// The agent has just become the Instance.
    virtual void OnInit();
    /// Another player may sign in: the agent is again as it was made, but for its listeners. Each says what it forgets,
    /// be it nothing, or one player would see what was another's.
    virtual void ForgetPlayer() = 0;

    /// Logs and sends. Whether the session has taken the request.
    template <class... A>
    bool Request(CommandCode code, std::optional<Params> parameters, Foundation::FormatText<sizeof...(A)> log,
                 const A&... arguments) {
        Log().Debug(log, arguments...);
        return Send(code, std::move(parameters));
    }
    bool Request(CommandCode code, std::string_view log) { return Request(code, std::nullopt, log); }
    /// The same for a record that tells its own command.
    template <Payload::Record R, class... A>
    bool Request(const R& record, Foundation::FormatText<sizeof...(A)> log, const A&... arguments) {
        return Request(record.OpCode, Payload::RecordPayload<R>::CreatePayload(record), log, arguments...);
    }
    bool Send(CommandCode code, std::optional<Params> parameters = std::nullopt);
    /// For an answer in several steps: what was asked for is still to come, or never will.
    void KeepAwaiting(CommandCode request) const { AwaitedAnswers::Current().Begin(IdOf(request)); }
    void StopAwaiting(CommandCode request) const { AwaitedAnswers::Current().End(IdOf(request)); }
    /// The request just sent must be answered in time, or the session ends.
    void Lock(CommandCode request) const;

    template <class Ack>
    void LogAck(std::string_view handler, Ack ack) const {
        Log().Debug("[{0}.{1}] ackCode = {2}", _name, handler, ack);
    }

    /// None for other parameters, and for a record that was sent as absent.
    template <Payload::Record R>
    static std::optional<R> ReadRecord(const Params& parameters) {
        std::optional<R> record;
        Payload::RecordPayload<R>::ParsePayload(parameters, record);
        return record;
    }

    /// Reads a command and does what comes of it.
    void Take(const AgentCommand& command, const Params& parameters) const;

private:
    RequestId IdOf(CommandCode request) const { return {static_cast<uint8_t>(_service), request.Value}; }

    const SubsystemCategory _service;
    const std::string _name;
    std::set<int16_t> _answeredRequests;
};

/// An agent of which a game has one, made when it is first asked for. Its constructor names its table:
///
///     Handle({Answer<Resp>(CardCode::RespEditDeck, "OnRespEditDeck", &HVCardAgent::RespDeckCallback)
///                 .Unlocking(CardCode::ReqEditDeck),
///             Record(CardCode::EventInitCards, "OnEventInitCards", &HVCardAgent::OnEventInitCards)});
template <class T>
class GameAgent : public HVGameServicePeerAgent {
public:
    static T& Instance() {
        auto& agent = Held();
        if (!agent) {
            agent = std::make_unique<T>();
            static_cast<GameAgent&>(*agent).OnInit();
        }
        return *agent;
    }
    /// From now on it hears of its service.
    static void Init() { Instance(); }

protected:
    explicit GameAgent(SubsystemCategory category) : HVGameServicePeerAgent(category, Foundation::ShortTypeName<T>()) {}

    /// The next Instance is a new one.
    static void DropInstance() { Held().reset(); }

    /// An answer, whose acknowledgement is logged. Reader is a payload whose Parse gives the acknowledgement (an
    /// optional one if it can fail), or a record with an AckCode. `then` is an event or member function of the agent
    /// that takes the acknowledgement or the record.
    template <class Reader, class Then = std::nullptr_t>
    AgentCommand Answer(CommandCode code, std::string_view handler, Then then = nullptr) {
        const auto read = [this, handler, then](const Params& parameters) -> AgentCommand::Effect {
            auto answer = ReadAnswer<Reader>(parameters);
            if (!answer) return nullptr;
            LogAck(handler, AckOf(*answer));
            return [this, then, answer = std::move(*answer)] { Tell(then, answer); };
        };
        if constexpr (Payload::Record<Reader>) return {code, handler, FailureOf<Reader>(), read};
        return {code, handler, "Parse failed", read};
    }

    /// A command that carries one record.
    template <Payload::Record R>
    AgentCommand Record(CommandCode code, std::string_view handler, void (T::*then)(const R&)) {
        return {code, handler, FailureOf<R>(), [this, then](const Params& parameters) -> AgentCommand::Effect {
                    auto record = ReadRecord<R>(parameters);
                    if (!record) return nullptr;
                    return [this, then, record = std::move(*record)] { (Self().*then)(record); };
                }};
    }

    /// A command that carries single values, which `parse` reads.
    template <class... V, class... P>
    AgentCommand Values(CommandCode code, std::string_view handler, bool (*parse)(const Params&, V&...),
                        void (T::*then)(P...)) {
        return {code, handler, "Parse failed", [this, parse, then](const Params& parameters) -> AgentCommand::Effect {
                    std::tuple<V...> values;
                    if (!std::apply([&](V&... value) { return parse(parameters, value...); }, values)) return nullptr;
                    return [this, then, values = std::move(values)] {
                        std::apply([&](const V&... value) { (Self().*then)(value...); }, values);
                    };
                }};
    }

    /// A command whose parameters don't count, or that reads them itself.
    template <class... P>
    AgentCommand Signal(CommandCode code, void (T::*then)(P...)) {
        return {code, {}, {}, [this, then](const Params& parameters) -> AgentCommand::Effect {
                    return [this, then, &parameters] { (Self().*then)(static_cast<P>(parameters)...); };
                }};
    }

private:
    static std::unique_ptr<T>& Held() {
        struct Slot {
            std::unique_ptr<T> Agent;
        };
        return Engine::Game::Current().System<Slot>().Agent;
    }

    T& Self() { return static_cast<T&>(*this); }

    template <Payload::Record R>
    static std::string FailureOf() {
        return Payload::PayloadHelperName<R>() + " failed";
    }

    template <class Reader>
    static auto ReadAnswer(const Params& parameters) {
        if constexpr (Payload::Record<Reader>) {
            return ReadRecord<Reader>(parameters);
        } else {
            return std::optional(Reader::Parse(parameters));
        }
    }

    template <class A>
    static auto AckOf(const A& answer) {
        if constexpr (Payload::Record<A>) {
            return answer.AckCode;
        } else {
            return answer;
        }
    }

    template <class Then, class A>
    void Tell([[maybe_unused]] Then then, [[maybe_unused]] const A& answer) {
        if constexpr (std::is_member_object_pointer_v<Then>) {
            (Self().*then)(AckOf(answer));
        } else if constexpr (std::is_invocable_v<Then, T&, const A&>) {
            std::invoke(then, Self(), answer);
        } else if constexpr (!std::is_null_pointer_v<Then>) {
            std::invoke(then, Self(), AckOf(answer));
        }
    }
};

}  // namespace Tavro::Gameplay::Halvane
