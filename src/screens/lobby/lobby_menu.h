#pragma once

#include <string>
#include <vector>

#include "engine/canvas/rectangle.h"
#include "engine/canvas/toggle.h"

namespace Tavro::Gameplay::Halvane {

/// The bar below the lobby's pages, which stays on the same page as the scroll view. It also answers the back key.
class UILobbyMenu : public Engine::Component {
public:
    int ActiveIndex() const { return _activeIndex; }
    /// It takes no press meanwhile.
    bool IsMoving() const { return _isMoving; }
    void OnClickMenu(int index);
    /// Back to the first page, and from there out of the game.
    void OnClickEscape();

    static void Describe(Engine::Type<UILobbyMenu>& type);

private:
    void OnStart() override;
    void OnLateUpdate() override;
    /// Selects in the frame after the next, when the layout stands.
    void InitLobbyMenu(int index);
    void OnScrollChanged(int index) { OnClickMenu(index); }
    void Animate();
    void SwitchActiveToggleOn();

    // Child i of each belongs to page i; the first child of an entry is its icon. Their tween animations are never
    // played: they say how long widths and icons take, and how large the active icon is.
    Engine::Ref<Engine::SceneObject> _backgroundGroup, _toggleGroup;
    Engine::Ref<Engine::Rectangle> _mask;  // the highlight
    std::string _exitGameTipKey = "HV2/ExitGameHint";

    std::vector<Engine::Ref<Engine::Rectangle>> _toggles, _backgrounds;
    float _activeWidth = 0, _normalWidth = 0, _activeScale = 1;
    float _widthSeconds = 0, _scaleSeconds = 0;
    bool _isMoving = false;
    int _activeIndex = 0, _initIndex = 0;
    int _counter = -1;  // frames until _initIndex is selected
};

/// The number of unread mails, in the text of its object.
class UILobbyMailCount : public Engine::Component {
public:
    static void Describe(Engine::Type<UILobbyMailCount>& type);

private:
    void OnStart() override;
    void Show(int32_t count);

    Engine::Ref<Engine::SceneObject> _mailNotice;
};

}  // namespace Tavro::Gameplay::Halvane
