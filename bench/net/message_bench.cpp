#include <benchmark/benchmark.h>

#include "net/realtime/messages.h"
#include "net/realtime/secure_channel.h"

namespace {

using namespace Tavro::Foundation;
using namespace Tavro::Framework;

/// A server's event on its way to the client's handler, without the network between them: what a tick costs, and a list
/// of mails.
void EventThereAndBack(benchmark::State& state) {
    const Message event{MessageKind::Event,
                        0,
                        {{0, int16_t{-32764}},
                         {1, Params{{0, int64_t{1}},
                                    {1, uint8_t{27}},
                                    {2, int16_t{19}},
                                    {3, Params{{0, Bytes(static_cast<size_t>(state.range(0)), 7)}}}}}}};
    const std::array<uint8_t, 32> key{};
    PacketCipher server(key), client(key);
    for (auto _ : state) {
        const auto packet = client.Open(server.Seal(*EncodeMessage(event)));
        auto received = DecodeMessage(*packet);
        benchmark::DoNotOptimize(received);
    }
}
BENCHMARK(EventThereAndBack)->Arg(200)->Arg(10'000);

}  // namespace
