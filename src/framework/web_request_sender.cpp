#include "framework/web_request_sender.h"

#include "engine/core/game.h"
#include "engine/device/http.h"
#include "framework/singleton.h"

namespace Tavro::Framework {

namespace {

constexpr int NoResponseCode = 408;

Engine::Routine Post(std::string postURL, std::string postData, WebRequestSender::Response onResponse) {
    const auto exchange =
        Engine::Game::Current().System<Engine::Http>().Send({.Method = "POST",
                                                             .Address = std::move(postURL),
                                                             .Headers = {{"Content-Type", "application/json"}},
                                                             .Body = std::move(postData)});
    co_await exchange;
    const Engine::HttpAnswer& answer = exchange->Answer();
    if (answer.Failure == Engine::HttpFailure::None) {
        onResponse.Notify(0, answer.Body);
    } else {
        onResponse.Notify(answer.Code != 0 ? answer.Code : NoResponseCode, answer.Error);
    }
}

}  // namespace

void WebRequestSender::SendRequest(const std::string& postURL, const std::string& postData, Response onResponse) {
    SingletonHost::StartRoutine(Post(postURL, postData, std::move(onResponse)));
}

}  // namespace Tavro::Framework
