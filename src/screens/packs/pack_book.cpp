#include "screens/packs/pack_book.h"

#include <algorithm>
#include <string>
#include <utility>

#include "engine/animation/animator.h"
#include "engine/animation/state_behaviour.h"
#include "engine/core/scene_object.h"
#include "engine/core/type_registry.h"
#include "engine/render/camera.h"
#include "engine/render/render_system.h"
#include "foundation/clock.h"
#include "framework/debug_logger.h"
#include "framework/object_extension.h"
#include "ui/view/ui_safe_set.h"

namespace Tavro::Gameplay::Halvane {

void UIBoosterPackAnimator::OnCreate() {
    for (Engine::Animator* book : Object().GetAllInChildren<Engine::Animator>(/*includeInactive=*/true))
        _books.emplace_back(book);
}

void UIBoosterPackAnimator::OnDisable() {
    for (const auto& book : _books)
        UISafeSet::SetActive(book, false);
}

Engine::SceneObject* UIBoosterPackAnimator::Book() const { return _book ? &_book->Object() : nullptr; }

void UIBoosterPackAnimator::SetBook(int index) {
    if (static_cast<size_t>(index) >= _books.size())
        Framework::DebugLogger::LogError("Argument out of range. index:{0}", index);
    if (_books.empty()) return;
    UISafeSet::SetActive(_book, false);
    _book = _books[std::min(static_cast<size_t>(index), _books.size() - 1)];
    Book()->SetActive(true);

    if (!_camera) return;
    if (Engine::SceneObject* stand = Framework::GameObjectExtension::GetGameObjectByName(*Book(), "Camera"))
        _camera->Object().SetParent(stand, /*keepWorldPose=*/false);
    constexpr float tallFieldOfView = 70;
    const auto screen = Engine::RenderSystem::Current().Size();
    if (screen.y >= 2 * screen.x) _camera->FieldOfView = tallFieldOfView;
}

void UIBoosterPackAnimator::SetShowLength(int length) {
    if (_book) _book->SetInteger("ShowLength", length);
}

void UIBoosterPackAnimator::SetPress(bool isPressed) {
    if (!_book) return;
    _isPressed = isPressed;
    _book->SetBool("Press", isPressed);
    _book->SetFloat("PlaySpeed", isPressed ? 0.5f : -1);
    if (isPressed) return;
    _holdTime = 0;
    _book->SetFloat("HoldTime", 0);
    _isChanged = false;
    const Engine::AnimatorStateInfo state = _book->CurrentState();
    if (state.IsName("Book_Hold") && state.NormalizedTime > 1) _book->Play("Book_Hold", 0, 1);  // back from its end
}

void UIBoosterPackAnimator::OnUpdate() {
    if (!_isPressed || !_book) return;
    _holdTime += Foundation::Clock::Current().DeltaTime();
    _book->SetFloat("HoldTime", _holdTime);
    if (_holdTime > _bookEffectChangeTime && !std::exchange(_isChanged, true)) _onBookEffectChange();
}

void UIBoosterPackAnimator::TriggerReleaseOnBook() {
    if (_book) _book->SetTrigger("ReleaseOnBook");
}

void UIBoosterPackAnimator::TriggerPlayback() {
    if (_book) _book->SetTrigger("Playback");
}

void UIBoosterPackAnimator::TriggerOpenBookEffect(int length) {
    _openBookEffectAnimator->SetInteger("ShowLength", length);
    _openBookEffectAnimator->SetTrigger("Open");
}

void UIBoosterPackAnimator::Describe(Engine::Type<UIBoosterPackAnimator>& type) {
    type.Fields(TAVRO_MEMBERS(UIBoosterPackAnimator, _camera));
    type.Required(TAVRO_MEMBERS(UIBoosterPackAnimator, _openBookEffectAnimator));
    type.Fields(TAVRO_MEMBERS(UIBoosterPackAnimator, _bookEffectChangeTime, _onBookEffectChange));
}

void ClipEventRelay::Relay(const std::string& operation) {
    Engine::SceneObject* above = Object().Parent();
    while (above && !above->Call(operation))
        above = above->Parent();
}

void ClipEventRelay::Describe(Engine::Type<ClipEventRelay>& type) { type.Operation("Relay", &ClipEventRelay::Relay); }

}  // namespace Tavro::Gameplay::Halvane
