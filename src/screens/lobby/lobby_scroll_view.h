#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/canvas/canvas.h"
#include "engine/canvas/canvas_group.h"
#include "engine/canvas/rectangle.h"
#include "engine/render/camera.h"

namespace Tavro::Gameplay::Halvane {

/// Lays the lobby's pages side by side in the world and pans the camera over them: by a swipe, or as the menu says.
/// While another screen is open over the lobby, it stands still.
class UILobbyScrollView : public Engine::Component {
public:
    int CurrentPage() const { return _menuIndex; }
    bool IsCameraMoving() const { return _isCameraMoving; }
    void SetScrollActive(bool active);
    /// Unless something still stands over the pages.
    void OpenScroll();

    static void Describe(Engine::Type<UILobbyScrollView>& type);

private:
    struct Page {
        int Index;  // below 0: it stays in front of the camera
        Engine::Ref<Engine::Canvas> Canvas;
        bool operator==(const Page&) const = default;
    };

    void OnCreate() override;
    void OnUpdate() override;
    void OnLateUpdate() override;
    void OnDestroy() override;

    void RegisterCanvas(int index, Engine::Canvas* canvas);
    void OnClickMenu(int index);
    void LobbyAutoScroll(int index);
    void CloseScroll(Engine::Canvas*) { SetScrollActive(false); }
    void SwitchScrollActive(bool active);
    void OnSceneLoaded(Engine::Scene& scene, Engine::LoadMode);
    void OnSceneUnloaded(const std::string& name);

    void FollowScreen();
    void PlacePages();
    bool IsOverPages(float screenY) const;
    void Drag(const Engine::Vec2& pointer);
    void Release();
    void EndPress();
    void MoveCamera();
    void ShowPages();
    float CameraX() const { return _camera->Object().Position().x; }
    void SetCameraX(float x);
    float PageX(int index) const { return static_cast<float>(index) * _cameraWidth; }

    Engine::Ref<Engine::Camera> _camera;
    Engine::Ref<Engine::Rectangle> _scrollRect;  // a swipe begins between its lower and upper edge
    float _speed = 10;
    float _threshold = 0.1f;     // the part of a page beyond which a swipe turns it
    float _minMove = 0.01f;      // the camera jumps what is less than this
    float _outPadding = 0;       // how many pages a drag may go beyond the ends
    float _outSpeed = 0.1f;      // and the part of the finger's way that the camera follows there
    float _activeThreshold = 5;  // pixels before a drag moves anything

    std::vector<Page> _canvases;
    bool _isCanvasUpdate = false;         // pages wait to be placed
    std::vector<std::string> _addScenes;  // open over the lobby
    Engine::Ref<Engine::CanvasGroup> _playerInfoUI;
    Engine::Vec2 _lastPos{0};
    std::optional<float> _beginPos;  // until a drag has left the dead zone
    float _targetPos = 0, _screenWidth = 0, _cameraWidth = 0;
    bool _isMouseDown = false;
    bool _scrollActive = false;  // the press is a sideways drag
    bool _isCameraMoving = false, _isCameraMovingLast = false;
    bool _autoScroll = false, _lobbyActive = false;
    int _canvasCount = 0, _menuIndex = 0;
};

/// Makes the canvas of its object a page of the lobby.
class UILobbyScrollTarget : public Engine::Component {
public:
    static void Describe(Engine::Type<UILobbyScrollTarget>& type);

private:
    void OnStart() override;
    void OnDestroy() override;

    int _index = 0;
};

/// Keeps the pages from being swiped while its dialog is open, whatever opens and closes over that.
class LobbyScrollLock : public Engine::Component {
public:
    static void Describe(Engine::Type<LobbyScrollLock>&) {}

private:
    void OnEnable() override;
    void OnDisable() override;
};

}  // namespace Tavro::Gameplay::Halvane
