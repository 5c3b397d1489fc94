/*
 * Plays units in an arcade battle and checks what is heard and seen of them. The fixture enters
 * the battle, then collects the sounds in one set and the effect players in a map under the names
 * of their packs. The tests deploy units, run the game until a pack appears in that map, and then
 * look at the view, its model or its material. An entry stays after its effect is over, so a test
 * that waits for a second start has to clear the map first.
 */
#include <ranges>
#include <set>

#include "battle/views/effects/effects_factory.h"
#include "battle/views/models/model_adapter.h"
#include "battle/views/settings/entity_effect_data.h"
#include "battle/views/symbols/symbol_marker.h"
#include "battle/views/units/entity_unit.h"
#include "battle/views/units/unit_managers.h"
#include "engine/render/material.h"
#include "engine/render/skinned_renderer.h"
#include "framework/material_extension.h"
#include "simulation/entity_unit.h"
#include "support/game/playing.h"
#include "support/game/sound_log.h"

namespace Tavro::Gameplay::Halvane {
namespace {

using Engine::ConsoleEntryType;
using Engine::Ref;
using Framework::EffectSystem::EffectPlayer;

constexpr int32_t FireEater = 100010300, SunArcher = 100030600, HedgeKnight = 100040200, TorchRunners = 100010100,
                  HexLamp = 100050500;

class UnitEffects : public testing::Test, public Foundation::Tracked {
protected:
    void SetUp() override {
        ASSERT_TRUE(EnterArcadeBattle(_game));
        Engine::SoundSystem::Current().SetOutput(std::make_unique<SoundLog>(_heard));
        // A later player of the same pack replaces the earlier one, so the map leads to the
        // latest.
        EffectSystem::EffectsFactory::BaseOnStart().Add(
            this, [this](EffectPlayer& player) { _started[player.FXPack()->Name] = &player; });
    }

    static HVBattleField& Field() { return *HVBattleAgent::Instance().BattleField(); }

    bool RunUntilStarted(const std::string& pack) {
        return _game.RunUntil([&] { return _started.contains(pack); }, 30);
    }

    /// The view of the card's only unit, with its model.
    Ref<EntityUnit> Deploy(HVCamp camp, int32_t card, int32_t level = 1) {
        // EXPECT and not ASSERT, which can't be used in a function that returns a value. Player1
        // gets z = -4 and Player2 z = 4.
        EXPECT_TRUE(DeployCard(camp, card, {0, camp == HVCamp::Player1 ? -4 : 4}, level));
        // The newest unit is taken to be the one with the highest UID, so a card that brings
        // several would yield only one of them.
        const Ref<EntityUnit> view = std::ranges::max(EntityUnitManager::TryGetAllEntityUnits(), {}, &EntityUnit::UID);
        _game.RunUntil([&] { return view->HasModel(); });
        return view;
    }

    // Declared before the game and so destroyed after it: the sound log and the listener write to
    // these two members as long as the game lives.
    std::set<std::string> _heard;
    // A Ref turns empty when its player is gone while the key stays. Tests therefore ask contains
    // whether a pack has started, and the Ref whether it is still there.
    std::map<std::string, Ref<EffectPlayer>> _started;
    WholeGame _game;
};

TEST_F(UnitEffects, AFightIsHeardFromTheDeployToTheTouchDown) {
    Deploy(HVCamp::Player1, SunArcher);
    // The knight has to win: its touch down is awaited at z = -8, beyond the archer's place at z =
    // -4.
    Deploy(HVCamp::Player2, HedgeKnight, 3);
    ASSERT_TRUE(RunUntilStarted("TouchDownEnemy"));
    EXPECT_EQ(_started["TouchDownEnemy"]->Position().z, -8);
    ASSERT_TRUE(RunUntilStarted("LockEnemy"));
    _game.Run(0.3);
    _game.Screenshot("touch_down");
    for (const std::string event :
         {"Unit/Deploy", "Voice/Maiden/Call", "Voice/Knight/Call", "Missile/Arrow", "Blow/Blade", "Unit/Hit",
          "Unit/Death", "Voice/Maiden/Death", "Unit/Heal", "Unit/TouchDown"})
        EXPECT_TRUE(_heard.contains("event:/" + event)) << event;
}

TEST_F(UnitEffects, TheLampWithEyesOnAllSidesNeedNotTurnToItsTarget) {
    const auto lamp = Deploy(HVCamp::Player1, HexLamp);
    const Engine::SceneObject& model = *lamp->ModelAdapter()->Model();
    const Engine::Quat placed = model.Rotation();
    // Beside the lamp, at the same z, so that a unit which turns to its target would have to turn
    // far.
    DeployCard(HVCamp::Player2, HedgeKnight, {1.5f, -4});
    ASSERT_TRUE(_game.RunUntil([&] { return lamp->Entity()->IsAttacking(); }));
    _game.Run(1);
    // A quaternion and its negative are the same rotation, hence abs. The product is the cosine of
    // half the angle, so 0.999 allows about 5 degrees, while a quarter turn would give 0.71.
    EXPECT_GT(std::abs(glm::dot(model.Rotation(), placed)), 0.999f);
}

TEST_F(UnitEffects, APooledModelPlaysTheEffectsOfItsNextUnitWhichCanInterruptThem) {
    auto& settings = EntityEffectData::Instance();
    // A copy, so that level 1 keeps its setting and the push_back below can't pull the source
    // away.
    EntityEffectSetting second = *settings.GetData(500010300, 1);
    second.LV = 2;
    std::ranges::find(second.EffectEventDatas, "Attack", &EffectEventData::ID)->EffectStart = "Battle/Brambles";
    settings.MonsterEffectSettingList.push_back(second);

    const auto first = Deploy(HVCamp::Player1, FireEater);
    const Ref<Engine::SceneObject> model = first->ModelAdapter()->Model();
    const auto enemy = Deploy(HVCamp::Player2, HedgeKnight, 3);
    ASSERT_TRUE(RunUntilStarted("Breath"));
    Field().SetDead(*first->Unit());
    Field().SetDead(*enemy->Unit());
    // Both views must be gone before the model can be handed to another unit.
    ASSERT_TRUE(_game.RunUntil([&] { return _game.Game.Scenes.FindAll<UnitBase>().empty(); }));

    // Forgets the Breath of the first unit, which would spoil the check that the second doesn't
    // play it.
    _started.clear();
    const auto next = Deploy(HVCamp::Player1, FireEater, 2);
    // Without the very same model the rest would prove nothing about reuse, so the test stops
    // here.
    ASSERT_EQ(next->ModelAdapter()->Model(), model.Get());
    Deploy(HVCamp::Player2, HedgeKnight, 3);
    ASSERT_TRUE(RunUntilStarted("Brambles"));
    EXPECT_FALSE(_started.contains("Breath"));
    next->InterruptEffectAction();
    _game.Frame();
    EXPECT_FALSE(_started["Brambles"]);
}

TEST_F(UnitEffects, AReleasedViewWaitsForAPackThatEndsAndNotForOneThatLoops) {
    // The number is how many seconds the view should stay after its release: the rest of a pack
    // that ends, or nothing for one that loops.
    for (const auto& [pack, stays] : {std::pair<std::string, double>{"Overgrowth", 1}, {"Shield", 0}}) {
        const auto view = Deploy(HVCamp::Player1, HedgeKnight);
        _game.Run(1.5);
        view->PlayEffect("Battle/" + pack);
        // The pack is already on the view, so a single effect is refused with 0.
        EXPECT_EQ(view->PlayEffect("Battle/" + pack, 1, 1, /*isSingleEffect=*/true), 0);
        ASSERT_TRUE(RunUntilStarted(pack));
        _game.Run(1);
        view->Despawn();
        const double released = _game.Clock.Time();
        ASSERT_TRUE(_game.RunUntil([&] { return !view->IsActiveAndEnabled(); }));
        EXPECT_NEAR(_game.Clock.Time() - released, stays, 0.1) << pack;
        EXPECT_FALSE(_started[pack]);
    }
}

TEST_F(UnitEffects, AConcealedModelLosesAnAimedSpellsLightAndShowsItselfWhenItsLastFadeEnds) {
    constexpr int32_t concealment = 230050101;
    const auto view = Deploy(HVCamp::Player1, HedgeKnight);
    _game.Run(2);
    const auto look = [&] {
        const auto* skin = view->ModelAdapter()->Model()->GetInChildren<Engine::SkinnedRenderer>();
        // Read again at each look, as a change of state may give the renderer another material.
        const Engine::Material& material = *skin->SharedMaterial();
        return std::pair(material.Get<float>("_EffectColorScale"),
                         Framework::MaterialExtension::GetMainColor(material).a);
    };
    const auto plain = look();
    ASSERT_EQ(plain.second, 1);
    auto& buffs = view->Entity()->OnSetBuffStateEvent;
    // Two levels of one buff overlap. Ending level 1 must leave the model at half alpha because
    // level 2 still holds; only the last end brings back 1.
    const struct {
        int Level;
        bool IsActive;
        float Alpha;
    } steps[] = {{1, true, 0.5f}, {2, true, 0.5f}, {1, false, 0.5f}, {2, false, 1}};
    for (const auto& [level, isActive, alpha] : steps) {
        SCOPED_TRACE(Foundation::Format("{0} {1}", level, isActive));
        view->SwitchRendererState(RendererState::InSpellRange, RendererState::None);
        EXPECT_NE(look().first, plain.first);
        // The buff changes while the spell's light is on. Switching back must then restore the
        // plain light without undoing the new alpha.
        buffs(view->UID(), concealment, level, isActive);
        view->SwitchRendererState(RendererState::Default, RendererState::InSpellRange);
        EXPECT_EQ(look(), std::pair(plain.first, alpha));
    }
    EXPECT_EQ(view->RendererController().CurrentState(), RendererState::Default);
}

TEST_F(UnitEffects, TheBlowThatKillsIsSeenToo) {
    const auto victim = Deploy(HVCamp::Player1, HedgeKnight);
    _game.Run(1);
    victim->Entity()->OnUnitEffectHitEvent(HVEffectSourceType::Monster, 500010300, 1);
    // No frame passes between hit and death, so the effect has to start although its unit is
    // already dead.
    Field().SetDead(*victim->Unit());
    EXPECT_TRUE(_game.RunUntil([&] { return _started.contains("HitRed"); }, 0.1));
}

TEST_F(UnitEffects, InAFightOfFortyEveryEffectPlaysAtOnce) {
    const int32_t cards[] = {SunArcher, HedgeKnight, FireEater, 100020400, 100030100, 100020200, TorchRunners};
    _game.FrameTime = 1.0 / 30;
    // The fight must last all 600 frames, 20 seconds at this frame time.
    Field().SetWillEnd(false);
    _game.Take(ConsoleEntryType::Warning);
    std::map<int32_t, int> framesWaited;
    for (size_t frame = 0, turn = 0; frame < 600; ++frame) {
        if (frame % 4 == 0 && Field().UnitMap().size() < 40) {
            // The count is raised first, so the enemy begins. Turns 2 and 3 share turn / 2 = 1 and
            // give both sides the same card at the same x.
            const bool isOwn = ++turn % 2 == 0;
            // Steps of 4 modulo 9 visit all nine columns from -4 to 4 before one repeats: -4, 0,
            // 4, -1 and so on.
            DeployCard(isOwn ? HVCamp::Player1 : HVCamp::Player2, cards[turn / 2 % std::size(cards)],
                       {static_cast<float>(turn / 2 * 4 % 9) - 4, isOwn ? -2 : 2});
        }
        _game.Frame();
        for (const auto* player : _game.Game.Scenes.FindAll<EffectPlayer>())
            framesWaited[EffectSystem::EffectsFactory::GetUID(player)] += !player->IsPlaying();
    }
    _game.Screenshot("crowd");
    // Players without a UID share this key, and their waits would add up as if they were one
    // effect.
    framesWaited.erase(EffectSystem::EffectsFactory::EmptyUID);
    EXPECT_GT(framesWaited.size(), 500u);
    EXPECT_LE(std::ranges::max(framesWaited | std::views::values), 3);
    for (const auto& entry : _game.Entries)
        EXPECT_NE(entry.Type, ConsoleEntryType::Warning) << entry.Text;
}

TEST_F(UnitEffects, ASymbolCastsForItsOwnCampAndTheEndWaitsForTheFallOfOneThatLostEveryCell) {
    std::map<HVCamp, Ref<SymbolMarker>> symbols;
    for (auto* symbol : _game.Game.Scenes.FindAll<SymbolMarker>())
        symbols[symbol->Camp()] = symbol;
    ASSERT_EQ(symbols.size(), 2u);
    EXPECT_FALSE(_game.Find("Plate")) << "names are for augmented reality";

    HVBattleAgent::Instance().OnArcadeCommand({"ManaFull", "true"});
    ASSERT_TRUE(PlayCard(_game, 0, {0, -6}));
    ASSERT_TRUE(RunUntilStarted("CastOwn"));
    EXPECT_FALSE(_started.contains("CastEnemy"));

    const Vector2 cover[] = {{0, 0}};
    // Takes one cell in each column of row 15, until the whole row is Player1's.
    for (int32_t column = 0; column < BattleRules::Get().GridXNum; ++column)
        Field().SetRangeGrid(HVBattleField::GetPosByGrid({column, 15}), cover, 1, HVCamp::Player1,
                             /*isTouchdown=*/true);
    ASSERT_TRUE(_game.RunUntil([&] { return !symbols[HVCamp::Player2]->IsReady(); }));
    EXPECT_TRUE(symbols[HVCamp::Player1]->IsReady());
    // The symbol is still falling after 0.9 seconds and ready again after 1.3, so its fall must
    // end between the two.
    _game.Run(0.9);
    _game.Screenshot("perfect_win");
    EXPECT_TRUE(_started.contains("ConfettiOwn"));
    EXPECT_FALSE(symbols[HVCamp::Player2]->IsReady());
    _game.Run(0.4);
    EXPECT_TRUE(symbols[HVCamp::Player2]->IsReady());
}

}  // namespace
}  // namespace Tavro::Gameplay::Halvane
