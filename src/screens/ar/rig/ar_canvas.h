#pragma once

#include "engine/canvas/button.h"
#include "engine/canvas/input_field.h"
#include "engine/canvas/toggle.h"

namespace Tavro::Gameplay::AR {

/// Hands the widgets of its canvas to the scene's ARInitializer, and ends.
class UIARCanvas : public Engine::Component {
public:
    static void Describe(Engine::Type<UIARCanvas>& type);

private:
    void OnCreate() override;
    void OnPhysicsStep() override { Engine::SceneObject::Destroy(this); }

    Engine::Ref<Engine::Toggle> _switchARCalibration, _switchUseAnchorCenter;
    Engine::Ref<Engine::InputField> _inputField;
    Engine::Ref<Engine::Button> _btnRotateAround, _btnRotateRight, _btnRotateLeft, _btnZoomIn, _btnZoomOut;
};

/// Shows the display scale.
class UIUnitScaleRate : public Engine::Component {
public:
    void ClearInputField(const std::string&);

    static void Describe(Engine::Type<UIUnitScaleRate>& type);

private:
    void OnUpdate() override;

    Engine::Ref<Engine::InputField> _inputField;
    Engine::Ref<Engine::Text> _currentValue;
    bool _divided100 = false;
};

/// A field is placed with the first camp's end towards the player, who learns of their camp only later. For the second
/// camp this turns it round, for as long as the battle lasts. Where nobody has placed a field yet, as before a replay,
/// it begins with the tools for that. Whenever these come up, the hand lets go of its card.
class ARSeat : public Engine::Component {
public:
    /// Whether the player looks from the second camp's end.
    static bool IsAtFarEnd();

    /// The tap that lays the field would play it.
    void LetGoOfCard();

    static void Describe(Engine::Type<ARSeat>& type) { type.Operation("LetGoOfCard", &ARSeat::LetGoOfCard); }

private:
    void OnStart() override { StartRoutine(TakeSeat()); }
    void OnDestroy() override;
    Engine::Routine TakeSeat();

    bool _hasTurned = false;
};

}  // namespace Tavro::Gameplay::AR
