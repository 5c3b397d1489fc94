/*
 * Measures how strong the computer opponents are by letting four kinds of players fight them many
 * times. Rows lists the opponents, each with a Contest that fights one numbered battle; FightAll
 * fills in the wins on all cores; PrintContest prints them as percentages. BattlesUntil then draws
 * imaginary careers from those win rates instead of fighting more battles, so it depends on the
 * finished counts and on the order in which Rows puts the rows. The battle's number is also its
 * seed, so the results don't depend on how the threads share the work.
 */
#include "tools/battle/contest.h"

#include <algorithm>
#include <array>
#include <atomic>
#include <cmath>
#include <map>
#include <ostream>
#include <set>
#include <stdexcept>
#include <thread>

#include "devserver/battles/computer_player.h"
#include "devserver/rules/ladder.h"
#include "simulation/catalogue/catalogue.h"
#include "simulation/catalogue/game_parameters.h"
#include "simulation/packed_records.h"
#include "tools/battle/opponents.h"

namespace Tavro::Tools {

using namespace Gameplay::AttributeData;
using namespace Gameplay::Halvane;
using DevServer::ComputerPlayer;
using Foundation::Format;

namespace {

/// Lays any card that it can pay for anywhere on its own ground.
DrillMind Blind(int32_t ticksBetweenCards) {
    // The returned mind keeps its own clock in next, so it serves one side of one battle. With 20
    // ticks between cards, the first comes at tick 20 at the earliest.
    return [ticksBetweenCards, next = ticksBetweenCards](const DrillSeat& seat) mutable -> std::optional<DrillMove> {
        if (seat.Field.CurTick < next) return std::nullopt;
        DrillMove move{.HandIndex = seat.Random.Below(seat.Status.HandCardNum)};
        const HVCard* held = seat.Status.CheckHandCardExist(move.HandIndex);
        const auto* card = HVUnitDataMgr::GetCardData(static_cast<int32_t>(held->Id), held->Level);
        // Leaves next alone, so it draws again on the following tick and may hit a cheaper card.
        if (card->Cost > seat.Status.Mana()) return std::nullopt;
        // Counts from the tick of this order, not from when it was due: one laid at tick 23 with a
        // pause of 20 allows the next at 43. That holds even if the field refuses the order.
        next = seat.Field.CurTick + ticksBetweenCards;

        const auto& rules = BattleRules::Get();
        auto& order = move.Order;
        order.OwnCamp = seat.Status.OwnCamp;
        order.DeployId = card->Id;
        order.DeployLevel = card->Level;
        // Guesses until a point lies on its own ground. After a hundred misses the last guess
        // stands, and the field decides whether to take it.
        for (int tries = 0; tries < 100; ++tries) {
            order.PosX = seat.Random.Range(rules.WorldMinX, rules.WorldMaxX);
            order.PosY = seat.Random.Range(rules.WorldMinY, rules.WorldMaxY);
            if (seat.Field.GetGridCampByPos({order.PosX, order.PosY}) == order.OwnCamp) break;
        }
        // Spells aren't bound to own ground, so y is drawn anew over the whole field.
        if (card->UnitType == HVUnitType::Spell) order.PosY = seat.Random.Range(rules.WorldMinY, rules.WorldMaxY);
        seat.Planner.CalcBestSpellSingleTarget(order);
        return move;
    };
}

/// Those at the screen: with sense they place their cards as the computer does. A player lays no two cards faster than
/// his name tells.
struct Player {
    const char* Name;
    // Makes a fresh mind for each battle, as minds may remember ticks of the last one.
    std::function<DrillMind()> Mind;
};
// The pauses are in ticks, ten to a second. The order here is that of the columns and of
// Row::Wins.
const std::array<Player, 4> Players = {{{"sense, 2 s", [] { return ComputerPlayer(20); }},
                                        {"sense, 4 s", [] { return ComputerPlayer(40); }},
                                        {"blind, 2 s", [] { return Blind(20); }},
                                        {"blind, 5 s", [] { return Blind(50); }}}};

/// Fights one battle of that number, with the player in the first camp, and tells who has won.
using Contest = std::function<HVCamp(const Player&, int32_t number)>;

Deck StarterDeck(int32_t number, int32_t level) {
    const auto& decks = InitCardsSoParser::Instance()->Data();
    const auto& row = decks[static_cast<size_t>(number) % decks.size()];
    return {static_cast<HVProfession>(row.Class), level, row.CardId};
}

Contest AgainstComputer(int32_t battleCount, int32_t rankStage) {
    return [=](const Player& player, int32_t number) {
        const int32_t level = ComputerPlayer::CardLevelAt(rankStage);
        // The first ten numbers pit equal decks against each other, and every further ten shift
        // the computer's by one: 13 plays deck 3 against deck 14, which is 4 if there are ten.
        Deck computer = StarterDeck(number + number / 10, level);
        computer.Pace = ComputerPlayer::PaceAgainst(battleCount, rankStage);
        DrillBattle battle(StarterDeck(number, level), computer, static_cast<uint64_t>(number));
        // Seats replace the drill minds that the battle starts with, so they must be taken before
        // the first tick.
        battle.Seat(HVCamp::Player1, player.Mind());
        battle.Seat(HVCamp::Player2, ComputerPlayer());
        battle.PlayToEnd();
        return battle.Field().Winner;
    };
}

/// With cards as good as the opponent's.
Contest AgainstRecordings(const std::vector<int32_t>& ids, int32_t deck) {
    // Captures copies, because the lists of ids in Rows are gone when the battles are fought.
    // There must be at least one id, and each must be in the table.
    return [=](const Player& player, int32_t number) {
        const auto& row = *ReplayAiSoParser::Instance()->TryGetData(ids[static_cast<size_t>(number) % ids.size()]);
        const auto cards = Unpack<HVAllPlayerBattleStatusInfoData>(row.CardData).PlayerStatusArray[0].CardList;
        // A negative deck means a different one for each battle. The second side's deck is empty,
        // since its cards come from the recording.
        DrillBattle battle(StarterDeck(deck < 0 ? number : deck, cards[0].CardLevel), {},
                           static_cast<uint64_t>(number));
        battle.Seat(HVCamp::Player1, player.Mind());
        RecordedOpponent opponent(row, battle.Field(), static_cast<uint64_t>(number));
        // PlayToEnd won't do here: the recorded opponent isn't a seat and has to be called before
        // every tick.
        while (!battle.Field().IsBattleEnd) {
            opponent.Play();
            battle.PlayTick();
        }
        return battle.Field().Winner;
    };
}

struct Row {
    std::string Name;
    Contest Fight;
    std::array<int32_t, Players.size()> Wins{};
};

std::vector<Row> Rows(int32_t stages) {
    std::vector<Row> rows;
    // BattlesUntil finds rows by position: first one for each of a newcomer's early battles, then
    // one for each stage from 1 on. New kinds of rows belong after these.
    for (int32_t count = 0; count < HVGeneralParam::SeachAiNum; ++count)
        rows.push_back({Format("battle {0}", count + 1), AgainstComputer(count, 1)});
    for (int32_t stage = 1; stage <= stages; ++stage)
        rows.push_back({Format("rank {0}", stage), AgainstComputer(HVGeneralParam::SeachAiNum, stage)});

    std::map<int32_t, std::vector<int32_t>> story;
    std::set<int32_t> rivals;  // whom practice leaves to the story
    for (const auto& section : ScenarioSoParser::Instance()->Data()) {
        // Checked here because the contest uses the table's answer without looking.
        if (!ReplayAiSoParser::Instance()->TryGetData(section.AiID))
            throw std::runtime_error(Format("The story's opponent {0} is missing.", section.AiID));
        story[section.Character].push_back(section.AiID);
        rivals.insert(section.AiID);
    }
    std::vector<int32_t> arcade;
    for (const auto& row : ReplayAiSoParser::Instance()->Data()) {
        if (!rivals.contains(row.ID)) arcade.push_back(row.ID);
    }
    rows.push_back({"arcade", AgainstRecordings(arcade, -1)});
    // Chapters count from 1 and starter decks from 0, so chapter 3 is always played with deck 2.
    for (const auto& [chapter, opponents] : story)
        rows.push_back({Format("story {0}", chapter), AgainstRecordings(opponents, chapter - 1)});
    return rows;
}

/// Battles don't know of each other, so as many run at a time as there are cores.
void FightAll(std::vector<Row>& rows, int32_t battles) {
    std::atomic<size_t> next = 0;
    const auto work = [&] {
        // Each thread draws the next pair of row and player: with four players, cell 9 is row 2
        // and player 1. No two threads get the same cell, so the counts need no lock.
        for (size_t cell; (cell = next++) < rows.size() * Players.size();) {
            Row& row = rows[cell / Players.size()];
            const size_t player = cell % Players.size();
            // A draw counts as not won.
            for (int32_t number = 0; number < battles; ++number)
                row.Wins[player] += row.Fight(Players[player], number) == HVCamp::Player1;
        }
    };
    // Declared after the counter and the work, and so destroyed before them; a jthread joins as it
    // goes, and all wins are in when the function returns.
    std::vector<std::jthread> threads;
    // The number of cores may be reported as 0 when it isn't known.
    for (unsigned i = 0; i < std::max(std::thread::hardware_concurrency(), 1u); ++i)
        threads.emplace_back(work);
}

/// The ranked battles after which a newcomer stands at a stage, if he ever does: he wins as often as the rows tell.
int32_t BattlesUntil(int32_t stage, const DevServer::Tables& tables, const std::vector<Row>& rows, size_t player,
                     int32_t battles, Foundation::Random& random) {
    // A career that gets this far is given up and counts as 1000 battles.
    constexpr int32_t tooMany = 1000;
    HVMiscDataInfoData progress{.RankStage = 1};
    int32_t fought = 0;
    for (; progress.RankStage < stage && fought < tooMany; ++fought) {
        // If there were 5 early battles, the eighth battle at stage 2 would use row 5 + 2 - 1 = 6,
        // which is "rank 2".
        const int32_t row =
            fought < HVGeneralParam::SeachAiNum ? fought : HVGeneralParam::SeachAiNum + progress.RankStage - 1;
        // With 90 wins of 120, the draws 0 to 89 win, which is 75 %.
        const bool hasWon = random.Below(battles) < rows[static_cast<size_t>(row)].Wins[player];
        DevServer::SetRankScore(
            tables, progress,
            progress.RankScore + DevServer::ScoreChange(tables.Stage(progress.RankStage), progress.RankScore,
                                                        progress.RankScore, hasWon, /*isAgainstComputer=*/true));
    }
    return fought;
}

}  // namespace

void PrintContest(std::ostream& out, const std::filesystem::path& content, int32_t battles) {
    const DevServer::Tables tables(content / "tables");
    std::vector<Row> rows = Rows(tables.Stages.GetDataCount());
    FightAll(rows, battles);

    // 120 battles give 100 / 10.95 = 9.1, rounded up to 10; to halve the margin takes four times
    // the battles.
    const auto margin = static_cast<int32_t>(std::ceil(100 / std::sqrt(battles)));  // twice that of an even chance
    out << Format("Won of {0} battles, in %, give or take {1}:\n\n{2,-12}", battles, margin, "");
    for (const Player& player : Players)
        out << Format("{0,12}", player.Name);
    for (const Row& row : rows) {
        out << Format("\n{0,-12}", row.Name);
        for (const int32_t wins : row.Wins)
            out << Format("{0,12}", 100 * wins / battles);
    }

    constexpr size_t careers = 300;
    out << Format("\n\nRanked battles until a stage is reached, the median and the longest of {0} careers:\n", careers);
    for (const int32_t stage : {3, 5}) {
        out << Format("\n{0,-12}", Format("rank {0}", stage));
        for (size_t player = 0; player < Players.size(); ++player) {
            // Starts anew for each player, so a column doesn't change when another is added.
            Foundation::Random random(1);
            std::vector<int32_t> lengths;
            while (lengths.size() < careers)
                lengths.push_back(BattlesUntil(stage, tables, rows, player, battles, random));
            // The median and the longest are read by position. A longest of 1000 means that some
            // career never arrived.
            std::ranges::sort(lengths);
            out << Format("{0,12}", Format("{0}, {1}", lengths[careers / 2], lengths.back()));
        }
    }
    out << "\n";
}

}  // namespace Tavro::Tools
