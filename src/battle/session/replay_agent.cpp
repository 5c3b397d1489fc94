/*
 * Fetches lists of recorded battles, starts a single one on request, and reruns a battle for the
 * server to compare. For the lists and the single replay, a request is answered first by a code
 * and then by an event that brings the data. The lists are sorted and stored before their
 * listeners are told. A single replay goes to the battle agent, unless the page noted for it in
 * _pages has gone by then.
 */
#include "battle/session/replay_agent.h"

#include <algorithm>

#include "battle/session/battle_agent.h"
#include "foundation/text.h"
#include "records/subsystem_category.h"
#include "services/console/command_router.h"
#include "services/console/console_line.h"
#include "simulation/battle_field.h"
#include "simulation/packed_records.h"

namespace Tavro::Gameplay::Halvane {

HVReplayAgent::HVReplayAgent() : GameAgent(SubsystemCategory::HVReplaySystem) {
    using namespace ReplayCode;
    using HVReplayPayload::Resp;
    // The list answers need no method here, since their data comes with the events. The answer for
    // a single replay has one, because a refusal must end the wait that EventGetOneReplay would
    // otherwise end.
    Handle({
        Answer<Resp>(RespRetrieve, "OnRespRetrieve"),
        Answer<Resp>(RespRetrieveRecommanded, "OnRespRetrieveRecommanded"),
        Answer<Resp>(RespGetOneReplay, "OnRespGetOneReplay", &HVReplayAgent::OnRespGetOneReplay),
        Record(EventRetrieve, "OnEventRetrieve", &HVReplayAgent::OnEventRetrieve),
        Record(EventRetrieveRecommanded, "OnEventRetrieveRecommanded", &HVReplayAgent::OnEventRetrieveRecommanded),
        Record(EventGetOneReplay, "OnEventGetOneReplay", &HVReplayAgent::OnEventGetOneReplay)
            .Answering(ReqGetOneReplay),
        Values(EventDump, "OnEventDump", &HVReplayPayload::EventDump::Parse, &HVReplayAgent::OnEventDump),
    });
}

void HVReplayAgent::ForgetPlayer() {
    _replayList.clear();
    _topReplayList.clear();
    _pages.clear();
}

void HVReplayAgent::SendReqRetrieve() { Request(ReplayCode::ReqRetrieve, "[HVReplayAgent.SendReqRetrive]"); }

void HVReplayAgent::SendReqRetrieveRecommanded() {
    Request(ReplayCode::ReqRetrieveRecommanded, "[HVReplayAgent.SendReqRetrieveRecommanded]");
}

void HVReplayAgent::SendReqGetOneReplay(int64_t replayId, const Foundation::Tracked* page) {
    // Needed before emplace, which leaves an existing entry alone: the page of an older request
    // would stay. It also lets a request without a page play after one that had a page.
    _pages.erase(replayId);
    if (page) _pages.emplace(replayId, page);
    Request(ReplayCode::ReqGetOneReplay, HVReplayPayload::ReqReplayId::Create(replayId),
            "[HVReplayAgent.SendReqGetOneReplay] replayId = {0}", replayId);
}

void HVReplayAgent::OnClientCommand(const ConsoleWords& words) {
    ConsoleLine(words)
        .On("ReqRetrieve", this, &HVReplayAgent::SendReqRetrieve)
        .On("ReqRetrieveRecommanded", this, &HVReplayAgent::SendReqRetrieveRecommanded)
        .On("ReqGetOneReplay", [this](int64_t replayId) { SendReqGetOneReplay(replayId); });
}

// Tries the present layout first and the older one only when that fails to decode. An error from
// UnpackOld is not caught here and reaches the caller.
HVInitInfoData HVReplayAgent::TryUnpack(std::string_view dataString) {
    try {
        return Unpack<HVInitInfoData>(dataString);
    } catch (const Payload::DecodeError&) {
        Log().Warn("[HVReplayAgent.TryUnpack] This is old version replay");
        return UnpackOld(dataString);
    }
}

HVReplayAgent::Replays HVReplayAgent::NewestFirst(const HVReplayMetaListInfoData& list, std::string_view handler) {
    Replays replays = list.DataList;
    Log().Debug("[HVReplayAgent.{0}] =====> dataCount = {1}", handler, replays.size());
    // The loop serves the log alone, so the level is part of its condition: without debug output
    // no result is unpacked.
    for (size_t i = 0; i < replays.size() && Log().Passes(Foundation::LogLevel::Debug); ++i) {
        const auto& replay = replays[i];
        const auto tag = Foundation::Format("[HVReplayAgent.{0}.{1}]", handler, i);
        Log().Debug("{0} ReplayId({1}): {2} VS {3}", tag, replay.ReplayId, replay.PlayerId1, replay.PlayerId2);
        try {
            const auto result = Unpack<HVBattleResult>(replay.ResultData);
            Log().Debug("{0} Winner is {1}, {2} : {3}", tag, replay.WinnerCamp, result.GridP1, result.GridP2);
        } catch (const Payload::DecodeError& error) {
            Log().Debug("{0} Winner is {1}, {2}", tag, replay.WinnerCamp, error.what());
        }
        Log().Debug("{0} Creatime is {1}", tag, replay.CreateTime);
    }
    // Replays of the same time keep the order in which they came: times 10, 30, 30 become 30, 30,
    // 10, with the two 30s not swapped.
    std::ranges::stable_sort(replays, std::greater(), &HVReplayMetaInfoData::CreateTime);
    return replays;
}

void HVReplayAgent::OnEventRetrieve(const HVReplayMetaListInfoData& list) {
    // Stored before the event is raised, so that a listener that reads ReplayList gets the new
    // list.
    _replayList = NewestFirst(list, "OnEventRetrieve");
    OnRetrieveData();
}

void HVReplayAgent::OnEventRetrieveRecommanded(const HVReplayMetaListInfoData& list) {
    _topReplayList = NewestFirst(list, "OnEventRetrieveRecommanded");
    OnRetrieveRecommandData();
}

/// After a yes the replay is still awaited.
void HVReplayAgent::OnRespGetOneReplay(HVReplayAck ack) {
    if (ack != HVReplayAck::Success) StopAwaiting(ReplayCode::ReqGetOneReplay);
}

void HVReplayAgent::OnEventGetOneReplay(const HVReplayInfoData& replay) {
    Log().Debug("[HVReplayAgent.OnEventGetOneReplay]");
    const auto page = _pages.find(replay.ReplayId);
    // No entry means that no page asked, and the replay plays. An entry whose page has gone drops
    // it. The entry itself stays until the same replay is asked for again or the player is
    // forgotten.
    if (page == _pages.end() || page->second) HVBattleAgent::Instance().ReplayStart(replay);
}

void HVReplayAgent::OnEventDump(const std::string& replayPack, const std::string&) {
    // Counted in code points, not bytes, so that no cut falls inside a UTF-8 sequence. A dump of
    // 2500 goes out as 1000, 1000 and 500.
    constexpr size_t pieceLength = 1000;
    std::u32string dump;
    try {
        // Runs the whole battle before anything is sent: a pack that can't be decoded leaves only
        // a log line, and the server gets no start without an end.
        dump = Foundation::ToCodePoints(HVBattleField::RunAndDump(replayPack));
    } catch (const Payload::DecodeError&) {
        return Log().Error("[HVReplayAgent.OnEventDump] Parse failed");
    }
    HVSimpleCmdAgent::Send("DumpClientReplayStart");
    Log().Info("[HVReplayAgent.OnEventDump] length = {0}", dump.size());
    for (size_t at = 0; at < dump.size(); at += pieceLength) {
        HVSimpleCmdAgent::Send(
            Foundation::Format("DumpClientReplayProcessing {0}", Foundation::ToUtf8(dump.substr(at, pieceLength))));
    }
    HVSimpleCmdAgent::Send("DumpClientReplayEnd");
    Log().Info("[HVReplayAgent.OnEventDump] All Msg Sent");
}

}  // namespace Tavro::Gameplay::Halvane
