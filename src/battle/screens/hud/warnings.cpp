#include "battle/screens/hud/warnings.h"

#include "battle/screens/sides.h"
#include "battle/session/battle_agent.h"
#include "engine/canvas/text.h"
#include "foundation/clock.h"
#include "framework/message_cmd.h"
#include "media/audio/audio_manager.h"
#include "ui/cards/card.h"
#include "ui/view/ui_safe_set.h"

namespace Tavro::Gameplay::Halvane {

void UIBattleWarning::Describe(Engine::Type<UIBattleWarning>& type) {
    type.Required(TAVRO_MEMBERS(UIBattleWarning, _tweenController, _warning));
    type.Fields(TAVRO_MEMBERS(UIBattleWarning, _audioName));
}

void UIBattleWarning::OnCreate() {
    MessageSystem::MessageCmd::CardEndDrag.AddListener(this, &UIBattleWarning::OnCardEndDrag);
    MessageSystem::MessageCmd::PostBattleFighting.AddListener(
        this, [this](const MessageSystem::ReadyCollector&) { Object().SetActive(false); });
}

void UIBattleWarning::OnStart() { _warning->SetContent({}); }

void UIBattleWarning::OnCardEndDrag(const Engine::Pointer&, ClickResult result) {
    if (result != ClickResult::Fail || !HVBattleAgent::Instance().IsBattleReady()) return;
    auto* hand = PlayersHand();
    const auto* view = hand ? hand->HandCardUI() : nullptr;
    const CardPtr card = view ? view->GetCard(view->CurrentSelect()) : nullptr;
    if (!card || hand->Energy()->CurrentValue() >= static_cast<float>(card->Cost)) return;
    UISafeSet::SetLocalText(_warning, "魔力不足");  // the Chinese text is its own term
    _tweenController->DoRestart();
    if (!_audioName.empty()) Framework::AudioManager::Instance()->PlayOneShot(_audioName);
}

void UIBattleWifiWarning::Describe(Engine::Type<UIBattleWifiWarning>& type) {
    type.Required(TAVRO_MEMBERS(UIBattleWifiWarning, _tweenController));
}

void UIBattleWifiWarning::OnCreate() {
    MessageSystem::MessageCmd::BadConnection.AddListener(this, &UIBattleWifiWarning::BadConnectionAction);
    MessageSystem::MessageCmd::BrocastRemainTime.AddListener(this, [this](float) { OnTick(); });
}

void UIBattleWifiWarning::BadConnectionAction() {
    _tweenController->DoRestart();
    _shownAt = Foundation::Clock::Current().Time();
}

void UIBattleWifiWarning::OnTick() {
    constexpr double ReadingSeconds = 1;  // a link that comes and goes must not make it flash
    if (!_shownAt || Foundation::Clock::Current().Time() < *_shownAt + ReadingSeconds) return;
    _shownAt.reset();
    _tweenController->DoComplete();
}

}  // namespace Tavro::Gameplay::Halvane
