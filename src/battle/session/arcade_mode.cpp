/*
 * Prepares a local battle against an opponent recorded in a table row. GameStart looks up the row,
 * the selected deck and the opponent's recorded status, and logs and stops if one is missing,
 * before the battle agent is asked to start anything. It then builds both starting states and the
 * opponent's queue of deploys and hands them over together. PracticeBattleEntry only chooses the
 * row beforehand, and the music trigger works on its own from the opening message.
 */
#include "battle/session/arcade_mode.h"

#include "battle/session/battle_agent.h"
#include "engine/text/localisation.h"
#include "media/audio/audio_event_emitter.h"
#include "services/agents/card_agent.h"
#include "services/agents/misc_data_agent.h"
#include "simulation/packed_records.h"
#include "tables/activity_rows.h"
#include "tables/battle_rows.h"

namespace Tavro::Gameplay::Halvane {

namespace {

using AttributeData::ReplayAiAttrData;

template <class List>
const auto& AnyOf(const List& list) {
    // The list must not be empty, as there would be no element to draw; both callers test that
    // first. The result refers into the list and lives no longer than it does.
    return list[static_cast<size_t>(Foundation::Random().Below(static_cast<int32_t>(list.size())))];
}

const ReplayAiAttrData* FindOpponent(int32_t arcadeId) {
    const auto* table = AttributeData::ReplayAiSoParser::Instance();
    if (!table) return nullptr;
    // Ids from 1 name a particular row, and an unknown one isn't replaced by a random opponent.
    // The default of 0 leads to the draw below.
    if (arcadeId >= 1) return table->TryGetData(arcadeId);
    return table->Data().empty() ? nullptr : &AnyOf(table->Data());
}

HVInitInfoData FightersAgainst(const ReplayAiAttrData& opponent) {
    // May be null; the player then enters with a rank score of 0.
    const auto* record = HVMiscDataAgent::Instance().MiscInfoData();
    HVInitData fighters;
    fighters.AddFighter(HVArcadePlayer{{{HVBattleAgent::Instance().PlayerName, OwnPlayerId(), HVCamp::Player1},
                                        "請Client串接",
                                        record ? record->RankScore : 0},
                                       HVPlayerType::Player});
    fighters.AddFighter(HVArcadePlayer{{{OpponentName(opponent.PlayerName), 0, HVCamp::Player2}, "晨曦騎士團", 99999},
                                       HVPlayerType::Faker});
    return fighters.GenInfoData(0);
}

/// The player starts as the opponent did, with the cards of the deck that they own.
HVPlayerBattleStatusInfoData StartWith(const HVDeckInfoData& deck, HVPlayerBattleStatusInfoData status) {
    // The status came in as a copy of the opponent's, so whatever isn't overwritten here stays
    // equal for both fighters.
    status.CampId = static_cast<uint8_t>(HVCamp::Player1);
    status.Profession = deck.Profession;
    status.CardList.clear();
    for (const int32_t id : deck.CardList) {
        // An id without an owned card is skipped: a deck of eight with one card missing gives
        // seven. The level is that of the owned card, since the deck lists ids only.
        if (const auto* card = HVCardAgent::Instance().FindCard(id)) status.CardList.push_back({id, card->CardLevel});
    }
    return status;
}

}  // namespace

std::string OpponentName(const std::string& termOrName) {
    // Names that are no term find no translation and are returned unchanged.
    const std::string* translation = Engine::Localisation::Current().Find(termOrName);
    return translation ? *translation : termOrName;
}

void ArcadeModeHelper::GameStart(bool isScenario) {
    auto& log = Foundation::ShareLogger::Instance();
    const auto* opponent = FindOpponent(ArcadeID);
    if (!opponent) return log.Error("Invalid Arcade AI ID");
    const auto& cardAgent = HVCardAgent::Instance();
    const auto* deck = cardAgent.FindDeck(cardAgent.SelectedDeckID());
    if (!deck) return log.Error("[ArcadeModeHelper.GameStart] The player has no deck {0}.", cardAgent.SelectedDeckID());
    const auto recorded = Unpack<HVAllPlayerBattleStatusInfoData>(opponent->CardData);
    // Points into the unpacked record, which therefore has to live until ArcadeStart has been
    // called.
    const auto* opponentStart = recorded.PlayerStatusArray.Slot(0);
    if (!opponentStart) return log.Error("[ArcadeModeHelper.GameStart] The opponent {0} has no cards.", opponent->ID);

    auto playerStart = StartWith(*deck, *opponentStart);
    // Done after the copy was made, so the opponent's cards keep their recorded order.
    if (isScenario) Foundation::Random().Shuffle(playerStart.CardList);
    auto deploys = Unpack<HVDeployCmdQueue>(opponent->ReplayData);
    // Filtering has to come before the camp is changed. An opponent recorded as Player1 keeps only
    // the Player1 deploys, which then become Player2's; the other way round, both sides' deploys
    // would carry the same camp and couldn't be told apart.
    deploys.Filter(static_cast<HVCamp>(opponent->Camp));
    deploys.SetCamp(HVCamp::Player2);
    HVBattleAgent::Instance().ArcadeStart(FightersAgainst(*opponent), opponent->AvatarIcon,
                                          {.PlayerStatusArray = {playerStart, *opponentStart}}, std::move(deploys));
}

void ArcadeModeHelper::Describe(Engine::Type<ArcadeModeHelper>& type) {
    type.Fields(TAVRO_MEMBERS(ArcadeModeHelper, ArcadeID));
    type.Operation("BattleStart", &ArcadeModeHelper::BattleStart);
    type.Operation("ScenarioStart", &ArcadeModeHelper::ScenarioStart);
}

void PracticeBattleEntry::Go() {
    // Writes the choice into the helper, where GameStart reads it. Without partners the helper
    // keeps the id it has.
    if (!_partners.empty()) _arcade->ArcadeID = AnyOf(_partners);
    _arcade->BattleStart();
}

void PracticeBattleEntry::Describe(Engine::Type<PracticeBattleEntry>& type) {
    type.Required(TAVRO_MEMBERS(PracticeBattleEntry, _arcade, _partners));
    type.Operation("Go", &PracticeBattleEntry::Go);
}

void ArcadeMusicTrigger::OnCreate() {
    // The collector is ignored, so the opening doesn't wait for the music.
    MessageSystem::MessageCmd::OnBattleOpening.AddListener(this, [this](const MessageSystem::ReadyCollector&) {
        if (_bgmEmitter) _bgmEmitter->Play();
    });
}

void ArcadeMusicTrigger::Describe(Engine::Type<ArcadeMusicTrigger>& type) {
    type.Required(TAVRO_MEMBERS(ArcadeMusicTrigger, _bgmEmitter));
}

}  // namespace Tavro::Gameplay::Halvane
