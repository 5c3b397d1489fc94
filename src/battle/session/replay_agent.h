#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "records/battle_records.h"
#include "records/replay_records.h"
#include "services/game_agent.h"

namespace Tavro::Gameplay::Halvane {

/// Recorded battles: the player's own and the recommended ones. One that is asked for starts as soon as it arrives.
class HVReplayAgent : public GameAgent<HVReplayAgent> {
public:
    using Replays = std::vector<HVReplayMetaInfoData>;

    HVReplayAgent();

    void SendReqRetrieve();
    void SendReqRetrieveRecommanded();
    /// A replay for a page is dropped once the page has gone, however late it comes. The console's has none, and plays.
    void SendReqGetOneReplay(int64_t replayId, const Foundation::Tracked* page = nullptr);
    void OnClientCommand(const ConsoleWords& words);

    // The newest first.
    const Replays& ReplayList() const { return _replayList; }
    const Replays& TopReplayList() const { return _topReplayList; }

    /// A replay's fighters, also in their older layout. Throws a DecodeError for a text that has neither.
    static HVInitInfoData TryUnpack(std::string_view dataString);

    Foundation::Event<> OnRetrieveData;
    Foundation::Event<> OnRetrieveRecommandData;

private:
    void ForgetPlayer() override;
    static Replays NewestFirst(const HVReplayMetaListInfoData& list, std::string_view handler);
    void OnEventRetrieve(const HVReplayMetaListInfoData& list);
    void OnEventRetrieveRecommanded(const HVReplayMetaListInfoData& list);
    void OnRespGetOneReplay(HVReplayAck ack);
    void OnEventGetOneReplay(const HVReplayInfoData& replay);
    /// The server looks for a desync: it wants to know how a battle runs on this machine.
    void OnEventDump(const std::string& replayPack, const std::string& serverDump);

    Replays _replayList, _topReplayList;
    std::map<int64_t, Foundation::Ref<const Foundation::Tracked>> _pages;  // by the replay that each has asked for last
};

}  // namespace Tavro::Gameplay::Halvane
