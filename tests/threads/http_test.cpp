/*
 * Checks the HTTP client against small servers in the same process: the request as it arrives, the
 * kind of each failure, the certificate check and the end of the client. Send hands back an
 * exchange that is completed in the background, and WaitFor polls it until then. The certificate
 * check is static and so shared by all Http objects, which is why the test that sets it also takes
 * it away.
 */
#include "engine/device/http.h"

#include <gtest/gtest.h>

#include <thread>

#include "support/local_http_server.h"

namespace Tavro::Engine {

namespace {

// Waits at most 6000 times 10 ms, about a minute. The answer belongs to the exchange, so the
// caller must hold the exchange while it uses the reference; a temporary lasts to the end of its
// full expression.
const HttpAnswer& WaitFor(const std::shared_ptr<HttpExchange>& exchange) {
    for (int i = 0; i < 6'000 && !exchange->IsDone(); ++i)
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
    EXPECT_TRUE(exchange->IsDone());
    return exchange->Answer();
}

}  // namespace

TEST(Http, PostsAndTakesAnyStatusWithItsBody) {
    // Declared before the server, whose handler writes to it by reference, so that it outlives the
    // server.
    std::string seen;
    LocalHttpServer server([&seen](const std::string& request) {
        seen = request;
        return LocalHttpServer::Ok("broken", 500);
    });
    Http http;
    const auto exchange = http.Send({.Method = "POST",
                                     .Address = server.Address() + "x",
                                     .Headers = {{"Content-Type", "application/json"}},
                                     .Body = "{\"a\":1}"});
    const HttpAnswer& answer = WaitFor(exchange);
    // An error status is still a complete answer: 500 shows in Code, not in Failure.
    EXPECT_EQ(answer.Failure, HttpFailure::None) << answer.Error;
    EXPECT_EQ(answer.Code, 500);
    EXPECT_EQ(answer.Body, "broken");
    EXPECT_TRUE(seen.starts_with("POST /x HTTP/1.1\r\n"));
    EXPECT_NE(seen.find("Content-Type: application/json\r\n"), std::string::npos);
    EXPECT_TRUE(seen.ends_with("\r\n\r\n{\"a\":1}"));
}

TEST(Http, EveryFailureHasItsKind) {
    LocalHttpServer silent([](const std::string&) { return ""; });
    LocalHttpServer large([](const std::string&) { return LocalHttpServer::Ok(std::string(2000, 'x')); });
    LocalHttpServer brokenOff([](const std::string&) { return "HTTP/1.1 200 OK\r\nContent-Length: 9\r\n\r\nhalf"; });
    LocalHttpServer nonsense([](const std::string&) { return "Good morning!\r\n\r\n"; });
    Http http;
    // Each request fails at a different point. The large answer has 2000 bytes against a limit of
    // 1000, and the broken one promises 9 bytes but sends 4. The last never gets as far as an
    // answer: the line break in its header value would smuggle in a second header, so it is
    // refused like a bad address.
    const std::pair<HttpRequest, HttpFailure> cases[] = {
        {{.Address = silent.Address(), .TimeOut = std::chrono::milliseconds(100)}, HttpFailure::TimeOut},
        {{.Address = large.Address(), .LargestAnswer = 1000}, HttpFailure::TooLarge},
        {{.Address = "http://127.0.0.1:1/"}, HttpFailure::Connect},
        {{.Address = brokenOff.Address()}, HttpFailure::Receive},
        {{.Address = nonsense.Address()}, HttpFailure::Protocol},
        {{.Address = "file:///etc/hostname"}, HttpFailure::BadAddress},
        {{.Address = large.Address(), .Headers = {{"A", "b\r\nC: d"}}}, HttpFailure::BadAddress},
    };
    for (const auto& [request, expected] : cases) {
        EXPECT_EQ(WaitFor(http.Send(request)).Failure, expected) << request.Address;
    }
}

TEST(Http, ACertificatePassesWhenValidOrPinned) {
    LocalHttpServer server([](const std::string&) { return LocalHttpServer::Ok("secret"); }, true);
    Http http;
    // With no check set, the test server's certificate is refused.
    EXPECT_EQ(WaitFor(http.Send({.Address = server.Address()})).Failure, HttpFailure::Certificate);

    // The check gets the certificate's thumbprint and whether it passed the usual validation;
    // either is enough here. The right pin therefore lets the same server through, and a wrong one
    // of 40 letters doesn't.
    const auto pin = [](std::string wanted) {
        return [wanted](const std::string& thumbprint, bool valid) { return valid || thumbprint == wanted; };
    };
    Http::SetCertificateCheck(pin(server.Thumbprint()));
    EXPECT_EQ(WaitFor(http.Send({.Address = server.Address()})).Body, "secret");
    Http::SetCertificateCheck(pin(std::string(40, 'A')));
    EXPECT_EQ(WaitFor(http.Send({.Address = server.Address()})).Failure, HttpFailure::Certificate);
    Http::SetCertificateCheck(nullptr);
}

TEST(Http, EndsItsExchangesWhenTheProgramEnds) {
    LocalHttpServer silent([](const std::string&) { return ""; });
    std::shared_ptr<HttpExchange> exchange;
    {
        Http http;
        exchange = http.Send({.Address = silent.Address()});
        // Gives the request time to get under way, so that the client is destroyed in the middle
        // of it.
        std::this_thread::sleep_for(std::chrono::milliseconds(50));
    }
    // There is no waiting here: the destructor of Http must have ended the exchange already, and
    // the exchange stays readable after it.
    ASSERT_TRUE(exchange->IsDone());
    EXPECT_EQ(exchange->Answer().Failure, HttpFailure::Cancelled);
}

}  // namespace Tavro::Engine
