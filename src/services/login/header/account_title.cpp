/*
 * Shows the account's hero, name, level and experience, and opens a window when the level changes.
 * The setters ignore negative numbers, and the experience bar is redrawn from the last valid pair,
 * whichever of its two values comes first. The window compares the table rows of the shown and the
 * new level, so SetLv opens it before it replaces the shown one.
 */
#include "services/login/header/account_title.h"

#include <algorithm>

#include "engine/canvas/canvas_image.h"
#include "engine/canvas/slider.h"
#include "engine/canvas/text.h"
#include "engine/core/game.h"
#include "engine/core/template.h"
#include "framework/script_localization.h"
#include "ui/popup/pop_up_manager.h"
#include "ui/popup/ui_pop_up_middle_module_config.h"

namespace Tavro::Gameplay::Core::AccountInfo {

const AttributeData::AccountAttrData* RowOfLevel(int32_t level) {
    const auto* table = AttributeData::AccountSoParser::Instance();
    if (!table) return nullptr;
    // A plain search by level, so the rows need no order. The pointer leads into the table, which
    // keeps owning the row.
    const auto row = std::ranges::find(table->Data(), level, &AttributeData::AccountAttrData::Lv);
    return row != table->Data().end() ? &*row : nullptr;
}

void LvUpText::Describe(Engine::Type<LvUpText>& type) {
    type.Fields(TAVRO_MEMBERS(LvUpText, Attr));
    type.Required(TAVRO_MEMBERS(LvUpText, Before, Now));
    type.Fields(TAVRO_MEMBERS(LvUpText, Arrow));
}

void UILvUpWindow::Describe(Engine::Type<UILvUpWindow>& type) {
    type.Inherit<UIPopUpBase>();
    type.Required(TAVRO_MEMBERS(UILvUpWindow, LvUpValue));
}

void UIAccountTitle::Describe(Engine::Type<UIAccountTitle>& type) {
    using Self = UIAccountTitle;
    type.Inherit<UIBase>();
    type.Fields(TAVRO_MEMBERS(Self, _playerIcon));
    type.Required(TAVRO_MEMBERS(Self, _playerNameText, _lvText, _slider, _sliderText));
}

void UIAccountTitle::SetHeroIcon(int32_t id) {
    if (id < 0) return;
    _iconID = id;
    if (!_playerIcon) return;
    if (const auto sprite = Engine::Game::Current().Assets.Load<Engine::Sprite>("Icon/" + std::to_string(id)))
        _playerIcon->SetSprite(sprite);
}

void UIAccountTitle::SetPlayerName(const std::string& name) { _playerNameText->SetContent(name); }

void UIAccountTitle::SetExp(int32_t exp) {
    if (exp >= 0) _exp = exp;
    RefreshBar();
}

void UIAccountTitle::SetExpMax(int32_t expMax) {
    if (expMax >= 0) _maxExp = expMax;
    RefreshBar();
}

void UIAccountTitle::RefreshBar() {
    if (_maxExp <= 0) return;
    // 64 bits keep the product from overflowing, which 32 would not from an exp of 21474837 on.
    // The division drops the remainder: 150 of 400 gives 37.
    const int64_t percent = int64_t{_exp} * 100 / _maxExp;
    _slider->SetValues(0, static_cast<float>(percent));
    _sliderText->SetContent(std::to_string(percent));
}

void UIAccountTitle::SetLv(int32_t lv, int32_t ap, bool showUI) {
    // ShowInfo repeats the level with each change of name or experience; an equal one must end
    // here, or the window would open again.
    if (lv < 0 || lv == _playerLv) return;
    if (showUI) OpenLevelUpWindow(lv, ap);
    _playerLv = lv;
    _lvText->SetContent(std::to_string(lv));
}

void UIAccountTitle::OpenLevelUpWindow(int32_t lv, int32_t ap) const {
    const auto *left = RowOfLevel(_playerLv), *reached = RowOfLevel(lv);
    const auto module = Engine::Game::Current().Assets.Load<Engine::Template>(
        UI::UIPopUpMiddleModuleConfig::Instance().GetModulePrefabPath(UI::PopUpEnum::PopUp::LevelUpWindow));
    // Tested before the clone is made, so no stray window is left behind when a row is missing.
    if (!left || !reached || !module) return;
    auto& window = *module->Clone()->Get<UILvUpWindow>();
    // ap must come without the gift, which is added here.
    const std::pair<int32_t, int32_t> rows[] = {
        {_playerLv, lv}, {ap, ap + left->LevelUpGiveAP}, {left->MaxAP, reached->MaxAP}};
    // A window with fewer than three lines shows only the first rows.
    for (size_t i = 0; i < std::min(std::size(rows), window.LvUpValue.size()); ++i) {
        window.LvUpValue[i].Before->SetContent(std::to_string(rows[i].first));
        window.LvUpValue[i].Now->SetContent(std::to_string(rows[i].second));
    }
    UI::PopUpManager::PopUp(/*haveTitle=*/true, Framework::ScriptLocalization::Get("帳號升級"),
                            &UI::PopUpManager::ClosePopUp, &window, nullptr);
}

}  // namespace Tavro::Gameplay::Core::AccountInfo
