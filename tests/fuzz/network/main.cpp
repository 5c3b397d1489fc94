#include <algorithm>
#include <chrono>
#include <cstdio>
#include <memory>
#include <random>
#include <utility>
#include <vector>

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
    Foundation::ManualClock clock;
    const Foundation::ClockScope scope(clock);
    struct Turn {
        std::unique_ptr<Fuzz::Target> What;
        Fuzz::Mutator Damage;
        std::chrono::steady_clock::duration Used{};
        int64_t Rounds = 0;
    };
    std::vector<Turn> turns;
    const auto add = [&](std::unique_ptr<Fuzz::Target> target) {
        turns.push_back({std::move(target), Fuzz::Mutator(static_cast<uint32_t>(seed))});
    };
    add(std::make_unique<Fuzz::DecoderTarget>());
    add(std::make_unique<Fuzz::ServerTarget>(clock));
    add(std::make_unique<Fuzz::ClientTarget>(clock));
    add(std::make_unique<Fuzz::PacketTarget>(clock));

    // Rounds of one target take a thousand times as long as those of another: time is shared, not rounds.
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(seconds);
    try {
        for (auto now = std::chrono::steady_clock::now(); now < end;) {
            Turn& turn = *std::ranges::min_element(turns, {}, &Turn::Used);
            turn.What->Round(turn.Damage);
            ++turn.Rounds;
            const auto before = std::exchange(now, std::chrono::steady_clock::now());
            turn.Used += now - before;
        }
    } catch (const std::exception& error) {
        std::fprintf(stderr, "Seed %d: %s\n", seed, error.what());
        return 1;
    }
    for (const auto& turn : turns)
        std::printf("%lld rounds. %s\n", static_cast<long long>(turn.Rounds), turn.What->Summary().c_str());
}
