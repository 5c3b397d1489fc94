#pragma once

#include <map>
#include <memory>

#include "records/quest_records.h"
#include "services/game_agent.h"

namespace Tavro::Gameplay::Halvane {

/// The player's quests, and when the next one comes or one may be exchanged. A relogin puts a new agent in its place.
class HVQuestAgent : public GameAgent<HVQuestAgent> {
public:
    /// Screens hold the same records as the agent, and count the progress in them.
    using Quest = std::shared_ptr<HVQuestInfoData>;
    static inline const Foundation::DateTime LongFuture{3000, 1, 1};

    HVQuestAgent();

    void SendReqRetrieve();
    void SendReqGetReward(int32_t questId);
    void SendReqChangeQuest(int32_t questId);
    void SendReqNextQuestTime();
    void SendReqGetChangeQuestPeriod();
    void SendReqBuyQuest();
    /// Progress that only the client can see.
    void SendReqProgressByClient(int32_t questArg);
    void OnClientCommand(const ConsoleWords& words);

    /// No quest was exchanged in this period.
    bool CanChangeQuest() const { return LastChangeQuestTime < ChangeQuestPeriodStart; }

    /// By quest id.
    std::map<int32_t, Quest> QuestDataDict;
    Foundation::DateTime NextQuestTime = LongFuture;
    Foundation::DateTime LastChangeQuestTime, ChangeQuestPeriodStart, ChangeQuestPeriodEnd;

    Foundation::Event<> OnQuestListEvent;
    Foundation::Event<> OnNextQuestTimeEvent;
    Foundation::Event<> OnChangeQuestTimeEvent;
    Foundation::Event<const Quest&> OnEventNewQuestEvent;
    /// With the quest's id. Afterwards the quest is gone, however the claim went.
    Foundation::Event<HVQuestAck, int32_t> OnRespGetRewardEvent;
    /// The old quest's id and the new quest, before the one takes the place of the other.
    Foundation::Event<int32_t, const Quest&> OnEventChangeQuestEvent;
    /// The quest's id and its progress.
    Foundation::Event<int32_t, int32_t> OnEventQuestProgress;

private:
    void OnInit() override;
    void ForgetPlayer() override;
    static void ResetInstance();

    void OnRespGetReward(HVQuestAck ack);
    void OnRespChangeQuest(HVQuestAck ack);
    void OnEventRetrieve(const HVQuestInfoDataList& quests);
    void OnEventNextQuestTime(const Foundation::DateTime& time);
    void OnEventGetChangeQuestPeriod(const Foundation::DateTime& lastChange, const Foundation::DateTime& start,
                                     const Foundation::DateTime& end);
    void OnEventChangeQuest(const HVQuestInfoData& record);
    void OnEventNewQuest(const HVQuestInfoData& record);
    void OnEventProgress(int32_t questId, int32_t progress);

    // Of the last request that was sent: the next answer is taken for its.
    int32_t _rewardId = 0;
    int32_t _changeId = 0;
};

}  // namespace Tavro::Gameplay::Halvane
