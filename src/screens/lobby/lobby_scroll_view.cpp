#include "screens/lobby/lobby_scroll_view.h"

#include <algorithm>
#include <cmath>

#include "engine/input/event_system.h"
#include "engine/input/input.h"
#include "engine/render/render_system.h"
#include "flow/scenes/multi_scene_manager.h"
#include "framework/message_cmd.h"
#include "ui/game_system_config.h"

namespace Tavro::Gameplay::Halvane {

namespace {

bool IsLobbyScene(const std::string& name) {
    return std::ranges::count(GameSystemConfig::Instance().LobbyScenes, name) > 0;
}

}  // namespace

void UILobbyScrollView::OnCreate() {
    namespace Cmd = MessageSystem::MessageCmd;
    auto& scenes = Engine::Game::Current().Scenes;
    if (!_camera) _camera = scenes.FindFirst<Engine::Camera>();
    if (!_camera) return SetEnabled(false);

    Cmd::RegisterLobbyCanvas.AddListener(this, &UILobbyScrollView::RegisterCanvas);
    Cmd::UnregisterLobbyCanvas.AddListener(this, [this](int index, Engine::Canvas* canvas) {
        std::erase(_canvases, Page{index, canvas});
    });
    Cmd::RegisterResourceCanvas.AddListener(this, [this](Engine::CanvasGroup* group) { _playerInfoUI = group; });
    Cmd::UnregisterResourceCanvas.AddListener(this, [this](Engine::CanvasGroup* group) {
        if (_playerInfoUI.Get() == group) _playerInfoUI = nullptr;
    });
    Cmd::OnClickLobbyMenu.AddListener(this, &UILobbyScrollView::OnClickMenu);
    Cmd::LobbyAutoScroll.AddListener(this, &UILobbyScrollView::LobbyAutoScroll);
    Cmd::SetLobbyScrollActive.AddListener(this, &UILobbyScrollView::SwitchScrollActive);
    Cmd::OnLoadingSceneStart.AddListener(this, &UILobbyScrollView::CloseScroll);
    Framework::MultiSceneManager::Instance()->AddOnLoadEndDelegates({this, &UILobbyScrollView::OpenScroll});
    scenes.OnLoaded.Add(this, &UILobbyScrollView::OnSceneLoaded);
    scenes.OnUnloaded.Add(this, &UILobbyScrollView::OnSceneUnloaded);
    FollowScreen();
}

void UILobbyScrollView::OnDestroy() {
    if (_scrollActive) Engine::EventSystem::Current().SetEnabled(true);
}

// ---- Pages

void UILobbyScrollView::RegisterCanvas(int index, Engine::Canvas* canvas) {
    if (const Page page{index, canvas}; std::ranges::count(_canvases, page) == 0) _canvases.push_back(page);
    canvas->SetMode(Engine::CanvasMode::Camera);
    canvas->SetCamera(_camera.Get());
    if (index < 0) return;
    _isCanvasUpdate = true;
    _canvasCount = std::max(_canvasCount, index + 1);
}

// A window can change its shape at any time.
void UILobbyScrollView::FollowScreen() {
    const Engine::Vec2 screen(Engine::RenderSystem::Current().Size());
    _screenWidth = screen.x;
    const float width = 2 * _camera->OrthographicSize * screen.x / screen.y;
    if (std::exchange(_cameraWidth, width) == width) return;
    _isCanvasUpdate = true;
    _targetPos = PageX(_menuIndex);
    SetCameraX(_targetPos);
}

void UILobbyScrollView::PlacePages() {
    const Engine::Vec3 eye = _camera->Object().Position();
    for (const auto& [index, canvas] : _canvases) {
        if (index < 0 || !canvas) continue;
        if (canvas->Mode() != Engine::CanvasMode::World) canvas->SetMode(Engine::CanvasMode::World);
        canvas->Object().SetPosition({PageX(index), eye.y, eye.z + canvas->PlaneDistance()});
    }
}

void UILobbyScrollView::ShowPages() {
    for (const auto& [index, canvas] : _canvases) {
        if (index >= 0 && canvas) canvas->SetEnabled(_isMouseDown || _isCameraMoving || index == _menuIndex);
    }
    _isCameraMovingLast = _isCameraMoving;
}

void UILobbyScrollView::OnClickMenu(int index) {
    const auto& tellPage = MessageSystem::MessageCmd::InitLobbyMenu;
    if (index >= 0) {
        _menuIndex = index;
        _targetPos = PageX(index);
    } else if (tellPage.HaveListener()) {
        tellPage.Broadcast(_menuIndex);
    }
}

void UILobbyScrollView::LobbyAutoScroll(int index) {
    _autoScroll = true;
    MessageSystem::MessageCmd::OnLobbyScrollChanged.BroadcastIfHeard(index);
}

// ---- The camera

void UILobbyScrollView::OnLateUpdate() {
    FollowScreen();
    if (std::exchange(_isCanvasUpdate, false)) PlacePages();
    if (!_lobbyActive && !_autoScroll) return;
    MoveCamera();
    if (_isCameraMoving != _isCameraMovingLast) ShowPages();
}

void UILobbyScrollView::MoveCamera() {
    const float from = CameraX();
    if (from == _targetPos) {
        _isCameraMoving = _autoScroll = false;
        return;
    }
    float x = _targetPos;
    if (_isMouseDown) {
        _isCameraMoving = true;
        const float last = PageX(std::max(_canvasCount - 1, 0)), beyond = _outPadding * _cameraWidth;
        if (x < 0 || x > last) x = std::clamp(from + (x - from) * _outSpeed, -beyond, last + beyond);
    } else if (std::abs(_targetPos - from) > _minMove) {
        _isCameraMoving = true;
        x = from + (_targetPos - from) * std::clamp(Foundation::Clock::Current().DeltaTime() * _speed, 0.0f, 1.0f);
    }
    SetCameraX(x);
}

void UILobbyScrollView::SetCameraX(float x) {
    const Engine::Vec3 position = _camera->Object().Position();
    _camera->Object().SetPosition({x, position.y, position.z});
    if (!_playerInfoUI) return;
    const float alpha = std::clamp(1 - x / _cameraWidth, 0.0f, 1.0f);
    _playerInfoUI->SetAlpha(alpha);
    _playerInfoUI->Object().SetActive(alpha > 0);
}

// ---- Swipes

void UILobbyScrollView::OnUpdate() {
    if (!_lobbyActive) return;
    const auto& input = Engine::Input::Current();
    const Engine::Vec2 pointer = input.PointerPosition();
    if (input.PointerWentUp() && _isMouseDown) Release();
    if (input.PointerWentDown() && !_isCameraMoving && IsOverPages(pointer.y)) {
        _lastPos = pointer;
        _isMouseDown = true;
    }
    if (_isMouseDown) Drag(pointer);
}

bool UILobbyScrollView::IsOverPages(float screenY) const {
    const auto corners = _scrollRect->WorldCorners();
    return screenY > corners[0].y && screenY < corners[1].y;
}

void UILobbyScrollView::Drag(const Engine::Vec2& pointer) {
    if (!_scrollActive) {
        if (pointer == _lastPos) return;
        const Engine::Vec2 way = glm::abs(pointer - _lastPos);
        _isMouseDown = _scrollActive = way.x > way.y;  // else the gesture is the page's own
        if (!_scrollActive) return;
        _beginPos = _lastPos.x;
    }
    if (_beginPos && std::abs(pointer.x - *_beginPos) < _activeThreshold) return;
    _beginPos.reset();
    _targetPos = CameraX() - (pointer.x - _lastPos.x) * _cameraWidth / _screenWidth;
    _lastPos = pointer;
    Engine::EventSystem::Current().SetEnabled(false);
}

void UILobbyScrollView::Release() {
    // A tap turns no page, however far from it the camera is after what was tapped has chosen another.
    const bool wasDragged = _scrollActive && !_beginPos;
    const float way = CameraX() - PageX(_menuIndex);
    if (wasDragged && std::abs(way) > _threshold * _cameraWidth)
        _menuIndex = std::clamp(_menuIndex + (way > 0 ? 1 : -1), 0, std::max(_canvasCount - 1, 0));
    MessageSystem::MessageCmd::OnLobbyScrollChanged.BroadcastIfHeard(_menuIndex);
    EndPress();
}

void UILobbyScrollView::EndPress() {
    Engine::EventSystem::Current().SetEnabled(true);
    _targetPos = PageX(_menuIndex);
    _isMouseDown = _scrollActive = false;
}

// ---- On and off

void UILobbyScrollView::SetScrollActive(bool active) {
    EndPress();
    _lobbyActive = active;
    if (active) return;
    SetCameraX(_targetPos);
    _isCameraMoving = false;
    ShowPages();
}

void UILobbyScrollView::OpenScroll() {
    if (_addScenes.empty() && !Engine::Game::Current().Scenes.FindFirst<LobbyScrollLock>()) SetScrollActive(true);
}

void UILobbyScrollView::SwitchScrollActive(bool active) {
    if (active) _addScenes.clear();
    SetScrollActive(active);
}

void UILobbyScrollView::OnSceneLoaded(Engine::Scene& scene, Engine::LoadMode) {
    if (IsLobbyScene(scene.Name())) return;
    SetScrollActive(false);
    _addScenes.push_back(scene.Name());
}

void UILobbyScrollView::OnSceneUnloaded(const std::string& name) {
    if (IsLobbyScene(name)) return;
    const auto open = std::ranges::find(_addScenes, name);
    if (open == _addScenes.end()) return;
    _addScenes.erase(open);
    OpenScroll();
}

void UILobbyScrollView::Describe(Engine::Type<UILobbyScrollView>& type) {
    type.Fields(TAVRO_MEMBERS(UILobbyScrollView, _camera));
    type.Required(TAVRO_MEMBERS(UILobbyScrollView, _scrollRect));
    type.Fields(
        TAVRO_MEMBERS(UILobbyScrollView, _speed, _threshold, _minMove, _outPadding, _outSpeed, _activeThreshold));
    type.Operation("SetScrollActive", &UILobbyScrollView::SetScrollActive);
}

void UILobbyScrollTarget::OnStart() {
    if (auto* canvas = Object().Get<Engine::Canvas>())
        MessageSystem::MessageCmd::RegisterLobbyCanvas.BroadcastIfHeard(_index, canvas);
}

void UILobbyScrollTarget::OnDestroy() {
    MessageSystem::MessageCmd::UnregisterLobbyCanvas.BroadcastIfHeard(_index, Object().Get<Engine::Canvas>());
}

void UILobbyScrollTarget::Describe(Engine::Type<UILobbyScrollTarget>& type) {
    type.Fields(TAVRO_MEMBERS(UILobbyScrollTarget, _index));
}

void LobbyScrollLock::OnEnable() {
    if (auto* pages = Engine::Game::Current().Scenes.FindFirst<UILobbyScrollView>()) pages->SetScrollActive(false);
}

void LobbyScrollLock::OnDisable() {
    if (auto* pages = Engine::Game::Current().Scenes.FindFirst<UILobbyScrollView>()) pages->OpenScroll();
}

}  // namespace Tavro::Gameplay::Halvane
