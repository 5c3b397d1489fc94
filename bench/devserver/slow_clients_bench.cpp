#include <benchmark/benchmark.h>

#include <thread>

#include "support/net/raw_client.h"
#include "support/servers/server_process.h"
#include "support/temporary_folder.h"

namespace {

using namespace Tavro;
using namespace Tavro::DevServer;

/// How long the program devserver takes to answer while others begin so many requests, never end them, and come back as
/// soon as they are sent away.
void AnswerBesideSlowClients(benchmark::State& state) {
    const TemporaryFolder data;
    const ServerProcess servers(data.Path());
    const std::string url = servers.Access.ConfigUrl;
    const auto begin = [port = static_cast<uint16_t>(std::stoi(url.substr(url.rfind(':') + 1)))] {
        RawClient client(port);
        client.Send("GET ");
        return client;
    };
    std::vector<RawClient> slow;
    while (std::ssize(slow) < state.range(0))
        slow.push_back(begin());
    const std::jthread others([&](const std::stop_token& end) {
        while (!end.stop_requested()) {
            for (RawClient& client : slow) {
                client.Receive();
                if (!client.IsOpen()) client = begin();
            }
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
        }
    });
    for (auto _ : state) {
        if (Fetch(url).Status != 200) state.SkipWithError("No answer.");
    }
}
BENCHMARK(AnswerBesideSlowClients)
    ->Arg(0)
    ->Arg(200)
    ->Arg(800)
    ->Iterations(20)
    ->UseRealTime()
    ->Unit(benchmark::kMillisecond);

}  // namespace
