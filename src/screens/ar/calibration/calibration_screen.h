#pragma once

#include "engine/core/scene_event.h"
#include "records/match_records.h"
#include "ui/view/ui_base.h"

namespace Tavro::Gameplay::Halvane {
class UIMessageHelper;
}

namespace Tavro::Gameplay::AR {

class ARInitializer;

/// The screen on which the field is put on a table before a free match.
class UIARCalibrateHelper : public Halvane::UIHelper {
public:
    /// With every answer to a cancel, and when a match is refused.
    Engine::SceneEvent<> OnCancalMatchEvent;

    void Start() override;

    void GoMatchBattle();
    void CancelMatchBattle();
    void FakePlaneClick();
    void OpenAuxCalibrate();
    void SetARMode(bool isOn) { TriggerARMode(isOn); }
    static void TriggerARMode(bool isOn);

    void RotateRightButtonDown() { Press(_rotate, -1); }
    void RotateLeftButtonDown() { Press(_rotate, +1); }
    void RotateButtonUp() { Reset(_rotate); }
    void ZoomInButtonDown() { Press(_zoom, +1); }
    void ZoomOutButtonDown() { Press(_zoom, -1); }
    void ZoomButtonUp() { Reset(_zoom); }

    static void Describe(Engine::Type<UIARCalibrateHelper>& type);

private:
    /// Two buttons that work against each other, and repeat ever faster while one is held.
    struct HeldPair {
        /// Takes the direction, and how often the pair has sped up.
        void (*Step)(float sign, int accelerations);
        int Sign = 0;  // of the held button; 0 for none
        int Accelerations = 0;
        float PressTime = 0;
        Engine::Routine Hold{};
    };

    void OnCreate() override;
    void OnUpdate() override;
    void OnDestroy() override;

    Engine::Routine WaitForRig(float seconds);
    Engine::Routine Back();
    Engine::Routine EnableTrigger();
    void SetPanicOff();

    void Press(HeldPair& pair, int sign);
    void Reset(HeldPair& pair);
    static Engine::Routine Hold(HeldPair* pair);
    static void RotateButtonPressed(float sign, int accelerations);
    static void ZoomButtonPressed(float sign, int accelerations);
    /// Whether the change was passed on.
    static bool ZoomButtonScale(float change);

    void OnRespMatch(Halvane::HVMatchAck ack);
    void OnRespCancalMatch(Halvane::HVMatchAck ack);

    Engine::Ref<Engine::SceneObject> _auxGroup, _auxButton1, _auxCalibrate, _calStep1, _calStep2;
    /// Placing begins by itself.
    bool _自動開啟AR校正 = true;
    Engine::Ref<Engine::SceneObject> _backButton;  // a button or a toggle
    Engine::Ref<Halvane::UIMessageHelper> _errARMesg, _errCameraAllowMesg;

    float _panicTime = 0, _timer = 0;  // of the search for a plane
    Engine::Ref<ARInitializer> ARInit;
    bool _canSet = false;  // the second step is on show
    HeldPair _rotate{&RotateButtonPressed}, _zoom{&ZoomButtonPressed};
};

/// Shows a screen's AR widgets only where AR can work.
class UIARwidgetCheckHelper : public Engine::Component {
public:
    void SetARMode(bool isOn) { TriggerARMode(isOn); }
    static void TriggerARMode(bool isOn) { UIARCalibrateHelper::TriggerARMode(isOn); }
    void SwitchErrorListObj(bool isActive);

    static void Describe(Engine::Type<UIARwidgetCheckHelper>& type);

private:
    void OnCreate() override;
    void OnStart() override;

    std::vector<Engine::Ref<Engine::SceneObject>> _wigetList, _androidErrorList, _iOSErrorList;
};

}  // namespace Tavro::Gameplay::AR
