/*
 * Keeps the player's quests and quest times in step with the server. Requests go out through the
 * SendReq methods; an answer brings only an ack, while the quests and times themselves arrive as
 * separate events that fill QuestDataDict and the time fields and are passed on to listeners.
 * Since the ack names no quest, _rewardId and _changeId carry the id from the request over to its
 * outcome. Listeners are told before the dictionary changes when a quest is claimed or exchanged,
 * and after it when quests are listed or added.
 */
#include "services/agents/quest_agent.h"

#include "records/subsystem_category.h"
#include "services/console/console_line.h"
#include "services/session_owner.h"

namespace Tavro::Gameplay::Halvane {

using Foundation::DateTime;

HVQuestAgent::HVQuestAgent() : GameAgent(SubsystemCategory::HVQuestSystem) {
    using namespace QuestCode;
    using HVQuestPayload::Resp;
    using Self = HVQuestAgent;
    // Ties each code to a log name and, where there is something to do, to a handler. If the next
    // quest time can't be read, the fallback sets it to a default DateTime rather than LongFuture,
    // and raises no event itself.
    Handle({
        Answer<Resp>(RespRetrieve, "OnRespRetrieve"),
        Answer<Resp>(RespGetReward, "OnRespGetReward", &Self::OnRespGetReward).Answering(ReqGetReward),
        Answer<Resp>(RespChangeQuest, "OnRespChangeQuest", &Self::OnRespChangeQuest).Answering(ReqChangeQuest),
        Answer<Resp>(RespNextQuestTime, "OnRespNextQuestTime"),
        Answer<Resp>(RespGetChangeQuestPeriod, "OnRespGetChangeQuestPeriod").Answering(ReqGetChangeQuestPeriod),
        Answer<Resp>(RespBuyQuest, "OnRespBuyQuest").Answering(ReqBuyQuest),
        Answer<Resp>(RespProgressByClient, "OnRespProgressByClient"),
        Record(EventRetrieve, "OnEventRetrieve", &Self::OnEventRetrieve),
        Values(EventNextQuestTime, "OnEventNextQuestTime", &HVQuestPayload::EventNextQuestTime::Parse,
               &Self::OnEventNextQuestTime)
            .Complaining("HVQuestPayload.EventNextQuestTime failed")
            .Otherwise([this] { NextQuestTime = {}; }),
        Values(EventGetChangeQuestPeriod, "OnEventGetChangeQuestPeriod",
               &HVQuestPayload::EventGetChangeQuestPeriod::Parse, &Self::OnEventGetChangeQuestPeriod)
            .Complaining("HVQuestPayload.EventGetChangeQuestPeriod failed"),
        Record(EventChangeQuest, "OnEventChangeQuest", &Self::OnEventChangeQuest)
            .Complaining("ParsePayload questInfoData failed"),
        Record(EventNewQuest, "OnEventNewQuest", &Self::OnEventNewQuest)
            .Complaining("ParsePayload questInfoData failed"),
        Values(EventProgress, "OnEventProgress", &HVQuestPayload::Progress::Parse, &Self::OnEventProgress)
            .Complaining("parse failed"),
    });
}

void HVQuestAgent::OnInit() {
    Log().Debug("[HVQuestAgent.CreateteInstance]");
    // The callback captures nothing and calls a static method, because the agent that registered
    // it is the very one that gets dropped.
    Core::IGameServerConnection::OnReLogin().Add(this, [] { ResetInstance(); });
}

// Must stay static: DropInstance takes away the current agent, so nothing after it may use a
// member of the old one. Listeners on the old agent's events have to subscribe again on the new
// one.
void HVQuestAgent::ResetInstance() {
    Log().Debug("[HVQuestAgent.ResetInstance]");
    DropInstance();
    Init();
}

void HVQuestAgent::ForgetPlayer() {
    QuestDataDict.clear();
    NextQuestTime = LongFuture;
    // With all three times equal, the strict comparison in CanChangeQuest gives false, so no
    // exchange is offered until the server has sent a period.
    LastChangeQuestTime = ChangeQuestPeriodStart = ChangeQuestPeriodEnd = {};
    _rewardId = _changeId = 0;
}

// --- Requests ---

void HVQuestAgent::SendReqRetrieve() { Request(QuestCode::ReqRetrieve, "[HVQuestAgent.SendReqRetrieve]"); }

// The id is noted only once the request has gone out. If the claim for quest 12 is pending and one
// for 15 can't be sent, _rewardId stays 12 and the answer still removes the right quest.
void HVQuestAgent::SendReqGetReward(int32_t questId) {
    if (Request(QuestCode::ReqGetReward, HVQuestPayload::QuestId::Create(questId),
                "[HVQuestAgent.SendReqGetReward] : {0}", questId))
        _rewardId = questId;
}

void HVQuestAgent::SendReqChangeQuest(int32_t questId) {
    if (Request(QuestCode::ReqChangeQuest, HVQuestPayload::QuestId::Create(questId),
                "[HVQuestAgent.SendReqChangeQuest]"))
        _changeId = questId;
}

void HVQuestAgent::SendReqNextQuestTime() {
    Request(QuestCode::ReqNextQuestTime, "[HVQuestAgent.SendReqNextQuestTime]");
}

void HVQuestAgent::SendReqGetChangeQuestPeriod() {
    Request(QuestCode::ReqGetChangeQuestPeriod, "[HVQuestAgent.SendReqGetChangeQuestPeriod]");
}

void HVQuestAgent::SendReqBuyQuest() { Request(QuestCode::ReqBuyQuest, "[HVQuestAgent.SendReqBuyQuest]"); }

void HVQuestAgent::SendReqProgressByClient(int32_t questArg) {
    Request(QuestCode::ReqProgressByClient, HVQuestPayload::QuestArg::Create(questArg),
            "[HVQuestAgent.SendReqProgressByClient] questArg = {0}", questArg);
}

void HVQuestAgent::OnClientCommand(const ConsoleWords& words) {
    ConsoleLine(words)
        .On("ReqRetrieve", this, &HVQuestAgent::SendReqRetrieve)
        .On("ReqGetReward", this, &HVQuestAgent::SendReqGetReward)
        .On("ReqChangeQuest", this, &HVQuestAgent::SendReqChangeQuest)
        .On("ReqNextQuestTime", this, &HVQuestAgent::SendReqNextQuestTime)
        .On("ReqGetChangeQuestPeriod", this, &HVQuestAgent::SendReqGetChangeQuestPeriod)
        .On("ReqProgressByClient", this, &HVQuestAgent::SendReqProgressByClient);
}

// --- Answers and events ---

void HVQuestAgent::OnRespGetReward(HVQuestAck ack) {
    const int32_t questId = std::exchange(_rewardId, 0);  // a listener may claim the next one
    OnRespGetRewardEvent(ack, questId);
    // Erased only after the event, so that listeners can still look the quest up by its id.
    QuestDataDict.erase(questId);
}

// Whatever the ack says, the period is asked for again; its event renews LastChangeQuestTime, on
// which CanChangeQuest depends. The new quest itself comes through OnEventChangeQuest.
void HVQuestAgent::OnRespChangeQuest(HVQuestAck) { SendReqGetChangeQuestPeriod(); }

void HVQuestAgent::OnEventRetrieve(const HVQuestInfoDataList& quests) {
    Log().Debug("[HVQuestAgent.OnEventRetrieve] ---quest num = {0}", quests.DataList.size());
    for (const auto& quest : quests.DataList) {
        Log().Debug("[HVQuestAgent.OnEventRetrieve] {0}", quest);
        // Each listed quest gets a new record, so a screen that holds an earlier pointer must
        // fetch it again to see the new data. Quests missing from the list stay in the dictionary.
        QuestDataDict[quest.QuestId] = std::make_shared<HVQuestInfoData>(quest);
    }
    OnQuestListEvent();
}

void HVQuestAgent::OnEventNextQuestTime(const DateTime& time) {
    NextQuestTime = time;
    Log().Debug("[HVQuestAgent.OnEventNextQuestTime] {0}", time);
    OnNextQuestTimeEvent();
}

void HVQuestAgent::OnEventGetChangeQuestPeriod(const DateTime& lastChange, const DateTime& start, const DateTime& end) {
    Log().Debug("[HVQuestAgent.OnEventGetChangeQuestPeriod] startTime = {0}", lastChange);
    Log().Debug("[HVQuestAgent.OnEventGetChangeQuestPeriod] endTime = {0}", start);
    LastChangeQuestTime = lastChange;
    ChangeQuestPeriodStart = start;
    ChangeQuestPeriodEnd = end;
    OnChangeQuestTimeEvent();
}

void HVQuestAgent::OnEventChangeQuest(const HVQuestInfoData& record) {
    Log().Debug("[HVQuestAgent.OnEventChangeQuest] {0}", record.QuestId);
    const auto quest = std::make_shared<HVQuestInfoData>(record);
    // Zero when no exchange was noted; listeners then get 0 as the old id.
    const int32_t oldId = std::exchange(_changeId, 0);
    OnEventChangeQuestEvent(oldId, quest);
    // Erase before insert: if quest 7 is exchanged for a record that is again number 7, the other
    // order would delete the new quest.
    QuestDataDict.erase(oldId);
    QuestDataDict[record.QuestId] = quest;
}

void HVQuestAgent::OnEventNewQuest(const HVQuestInfoData& record) {
    Log().Debug("[HVQuestAgent.OnEventNewQuest] {0}", record.QuestId);
    const auto quest = std::make_shared<HVQuestInfoData>(record);
    // Stored before the event, so a listener finds the quest in QuestDataDict already. A record
    // with a known id replaces the pointer and leaves the old record to those who still hold it.
    QuestDataDict[record.QuestId] = quest;
    OnEventNewQuestEvent(quest);
}

void HVQuestAgent::OnEventProgress(int32_t questId, int32_t progress) {
    Log().Debug("[HVQuestAgent.OnEventProgress] questId = {0}", questId);
    Log().Debug("[HVQuestAgent.OnEventProgress] progress = {0}", progress);
    // The record in QuestDataDict is not touched here. It is shared through its pointer, so
    // progress that a listener writes into it is seen by all holders.
    OnEventQuestProgress(questId, progress);
}

}  // namespace Tavro::Gameplay::Halvane
