/*
 * Posts a body as JSON and turns what came of it into a number and a text, either through a
 * callback or while the caller waits. Both ways start with Post and map the outcome with StatusOf,
 * and neither keeps anything between calls. An address that WebService::MayCarrySecrets refuses
 * leaves them without an exchange, which both report as SecureChannelFailure. They part over the
 * HTTP statuses below 400: the waiting way takes them all as success, the other only 200.
 */
#include "services/login/member/transceiver.h"

#include <thread>

#include "engine/core/game.h"
#include "engine/device/http.h"
#include "foundation/clock.h"
#include "framework/singleton.h"
#include "services/login/account/credential_post.h"
#include "services/login/member/member_config.h"

namespace Tavro::Brakk::Utility {

using Engine::HttpAnswer;
using Engine::HttpFailure;
using Foundation::Satellite::ClientStatus;

namespace {

using Exchange = std::shared_ptr<Engine::HttpExchange>;

constexpr char NotSecure[] = "The address is no HTTPS one.";

Exchange Post(const std::string& url, const std::string& body) {
    // Null means that nothing was sent, so both callers test for it before they touch the
    // exchange.
    if (!WebService::MayCarrySecrets(url)) return nullptr;
    return Engine::Game::Current().System<Engine::Http>().Send(
        {.Method = "POST",
         .Address = url,
         .Headers = {{"Content-Type", "application/json"}},
         .Body = body,
         .PinnedThumbprint = MemberConfig::Instance().PinnedThumbprint});
}

ClientStatus StatusOf(const HttpAnswer& answer) {
    switch (answer.Failure) {
        // HTTP 302 gives Success here and 404 gives ProtocolError; a caller that wants exactly 200
        // has to look at the code itself.
        case HttpFailure::None: return answer.Code < 400 ? ClientStatus::Success : ClientStatus::ProtocolError;
        case HttpFailure::Resolve: return ClientStatus::NameResolutionFailure;
        case HttpFailure::Connect: return ClientStatus::ConnectFailure;
        case HttpFailure::SecureChannel: return ClientStatus::SecureChannelFailure;
        case HttpFailure::Certificate: return ClientStatus::TrustFailure;
        case HttpFailure::Send: return ClientStatus::SendFailure;
        case HttpFailure::Receive: return ClientStatus::ReceiveFailure;
        case HttpFailure::Closed: return ClientStatus::ConnectionClosed;
        case HttpFailure::Protocol: return ClientStatus::ServerProtocolViolation;
        case HttpFailure::TimeOut: return ClientStatus::Timeout;
        case HttpFailure::TooLarge: return ClientStatus::MessageLengthLimitExceeded;
        case HttpFailure::Cancelled: return ClientStatus::RequestCanceled;
        default: return ClientStatus::UnknownError;
    }
}

std::string FailureText(const HttpAnswer& answer) {
    return answer.Failure == HttpFailure::None ? Foundation::Format("HTTP {0}", answer.Code) : answer.Error;
}

Engine::Routine Deliver(Exchange exchange, Transceiver::ConnectResult callback) {
    if (!exchange) {
        // The wait for a frame keeps the callback from running inside ConnectAsync, before its
        // caller has gone on.
        co_await Engine::NextFrame();
        co_return callback.Notify(static_cast<int32_t>(ClientStatus::SecureChannelFailure), NotSecure);
    }
    co_await exchange;
    const HttpAnswer& answer = exchange->Answer();
    const auto status = static_cast<int32_t>(StatusOf(answer));
    // An answer of 204 has status 0 but isn't 200, so the callback gets 204 and the text "HTTP
    // 204"; a 404 gets 7, the number of ProtocolError, and "HTTP 404".
    if (status == 0 && answer.Code == 200) co_return callback.Notify(0, answer.Body);
    callback.Notify(status != 0 ? status : answer.Code, FailureText(answer));
}

}  // namespace

void Transceiver::ConnectAsync(const std::string& postURL, const std::string& postData, ConnectResult callback) {
    Framework::SingletonHost::StartRoutine(Deliver(Post(postURL, postData), std::move(callback)));
}

int32_t Transceiver::ConnectSync(std::string& receiveData, const std::string& postURL, const std::string& postData) {
    const Exchange exchange = Post(postURL, postData);
    if (!exchange) {
        receiveData = NotSecure;
        return static_cast<int32_t>(ClientStatus::SecureChannelFailure);
    }
    // Only the end of the exchange, good or bad, leaves this loop; the calling thread does nothing
    // else until then.
    while (!exchange->IsDone())
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    const ClientStatus status = StatusOf(exchange->Answer());
    receiveData = status == ClientStatus::Success ? exchange->Answer().Body : FailureText(exchange->Answer());
    return static_cast<int32_t>(status);
}

int64_t Transceiver::GetUnixTimeStep() {
    // Integer division drops the second that has begun: 1.9 seconds after the epoch give 1.
    return (Foundation::Clock::Current().UtcNow().Ticks() - Foundation::DateTime::UnixEpochTicks) /
           Foundation::TimeSpan::PerSecond;
}

}  // namespace Tavro::Brakk::Utility
