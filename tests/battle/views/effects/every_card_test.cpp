/*
 * Plays the cards in arcade battles and fails on warnings that remain in the log. The
 * parameterised test takes the cards of one element in turn: it stages a fight, waits for the pack
 * listed for the card, takes a picture, kills all units and checks that no view or effect is left
 * before the next card. The other test throws random cards at each other until the battle ends.
 * Both empty the log after entering the battle, so that only warnings from the play count.
 */
#include <map>

#include "battle/views/effects/effects_factory.h"
#include "battle/views/units/entity_unit.h"
#include "battle/views/units/unit_managers.h"
#include "engine/render/camera.h"
#include "engine/render/render_system.h"
#include "foundation/random.h"
#include "simulation/catalogue/catalogue.h"
#include "simulation/entity_unit.h"
#include "support/contact_sheet.h"
#include "support/game/battles.h"

namespace Tavro::Gameplay::Halvane {
namespace {

using Engine::ConsoleEntryType;
using Engine::Image;

/// The pack by which a card is known, and how long that has played when it looks its best.
struct Moment {
    std::string Pack;
    // An entry that gives only a pack, such as Drumbeat, is pictured after this time.
    double Seconds = 0.15;
};

// A card without an entry is still played: the test then waits for DeployOwn and lets it run for 2
// seconds.
const std::map<int32_t, Moment> Moments = {
    {100010100, {"HitRed", 0.06}},   {100010200, {"Drumbeat"}},       {100010300, {"Breath", 0.3}},
    {100010400, {"Blast"}},          {100010500, {"Spurred", 0.8}},   {200010600, {"Star", 0.65}},
    {100020200, {"Pebble", 0.2}},    {100020300, {"HitBlue", 0.06}},  {100020400, {"Frozen"}},
    {100020800, {"Splash"}},         {100020500, {"Ripple", 0.4}},    {200020100, {"Wave", 2}},
    {100030100, {"Taunt", 0.3}},     {100030200, {"Thud", 0.2}},      {100030300, {"Song"}},
    {100030600, {"Arrow"}},          {100030500, {"Peal", 0.35}},     {200030400, {"Limelight", 0.6}},
    {100040100, {"Sprout", 0.25}},   {100040200, {"HitGreen", 0.06}}, {100040300, {"Brambles", 0.3}},
    {100040400, {"Drain", 0.3}},     {100040500, {"DeployOwn"}},      {200040600, {"Overgrowth", 0.6}},
    {100050100, {"Concealed", 1.5}}, {100050300, {"Change"}},         {100050400, {"Strings", 0.2}},
    {100050600, {"HitBlack", 0.06}}, {100050500, {"Cursed", 0.3}},    {200050200, {"Reaper", 0.6}},
};

constexpr int32_t SparringPartner = 100020300, StrongOpponent = 100040200, Healer = 100030300, Reaper = 200050200;

/// All that players can have.
std::vector<int32_t> Cards() {
    std::vector<int32_t> cards;
    for (const auto& [id, levels] : HVUnitDataMgr::CardData()) {
        if (HVUnitDataMgr::GetCardData(id, 1)->IsShowData) cards.push_back(id);
    }
    return cards;
}

class EveryCard : public testing::TestWithParam<HVElementType> {
protected:
    // Looks the field up anew at each call, and needs a battle that has been entered.
    static HVBattleField& Field() { return *HVBattleAgent::Instance().BattleField(); }

    static std::vector<HVEntityUnit*> Living() {
        std::vector<HVEntityUnit*> units;
        for (const auto& [uid, unit] : Field().UnitMap()) {
            if (HVEntityUnit* entity = unit->AsEntityUnit()) units.push_back(entity);
        }
        return units;
    }

    /// Runs until that holds, and sees in each frame that every living unit has one view.
    bool Watch(const std::function<bool()>& isOver, double seconds) {
        // RunUntil calls this as its condition, so the views are checked again each time it asks.
        // A count of 0 means a unit without a view, a count of 2 a view too many.
        const auto check = [&] {
            const auto views = EntityUnitManager::TryGetAllEntityUnits();
            for (const HVEntityUnit* unit : Living())
                EXPECT_EQ(std::ranges::count(views, unit, &EntityUnit::Entity), 1) << unit->Uid;
            return isOver();
        };
        return _game.RunUntil(check, seconds);
    }

    void Watch(double seconds) {
        const double end = _game.Clock.Time() + seconds;
        // The clock ends the wait; the extra second only keeps the limit of RunUntil from being
        // reached first.
        Watch([&] { return _game.Clock.Time() >= end; }, seconds + 1);
    }

    /// A fighter meets an enemy in the middle; any other card joins a fight that is under way there.
    void Stage(int32_t card) {
        const HVUnitType type = HVUnitDataMgr::GetCardData(card, 1)->UnitType;
        // Monsters walk to the enemy by themselves, except the healer, which like the other kinds
        // of card needs a fight to join.
        const bool walks = type == HVUnitType::Monster && card != Healer;
        ASSERT_TRUE(DeployCard(HVCamp::Player2, StrongOpponent, {0, 5}, 3));
        if (!walks) {
            ASSERT_TRUE(DeployCard(HVCamp::Player1, SparringPartner, {0, -5}));
            Watch(6);
        }
        // A walker starts at z = -6, far from the opponent at z = 5. The others arrive near the
        // fight, at z = -1 or, for the Reaper, at -3.5. The 0.6 in x keeps the card off the line
        // on which the others stand.
        ASSERT_TRUE(DeployCard(HVCamp::Player1, card, {0.6f, walks ? -6 : card == Reaper ? -3.5f : -1}));
    }

    Image Around(const Engine::Vec3& place, const Image& screen) const {
        // The last corner at which the cut-out still fits. The screen must be at least 400 pixels
        // wide and high, or the upper bound of the clamp would fall below 0.
        const glm::ivec2 size(400), room = glm::ivec2(screen.Width, screen.Height) - size;
        const glm::ivec2 centre = Engine::RenderSystem::Current().MainCamera()->WorldToScreen(place);
        // Near an edge the cut-out is shifted, not shrunk. On a screen of 1920 by 1080 the centre
        // (100, 1000) gives the corner (-100, 800), which becomes (0, 680).
        const glm::ivec2 corner = glm::clamp(centre - size / 2, glm::ivec2(0), room);
        Image part(size.x, size.y);
        for (int y = 0; y < size.y; ++y)
            std::copy_n(&screen.At(corner.x, corner.y + y), size.x, &part.At(0, y));
        return part;
    }

    WholeGame _game;
};

TEST_P(EveryCard, ShowsItsEffectWithoutAWordInTheLogAndLeavesNothingBehind) {
    ASSERT_TRUE(EnterArcadeBattle(_game));
    _game.Take(ConsoleEntryType::Warning);
    _game.FrameTime = 1.0 / 30;
    // The listener writes here through a reference, so this has to outlive the subscription.
    std::map<std::string, Engine::Vec3> started;
    const struct : Foundation::Tracked {
    } listener;
    EffectSystem::EffectsFactory::BaseOnStart().Add(&listener, [&](Framework::EffectSystem::EffectPlayer& player) {
        // emplace keeps the first position if a pack starts again before the map is cleared.
        started.emplace(player.FXPack()->Name, player.Position());
    });

    std::vector<Image> pictures;
    for (const int32_t card : Cards()) {
        if (HVUnitDataMgr::GetCardData(card, 1)->ElementType != GetParam()) continue;
        const auto known = Moments.find(card);
        const Moment moment = known == Moments.end() ? Moment{"DeployOwn", 2} : known->second;
        SCOPED_TRACE(std::to_string(card) + " " + moment.Pack);
        Stage(card);
        // Cleared after the staging, so that packs the other two units started in their six
        // seconds don't pass for the card's.
        started.clear();
        if (Watch([&] { return started.contains(moment.Pack); }, 25)) {
            Watch(moment.Seconds);
            // These two are pictured from the middle of the field, not from where their player
            // stands.
            const bool fillsTheField = moment.Pack == "Wave" || moment.Pack == "Star";
            const Engine::Vec3 place = fillsTheField ? Engine::Vec3(0) : started.at(moment.Pack);
            pictures.push_back(Around(place, _game.Screenshot("cards/" + std::to_string(card))));
        }
        Watch(3);

        // Some come back once.
        for (int round = 0; round < 2; ++round) {
            // Living returns a list of its own, so the field may change its map while the units
            // die.
            for (HVEntityUnit* unit : Living())
                Field().SetDead(*unit);
            Watch(2.5);
        }
        EXPECT_TRUE(_game.Game.Scenes.FindAll<UnitBase>().empty());
        EXPECT_TRUE(_game.Game.Scenes.FindAll<Framework::EffectSystem::EffectPlayer>().empty());
        _game.Take(ConsoleEntryType::Warning, "[PlayMusic]");  // every change of the music says so
        for (const auto& entry : _game.Entries)
            EXPECT_NE(entry.Type, ConsoleEntryType::Warning) << entry.Text;
        // Emptied for the next card, so that a warning is reported only under the card that caused
        // it.
        _game.Take(ConsoleEntryType::Warning);
    }
    Engine::LeaveContactSheet("cards_" + Foundation::EnumName(GetParam()), pictures, glm::ivec2(400), 3);
}

// Where all cards meet, units vanish, change sides and die in the middle of each other's beams and missiles.
TEST(AllCards, ABrawlToTheBattlesEndLeavesNoWordOfTheViewsInTheLog) {
    WholeGame game;
    ASSERT_TRUE(EnterArcadeBattle(game));
    const std::vector<int32_t> cards = Cards();
    game.Take(ConsoleEntryType::Warning);
    game.FrameTime = 1.0 / 30;
    // The fixed seed makes the draws repeatable from run to run.
    Foundation::Random random(2);
    // The battle's own end is the only way out of this loop. The sides take turns, and a card that
    // can't be placed just costs its side the turn.
    for (bool isOwn = true; HVBattleAgent::Instance().IsBattleReady(); isOwn = !isOwn) {
        DeployCard(isOwn ? HVCamp::Player1 : HVCamp::Player2, cards.at(random.Range(0, static_cast<int>(cards.size()))),
                   {random.Range(-3.0f, 3.0f), random.Range(-4.0f, 4.0f)}, random.Range(1, 4));
        game.Run(0.5);
    }
    // Left before the log is read, so that warnings from taking the battle down count too.
    ASSERT_TRUE(LeaveBattle(game));
    game.Take(ConsoleEntryType::Warning, "[PlayMusic]");
    game.Take(ConsoleEntryType::Warning, "GetAffectTargets");  // the simulation's, for a target that has died
    for (const auto& entry : game.Entries)
        EXPECT_NE(entry.Type, ConsoleEntryType::Warning) << entry.Text;
}

// Each element becomes a test with a game of its own, named after the element.
INSTANTIATE_TEST_SUITE_P(Elements, EveryCard,
                         testing::Values(HVElementType::RedStrength, HVElementType::BlueVaries,
                                         HVElementType::WhiteLight, HVElementType::GreenNature,
                                         HVElementType::BlackDarkness),
                         [](const auto& element) { return Foundation::EnumName(element.param); });

}  // namespace
}  // namespace Tavro::Gameplay::Halvane
