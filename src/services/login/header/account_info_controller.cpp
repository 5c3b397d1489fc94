/*
 * Keeps a copy of the account values that the agent reports and passes them to two header views,
 * so that a view opened later can be filled from the copy. AccountInfoHelper creates the agent,
 * gives it with the views to AccountInfoController::Init and then tells which parts are active.
 * From there on the agent's events drive the updates: a handler stores its value first and turns
 * to a view second.
 */
#include "services/login/header/account_info_controller.h"

#include "services/login/header/account_title.h"
#include "services/login/header/resource_bars.h"
#include "services/session_owner.h"
#include "tables/battle_rows.h"

namespace Tavro::Gameplay::Core::AccountInfo {

void AccountInfoController::Init(PlayerAccount::AccountInfoAgent& agent, Engine::Ref<IUIAccountInfo> infoUI,
                                 Engine::Ref<IUIAccountResource> resourceUI) {
    // The handlers are added and the views stored before the request goes out, so no answer can
    // come unheard.
    agent.LongInfoRefresh.Add(this, &AccountInfoController::OnLongInfoRefresh);
    agent.StringInfoRefresh.Add(this, &AccountInfoController::OnStringInfoRefresh);
    agent.CheckTimeResponse.Add(this, &AccountInfoController::OnCheckTime);
    _infoUI = infoUI;
    _resourceUI = resourceUI;
    agent.SendPlayerInfoRequest();
    constexpr int32_t rowOfApTime = 7;
    const auto* parameters = AttributeData::ParameterSoParser::Instance();
    // Without the table, the row or a first parameter _apTime stays 0, and at 0 the resource bar
    // adds no points by itself.
    const auto* row = parameters ? parameters->TryGetData(rowOfApTime) : nullptr;
    if (row && !row->Param.empty()) _apTime = row->Param.front();
}

void AccountInfoController::SetUIActive(std::optional<bool> infoUI, std::optional<bool> resourceUI) {
    // An empty optional leaves its part alone. The exchange stores the new state before ShowInfo
    // tests it, so hidden to hidden shows nothing, and a part already shown is not filled again.
    if (infoUI && !std::exchange(_showInfo, *infoUI)) ShowInfo();
    if (resourceUI && !std::exchange(_showResource, *resourceUI)) {
        ShowResources();
        ShowRecovery();
    }
}

void AccountInfoController::OnLongInfoRefresh(Common::PlayerInfoDataPropertyLongType type, int64_t value) {
    using enum Common::PlayerInfoDataPropertyLongType;
    const auto narrow = static_cast<int32_t>(value);
    const auto resources = _showResource ? _resourceUI.Get() : nullptr;
    switch (type) {
        case Level: return LvUpRefresh(narrow);
        case Exp: _exp = narrow; return ShowInfo();
        case PresentHeroID: _heroID = narrow; return;
        // Until a server time has come _timeNow is -1 and the view rejects the pair, so the two
        // times may arrive in either order.
        case APLastRecoverTime: _timeLast = value; return ShowRecovery();
        // Each alone: the view counts its AP up by itself.
        case AP: _ap = narrow; return resources ? resources->SetAP(_ap) : void();
        case APMax: _apMax = narrow; return resources ? resources->SetAPMax(_apMax) : void();
        case Gold: _gold = value; return resources ? resources->SetMoney(_gold) : void();
        case Diamond: _diamond = narrow; return resources ? resources->SetDiamond(_diamond) : void();
        default: return;
    }
}

void AccountInfoController::OnStringInfoRefresh(Common::PlayerInfoDataPropertyStringType type,
                                                const std::string& value) {
    if (type != Common::PlayerInfoDataPropertyStringType::PlayerName) return;
    _playerName = value;
    ShowInfo();
}

void AccountInfoController::OnCheckTime(int64_t time) {
    _timeNow = time;
    // Sent to a hidden view too, because SetAPRecover ties the server's time to the local clock at
    // the moment of the call.
    if (_resourceUI) _resourceUI->SetAPRecover(_timeNow, _timeLast, _apTime);
}

void AccountInfoController::LvUpRefresh(int32_t level) {
    const int32_t before = std::exchange(_lv, level);
    if (const auto* row = RowOfLevel(level)) {
        _apMax = row->MaxAP;
        _expMax = row->RequiredExp;
    }
    ShowInfo();  // its window tells of the AP as they were
    // The window adds the gift by itself, so _ap may grow only after ShowInfo. From level 4 to 5
    // with 30 AP and a gift of 20 in row 4, the window tells 30 and 50, then _ap becomes 50. The
    // first level reported finds before at 0 and brings no gift.
    if (const auto* left = RowOfLevel(level - 1); left && before > 0 && level > before) _ap += left->LevelUpGiveAP;
    ShowResources();
}

void AccountInfoController::ShowInfo() {
    if (!_showInfo || !_infoUI) return;
    _infoUI->SetPlayerName(_playerName);
    _infoUI->SetExp(_exp);
    if (_lv < 1) return;
    _infoUI->SetExpMax(_expMax);
    // The first level shown passes false, so logging in opens no level-up window. Later calls pass
    // true, and the view ignores a level it already has.
    _infoUI->SetLv(_lv, _ap, std::exchange(_showLvUp, true));
}

void AccountInfoController::ShowResources() {
    if (!_showResource || !_resourceUI) return;
    _resourceUI->SetAP(_ap);
    _resourceUI->SetAPMax(_apMax);
    _resourceUI->SetMoney(_gold);
    _resourceUI->SetDiamond(_diamond);
}

void AccountInfoController::ShowRecovery() {
    if (_showResource && _resourceUI) _resourceUI->SetAPRecover(_timeNow, _timeLast, _apTime);
}

void AccountInfoHelper::Describe(Engine::Type<AccountInfoHelper>& type) {
    using Self = AccountInfoHelper;
    type.Inherit<UIScene>();
    type.Fields(TAVRO_MEMBERS(Self, _infoUI, _resourceUI));
    type.Operation("SetAccountUIActive", &Self::SetAccountUIActive);
    type.Operation("SetResourceUIActive", &Self::SetResourceUIActive);
}

void AccountInfoHelper::OnCreate() {
    _accountAgent = std::make_unique<PlayerAccount::AccountInfoAgent>(IGameServerConnection::GameServicePeer());
    _controller.Init(*_accountAgent, _infoUI, _resourceUI);
    _controller.SetUIActive(_infoUI && _infoUI->Object().IsActive(), _resourceUI && _resourceUI->Object().IsActive());
    UIScene::OnCreate();
}

void AccountInfoHelper::SetAccountUIActive(bool isActive) {
    if (!_infoUI) return;
    isActive ? _infoUI->OpenUI() : _infoUI->CloseUI();
    _controller.SetUIActive(isActive, std::nullopt);
}

void AccountInfoHelper::SetResourceUIActive(bool isActive) {
    if (!_resourceUI) return;
    isActive ? _resourceUI->OpenUI() : _resourceUI->CloseUI();
    _controller.SetUIActive(std::nullopt, isActive);
}

}  // namespace Tavro::Gameplay::Core::AccountInfo
