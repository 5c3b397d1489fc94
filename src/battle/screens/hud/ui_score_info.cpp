#include "battle/screens/hud/ui_score_info.h"

#include <cmath>

#include "battle/screens/sides.h"
#include "battle/session/battle_agent.h"
#include "engine/canvas/slider.h"
#include "engine/canvas/text.h"
#include "ui/view/ui_safe_set.h"

namespace Tavro::Gameplay::Halvane {

void UIScoreInfo::Describe(Engine::Type<UIScoreInfo>& type) {
    type.Inherit<SlidingWidget>();
    type.Fields(TAVRO_MEMBERS(UIScoreInfo, _playerScore, _playerSlider, _enemyScore, _enemySlider));
}

void UIScoreInfo::OnUpdate() {
    if (HVBattleAgent::Instance().IsBattleReady()) RefreshScore();
}

void UIScoreInfo::RefreshScore() {
    const TerritoryShares shares = CurrentShares();
    RefreshScoreValue(shares.Own, shares.Other);
}

void UIScoreInfo::RefreshScoreValue(float ownShare, float otherShare) {
    const Engine::Vec2 shares(ownShare, otherShare);
    if (std::exchange(_shownShares, shares) == shares) return;
    UISafeSet::SetText(_playerScore, static_cast<int32_t>(std::nearbyint(ownShare)));  // a half goes to the even side
    UISafeSet::SetText(_enemyScore, static_cast<int32_t>(std::nearbyint(otherShare)));
    if (_playerSlider) _playerSlider->SetValue(ownShare);
    if (_enemySlider) _enemySlider->SetValue(otherShare);
}

}  // namespace Tavro::Gameplay::Halvane
