#pragma once

#include <map>
#include <vector>

#include "engine/core/component.h"
#include "records/player_records.h"
#include "screens/sign_in/sign_in_day.h"

namespace Tavro::Engine {

class Button;

}  // namespace Tavro::Engine

namespace Tavro::Gameplay::Halvane {

/// A newcomer's seven days. When one is due it stamps and claims it, and can be closed once the reward was shown.
class UIWeeklyLogin : public Engine::Component {
public:
    static void Describe(Engine::Type<UIWeeklyLogin>& type);

private:
    void OnStart() override;
    void LoadDays();
    void RefreshTiles();
    /// Null for a day without a tile or a reward.
    UIWeeklyLoginElement* TileOf(int32_t day) const;
    void Stamp();
    /// Until the answer stops it.
    Engine::Routine Claim();
    void OnAnswer(HVMiscDataAck ack);
    void OfferClose();

    bool isDebug = false;  // made-up days
    int32_t _weeklyEventGroupID = 1;
    Engine::Ref<Engine::Button> _confirmBtn;
    float _delayPlaySignSec = 0.5f;  // only whole seconds count
    std::vector<Engine::Ref<UIWeeklyLoginElement>> _elements;

    int32_t _nextSignDay = 0;
    std::map<int32_t, UIWeeklyLoginInfo> _infos;
};

}  // namespace Tavro::Gameplay::Halvane
