#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "engine/animation/tween_animation.h"
#include "engine/canvas/canvas_image.h"
#include "engine/canvas/text.h"
#include "records/currency.h"
#include "ui/view/ui_base.h"

namespace Tavro::Gameplay::Core::PlayerAccount {
class AccountInfoAgent;
}

namespace Tavro::Gameplay::Halvane {

struct HVCurrencyInfoData;

/// Who plays and what they own: head icon, name, rank and the three currencies, kept current. A number that changes
/// counts to its new value. Each of its parts may be missing.
class UITitleHelper : public UIHelper {
public:
    void Start() override;

    const std::string& PlayerName() const { return _playerName; }
    /// The agents learn it too. An empty one is ignored.
    void SetPlayerName(const std::string& name);

    int64_t RankScore() const { return _rankScore; }
    int64_t RankStage() const { return _rankStage; }
    int64_t OrbValue() const { return _orbValue; }
    int64_t DiamondValue() const { return _diamondValue; }
    int64_t GoldValue() const { return _goldValue; }
    void SetRankScore(int64_t value) { Count(_rankScoreText, _rankScore = value); }
    void SetRankStage(int64_t value) { Count(_rankStageText, _rankStage = value); }
    void SetOrbValue(int64_t value) { Count(_orbValueText, _orbValue = value); }
    void SetDiamondValue(int64_t value) { Count(_diamondValueText, _diamondValue = value); }
    void SetGoldValue(int64_t value) { Count(_goldValueText, _goldValue = value); }

    static void Describe(Engine::Type<UITitleHelper>& type);

private:
    using Label = Engine::Ref<Engine::Text>;

    void OnDestroy() override { _accountAgent.reset(); }
    void ShowResources();
    void OnCurrency(const HVCurrencyInfoData& currency);
    void ShowHeadIcon(const std::string& icon);
    void PlayResourceAnim(HVCurrencyType currency);
    /// A value beyond 32 bits leaves the text as it is.
    void Count(const Label& text, int64_t value) const;

    std::shared_ptr<Core::PlayerAccount::AccountInfoAgent> _accountAgent;
    float _tweenDuration = 1;
    Engine::Ref<Engine::CanvasImage> _playerIcon;
    Label _playerNameText, _rankScoreText, _rankStageText, _orbValueText, _diamondValueText, _goldValueText;
    Engine::Ref<Engine::TweenAnimation> _goldAnim, _orbAnim, _diamondAnim;
    std::string _playerName;
    int64_t _rankScore = 0, _rankStage = 0, _orbValue = 0, _diamondValue = 0, _goldValue = 0;
};

}  // namespace Tavro::Gameplay::Halvane
