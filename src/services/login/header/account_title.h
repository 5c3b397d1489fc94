#pragma once

#include <vector>

#include "services/login/header/account_info_controller.h"
#include "tables/account_rows.h"
#include "ui/popup/ui_pop_up_base.h"

namespace Tavro::Engine {
class CanvasImage;
class RangeSlider;
class Text;
}  // namespace Tavro::Engine

namespace Tavro::Gameplay::Core::AccountInfo {

/// Null for a level that the table lacks.
const AttributeData::AccountAttrData* RowOfLevel(int32_t level);

struct LvUpText {
    Engine::Ref<Engine::Text> Attr, Before, Now, Arrow;
    static void Describe(Engine::Type<LvUpText>& type);
};

/// The pop-up's module for a new level.
class UILvUpWindow : public UI::UIPopUpBase {
public:
    /// Level, AP, and the most AP.
    std::vector<LvUpText> LvUpValue;
    static void Describe(Engine::Type<UILvUpWindow>& type);
};

/// The header's part with hero, name, level and experience.
class UIAccountTitle : public UI::UIBase, public IUIAccountInfo {
public:
    int32_t HeroIcon() const { return _iconID; }
    int32_t Exp() const { return _exp; }
    int32_t ExpMax() const { return _maxExp; }

    void SetHeroIcon(int32_t id) override;
    void SetPlayerName(const std::string& name) override;
    void SetExp(int32_t exp) override;
    void SetExpMax(int32_t expMax) override;
    void SetLv(int32_t lv, int32_t ap, bool showUI) override;

    static void Describe(Engine::Type<UIAccountTitle>& type);

private:
    void RefreshBar();
    void OpenLevelUpWindow(int32_t lv, int32_t ap) const;

    Engine::Ref<Engine::CanvasImage> _playerIcon;
    Engine::Ref<Engine::Text> _playerNameText, _lvText, _sliderText;
    Engine::Ref<Engine::RangeSlider> _slider;
    int32_t _iconID = 0, _playerLv = 0, _exp = 0, _maxExp = 5;
};

}  // namespace Tavro::Gameplay::Core::AccountInfo
