/*
 * Keeps the player's miscellaneous data, such as currencies, progress, vouchers and name, and
 * exchanges it with the server. Requests go out through the SendReq methods. What comes back is of
 * two sorts: a Resp code carries an ack telling how a request went, while an Event code brings the
 * data itself. The event methods update the kept copies and then call the listeners. _miscInfoData
 * stays empty until the first record has come, so code that uses it has to check it first.
 */
#include "services/agents/misc_data_agent.h"

#include "records/subsystem_category.h"
#include "services/agents/card_agent.h"
#include "services/agents/deck_names.h"
#include "services/console/console_line.h"
#include "services/keyed_list.h"
#include "services/login/telemetry/operation_support.h"
#include "services/story/scenario_system.h"
#include "simulation/catalogue/catalogue_enums.h"

namespace Tavro::Gameplay::Halvane {

namespace {

/// The answers of this service can be unreadable; those of the others then read as ParseRespError.
struct ProgressAnswer {
    // An empty result means the answer couldn't be read, which is different from an ack that
    // reports a failure.
    static std::optional<HVMiscDataAck> Parse(const Foundation::Params& parameters) {
        HVMiscDataAck ack{};
        if (HVMiscDataRespPayloadHelper::ParsePayload(parameters, ack)) return ack;
        return std::nullopt;
    }
};

// A range check, so it depends on the order of the enumerators: whatever stands between Orb and
// FreeDiamond counts as currency, including one added there later.
bool IsCurrencyReward(const HVCardPackRewardInfoData& item) {
    const auto type = static_cast<HVRewardType>(item.RewardType);
    return type >= HVRewardType::Orb && type <= HVRewardType::FreeDiamond;
}

}  // namespace

HVMiscDataAgent::HVMiscDataAgent() : GameAgent(SubsystemCategory::HVMiscDataSystem) {
    using namespace MiscDataCode;
    using Self = HVMiscDataAgent;
    // Shared by the ack entries, which differ in their code, their name and what follows. The pack
    // holds the method or event that gets the ack, and it is empty where nothing more is to be
    // done.
    const auto answer = [this](CommandCode code, std::string_view handler, auto... then) {
        return Answer<ProgressAnswer>(code, handler, then...).Complaining("HVMiscDataRespPayloadHelper failed");
    };
    // An EventRetrieve that can't be read clears the kept record, so its users find none instead
    // of outdated numbers. RespSetTutorialProgress releases the lock that
    // SendReqSetTutorialProgress sets, so the two entries must name the same request code.
    Handle({
        answer(RespRetrieve, "OnRespRetrieve"),
        Signal(RespPing, &Self::OnRespPing),
        answer(RespRetrieveWinCount, "OnRespRetrieveWinCount"),
        answer(RespChangeName, "OnRespChangeName", &Self::OnRespChangeName).Answering(ReqChangeName),
        answer(RespRetrieveVoucher, "OnRespRetrieveVoucher"),
        answer(RespRetrieveServerTime, "OnRespRetrieveServerTime"),
        answer(RespGetAccountPriority, "OnRespGetAccountPriority"),
        answer(RespQueryPlayer, "OnRespQueryPlayer", &Self::OnRespQueryPlayer).Otherwise([this] {
            // An unreadable answer is passed on as a failed query, so that whoever waits for the
            // profile isn't left waiting.
            OnRespQueryPlayerCallback(false);
        }),
        answer(RespGetDailyReward, "OnRespGetDailyReward", &Self::DailyRewardCallback).Answering(ReqGetDailyReward),
        answer(RespGetGridReward, "OnRespGetGridReward", &Self::GridRewardCallback).Answering(ReqGetGridReward),
        answer(RespGetNewbieReward, "OnRespGetNewbieReward", &Self::NewbieRewardCallback).Answering(ReqGetNewbieReward),
        answer(RespGetGuildReward, "OnRespGetGuildReward", &Self::GuildRewardCallback),
        answer(RespSetTutorialProgress, "OnRespSetTutorialProgress", &Self::OnRespSetTutorialProgress)
            .Unlocking(ReqSetTutorialProgress),
        answer(RespPassScenarioLevel, "OnRespPassScenarioLevel"),
        answer(RespGetScenarioLevelReward, "OnRespGetScenarioLevelReward", &Self::ScenarioRewardCallback)
            .Answering(ReqGetScenarioLevelReward),
        answer(RespSetVarskBound, "OnRespSetVarskBound"),
        answer(RespGetSeasonReward, "OnRespGetSeasonReward"),
        answer(RespExeLoginGmCmds, "OnRespExeLoginGmCmds"),
        answer(RespReadRankStageMax, "OnRespReadRankStageMax"),

        Record(EventRetrieve, "OnEventRetrieve", &Self::OnEventRetrieve).Otherwise([this] { _miscInfoData.reset(); }),
        Record(EventRetrieveWinCount, "OnEventRetrieveWinCount", &Self::OnEventRetrieveWinCount),
        Record(EventCurrency, "OnEventCurrency", &Self::OnEventCurrency),
        Record(EventReward, "OnEventReward", &Self::OnEventReward).Complaining("OnEventReward failed"),
        Record(EventRetrieveVoucher, "OnEventRetrieveVoucher", &Self::OnEventRetrieveVoucher),
        Record(EventOneVoucher, "OnEventOneVoucher", &Self::OnEventOneVoucher),
        Values(EventRetrieveServerTime, "OnEventRetrieveServerTime", &HVMiscDataPayload::EventRetrieveServerTime::Parse,
               &Self::OnEventRetrieveServerTime)
            .Complaining("HVMiscDataPayload.EventRetrieveServerTime.Parse failed"),
        Values(EventGetAccountPriority, "OnEventGetAccountPriority", &HVMiscDataPayload::EventGetAccountPriority::Parse,
               &Self::OnEventGetAccountPriority)
            .Complaining("HVMiscDataPayload.EventGetAccountPriority.Parse failed"),
        Record(EventQueryPlayer, "OnEventQueryPlayer", &Self::OnEventQueryPlayer).Otherwise([this] {
            // Listeners get a null profile with the false, so they must look at the flag before
            // using the pointer.
            OnEventQueryPlayerCallback(false, nullptr);
        }),
        Record(EventScenarioState, "OnEventScenarioState", &Self::OnEventScenarioState),
    });
    ReadPingSettings();
}

void HVMiscDataAgent::OnInit() {
    ScenarioSystem::Init();
    GameAgent::OnInit();
}

// Clears what belongs to one player, including the values remembered for requests under way, so
// that nothing of it shows up for the next one.
void HVMiscDataAgent::ForgetPlayer() {
    _miscInfoData.reset();
    _voucherInfoData.clear();
    _reqPlayerName.clear();
    _reqTutorialProgress = 0;
    _accountPriority = Common::AccountPriority::Normal;
    PlayerName.clear();
    AppliedGuildIds.clear();
}

// --- Requests ---

void HVMiscDataAgent::SendReqRetrieve() { Request(MiscDataCode::ReqRetrieve, "[HVMiscDataAgent.SendReqRetrieve]"); }

void HVMiscDataAgent::SendReqRetrieveWinCount() {
    Request(MiscDataCode::ReqRetrieveWinCount, "[HVMiscDataAgent.SendReqRetrieveWinCount]");
}

void HVMiscDataAgent::SendReqChangeName(std::string name) {
    // The name is remembered only if the request went out, because the answer brings just an ack
    // and OnRespChangeName needs to know which name it was for. The move comes last, as the
    // payload and the log line still use the name.
    if (Request(MiscDataCode::ReqChangeName, HVMiscDataPayload::ChangeName::Create(name),
                "[HVMiscDataAgent.SendReqChangeName] name = {0}", name))
        _reqPlayerName = std::move(name);
}

void HVMiscDataAgent::SendReqRetrieveVoucher() {
    Request(MiscDataCode::ReqRetrieveVoucher, "[HVMiscDataAgent.SendReqRetrieveVoucher]");
}

void HVMiscDataAgent::SendReqGetAccountPriority() {
    Request(MiscDataCode::ReqGetAccountPriority, "[HVMiscDataAgent.SendReqGetAccountPriority]");
}

void HVMiscDataAgent::SendReqQueryPlayer(int64_t playerId) {
    // The outcome arrives in two parts: OnRespQueryPlayer gets the ack, and OnEventQueryPlayer
    // gets the profile.
    Request(MiscDataCode::ReqQueryPlayer, HVMiscDataPayload::PlayerId::Create(playerId),
            "[HVMiscDataAgent.SendReqQueryPlayer] playerId = {0}", playerId);
}

void HVMiscDataAgent::SendReqGetDailyReward() {
    Request(MiscDataCode::ReqGetDailyReward, "[HVMiscDataAgent.SendReqGetDailyReward]");
}

void HVMiscDataAgent::SendReqGetGridReward() {
    Request(MiscDataCode::ReqGetGridReward, "[HVMiscDataAgent.SendRewGetGridReward]");
}

void HVMiscDataAgent::SendReqGetNewbieReward() {
    Request(MiscDataCode::ReqGetNewbieReward, "[HVMiscDataAgent.SendReqGetNewbieReward]");
}

void HVMiscDataAgent::SendReqSetTutorialProgress(int32_t progress) {
    // The answer doesn't repeat the progress, so it is kept here for OnRespSetTutorialProgress to
    // enter into the record.
    _reqTutorialProgress = progress;
    Request(MiscDataCode::ReqSetTutorialProgress, HVMiscDataPayload::TutorialProgress::Create(progress),
            "[HVMiscDataAgent.SendReqSetTutorialProgress] {0}", progress);
    Lock(MiscDataCode::ReqSetTutorialProgress);
}

void HVMiscDataAgent::SendReqPassScenarioLevel() {
    Request(MiscDataCode::ReqPassScenarioLevel, "[HVMiscDataAgent.SendReqPassScenarioLevel]");
}

void HVMiscDataAgent::SendReqGetScenarioLevelReward() {
    Request(MiscDataCode::ReqGetScenarioLevelReward, "[HVMiscDataAgent.SendReqGetScenarioLevelReward]");
}

void HVMiscDataAgent::SendReqSetVarskBound() {
    Request(MiscDataCode::ReqSetVarskBound, "[HVMiscDataAgent.SendReqSetVarskBound]");
}

void HVMiscDataAgent::SendReqGetSeasonReward() {
    Request(MiscDataCode::ReqGetSeasonReward, "[HVMiscDataAgent.SendReqGetSeasonReward]");
}

void HVMiscDataAgent::SendReqExeLoginGmCmds() {
    Request(MiscDataCode::ReqExeLoginGmCmds, "[HVMiscDataAgent.SendReqExeLoginGmCmds]");
}

void HVMiscDataAgent::SendReqReadRankStageMax() {
    Request(MiscDataCode::ReqReadRankStageMax, "[HVMiscDataAgent.SendReqReadRankStageMax]");
}

void HVMiscDataAgent::SendReqSetValidPlayer() {
    Request(MiscDataCode::ReqSetValidPlayer, "[HVMiscDataAgent.ReqSetValidPlayer]");
}

void HVMiscDataAgent::ConfirmValidPlayer() {
    // Without a record it isn't known whether the player is valid yet, so nothing is sent. The
    // flag isn't set here, so a second call before the record changes sends both messages again.
    if (!_miscInfoData || _miscInfoData->IsValidPlayer) return;
    SendReqSetValidPlayer();
    Brakk::Varsk::OperationSupportInterface::SendEvent(Brakk::Varsk::EventCode::TutorialEnd, {"Valid"});
}

void HVMiscDataAgent::OnClientCommand(const ConsoleWords& words) {
    using Self = HVMiscDataAgent;
    // The words for scenario levels say Arcade where the methods say Scenario. ReqQueryPlayer
    // reads a 32-bit id, so a player whose id is above 2147483647 can't be queried from the
    // console. The daily, grid and newbie rewards have no word here.
    ConsoleLine(words)
        .On("ReqRetrieve", this, &Self::SendReqRetrieve)
        .On("ReqRetrieveWinCount", this, &Self::SendReqRetrieveWinCount)
        .On("ReqChangeName", this, &Self::SendReqChangeName)
        .On("ReqRetrieveVoucher", this, &Self::SendReqRetrieveVoucher)
        .On("ReqRetrieveServerTime", this, &Self::SendReqRetrieveServerTime)
        .On("ReqGetAccountPriority", this, &Self::SendReqGetAccountPriority)
        .On("ReqQueryPlayer", [this](int32_t playerId) { SendReqQueryPlayer(playerId); })
        .On("ReqSetTutorialProgress", this, &Self::SendReqSetTutorialProgress)
        .On("ReqPassArcadeLevel", this, &Self::SendReqPassScenarioLevel)
        .On("ReqGetArcadeLevelReward", this, &Self::SendReqGetScenarioLevelReward)
        .On("ReqSetVarskBound", this, &Self::SendReqSetVarskBound)
        .On("ReqGetSeasonReward", this, &Self::SendReqGetSeasonReward)
        .On("ReqExeLoginGmCmds", this, &Self::SendReqExeLoginGmCmds)
        .On("ReqReadRankStageMax", this, &Self::SendReqReadRankStageMax)
        .On("ReqSetValidPlayer", this, &Self::SendReqSetValidPlayer);
}

// --- Answers ---

void HVMiscDataAgent::OnRespChangeName(HVMiscDataAck ack) {
    // After a failure PlayerName keeps its old value, and listeners get that one along with the
    // ack. A screen can therefore show the name it is given in either case.
    if (ack == HVMiscDataAck::Success) PlayerName = _reqPlayerName;
    ChangeNameCallback(ack, PlayerName);
}

void HVMiscDataAgent::OnRespQueryPlayer(HVMiscDataAck ack) { OnRespQueryPlayerCallback(ack == HVMiscDataAck::Success); }

void HVMiscDataAgent::OnRespSetTutorialProgress(HVMiscDataAck ack) {
    // The progress is entered only after success and only if there is a record to hold it.
    // Listeners are called in every case and get no ack, so they have to read the progress from
    // the record.
    if (ack == HVMiscDataAck::Success && _miscInfoData) _miscInfoData->TutorialProgress = _reqTutorialProgress;
    TutorialProgressCallback();
}

// --- Events ---

void HVMiscDataAgent::OnEventRetrieve(const HVMiscDataInfoData& record) {
    // The new record replaces the old one as a whole, before listeners are told, so they already
    // see the new values.
    _miscInfoData = record;
    MiscInfoDataCallback();

    // Prints from the received record and not from the kept copy, so the log shows what arrived
    // whatever the listeners did in between.
    const auto log = [](std::string_view field, const auto& value) {
        Log().Debug("[HVMiscDataAgent.OnEventRetrieve] {0} = {1}", field, value);
    };
    log("RankScore", record.RankScore);
    log("RankStage", record.RankStage);
    log("Dust", record.Dust);
    log("Money", record.Money);
    log("Diamond", record.Diamond);
    log("DailyRewardLevel", record.DailyRewardLevel);
    log("DailyRewardTime", record.DailyRewardTime);
    log("TutorialProgress", record.TutorialProgress);
    log("ScenarioProgressMain", record.ScenarioProgressMain);
    log("ScenarioProgressSub", record.ScenarioProgressSub);
    log("ScenarioProgressState", record.ScenarioProgressState);
    log("IsGiveVarskBoundReward", record.IsGiveVarskBoundReward);
    log("RankScoreNextRefreshTime", record.RankScoreNextRefreshTime);
    log("ArenaSeasonRewardState", static_cast<HVArenaSeasonRewardState>(record.ArenaSeasonRewardState));
    log("ArenaSeasonRewardSeason", record.ArenaSeasonRewardSeason);
    log("ArenaSeasonRewardRankStage", record.ArenaSeasonRewardRankStage);
    log("SelectedHeadIconId", record.SelectedHeadIconId);
}

void HVMiscDataAgent::OnEventRetrieveWinCount(const HVWinCountInfoDataList& counts) {
    // The counts aren't kept here; a listener that wants them later has to store them.
    OnEventRetrieveWinCountCallback(counts);
    for (const auto& count : counts.DataList)
        Log().Debug("[HVMiscDataAgent.OnEventRetrieveWinCount] {0}", count);
}

// Finds the field of the record that holds a currency; Orb is kept in Dust. The result is null
// without a record and for other currencies, among them PurchaseDiamond and FreeDiamond, which the
// caller has to turn into Diamond first. The pointer leads into _miscInfoData, so it mustn't be
// used after the record has been reset.
int64_t* HVMiscDataAgent::Purse(HVCurrencyType currency) {
    if (!_miscInfoData) return nullptr;
    switch (currency) {
        case HVCurrencyType::Orb: return &_miscInfoData->Dust;
        case HVCurrencyType::Money: return &_miscInfoData->Money;
        case HVCurrencyType::Diamond: return &_miscInfoData->Diamond;
        default: return nullptr;
    }
}

void HVMiscDataAgent::OnEventCurrency(const HVCurrencyInfoData& currency) {
    // The amount here is the new balance and replaces the old one, whereas OnEventReward adds to
    // it. With 100 in the purse, an amount of 50 leaves 50 here and 150 there. Listeners hear of
    // the event even if there is no purse for the currency.
    if (int64_t* purse = Purse(static_cast<HVCurrencyType>(currency.CurrencyType))) *purse = currency.CurrencyAmount;
    OnEventCurrencyCallback(currency);
    Log().Debug("[HVMiscDataAgent.OnEventCurrency] {0} X {1}", currency.CurrencyAmount, currency.CurrencyType);
}

void HVMiscDataAgent::OnEventReward(const HVCardPackRewardInfoDataList& reward) {
    for (const auto& item : reward.DataList) {
        if (!IsCurrencyReward(item)) continue;
        // For a currency reward the RewardId names the currency, while the RewardType only says
        // that it is one.
        const auto currency = static_cast<HVCurrencyType>(item.RewardId);
        // Bought and free diamonds share one balance in the record, so both are added to Diamond.
        const bool isDiamond = currency == HVCurrencyType::PurchaseDiamond || currency == HVCurrencyType::FreeDiamond;
        // Looked up anew for each item, because a listener called for the previous one may have
        // dropped the record.
        int64_t* purse = Purse(isDiamond ? HVCurrencyType::Diamond : currency);
        // A sum that doesn't fit wraps around, where a plain signed addition would be undefined
        // behaviour.
        if (purse) __builtin_add_overflow(*purse, item.Amount, purse);  // both come from outside
        // Listeners get the currency as it was sent, but the balance after adding. With 100
        // diamonds, a reward of 50 FreeDiamond is reported as FreeDiamond with 150. Without a
        // purse the balance is given as 0.
        OnEventCurrencyCallback({item.RewardId, purse ? *purse : 0});
    }
    // At this point the balances already include the reward, but the cards are handed to
    // HVCardAgent only further down. A listener that needs the updated cards should take them from
    // the reward itself.
    OnEventRewardCallback(reward);

    Log().Debug("[HVMiscDataAgent.OnEventReward] resultData = {0}", reward);
    for (const auto& item : reward.DataList)
        Log().Debug("[HVMiscDataAgent.OnEventReward] {0} X {1}-{2}", item.Amount, item.RewardType, item.RewardId);
    Log().Debug("[HVMiscDataAgent.OnEventReward] ===UpdatedCardList===");
    for (const auto& card : reward.UpdatedCardList) {
        // InfoData can be empty, which is why the log line below checks it before reading it.
        HVCardAgent::Instance().UpdateCardInfo(card.InfoData);
        if (card.InfoData)
            Log().Debug("[HVMiscDataAgent.OnEventReward] {0} + ExtraOrb({1})", *card.InfoData, card.ExtraOrb);
    }
}

void HVMiscDataAgent::OnEventRetrieveVoucher(const HVVoucherInfoDataList& vouchers) {
    Log().Debug("[HVMiscDataAgent.OnEventRetrieveVoucher] {0} data", vouchers.DataList.size());
    for (const auto& voucher : vouchers.DataList)
        Log().Debug("[HVMiscDataAgent.OnEventRetrieveVoucher] {0}", voucher);
    // The received list replaces the kept one, so vouchers missing from it are gone.
    // OnEventOneVoucher, in contrast, works on the list that is there.
    _voucherInfoData = vouchers.DataList;
    VoucherInfoDataCallback();
}

void HVMiscDataAgent::OnEventOneVoucher(const HVVoucherInfoData& voucher) {
    Log().Debug("[HVMiscDataAgent.OnEventOneVoucher] {0}", voucher);
    // VoucherId is the key by which the voucher is matched with those already kept.
    KeyedList::Merge(_voucherInfoData, voucher, &HVVoucherInfoData::VoucherId);
    VoucherInfoDataCallback();
}

void HVMiscDataAgent::OnEventGetAccountPriority(Common::AccountPriority priority) {
    _accountPriority = priority;
    Log().Debug("[HVMiscDataAgent.OnEventGetAccountPriority] _accountPriority = {0}", priority);
    // For an admin the login commands are requested as soon as the priority is known, and again
    // whenever the event repeats.
    if (priority == Common::AccountPriority::Admin) SendReqExeLoginGmCmds();
}

void HVMiscDataAgent::OnEventQueryPlayer(const HVPlayerOnQueryInfoData& received) {
    Log().Debug("[HVMiscDataAgent.OnEventQueryPlayer] {0}", received);
    HVPlayerOnQueryInfoData profile = received;
    // The deck name is translated before listeners see the profile; a player without a deck is
    // passed on as is.
    if (profile.Deck) profile.Deck->DeckName = TranslateDeckName(profile.Deck->DeckName);
    // The pointer leads to a local, so listeners may use it during the call but mustn't keep it.
    OnEventQueryPlayerCallback(true, &profile);
}

void HVMiscDataAgent::OnEventScenarioState(const HVScenarioInfoData& state) {
    Log().Debug("[HVMiscDataAgent.OnEventScenarioState] ProgressMain = {0}", state.ProgressMain);
    Log().Debug("[HVMiscDataAgent.OnEventScenarioState] ProgressSub = {0}", state.ProgressSub);
    Log().Debug("[HVMiscDataAgent.OnEventScenarioState] ProgressState = {0}", state.ProgressState);
    // Just passed on: the scenario fields in _miscInfoData keep their values until the next
    // EventRetrieve.
    OnEventScenarioStateCallback(state);
}

}  // namespace Tavro::Gameplay::Halvane
