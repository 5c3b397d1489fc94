#pragma once

#include <optional>
#include <string>

#include "engine/canvas/button.h"
#include "engine/canvas/canvas_image.h"
#include "engine/canvas/text.h"
#include "engine/canvas/toggle.h"
#include "foundation/date_time.h"
#include "records/player_records.h"

namespace Tavro::Framework {
class SceneAdditiveHelper;
}

namespace Tavro::Gameplay::Halvane {

class UIMessageHelper;

/// "02:05" for anything from 2 h 4 min 1 s to 2 h 5 min. Whole days are not shown.
std::string CountdownText(Foundation::TimeSpan remaining);

/// The two free rewards of the lobby's first page: the day's, and the one for territory that was coloured in battles.
class UILobbyHelper : public Engine::Component {
public:
    // Each claims its reward, or says in a tip why that can't be done yet.
    void OnClickDailyReward();
    void OnClickGridReward();

    static void Describe(Engine::Type<UILobbyHelper>& type);

private:
    using Part = Engine::Ref<Engine::SceneObject>;
    using Label = Engine::Ref<Engine::Text>;

    struct TimedReward {
        Foundation::DateTime EndTime;  // by the server's local clock
        bool IsReady = false;
        bool IsTipOn = false;        // and for a moment after it has closed
        int64_t MinuteWritten = -1;  // of the countdown
    };

    void OnStart() override;
    void OnUpdate() override;
    void OnLateUpdate() override;

    void TryGetGridRewardParams();
    void OnMiscInfoCallback();
    void ShowDailyReward(int32_t level);
    void ShowGridReward();
    bool IsGridFull() const { return _gridCount >= _gridMax; }
    /// The countdown's new text, when it needs one.
    std::optional<std::string> CountDown(TimedReward& reward);
    void Replay(const Part& animation);
    /// Whether the claim is to be sent.
    bool Press(TimedReward& reward, const Part& tip, bool canClaim);
    void CloseTip(TimedReward& reward, const Part& tip);
    void OnRespGridReward(HVMiscDataAck ack);
    void OnRespReward(HVMiscDataAck ack);

    Part _tipDailyReward, _tipGridReward;
    Engine::Ref<Engine::Toggle> _dailyToggle;
    Label _dailyTimeText, _dailyTimeCenterText;
    Part _dailyIcon1, _dailyIcon2, _dailyIconOff, _dailyResetTween, _dailyReadyTween;
    Part _gridIconGet, _gridIconOn, _gridIconOff, _gridResetTween, _gridReadyTween;
    Label _gridTimeText, _gridCountText, _gridMaxText;
    Engine::Ref<Engine::CanvasImage> _gridProgressImage;
    Engine::Ref<UIMessageHelper> _msgActivateWaitingUI, _msgInactivateWaitingUI;
    Engine::Ref<Framework::SceneAdditiveHelper> _toOpenPack;
    Part _weeklyLoginBtn;
    Engine::Ref<Engine::Button> _dailyButton, _gridButton;
    bool _isTest = false;  // leaves times and counts alone, and schedules no reminders

    bool _hasInit = false;
    TimedReward _daily, _grid;
    int32_t _gridCount = 0, _gridMax = 0;
};

}  // namespace Tavro::Gameplay::Halvane
