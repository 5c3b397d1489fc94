#pragma once

#include <optional>
#include <string>
#include <vector>

#include "records/player_records.h"
#include "services/game_agent.h"

namespace Tavro::Gameplay::Halvane {

/// The head icons that the player owns, and the one that the player shows.
class HVHeadIconAgent : public GameAgent<HVHeadIconAgent> {
public:
    HVHeadIconAgent();

    void SendReqRetrieve();
    void SendReqRead();
    /// The icon is shown at once, before the answer.
    void SendReqSelect(int32_t headIconId);
    void OnClientCommand(const ConsoleWords& words);

    const std::vector<HVHeadIconInfoData>& HeadIconInfos() const { return _headIconInfos; }
    /// The picture's name. It stays when an icon is unknown, and is the former one again after a refusal.
    const std::string& CurrentIcon() const { return _currentIcon; }
    /// The icon's row in the table; 0 after a failure.
    int32_t CurrentIconTableId() const { return _currentIconTableId; }
    void SetCurrentIconTableId(int32_t id);

    Foundation::Event<> OnUpdateHeadIcons;
    /// With the picture's name.
    Foundation::Event<const std::string&> OnSelect;
    Foundation::Event<const HVHeadIconInfoData&> OnNewIcon;

private:
    void OnInit() override;
    void ForgetPlayer() override;
    void OnRespSelect(HVHeadIconAck ack);
    void OnEventRetrieve(const HVHeadIconListInfoData& icons);
    void OnEventAdd(int32_t headIconId);
    void UpdateCurrentHeadIcon();
    void LookUpCurrentIcon();

    std::string _currentIcon;
    std::optional<std::string> _formerIcon;  // while a choice waits for its answer
    int32_t _currentIconTableId = 0;
    std::vector<HVHeadIconInfoData> _headIconInfos;
};

/// Keeps the agent's current icon that of the player's record.
struct HeadIconAdapter {
    static void Init();
    static void OnMiscDataUpdate();
};

}  // namespace Tavro::Gameplay::Halvane
