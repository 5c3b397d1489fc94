/*
 * Plays the opening of the title and tells the flow when it may go on. OnCreate starts the title
 * at once, or on a first run the world view, whose finish operation then starts it. The logo's
 * finish operation shows the tap button, and a tap sets the flow's bool; OnStart sets it without a
 * tap when the flow resumes.
 */
#include "flow/title/ui_patch_checking_helper.h"

#include "engine/canvas/button.h"
#include "engine/render/render_system.h"
#include "engine/store/settings_store.h"
#include "flow/machine/game_flow.h"

namespace Tavro::Gameplay::Halvane {

void UIPatchCheckingHelper::Describe(Engine::Type<UIPatchCheckingHelper>& type) {
    using Self = UIPatchCheckingHelper;
    type.Required(TAVRO_MEMBERS(Self, _animator, _worldViewAnimator, _tapToStart, _dataCheckingText));
    type.Operation("OnWorldViewPlayFinish", &Self::OnWorldViewPlayFinish);
    type.Operation("OnLogoAnimFinish", &Self::OnLogoAnimFinish);
}

void UIPatchCheckingHelper::OnCreate() {
    _tapToStart->Object().SetActive(false);
    _dataCheckingText->SetActive(false);
    if (Engine::SettingsStore::Current().GetInt(IsFinishFirstTimeExecution) >= 1) return PlayTitle();
    _worldViewAnimator->Object().SetActive(true);
    _worldViewAnimator->SetTrigger("GoPlay");
}

void UIPatchCheckingHelper::OnWorldViewPlayFinish() {
    _worldViewAnimator->Object().SetActive(false);
    PlayTitle();
    // Stored only after the world view has played to its end, so a game closed halfway shows it
    // again.
    Engine::SettingsStore::Current().SetInt(IsFinishFirstTimeExecution, 1);
}

void UIPatchCheckingHelper::PlayTitle() {
    const glm::ivec2 screen = Engine::RenderSystem::Current().Size();
    _animator->SetTrigger("GoPlay");
    // True once the screen is at least twice as high as wide: 1080 by 2160 passes, 1080 by 1920
    // doesn't.
    _animator->SetBool("IsIPhoneX", screen.y >= 2 * screen.x);
}

void UIPatchCheckingHelper::OnStart() {
    if (const auto* flow = GameFlow::Controller(); flow && flow->GetBool(Core::GameFlow::Resumes)) OnTapToStart();
}

void UIPatchCheckingHelper::OnLogoAnimFinish() {
    _tapToStart->Object().SetActive(true);
    _tapToStart->OnClick.Add(this, &UIPatchCheckingHelper::OnTapToStart);
}

void UIPatchCheckingHelper::OnTapToStart() {
    if (auto* flow = GameFlow::Controller()) flow->SetBool(GameFlow::IsPatchCheckingAnimFinish, true);
}

}  // namespace Tavro::Gameplay::Halvane
