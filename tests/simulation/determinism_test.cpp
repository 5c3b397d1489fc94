#include <cstdlib>
#include <fstream>
#include <map>

#include "battle_fixture.h"
#include "simulation/state_digest.h"
#include "support/battle/random_battle.h"
#include "support/battle/random_content.h"
#include "support/paths.h"

namespace Tavro::Gameplay::Halvane {
namespace {

#ifdef __SANITIZE_ADDRESS__
constexpr uint64_t BattlesPerContent = 1;
#else
constexpr uint64_t BattlesPerContent = 10;
#endif

/// What every build and machine must come to: a line for each battle with its content, its seed and the digest of the
/// digests of all its ticks. Whoever changes the rules on purpose, the behaviour texts, or the contents made for tests,
/// writes them anew:
///     TAVRO_WRITE_DIGESTS=1 build/release/bin/test_simulation --gtest_filter='*Determinism*'
class ExpectedDigests {
public:
    ExpectedDigests() {
        std::ifstream file(Path());
        uint64_t content, seed, digest;
        while (file >> content >> seed >> digest)
            _digests[{content, seed}] = digest;
    }

    uint64_t Of(uint64_t content, uint64_t seed) { return _digests[{content, seed}]; }

    void Write(uint64_t content, uint64_t seed, uint64_t digest) {
        _digests[{content, seed}] = digest;
        std::ofstream file(Path());
        for (const auto& [key, value] : _digests)
            file << key.first << ' ' << key.second << ' ' << value << '\n';
    }

private:
    static std::filesystem::path Path() { return SourceDir() / "tests/simulation/expected_digests.txt"; }

    std::map<std::pair<uint64_t, uint64_t>, uint64_t> _digests;
};

uint64_t DigestOf(const std::vector<uint64_t>& ticks) {
    StateDigest digest;
    for (const uint64_t tick : ticks)
        digest.Add(tick);
    return digest.Value();
}

/// One content, in which some battles are played.
class Determinism : public BattleFixture, public testing::WithParamInterface<uint64_t> {
protected:
    Determinism() {
        Foundation::ShareLogger::Instance().SetInner(nullptr);
        AddRandomContent(*this, GetParam());
    }
};

TEST_P(Determinism, BattleGoesTheSameWayAgainInItsReplayAndInEveryBuild) {
    ExpectedDigests expected;
    for (uint64_t seed = 0; seed < BattlesPerContent; ++seed) {
        RandomBattle battle(seed);
        const auto ticks = battle.Play();
        EXPECT_EQ(RandomBattle(seed).Play(), ticks) << "battle " << seed;
        EXPECT_EQ(RandomBattle::Replay(battle.Field.CmdQueue), ticks) << "battle " << seed;
        if (std::getenv("TAVRO_WRITE_DIGESTS")) {
            expected.Write(GetParam(), seed, DigestOf(ticks));
        } else {
            EXPECT_EQ(expected.Of(GetParam(), seed), DigestOf(ticks))
                << "battle " << seed << ": if rules or behaviour were changed on purpose, see ExpectedDigests";
        }
    }
}

INSTANTIATE_TEST_SUITE_P(OfContent, Determinism, testing::Range<uint64_t>(0, 20));

}  // namespace
}  // namespace Tavro::Gameplay::Halvane
