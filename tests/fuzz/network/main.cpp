#include <chrono>
#include <cstdio>
#include <memory>
#include <random>

#include "foundation/text.h"
#include "fuzz/network/client_target.h"
#include "fuzz/network/decoder_target.h"
#include "fuzz/network/packet_target.h"
#include "fuzz/network/server_target.h"
#include "support/paths.h"
#include "tables/battle_data.h"

/// fuzz_network SECONDS [SEED]: damages what travels between client and servers, in every way it can think of. Ends
/// with 1, and the seed that shows it again, when something breaks.
int main(int count, char** arguments) {
    using namespace Tavro;
    int32_t seconds = 60;
    auto seed = static_cast<int32_t>(std::random_device()() >> 1);
    if (count > 3 || (count > 1 && !Foundation::ParseNumber(arguments[1], seconds)) ||
        (count > 2 && !Foundation::ParseNumber(arguments[2], seed))) {
        std::fputs("fuzz_network [SECONDS [SEED]]\n", stderr);
        return 2;
    }
    std::printf("Seed %d\n", seed);
    std::fflush(stdout);

    Gameplay::AttributeData::LoadGameData(BinaryDir() / "content/tables");
    Fuzz::Mutator mutator(static_cast<uint32_t>(seed));
    Foundation::ManualClock clock;
    const Foundation::ClockScope scope(clock);
    const std::unique_ptr<Fuzz::Target> targets[] = {
        std::make_unique<Fuzz::DecoderTarget>(), std::make_unique<Fuzz::ServerTarget>(clock),
        std::make_unique<Fuzz::ClientTarget>(clock), std::make_unique<Fuzz::PacketTarget>(clock)};
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(seconds);
    int64_t rounds = 0;
    try {
        for (; std::chrono::steady_clock::now() < end; ++rounds) {
            for (const auto& target : targets)
                target->Round(mutator);
        }
    } catch (const std::exception& error) {
        std::fprintf(stderr, "Seed %d, round %lld: %s\n", seed, static_cast<long long>(rounds), error.what());
        return 1;
    }
    std::printf("%lld rounds\n", static_cast<long long>(rounds));
    for (const auto& target : targets)
        std::printf("%s\n", target->Summary().c_str());
}
