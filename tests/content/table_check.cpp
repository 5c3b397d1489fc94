/*
 * Looks for mistakes in the game's tables and returns them as readable findings instead of
 * stopping at the first. One pass reads the XML files themselves, for unknown columns, gaps and
 * texts that lack a translation. The passes after it go through the loaded rows and follow their
 * references, most of which are looked up in sets of ids and levels gathered when the checker is
 * built. The tables must therefore be loaded before that. All passes share the current table and
 * row, which Report puts in front of each finding.
 */
#include "content/table_check.h"

#include <algorithm>
#include <cmath>
#include <initializer_list>
#include <set>

#include "foundation/files.h"
#include "foundation/format.h"
#include "foundation/json.h"
#include "foundation/xml.h"
#include "simulation/behaviour_tree.h"
#include "simulation/catalogue/catalogue.h"
#include "simulation/catalogue/game_parameters.h"
#include "simulation/packed_records.h"
#include "tables/account_rows.h"
#include "tables/activity_rows.h"
#include "tables/battle_rows.h"
#include "tables/economy_rows.h"

namespace Tavro::Gameplay::AttributeData {
namespace {

using namespace Halvane;
using Foundation::Format;

/// Ids at their levels.
using Levelled = std::set<std::pair<int32_t, int32_t>>;

// The two member pointers say which columns hold the id and the level, so one function serves all
// row types. The table must be loaded, since its instance is followed unchecked; rows with the
// same pair count once.
template <class Row>
Levelled Collect(int32_t Row::*id, int32_t Row::*level) {
    Levelled records;
    for (const auto& row : BaseScriptableParser<Row>::Instance()->Data())
        records.emplace(row.*id, row.*level);
    return records;
}

class TableCheck {
public:
    TableCheck(const std::filesystem::path& tables, const std::filesystem::path& texts)
        : _folder(tables), _terms(ReadTerms(texts)) {}

    std::vector<std::string> Run() {
        CheckCells<MonsterAttrData, MonsterCardAttrData, SkillAttrData, SkillTriggerAttrData, SpellAttrData,
                   SpellAffectAttrData, AttackPatternAttrData, AutoDeployAttrData, BuffAttrData, ParameterAttrData,
                   InitCardsAttrData, RandomNameAttrData, IconAvatarAttrData, ProductAttrData, CardPoolProbAttrData,
                   RankSettingAttrData, EventRewardAttrData, QuestAttrData, ScenarioAttrData, FAQAttrData>();
        CheckCards();
        CheckUnits();
        CheckSkills();
        CheckAffects();
        CheckBuffs();
        CheckRewards();
        CheckShop();
        CheckAccount();
        // The list is moved out, so a checker is good for one run.
        return std::move(_findings);
    }

private:
    /// Calls back with each row; what is reported meanwhile belongs to it.
    template <class Row, class Check>
    void ForEach(const Check& check) {
        // Sets the table and row that Report names, so calls must not be nested: an inner one
        // would leave its own table and row behind. A check that needs a second table goes through
        // its Data() directly.
        const auto* table = BaseScriptableParser<Row>::Instance();
        _table = Row::XmlFileName;
        if (!table) return Report("ID", "the table is missing");
        for (const auto& row : table->Data()) {
            _row = row.ID;
            try {
                // Rows are turned into game records inside the check, which may throw. The rest of
                // that row's checks is then skipped, and the next row goes on as usual.
                check(row);
            } catch (const std::exception& error) {  // the game can't read it either
                _findings.push_back(Format("[{0}] Row {1}: {2}", _table, _row, error.what()));
            }
        }
    }

    void Report(std::string_view column, std::string_view finding) {
        _findings.push_back(Format("[{0}] Row {1}, {2}: {3}", _table, _row, column, finding));
    }
    // The finding is put together before the call even when all is well, so building it must be
    // possible for good rows too. A view of a temporary text is fine, because it is copied into
    // the list before the call ends.
    void Expect(bool isGood, std::string_view column, std::string_view finding) {
        if (!isGood) Report(column, finding);
    }

    // Id and level have to match together: a record that exists at level 1 is still missing for a
    // row that wants it at level 2.
    void Refer(std::string_view column, const Levelled& records, int32_t id, int32_t level) {
        if (!records.contains({id, level})) Report(column, Format("there is no {0} at level {1}", id, level));
    }
    void ReferAll(std::string_view column, const Levelled& records, const std::vector<int32_t>& ids, int32_t level) {
        for (const int32_t id : ids)
            Refer(column, records, id, level);
    }
    /// To a row by its key.
    template <class Row>
    void Refer(std::string_view column, int32_t key) {
        if (!BaseScriptableParser<Row>::Instance()->IsContainsKey(key)) {
            Report(column, Format("{0} has no row {1}", Row::XmlFileName, key));
        }
    }
    void ReferToPack(std::string_view column, int32_t group) {
        // Several rows can make up one pack, so it is found by their common group and not by a
        // row's key.
        const auto isOfGroup = [group](const auto& row) { return row.GroupID == group; };
        if (!CardPackProbSoParser::Instance()->TryGetData(isOfGroup))
            Report(column, Format("there is no pack {0}", group));
    }

    // All lengths are compared with the first: {2, 2, 3} gives one finding, {3, 2, 2} gives two.
    // No lengths at all pass.
    void ExpectParallel(std::string_view column, std::initializer_list<size_t> lengths) {
        for (const size_t length : lengths)
            Expect(length == *lengths.begin(), column, "lists that belong together differ in length");
    }

    // Takes the row types one after the other, in the order they are listed.
    template <class... Rows>
    void CheckCells() {
        (CheckCellsOf<Rows>(), ...);
    }
    template <class Row>
    void CheckCellsOf() {
        _table = Row::XmlFileName;
        std::set<std::string> known;
        for (const auto& column : Row::Columns()) {
            const std::string name(column.Name);
            // A column whose Last is 0 is a single cell with the plain name. Otherwise it stands
            // for numbered cells: a column Arg from 1 to 3 allows Arg1, Arg2 and Arg3, but not
            // Arg.
            if (column.Last == 0) known.insert(name);
            for (int number = column.First; number <= column.Last && column.Last > 0; ++number)
                known.insert(name + std::to_string(number));
        }
        const auto file = _folder / "AttributeData" / (std::string(Row::XmlFileName) + ".xml");
        for (const auto& line : Foundation::XmlElement::Load(file.string()).Children) {
            // Cleared first, so that a line without an ID isn't reported under the number of the
            // line before.
            _row = 0;
            ReadCell(line, "ID", _row);
            for (const auto& column : Row::Columns()) {
                if (column.Last > 0) CheckNumberedList(line, std::string(column.Name), column.First, column.Last);
            }
            for (const auto& cell : line.Children) {
                Expect(known.contains(cell.Name), cell.Name, "the table has no such column");
                // Cells such as "HV2/CardAttr/Hp" hold the name of a text instead of the text
                // itself, and that name must be known in all languages.
                const bool isTerm = cell.Text.starts_with("HV2/");
                Expect(!isTerm || _terms.contains(cell.Text), cell.Name, cell.Text + " has no text in some language");
            }
        }
    }
    /// A gap would move the later values up.
    void CheckNumberedList(const Foundation::XmlElement& line, const std::string& column, int first, int last) {
        bool isOver = false;
        for (int number = first; number <= last; ++number) {
            const std::string name = column + std::to_string(number);
            const bool isFilled = IsCellFilled(line, name);
            if (isFilled && isOver) Report(name, "a number before it is left out");
            // Once a cell is empty, filled ones after it are reported: with 1 and 3 filled and 2
            // empty, number 3 is named. Empty cells at the end are fine, and so is a list without
            // any.
            isOver |= !isFilled;
        }
    }

    /// The terms that have a text in every language.
    static std::set<std::string> ReadTerms(const std::filesystem::path& texts) {
        const auto read = [](const std::filesystem::path& path) {
            // A file that can't be read makes value() throw, which ends the construction of the
            // checker.
            return Foundation::Json::Parse(Foundation::ReadFile(path).value());
        };
        const auto languages = read(texts / "languages.json");
        std::set<std::string> terms;
        for (const auto& file : std::filesystem::directory_iterator(texts)) {
            if (file.path().extension() != ".json") continue;
            const auto json = read(file.path());
            for (const auto& [term, translations] : json.Members()) {
                // One empty translation is enough to leave the term out, and cells that use it are
                // then reported.
                const bool isWhole = std::ranges::all_of(languages.Items(), [&](const auto& language) {
                    return !translations[language["code"].AsString()].AsString().empty();
                });
                if (isWhole) terms.insert(term);
            }
        }
        return terms;
    }

    void CheckCards() {
        ForEach<MonsterCardAttrData>([&](const auto& card) {
            ExpectParallel("MonsterId", {card.MonsterId.size(), card.MonsterLv.size(), card.PosXOffset.size(),
                                         card.PosYOffset.size()});
            ExpectParallel("TipAttrName", {card.TipAttrName.size(), card.TipAttrIcon.size(), card.TipAttrParam.size()});
            // Lists of unequal length have been reported above; stopping at the shortest keeps the
            // loop from reading past the end of the others.
            const size_t count = std::min(
                {card.MonsterId.size(), card.MonsterLv.size(), card.PosXOffset.size(), card.PosYOffset.size()});
            std::set<std::pair<float, float>> places;
            for (size_t i = 0; i < count; ++i) {
                Refer("MonsterId", _units, card.MonsterId[i], card.MonsterLv[i]);
                // The second of two equal places isn't inserted and is reported. Units at (-0.5,
                // 0) and (0, 0) pass, two at (0, 0) don't.
                const bool isNew = places.emplace(card.PosXOffset[i], card.PosYOffset[i]).second;
                Expect(isNew, "PosXOffset", "two units at one place never come apart");
            }
            // This runs for each row of a card, so a level that is missing is reported once for
            // every level that is there.
            CheckLevels(_cards, card.CardId);
        });
        ForEach<SpellAttrData>([&](const auto& spell) {
            Refer("SkillRef", _skills, spell.SkillRef, spell.SpellLv);
            CheckAi(spell.AiName);
            CheckLevels(_cards, spell.SpellId);
            // A tick is a tenth of a second here: 0.3 gives 3 and passes, 0.25 gives 2.5 and
            // doesn't. The small margin allows for rounding in the float, and the lower bound
            // rejects a period of 0, which would otherwise count as whole.
            const float ticks = spell.ChannelPeriod * 10;
            const bool isWhole = ticks > 0.5f && std::abs(ticks - std::round(ticks)) < 0.001f;
            Expect(spell.ChannelNum == 0 || isWhole, "ChannelPeriod", "a spell pulses only on whole ticks");
        });
    }

    /// What can be played exists at every level that cards reach.
    void CheckLevels(const Levelled& records, int32_t id) {
        // Levels count from 1, and the highest one is included.
        for (int32_t level = 1; level <= HVGeneralParam::CardLevelMax; ++level)
            Refer("ID", records, id, level);
    }

    void CheckAi(const std::string& name) {
        Expect(HVAiDataMgr::GetPatterm(name), "AiName", "there is no behaviour " + name);
    }

    void CheckUnits() {
        ForEach<MonsterAttrData>([&](const auto& unit) {
            ReferAll("AttackPattern", _patterns, unit.AttackPattern, unit.MonsterLv);
            ReferAll("SkillTrigger", _triggers, unit.SkillTrigger, unit.MonsterLv);
            CheckAi(unit.AiName);
            // The next two rules hold for units that walk; other kinds may have no speed and any
            // ranges.
            const bool isMonster = static_cast<HVUnitType>(unit.UnitType) == HVUnitType::Monster;
            Expect(!isMonster || unit.MoveSpeed > 0, "MoveSpeed", "a monster's speed is divided by it");
            // With a search range of 5 and a chase range of 4, somebody found at 4.5 would be
            // dropped again at once.
            Expect(!isMonster || unit.ChaseRange >= unit.SearchRange, "ChaseRange", "it drops whom it has just found");
            // A Radius of 0.5 allows a Radius2 of up to 1.
            Expect(unit.Radius2 <= 2 * unit.Radius, "Radius2", "a unit that long never reaches the end line");
        });
        ForEach<AttackPatternAttrData>([&](const auto& pattern) {
            for (const int32_t skill : pattern.AttackSkill) {
                // An entry of 0 or less stands for no skill and is passed over.
                if (skill > 0) Refer("AttackSkill", _skills, skill, pattern.PatternLv);
            }
            Expect(pattern.AttackPeriod > 0, "AttackPeriod", "an attack takes time");
        });
        ForEach<AutoDeployAttrData>([&](const auto& deploy) {
            ReferAll("AttachSkillTrigger", _triggers, deploy.AttachSkillTrigger, deploy.AutoDeployLv);
            // DeployId is looked up only for this source; with the others it isn't held against
            // the cards.
            if (static_cast<HVAutoDeployDataSourceType>(deploy.DataSource) ==
                HVAutoDeployDataSourceType::FromAttrData) {
                Refer("DeployId", _cards, deploy.DeployId, deploy.AutoDeployLv);
            }
        });
    }

    void CheckSkills() {
        ForEach<SkillAttrData>([&](const auto& skill) {
            ExpectParallel("SpellAffectId", {skill.SpellAffectId.size(), skill.SpellAffectDelay.size()});
            ReferAll("SpellAffectId", _affects, skill.SpellAffectId, skill.SkillLv);
        });
        ForEach<SkillTriggerAttrData>([&](const auto& trigger) {
            Refer("SkillId", _skills, trigger.SkillId, trigger.SkillTriggerLv);
            // Building the game's own record gives the arguments their type. ArgAs yields null for
            // another kind of trigger, and then there is nothing to check.
            const HVSkillTriggerData record(trigger);
            const auto* hit = ArgAs<HVSkillTriggerArgsOfHit>(record.SkillTriggerArg);
            Expect(!hit || hit->AttackTimes >= 1, "SkillTriggerArg", "a skill needs a hit to follow");
        });
    }

    void CheckAffects() {
        ForEach<SpellAffectAttrData>([&](const auto& row) {
            const HVSpellAffectData affect(row);
            // The kind of argument decides where its ids must lead. Most are looked up at the
            // affect's own level, but a card is looked up at the level that the argument names.
            if (const auto* buff = ArgAs<HVSpellAffectArgsOfBuff>(affect.Arg)) {
                Refer("Arg", _buffs, buff->BuffId, affect.Level);
                // A buff for a single unit isn't held to this rule; a camp buff is, and so is an
                // aura below.
                if (affect.AffectType == HVSpellAffectType::CampBuff) CheckShared(buff->BuffId, affect.Level);
            } else if (const auto* aura = ArgAs<HVSpellAffectArgsOfAuraBuff>(affect.Arg)) {
                Refer("Arg", _buffs, aura->BuffId, affect.Level);
                CheckShared(aura->BuffId, affect.Level);
            } else if (const auto* trigger = ArgAs<HVSpellAffectArgsOfSkillTrigger>(affect.Arg)) {
                Refer("Arg", _triggers, trigger->SkillTriggerId, affect.Level);
            } else if (const auto* backlash = ArgAs<HVSpellAffectArgsOfBuffBacklash>(affect.Arg)) {
                Refer("Arg", _buffs, backlash->BuffId, affect.Level);
                Refer("Arg", _skills, backlash->SkillId, affect.Level);
            } else if (const auto* deploy = ArgAs<HVSpellAffectArgsOfDeploySpellCard>(affect.Arg)) {
                Refer("Arg", _cards, deploy->CardId, deploy->CardLevel);
            }
            // This stands outside the chain, so it is tried even if one of the branches above has
            // matched.
            if (const auto* deploy = ArgAs<HVSpellAffectArgsOfDeploySpellCardOfDeployMonsterCard>(affect.Arg)) {
                Refer("Arg", _autoDeploys, deploy->AutoDeployId, affect.Level);
            }
        });
    }

    /// A buff that several units may give a whole side, or all around them, at the same time.
    void CheckShared(int32_t buffId, int32_t level) {
        const auto* buff = HVUnitDataMgr::GetBuffData(buffId, level);
        // A buff that doesn't exist passes here, because the callers have already reported it as a
        // missing reference.
        Expect(!buff || buff->StackLimit != 0, "Arg",
               Format("with StackLimit 0, only the first of several units gives {0}", buffId));
    }

    void CheckBuffs() {
        ForEach<BuffAttrData>([&](const auto& row) {
            ExpectParallel("AffectType", {row.AffectType.size(), row.AffectValue.size()});
            ReferAll("FinalAffect", _affects, row.FinalAffect, row.BuffLv);
            ReferAll("AffectImmunity", _affects, row.AffectImmunity, row.BuffLv);
            ReferAll("AttachSkillTrigger", _triggers, row.AttachSkillTrigger, row.BuffLv);
            const HVBuffData buff(row);
            // Reads the value the built record holds for that flag, so it doesn't matter which
            // entry of AffectType set it.
            const auto gives = [&](HVBuffType flag) { return buff.OwnBuffValue[flag] != 0; };
            const bool isStunning = gives(HVBuffType::FrozenFlag) || gives(HVBuffType::DazeFlag);
            // The rule concerns buffs that freeze or daze; one that only imprisons passes. The
            // behaviour tests play the same situation, with roots and stuns in both orders.
            Expect(!isStunning || gives(HVBuffType::ImprisonFlag), "AffectType",
                   "without ImprisonFlag, a unit that was imprisoned before never walks again");
            // Summons and spells name the card's level themselves, while a repeated affect is
            // taken at the level of the buff.
            if (const auto* summon = ArgAs<HVBuffCirculateArgsOfSummon>(buff.CirculateAffectArgs)) {
                Refer("CirculateAffectArg", _cards, summon->CardId, summon->CardLevel);
            } else if (const auto* spell = ArgAs<HVBuffCirculateArgsOfDeploySpell>(buff.CirculateAffectArgs)) {
                Refer("CirculateAffectArg", _cards, spell->CardId, spell->CardLevel);
            } else if (const auto* affect = ArgAs<HVBuffCirculateArgsOfTriggerSpellAffect>(buff.CirculateAffectArgs)) {
                Refer("CirculateAffectArg", _affects, affect->SpellAffectId, buff.Level);
            }
        });
    }

    void CheckRewards() {
        std::set<std::tuple<int32_t, int32_t, int32_t>> steps;
        ForEach<EventRewardAttrData>([&](const auto& reward) {
            // Only cards and packs refer to another table here; the argument of other rewards is
            // left alone.
            switch (static_cast<HVRewardType>(reward.RewardType)) {
                case HVRewardType::Card: Refer("RewardArg", _cards, reward.RewardArg, 1); break;
                case HVRewardType::CardPack: ReferToPack("RewardArg", reward.RewardArg); break;
                default: break;
            }
            Refer<RankSettingAttrData>("Rank", reward.Rank);
            steps.emplace(reward.Rank, reward.EventID, reward.EventSubID);
            // Steps are gathered while the rows are read, so a step must come after the one before
            // it in the table. In the order 1, 3, 2 the 3 is reported, although 2 follows later.
            // Rank and event have to be the same.
            const bool isNext =
                reward.EventSubID == 1 || steps.contains({reward.Rank, reward.EventID, reward.EventSubID - 1});
            Expect(isNext, "EventSubID", "the step before it is missing");
        });
        ForEach<CardPackProbAttrData>([&](const auto& pack) {
            if (static_cast<HVRewardType>(pack.RewardType) == HVRewardType::CardPack) {
                // For this type RewardID is the key of a pool, not of a card.
                Refer<CardPoolProbAttrData>("RewardID", pack.RewardID);
            }
            Expect(pack.RewardNumMin <= pack.RewardNumMax, "RewardNumMin", "it is above RewardNumMax");
        });
        ForEach<CardPoolProbAttrData>([&](const auto& pool) {
            ExpectParallel("RarityCond",
                           {pool.RarityCond.size(), pool.ElementCond.size(), pool.Rate.size(), pool.KindCount.size()});
            ExpectParallel("MinCond", {pool.MinCond.size(), pool.MinNum.size()});
            // A rarity that no card can fill at the pool's rank is reported, even if other
            // rarities of the pool are fine.
            for (const int32_t rarity : pool.RarityCond)
                Expect(HasCard(rarity, pool.RankCond), "RarityCond", Format("it holds no card of rarity {0}", rarity));
            int32_t sum = 0;
            for (const int32_t rate : pool.Rate)
                sum += rate;
            // Chances are whole numbers in ten-thousandths: 7000, 2500 and 500 make a full 10000.
            Expect(sum == 10000, "Rate", "the chances don't add up to 10000");
        });
        ForEach<RankSettingAttrData>([&](const auto& rank) {
            // Here and in the two lines below, 0 or less means that the stage has no such pack.
            if (rank.SeasonPack > 0) ReferToPack("SeasonPack", rank.SeasonPack);
            if (rank.RankUpPack > 0) ReferToPack("RankUpPack", rank.RankUpPack);
            if (rank.RankUpCashPack > 0) ReferToPack("RankUpCashPack", rank.RankUpCashPack);
            for (const int32_t pack : {rank.SeasonPack, rank.RankUpPack}) {
                // Each of the two packs has to be for sale at all stages, not just at its own.
                // This loop reads the table directly, so the findings still belong to the row of
                // the outer one.
                for (const auto& stage : RankSettingSoParser::Instance()->Data())
                    Expect(pack <= 0 || OpensForATicket(pack, stage.ID), "ID",
                           Format("at stage {0} no ticket opens its pack {1}", stage.ID, pack));
            }
            Refer<BattleArtSceneAttrData>("FieldId", rank.FieldId);
            // The place in the table has to follow from the ID: stage 1 is at index 0 and stage 3
            // at index 2.
            Expect(rank.ID == RankSettingSoParser::Instance()->GetDataIndex(rank.ID) + 1, "ID", "stages count from 1");
        });
        ForEach<QuestAttrData>([&](const auto& quest) {
            // A number can be cast to the enum without being one of its values, so that is asked
            // separately.
            Expect(Foundation::IsDefined(static_cast<QuestKind>(quest.QuestType)), "QuestType", "nobody counts that");
            ExpectParallel("QuestRewardType", {quest.QuestRewardType.size(), quest.QuestRewardNum.size()});
            Expect(!quest.QuestRewardType.empty(), "QuestRewardType", "it has no reward");
        });
    }

    static bool OpensForATicket(int32_t pack, int32_t rankStage) {
        return CurrencyShopSoParser::Instance()->TryGetData([=](const auto& offer) {
            // The offer names a product, and the product names the pack. A product that doesn't
            // exist makes the offer count as no match instead of being followed.
            const auto* product = ProductSoParser::Instance()->TryGetData(offer.PruductId);
            return offer.TicketId > 0 && offer.RankLv == rankStage && product && product->MerchArg == pack;
        });
    }

    /// Whether players can draw a card of that rarity at that rank stage.
    static bool HasCard(int32_t rarity, int32_t rankStage) {
        for (const auto& [id, levels] : HVUnitDataMgr::CardData()) {
            // The first level listed speaks for the whole card. A card hidden from players doesn't
            // count, and one of a later rank stage doesn't either: at stage 2, cards of stages 1
            // and 2 do.
            const auto* card = levels.begin()->second;
            if (card->IsShowData && static_cast<int32_t>(card->Rarity) == rarity && card->RankStage <= rankStage)
                return true;
        }
        return false;
    }

    void CheckShop() {
        ForEach<ProductAttrData>([&](const auto& product) {
            const auto type = static_cast<HVRewardType>(product.MerchType);
            // Both kinds of pack carry a group in MerchArg; what other products carry there isn't
            // checked.
            if (type == HVRewardType::CardPackSpecial || type == HVRewardType::CardPackNormal) {
                ReferToPack("MerchArg", product.MerchArg);
            }
        });
        ForEach<CurrencyShopAttrData>([&](const auto& offer) {
            Refer<ProductAttrData>("PruductId", offer.PruductId);
            Refer<RankSettingAttrData>("RankLv", offer.RankLv);
            // An offer without a ticket has 0 or less here and needs no voucher.
            if (offer.TicketId > 0) Refer<VoucherAttrData>("TicketId", offer.TicketId);
            ReferToRoutine("RoutineIdSell", 101, offer.RoutineIdSell);
            ReferToRoutine("RoutineIdLimitRefresh", 102, offer.RoutineIdLimitRefresh);
        });
    }

    void ReferToRoutine(std::string_view column, int32_t id, int32_t subId) {
        // No routine is named then, which is allowed.
        if (subId <= 0) return;
        // Id and SubId are matched together, since the sub-id alone doesn't say which routine is
        // meant.
        const auto isIt = [&](const auto& routine) { return routine.Id == id && routine.SubId == subId; };
        if (!RoutineSoParser::Instance()->TryGetData(isIt))
            Report(column, Format("there is no routine {0}/{1}", id, subId));
    }

    void CheckAccount() {
        ForEach<InitCardsAttrData>([&](const auto& deck) {
            Expect(deck.CardId.size() == 10, "CardId", "a deck holds ten cards");
            for (const int32_t id : deck.CardId) {
                Refer("CardId", _cards, id, 1);
                // Null if the card doesn't exist. The conditions below test that first, so such a
                // deck is reported instead of followed.
                const auto* card = HVUnitDataMgr::GetCardData(id, 1);
                const auto profession = static_cast<HVProfession>(deck.Class);
                Expect(card && HVUnitDataMgr::CheckProfessionElement(profession, card->ElementType), "CardId",
                       Format("{0} is not of this profession", id));
                Expect(card && card->RankStage == 1, "CardId", Format("{0} is promised to a later rank", id));
            }
        });
        ForEach<IconAvatarAttrData>([&](const auto& icon) {
            // An icon with condition 0 belongs to everybody and refers to no card.
            if (icon.ConditionID != 0) Refer("ConditionID", _cards, icon.ConditionID, 1);
        });
        ForEach<ReplayAiAttrData>([&](const auto& opponent) {
            // Both packed columns are opened and their cards looked up at the recorded levels. If
            // one can't be unpacked and throws, ForEach turns that into a finding for the row.
            for (const auto& status : Unpack<HVAllPlayerBattleStatusInfoData>(opponent.CardData).PlayerStatusArray) {
                for (const auto& card : status.CardList)
                    Refer("CardData", _cards, card.CardId, card.CardLevel);
            }
            // The commands are checked apart from the decks above, as they carry card and level of
            // their own.
            for (const auto& [tick, commands] : Unpack<HVDeployCmdQueue>(opponent.ReplayData)) {
                for (const auto& command : commands)
                    Refer("ReplayData", _cards, command.Card->CardId, command.Card->CardLevel);
            }
        });
        ForEach<ScenarioAttrData>([&](const auto& section) {
            Refer<ReplayAiAttrData>("AiID", section.AiID);
            Refer<BattleArtSceneAttrData>("Battlefield", section.Battlefield);
            ExpectParallel("RewardType", {section.RewardType.size(), section.RewardNum.size()});
        });
        ForEach<ParameterAttrData>([&](const auto& parameter) {
            // What the numbers of a parameter mean depends on its key, so just these two are
            // followed to other tables.
            if (parameter.Key == "AccountInitialQuests") {
                for (const int32_t quest : parameter.Param)
                    Refer<QuestAttrData>("Param", quest);
            } else if (parameter.Key == "SpecialPackStayPeriod" && parameter.Param.size() > 1) {
                // Entries count from 0, so Param1 is the second; the size is tested before it is
                // read.
                Refer<CurrencyShopAttrData>("Param1", parameter.Param[1]);
            }
        });
    }

    static Levelled AllCards() {
        Levelled cards = Collect<MonsterCardAttrData>(&MonsterCardAttrData::CardId, &MonsterCardAttrData::CardLv);
        // Monsters and spells are both played as cards, so references to a card are looked up in
        // one common set.
        cards.merge(Collect<SpellAttrData>(&SpellAttrData::SpellId, &SpellAttrData::SpellLv));
        return cards;
    }

    const std::filesystem::path _folder;
    const std::set<std::string> _terms;
    // These sets are filled while the object is built, from the tables loaded at that moment, and
    // stay fixed during the run.
    const Levelled _cards = AllCards();
    const Levelled _units = Collect<MonsterAttrData>(&MonsterAttrData::MonsterId, &MonsterAttrData::MonsterLv);
    const Levelled _patterns =
        Collect<AttackPatternAttrData>(&AttackPatternAttrData::PatternId, &AttackPatternAttrData::PatternLv);
    const Levelled _skills = Collect<SkillAttrData>(&SkillAttrData::SkillId, &SkillAttrData::SkillLv);
    const Levelled _triggers =
        Collect<SkillTriggerAttrData>(&SkillTriggerAttrData::SkillTriggerId, &SkillTriggerAttrData::SkillTriggerLv);
    const Levelled _affects =
        Collect<SpellAffectAttrData>(&SpellAffectAttrData::SpellAffectId, &SpellAffectAttrData::SpellAffectLv);
    const Levelled _buffs = Collect<BuffAttrData>(&BuffAttrData::BuffId, &BuffAttrData::BuffLv);
    const Levelled _autoDeploys =
        Collect<AutoDeployAttrData>(&AutoDeployAttrData::AutoDeployId, &AutoDeployAttrData::AutoDeployLv);

    std::vector<std::string> _findings;
    // Together with the row below, this is the place Report names. It has to be set before
    // anything is reported, as ForEach and CheckCellsOf do.
    std::string_view _table;
    int32_t _row = 0;
};

}  // namespace

// The cells are read from the files in the folder, but the rows from the tables in memory. The
// caller must have loaded the same folder before, or the two halves describe different data.
std::vector<std::string> CheckTables(const std::filesystem::path& tables, const std::filesystem::path& texts) {
    return TableCheck(tables, texts).Run();
}

}  // namespace Tavro::Gameplay::AttributeData
