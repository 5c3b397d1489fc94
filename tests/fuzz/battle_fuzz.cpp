// Plays battles with random cards against hostile peers, plans for computer opponents, and reads broken packed texts.
// Built with sanitizers, it ends at the first access or allocation that should not be; a battle that never ends runs
// into the time limit of whoever started it.
//     fuzz_battle [--battles N] [--texts N] [--seconds N] [--seed N]

#include <chrono>
#include <cmath>
#include <cstdlib>
#include <iostream>
#include <new>
#include <optional>

#include "foundation/format.h"
#include "simulation/ai_machine.h"
#include "simulation/behaviour_tree.h"
#include "simulation/catalogue/game_parameters.h"
#include "simulation/packed_records.h"
#include "support/battle/battle_content.h"
#include "support/battle/random_battle.h"
#include "support/battle/random_content.h"
#include "support/paths.h"
#include "tables/battle_data.h"

namespace {

/// The largest piece of memory asked for since it was last set to 0.
size_t largestAllocation = 0;

}  // namespace

// Kept out of line: g++ takes the inlined pair for a mismatch.
[[gnu::noinline]] void* operator new(size_t size) {
    largestAllocation = std::max(largestAllocation, size);
    if (void* memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
[[gnu::noinline]] void operator delete(void* memory) noexcept { std::free(memory); }
[[gnu::noinline]] void operator delete(void* memory, size_t) noexcept { std::free(memory); }

namespace Tavro::Gameplay::Halvane {
namespace {

struct Options {
    uint64_t Battles = 2000;
    uint64_t Texts = 100000;
    uint64_t Seconds = 0;  ///< 0 for as long as it takes
    uint64_t Seed = 1;
};

Options ParseOptions(int count, char** arguments) {
    Options options;
    for (int i = 1; i + 1 < count; i += 2) {
        const std::string name = arguments[i];
        const uint64_t value = std::strtoull(arguments[i + 1], nullptr, 10);
        if (name == "--battles") options.Battles = value;
        if (name == "--texts") options.Texts = value;
        if (name == "--seconds") options.Seconds = value;
        if (name == "--seed") options.Seed = value;
    }
    return options;
}

/// Every tenth run of battles uses the game's own cards, the others such as no author would make.
void LoadContent(uint64_t run) {
    HVUnitDataMgr::Clear();
    HVAiDataMgr::Clear();
    HVParameterAttrDataPostLoader::Clear();
    if (run % 10 == 0) {
        AttributeData::LoadGameData(BinaryDir() / "content/tables");
    } else {
        BattleContent content;
        AddRandomContent(content, run);
    }
}

/// Changes, drops, doubles and inserts pieces of a text.
std::string Mutate(std::string text, Foundation::Random& random) {
    static const std::string Pieces[] = {"0",  "1", "255", "128",         "256", "-1",
                                         ", ", ",", " ",   "99999999999", "x",   "\xff"};
    for (int i = random.Range(1, 8); i > 0 && !text.empty(); --i) {
        const auto at = static_cast<size_t>(random.Below(static_cast<int32_t>(text.size())));
        const auto length = static_cast<size_t>(random.Below(12));
        switch (random.Below(4)) {
            case 0: text.replace(at, length, Pieces[random.Below(std::size(Pieces))]); break;
            case 1: text.erase(at, length); break;
            case 2: text.insert(at, text.substr(at, length * 4)); break;
            default: text.resize(at);
        }
    }
    return text;
}

template <class T>
void ReadBroken(const std::string& text) {
    largestAllocation = 0;
    try {
        Unpack<T>(text);
    } catch (const std::exception&) {
        // The reader is told that the text is broken.
    }
    if (largestAllocation > 1024 + text.size() * 64) {
        std::cerr << "A text of " << text.size() << " bytes made its reader ask for " << largestAllocation << ":\n"
                  << text << "\n";
        std::abort();
    }
}

/// Has a computer opponent look for the place of every card, whatever the tables make of it.
void PlanEveryCard(HVAIMachine& planner) {
    for (const auto& [id, levels] : HVUnitDataMgr::CardData()) {
        for (const HVCamp camp : {HVCamp::Player1, HVCamp::Player2}) {
            HVDeployInfoTargetData order;
            order.OwnCamp = camp;
            order.DeployId = id;
            order.DeployLevel = 1;
            planner.CalcBestSpellSingleTarget(order);
            planner.CalcBestDeployPosition(order);
            if (std::isfinite(order.PosX) && std::isfinite(order.PosY)) continue;
            std::cerr << "Card " << id << " has no place.\n";
            std::abort();
        }
    }
}

void Run(const Options& options) {
    const auto start = std::chrono::steady_clock::now();
    const auto isTimeLeft = [&] {
        return options.Seconds == 0 || std::chrono::steady_clock::now() - start < std::chrono::seconds(options.Seconds);
    };
    constexpr uint64_t BattlesPerContent = 10;
    const uint64_t textsPerBattle = options.Texts / std::max<uint64_t>(options.Battles, 1) + 1;
    Foundation::Random random(options.Seed);
    uint64_t battles = 0, texts = 0, ticks = 0;
    for (; battles < options.Battles && isTimeLeft(); ++battles) {
        if (battles % BattlesPerContent == 0) LoadContent(options.Seed + battles / BattlesPerContent);
        RandomBattle battle(options.Seed + battles, RandomBattle::Players::Hostile);
        HVAIMachine planner(battle.Field, Foundation::NullLogger::Default(), Foundation::Random(options.Seed));
        for (; !battle.Field.IsBattleEnd; ++ticks) {
            battle.Step();
            if (battle.Field.CurTick % 200 == 0) PlanEveryCard(planner);
        }

        const std::string commands = Pack(battle.Field.CmdQueue);
        const std::string participants = Pack(HVInitInfoData{1, {{"A player", 7, 1, "A guild", 3}}, {}});
        const std::string status = Pack(HVAllPlayerBattleStatusInfoData{{{1, 2, 4, {{100, 1}, {200, 1}}, 5, 10}}});
        for (uint64_t i = 0; i < textsPerBattle && texts < options.Texts; ++i) {
            const std::string broken = Mutate(commands, random);
            ReadBroken<HVDeployCmdQueue>(broken);
            ReadBroken<HVEmojiQueue>(broken);
            ReadBroken<HVInitInfoData>(Mutate(participants, random));
            ReadBroken<HVAllPlayerBattleStatusInfoData>(Mutate(status, random));
            texts += 4;
        }
        try {
            HVBattleField::RunAndDump(Mutate(commands, random));
        } catch (const std::exception&) {
            // It says that it can't be read.
        }
    }
    std::cout << battles << " battles of " << ticks << " ticks and " << texts << " broken texts\n";
}

}  // namespace
}  // namespace Tavro::Gameplay::Halvane

int main(int count, char** arguments) {
    Tavro::Gameplay::Halvane::Run(Tavro::Gameplay::Halvane::ParseOptions(count, arguments));
    return 0;
}
