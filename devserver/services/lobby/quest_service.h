#pragma once

#include "devserver/services/game_service.h"

namespace Tavro::DevServer {

/// Deals quests by the calendar, counts what is played, and pays.
class QuestService final : public GameService {
public:
    explicit QuestService(World& world);

    void OnBattleEnded(const BattleReport& report) override;

private:
    Answer Retrieve(const Request& request);
    Answer GetReward(const Request& request);
    Answer ChangeQuest(const Request& request);
    Answer NextQuestTime(const Request& request);
    Answer GetChangeQuestPeriod(const Request& request);
    Answer BuyQuest(const Request& request);
    Answer ProgressByClient(const Request& request);

    /// One for each cycle that has begun since the last, while there is room.
    std::vector<HV::HVQuestInfoData> DealDue(Player& player);
    /// One that the player doesn't hold, of the level that is next in turn.
    std::optional<HV::HVQuestInfoData> Draw(Player& player);
    void Advance(Player& player, const std::function<int32_t(const Rows::QuestAttrData&)>& progressOf);
};

}  // namespace Tavro::DevServer
