/*
 * Checks how a played hand stays in step with the battle status while the server confirms, refuses
 * or delays its cards. Begin sets up the match, the views and the adapter; Play drops a card,
 * Answer sends the server's reply by serial, and Tick announces the server's energy and lets the
 * battle run on. The results are compared in three places: the requests sent, the order of cards
 * in the status and the slots of the view. The last test exercises the decks on their own.
 */
#include "engine/physics/collider.h"
#include "engine/render/camera.h"
#include "framework/message_cmd.h"
#include "scripted_battle.h"
#include "ui/cards/battle_card.h"
#include "ui/game_system_config.h"

namespace Tavro::Gameplay::Halvane::SessionTest {

using Ids = std::vector<int32_t>;

/// A played battle with a hand, and markers that stand where the test says.
class Hand : public ScriptedBattle, public Foundation::Tracked {
protected:
    static void TearDownTestSuite() { SetUpTestSuite(); }  // without the cards that were added

    void Begin(const Ids& cards, int32_t mana = 10) { Begin(BothWith(cards, mana), mana); }
    void Begin(const HVAllPlayerBattleStatusInfoData& cards, int32_t mana = 10) {
        Match(HVCamp::Player2, cards);
        // The hand and the bar publish themselves on creation, so both have to be there before the
        // adapter's Init starts.
        auto* screen = Engine::SceneObject::Create("Screen");
        _view = screen->AddComponent<PlainHand>();
        _bar = screen->AddComponent<PlainEnergyBar>();
        auto& adapter = BaseAdapter::Instance();
        adapter.GetMarkerPosition.Add([](HVUnitType) { return Engine::Vec3(0); });  // of another type of unit
        // Reads the marker anew on each call, so a test can move it in the middle of a battle.
        adapter.GetMarkerPosition.Add([this](HVUnitType) { return _marker; });
        adapter.GetSingleSkillTarget = [this] { return _target; };
        MessageSystem::MessageCmd::CardEndDrag.AddListener(
            this, [this](const Engine::Pointer&, ClickResult result) { _drops.push_back(result); });
        _game.Game.Routines.Start(adapter.Init());
        Send(BattleCode::EventAllFightersReady);
        Tick(mana);
    }
    // Mana is what the server claims for the current tick. The bar may show less while a played
    // card is still unanswered.
    void Tick(int32_t mana) {
        Announce(CurTick(), mana);
        _game.Run(0.12);
    }
    // Serials count the deploy requests from 1, so Answer(2) replies to the second card played.
    void Answer(int32_t serial, HVBattleAck ack = HVBattleAck::Success) {
        Send(BattleCode::RespDeploy, HVBattlePayload::RespDeploy::Create(ack, 99, serial, 0));
    }
    /// Slot, x, y and target of each request.
    std::vector<Ids> Deploys() const {
        std::vector<Ids> deploys;
        for (const auto& request : Requests(BattleCode::ReqDeploy)) {
            deploys.emplace_back();
            // Positions are sent in hundredths: slot 1 dropped at the marker (2, 0, 3) without a
            // target reads {1, 200, 300, 0}.
            for (uint8_t key = 1; key <= 4; ++key)
                deploys.back().push_back(*request.Find(key)->Get<int32_t>());
        }
        return deploys;
    }
    // The first four entries are the hand by slot, the fifth is the next card, and the rest wait
    // behind it.
    Ids Cycle() const {
        Ids ids;
        for (const auto& card : _agent.PlayerBattleInfoData()->PlayCards)
            ids.push_back(static_cast<int32_t>(card.Id));
        return ids;
    }
    Ids HandAndNext() const {
        const Ids cycle = Cycle();
        return {cycle.begin(), cycle.begin() + 5};
    }
    /// The eight monsters by their numbers, from 1.
    Ids Numbered(const Ids& numbers) const {
        Ids ids;
        for (const int32_t number : numbers)
            ids.push_back(_monsters.at(static_cast<size_t>(number - 1)));
        return ids;
    }
    static int32_t CostOf(int32_t id) { return HVUnitDataMgr::GetCardData(id, 1)->Cost; }
    // Throws if no monster has that cost at level 1.
    static int32_t CardOfCost(int32_t cost) {
        return CardsThat([cost](const auto& card) { return card.Cost == cost && card.UnitType == HVUnitType::Monster; })
            .at(0);
    }

    /// A card beside the game's own, with a skill of that shape. It never reaches the field.
    static int32_t AddSpell(int32_t id, HVAffectRangeType shape) {
        // Card and skill share one id, and SkillRef ties them together. Both go into the shared
        // catalogue and outlast the test, which is why the suite reloads it at the end.
        HVSkillData skill;
        skill.Id = id, skill.Level = 1, skill.OwnRangeType = shape;
        HVUnitDataMgr::ReloadSingleSkill(skill);
        HVSpellCardData card;
        card.Id = card.SkillRef = id, card.Cost = 2;
        HVUnitDataMgr::AddCardData(card);
        return id;
    }

    const Ids _monsters = EightMonsters();
    Engine::Ref<PlainHand> _view;
    Engine::Ref<PlainEnergyBar> _bar;
    Engine::Vec3 _marker{2, 0, 3};
    int32_t _target = 0;
    // Holds only results announced by CardEndDrag. What Play returns directly doesn't appear here.
    std::vector<ClickResult> _drops;
};

// Playing slot 1 twice takes the order from 1 2 3 4 5 6 7 8 to 1 5 3 4 6 7 8 2 and then to 1 6 3 4
// 7 8 2 5: the fifth card fills the gap and the played one goes to the end.
TEST_F(Hand, TheNextCardTakesThePlayedCardsSlot) {
    Begin(_monsters);
    EXPECT_EQ(_view->Shown(), Numbered({1, 2, 3, 4, 5}));
    EXPECT_EQ(Play(1), ClickResult::Success);
    const auto left = static_cast<float>(10 - CostOf(_monsters[1]));
    Tick(10);
    EXPECT_EQ(_bar->CurrentEnergy(), left) << "The server's energy doesn't know of the card yet.";
    Answer(1);
    Tick(10);
    EXPECT_EQ(_bar->CurrentEnergy(), 10);
    EXPECT_EQ(Play(1), ClickResult::Success);
    // Gives the draw animation, which waits for a frame, time to finish before the view is
    // compared.
    _game.Frame(2);
    EXPECT_EQ(Deploys(), (std::vector<Ids>(2, {1, 200, 300, 0})));
    EXPECT_EQ(Cycle(), Numbered({1, 6, 3, 4, 7, 8, 2, 5}));
    EXPECT_EQ(_view->Shown(), HandAndNext());

    // Only the opponent's plays come from the server.
    for (const auto camp : {HVCamp::Player1, HVCamp::Player2})
        Send(BattleCode::EventDeploy, HVBattlePayload::EventDeploy::Create(camp, 0));
    EXPECT_EQ(Cycle()[0], _monsters[0]);
    // The opponent's slot 0 was played, so its fifth card moved in, while the same event for the
    // player's own camp changed nothing.
    EXPECT_EQ(static_cast<int32_t>(_agent.EnemyBattleInfoData()->PlayCards[0].Id), _monsters[4]);
}

TEST_F(Hand, ARefusedCardComesBackAndALaterOneStaysPlayed) {
    // Costs of at most 5 make sure that two cards can be paid from 10 energy.
    Ids cards = CardsThat([](const auto& card) { return card.Cost <= 5 && card.UnitType == HVUnitType::Monster; });
    cards.resize(8);
    Begin(cards);
    Play(0), Play(2);
    Answer(1, HVBattleAck::UnitNotExist);
    _game.Frame(2);
    // The order is what playing slot 2 alone would give: card 0 is back in its slot, and card 4,
    // which had replaced it, now fills slot 2. Only the cost of card 2 stays deducted.
    const Ids expected{cards[0], cards[1], cards[4], cards[3], cards[5], cards[6], cards[7], cards[2]};
    EXPECT_EQ(Cycle(), expected);
    EXPECT_EQ(_view->Shown(), HandAndNext());
    EXPECT_EQ(_bar->CurrentEnergy(), static_cast<float>(10 - CostOf(cards[2])));
    Answer(2);
    EXPECT_EQ(Cycle(), expected);
    EXPECT_EQ(Play(0), ClickResult::Success);
    _game.Frame(2);
    EXPECT_EQ(_view->Shown(), HandAndNext());
}

// Slot 2 would normally receive cards[4]. Here the played card brings cards[6], the other spell,
// forward instead, and view and status must agree on that. The further play of slot 0 shows that
// they still agree afterwards.
TEST_F(Hand, ACardThatPullsAnotherForwardReordersTheHandAsTheStatusDoes) {
    Ids cards = _monsters;
    cards[2] = AddSpell(static_cast<int32_t>(HVCardId::SpellRecycle), HVAffectRangeType::Circle);
    cards[6] = AddSpell(901, HVAffectRangeType::Circle);
    Begin(cards);
    EXPECT_EQ(Play(2), ClickResult::Success);
    Answer(1);
    Tick(10);
    EXPECT_EQ(_view->Slots[2]->ID, cards[6]);
    EXPECT_EQ(_view->Shown(), HandAndNext());
    Play(0);
    _game.Frame(2);
    EXPECT_EQ(_view->Shown(), HandAndNext());
}

TEST_F(Hand, ACardThatIsCalledBackShowsTheLevelThatItIsLent) {
    Ids cards = _monsters;
    cards[2] = static_cast<int32_t>(HVCardId::SummonPrepare);
    auto both = BothWith(cards);
    // The player fights for camp 2, the last entry. The card at level 2 is replaced by cards[7],
    // whose own level is 1, so a 2 in that slot can only be the lent level.
    both.PlayerStatusArray.back().CardList[2].CardLevel = 2;
    Begin(both);
    EXPECT_EQ(Play(2), ClickResult::Success);
    _game.Frame(2);
    EXPECT_EQ(_view->Slots[2]->ID, cards[7]);
    EXPECT_EQ(_view->Slots[2]->Level, 2);
    EXPECT_EQ(_view->Slots[0]->Level, 1);
}

// With 3 energy, the card of cost 5 fails and the card of cost 4 is kept waiting. Playing the card
// of cost 2 cancels that wait, so reaching 4 energy afterwards sends nothing more.
TEST_F(Hand, ACardThatWaitsForEnergyGoesWhereItWasDroppedUnlessAnotherIsDropped) {
    Ids cards = _monsters;
    cards[0] = CardOfCost(4), cards[1] = CardOfCost(2), cards[2] = CardOfCost(5);
    Begin(cards, 3);
    EXPECT_EQ(Play(2), ClickResult::Fail);
    EXPECT_EQ(Play(0), ClickResult::Cache);
    _marker = {-4, 0, 6};
    EXPECT_EQ(Play(1), ClickResult::Success);
    Answer(1);
    Tick(4), Tick(3);
    EXPECT_EQ(Deploys(), (std::vector<Ids>{{1, -400, 600, 0}}));

    _marker = {2, 0, 3};
    EXPECT_EQ(Play(0), ClickResult::Cache);
    _marker = {-4, 0, 6};  // the next drag has begun
    Tick(4);
    // The position is that of the drop, not of the moment when the energy sufficed: 200, 300
    // although the marker has moved on to -4, 6.
    EXPECT_EQ(Deploys().back(), (Ids{0, 200, 300, 0}));
    EXPECT_EQ(_drops, std::vector{ClickResult::Success});
}

TEST_F(Hand, OnlyASingleTargetSpellNamesATargetAndOnlyOneThatIsStillThere) {
    using enum HVAffectRangeType;
    _script.Add(0, {1, HVBattleCardInfoData{_monsters[0], 1}, 0, -3});
    Begin(
        {AddSpell(901, SingleTarget), AddSpell(902, Circle), AddSpell(903, SingleTarget), _monsters[0], _monsters[1]});
    int32_t serial = 0;
    // Target 1 is the scripted monster and 55 is nobody. Slot 0 names its target; the circle in
    // slot 1 has none to name, the target of slot 2 doesn't exist, and slot 3 holds a monster
    // card.
    for (const auto& [slot, aimedAt, named] : {std::tuple{0, 1, 1}, {1, 1, 0}, {2, 55, 0}, {3, 1, 0}}) {
        _target = aimedAt;
        ASSERT_EQ(Play(slot), ClickResult::Success);
        EXPECT_EQ(Deploys().back()[3], named) << "Slot " << slot;
        Answer(++serial);
        Tick(10);
    }
}

TEST_F(Hand, ATapPlaysTheSelectedCardOnlyOverTheFieldAndOnlyUntilTheRelease) {
    namespace MessageCmd = MessageSystem::MessageCmd;
    Begin(_monsters);
    auto* camera = Engine::SceneObject::Create("Camera")->AddComponent<Engine::Camera>();
    auto* ground = Engine::SceneObject::Create("Ground");
    ground->SetPosition({0, 0, 10});
    ground->AddComponent<Engine::BoxCollider>();
    GameSystemConfig::Instance().LayerMask = Engine::LayerMask::All();
    const auto tap = [&](const Engine::Vec3& world) {
        const auto finger = std::make_shared<Engine::PointerEvent>(Engine::PointerEvent{.PointerId = 1});
        Engine::Input::Current().FeedPointer(camera->WorldToScreen(world));
        // A frame has to pass so that the fed pointer position is in effect when the messages
        // arrive.
        _game.Frame();
        MessageCmd::PointerDown.Broadcast(finger), MessageCmd::ClickObj.Broadcast(finger);
    };
    tap({0, 0, 10});  // nothing is selected
    // The selection counts from 1, so this is slot 2. The tap beside the ground fails but keeps
    // the selection, and the next tap plays the card without selecting again.
    _view->Select(3);
    tap({2, 0, 10});
    tap({0, 0, 10});
    EXPECT_EQ(_drops, (std::vector{ClickResult::Fail, ClickResult::Success}));
    EXPECT_EQ(Deploys(), (std::vector<Ids>{{2, 200, 300, 0}}));

    BaseAdapter::Instance().Release();  // while the next card is on its way
    _view->Select(1);
    tap({0, 0, 10});
    EXPECT_EQ(_drops.size(), 2u);
    // Release must also detach the handlers from the bar and the agent, since both can outlive the
    // adapter.
    EXPECT_TRUE(_bar->OnValueChange.IsEmpty() && _agent.OnManaRecoveryChangeEvent.IsEmpty());
}

// Six of the eight cards fit, and the surplus is dropped. Inserting into the full deck and moving
// a card that isn't in it both change nothing, and an id that is taken yields no second deck.
TEST_F(Hand, ADeckKeepsItsBoundAndItsReservedCards) {
    CardList cards;
    for (const int32_t id : _monsters)
        cards.push_back(BattleCard::FromCatalogue(id, 1));
    DeckManager decks;
    Deck& deck = *decks.CreateDeck(1, "Pile", 6);
    EXPECT_EQ(decks.CreateDeck(1, "Again", 6), nullptr);
    deck.AddCards(cards);
    deck.Insert(cards[7], 0);
    deck.Move(cards[7], 0);
    EXPECT_EQ(deck.Cards(), CardList(cards.begin(), cards.begin() + 6));
    bool hasMoved = false;
    // The first two cards are reserved in each shuffle. An even shuffle of the other four leaves
    // cards[2] in place one time in four, so twenty rounds without any move are practically
    // impossible.
    for (int i = 0; i < 20; ++i) {
        deck.Shuffle(2);
        EXPECT_TRUE(deck.Cards()[0] == cards[0] && deck.Cards()[1] == cards[1]);
        hasMoved |= deck.Cards()[2] != cards[2];
    }
    EXPECT_TRUE(hasMoved);
    decks.Move(1, cards[1], 0);
    EXPECT_EQ(deck.PopNextCards(), CardList{cards[1]});
    EXPECT_EQ(deck.Amount(), 5);
}

}  // namespace Tavro::Gameplay::Halvane::SessionTest
