#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"
#include "records/card_records.h"
#include "records/shop_records.h"
#include "screens/rewards/reward_data.h"
#include "simulation/catalogue/catalogue_enums.h"

namespace Tavro::Gameplay::Halvane {

/// What came out of the last pack, or the last single card, for the screens that show it. It records the server's
/// rewards as long as one of these components exists.
class BoosterPackDataHelper : public Engine::Component {
public:
    static const std::vector<RewardData>& Rewards();
    static std::vector<RewardData> GetRewards(HVRewardType type);
    /// The pictures of the head icons that new cards unlocked.
    static const std::vector<std::string>& HeadIcons();
    static int BookOutfitIndex();
    /// Below 1 the book opens the short way.
    static int ShowLength();
    static HVRarity HighestRarityOfRewards();
    /// As which the closed book glows; drawn anew with every call.
    static HVRarity DisguiseRarityOfRewards();
    /// Afterwards no reward glows rarer than the book did, and one glows like it.
    static void UpdateRewardsDisguiseRarity(HVRarity shown);

    // For the shows. Until they end, rewards that come change nothing here: each waits for a show of its own.
    static void BeginShows();
    /// Goes on to the next one with cards. False while none has come.
    static bool TakeArrival();
    static void EndShows();

    static void ResetData();
    static void Release() { ResetData(); }

    /// Before the card agent has taken the reward's changes.
    void OnReward(const HVCardPackRewardInfoDataList& event);
    void TempAddReward(const HVCardPackRewardInfoData& reward, const HVCardInfoDataWithExtraOrb& change);

    static void Describe(Engine::Type<BoosterPackDataHelper>&) {}

private:
    void OnStart() override;
    void OnDestroy() override;
};

}  // namespace Tavro::Gameplay::Halvane
