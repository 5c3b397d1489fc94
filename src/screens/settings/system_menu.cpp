/*
 * Runs the settings screen on one record that outlives it. OpenUI attaches the handlers, loads the
 * record and shows its values; each handler then applies a change at once through the settings
 * helpers. Closing, destroying or signing in again saves. The helpers save their own current
 * values and not the record's fields, so a change has to reach both.
 */
#include "screens/settings/system_menu.h"

#include <optional>

#include "engine/core/game.h"
#include "records/currency.h"
#include "screens/settings/language.h"
#include "services/login/game_server_connection.h"
#include "services/login/member/tavro_member.h"
#include "tables/parameters.h"
#include "ui/view/ui_safe_set.h"

namespace Tavro::Gameplay::Halvane {

using GameModel::LoginSystem::ReloginFor;

namespace {

// Empty until the first Load. The menu's _info points into it, and assigning to a filled optional
// reuses the same object, so the pointer stays valid across saves.
struct KeptMenuInfo {
    std::optional<UISystemMenuInfo> Info;
};

bool IsAccountBound() { return Brakk::Member::TavroMember::Current().IsBind; }

}  // namespace

UISystemMenuInfo& UISystemMenuInfo::Load() {
    auto& info = Engine::Game::Current().System<KeptMenuInfo>().Info;
    // Read from the settings only once, so a volume or level that is later changed outside the
    // menu doesn't show up here. GetSoundVolume gives 0 for a missing bus.
    if (!info) {
        info = UISystemMenuInfo{.SoundbackGround = SoundSettingHelper::GetSoundVolume(SoundType::Music),
                                .SoundEffect = SoundSettingHelper::GetSoundVolume(SoundType::SFX),
                                .SoundVoice = SoundSettingHelper::GetSoundVolume(SoundType::Voice),
                                .ViewQuality = QualitySettingHelper::GetQuality(),
                                .NotisIsOpen = &NotificationSettingHelper::GetNotisIsOpen()};
    }
    info->LangKey = LanguageSettingHelper::GetCurrentLan();  // the login's pop-up changes it too
    return *info;
}

void UISystemMenuInfo::Save(const UISystemMenuInfo& info) {
    // The menu passes the record itself, for which this assignment changes nothing.
    Engine::Game::Current().System<KeptMenuInfo>().Info = info;
    SoundSettingHelper::Save();
    QualitySettingHelper::Save();
    LanguageSettingHelper::Save();
    NotificationSettingHelper::Save();  // last, as it flushes the store
}

void UILanButton::Describe(Engine::Type<UILanButton>& type) {
    type.Fields(TAVRO_MEMBERS(UILanButton, LanKey));
    // Refresh uses both without a null check.
    type.Required(TAVRO_MEMBERS(UILanButton, Btn, CheckMark));
}

void UILangSwitch::Init(std::function<std::string()> getLanKey) {
    GetLankeyFunc = std::move(getLanKey);
    Refresh(GetLankeyFunc());
}

void UILangSwitch::Refresh(const std::string& lanKey) {
    for (const auto& button : LanBtns) {
        button->CheckMark->Object().SetActive(button->LanKey == lanKey);
        // Refresh runs at Init and whenever the object is enabled; without clearing, one click
        // would announce the language several times. Handlers that others have added to the button
        // go too.
        button->Btn->OnClick.Clear();
        // The key is copied, so a later change of LanKey takes effect only with the next Refresh.
        button->Btn->OnClick.Add(this, [this, key = button->LanKey] { OnSelectLan(key); });
    }
}

void UILangSwitch::Describe(Engine::Type<UILangSwitch>& type) { type.Fields(TAVRO_MEMBERS(UILangSwitch, LanBtns)); }

void UISystemMenu::Start() {
    ShowBoundReward();
    OpenUI();
}

void UISystemMenu::ShowBoundReward() {
    const auto currency = AttributeData::FindParameter(_boundRewardKey, 0);
    const auto amount = AttributeData::FindParameter(_boundRewardKey, 1);
    // Both the currency and the amount are needed; with one missing, neither text is touched.
    if (!currency || !amount) return;
    UISafeSet::SetLocalText(_currencyLocText, Foundation::EnumName(static_cast<HVCurrencyType>(*currency)));
    UISafeSet::SetText(_priceLocText, *amount);
}

void UISystemMenu::OpenUI() {
    UIHelper::OpenUI();
    // Opening can happen more than once, and a handler attached twice would run twice for each
    // change.
    DetachHandlers();
    _soundBgmSilder->OnValueChanged.Add(this, &UISystemMenu::OnMusicChanged);
    _soundEffectSilder->OnValueChanged.Add(this, &UISystemMenu::OnEffectsChanged);
    _soundVoiceSilder->OnValueChanged.Add(this, &UISystemMenu::OnVoiceChanged);
    _qualityLowToggle->OnValueChanged.Add(this, &UISystemMenu::OnLowToggled);
    _qualityMediumToggle->OnValueChanged.Add(this, &UISystemMenu::OnMediumToggled);
    _rewardNotiToogle->OnValueChanged.Add(this, &UISystemMenu::OnNotiToggled<NotiType::RewardNoti>);
    _missonNotiToogle->OnValueChanged.Add(this, &UISystemMenu::OnNotiToggled<NotiType::MissionNoti>);
    _guildNotiToggle->OnValueChanged.Add(this, &UISystemMenu::OnNotiToggled<NotiType::GuildNoti>);
    _loginNotiToogle->OnValueChanged.Add(this, &UISystemMenu::OnNotiToggled<NotiType::LoginNoti>);
    _backToLoginBtn->OnClick.Add(this, &UISystemMenu::BackToLogin);
    _uiLanSwitch->OnSelectLan.Add(this, &UISystemMenu::OnSelectLanguage);
    _uiCheckLanguage->OnConfrimClick.Add(this, &UISystemMenu::OnConfirmLanguage);

    // Has to be set before the controls get their values: the handlers are already attached and
    // write through _info, should setting a value raise a change.
    _info = &UISystemMenuInfo::Load();
    _soundBgmSilder->SetValue(_info->SoundbackGround);
    _soundEffectSilder->SetValue(_info->SoundEffect);
    _soundVoiceSilder->SetValue(_info->SoundVoice);
    if (_info->ViewQuality == QualityLevel::Low) _qualityLowToggle->SetIsOn(true);
    if (_info->ViewQuality == QualityLevel::Medium) _qualityMediumToggle->SetIsOn(true);
    _rewardNotiToogle->SetIsOn(_info->NotisIsOpen->at(NotiType::RewardNoti));
    _missonNotiToogle->SetIsOn(_info->NotisIsOpen->at(NotiType::MissionNoti));
    _guildNotiToggle->SetIsOn(_info->NotisIsOpen->at(NotiType::GuildNoti));
    _loginNotiToogle->SetIsOn(_info->NotisIsOpen->at(NotiType::LoginNoti));
    // The key is read at each call, so a switch that is enabled again marks the language that is
    // current then.
    _uiLanSwitch->Init([this] { return _info->LangKey; });
    UISafeSet::SetActive(_arLinkBtn, false);
    UISafeSet::SetActive(_boundRewardUI, !IsAccountBound());
}

void UISystemMenu::CloseUI() {
    // Detached first, so that nothing the closing does to the controls can change the settings.
    // The screen must have been opened before, since _info is used unchecked.
    DetachHandlers();
    UISystemMenuInfo::Save(*_info);
    UIHelper::CloseUI();
}

void UISystemMenu::OnDestroy() {
    // Null if the screen goes before it was ever opened. After CloseUI the record is saved a
    // second time.
    if (_info) UISystemMenuInfo::Save(*_info);
}

void UISystemMenu::ToggleScroll() {
    if (_infoScroll) _infoScroll->Object().SetActive(!_infoScroll->Object().IsActiveSelf());
}

void UISystemMenu::OnClickProblemReport(Framework::SceneAdditiveHelper* toReport) {
    // Where no tip is assigned, a guest goes on to the report too.
    if (!IsAccountBound() && _notBoundTipUI) return _notBoundTipUI->SetActive(true);
    if (toReport) toReport->DoForward();
}

// Mirrors the list in OpenUI pair by pair. A handler added only there would pile up with each
// opening.
void UISystemMenu::DetachHandlers() {
    _soundBgmSilder->OnValueChanged.Remove(this, &UISystemMenu::OnMusicChanged);
    _soundEffectSilder->OnValueChanged.Remove(this, &UISystemMenu::OnEffectsChanged);
    _soundVoiceSilder->OnValueChanged.Remove(this, &UISystemMenu::OnVoiceChanged);
    _qualityLowToggle->OnValueChanged.Remove(this, &UISystemMenu::OnLowToggled);
    _qualityMediumToggle->OnValueChanged.Remove(this, &UISystemMenu::OnMediumToggled);
    _rewardNotiToogle->OnValueChanged.Remove(this, &UISystemMenu::OnNotiToggled<NotiType::RewardNoti>);
    _missonNotiToogle->OnValueChanged.Remove(this, &UISystemMenu::OnNotiToggled<NotiType::MissionNoti>);
    _guildNotiToggle->OnValueChanged.Remove(this, &UISystemMenu::OnNotiToggled<NotiType::GuildNoti>);
    _loginNotiToogle->OnValueChanged.Remove(this, &UISystemMenu::OnNotiToggled<NotiType::LoginNoti>);
    _backToLoginBtn->OnClick.Remove(this, &UISystemMenu::BackToLogin);
    _uiLanSwitch->OnSelectLan.Remove(this, &UISystemMenu::OnSelectLanguage);
    _uiCheckLanguage->OnConfrimClick.Remove(this, &UISystemMenu::OnConfirmLanguage);
}

void UISystemMenu::OnLowToggled(bool isOn) {
    // Switching one toggle off is ignored, since the level comes from the one that is switched on.
    // The assignment updates the record and hands the same value to the renderer.
    if (isOn) QualitySettingHelper::SetQuality(_info->ViewQuality = QualityLevel::Low);
}

void UISystemMenu::OnMediumToggled(bool isOn) {
    if (isOn) QualitySettingHelper::SetQuality(_info->ViewQuality = QualityLevel::Medium);
}

void UISystemMenu::OnSelectLanguage(const std::string& lanKey) {
    // Only remembered until the player confirms, so backing out leaves the record and the texts as
    // they were.
    _selectLangKey = lanKey;
    _uiCheckLanguage->Object().SetActive(true);
}

void UISystemMenu::OnConfirmLanguage() {
    _info->LangKey = _selectLangKey;
    // SetLan has to run before the save, which writes the helper's current key and not LangKey.
    LanguageSettingHelper::SetLan(_info->LangKey);
    SaveAndRelogin(ReloginFor::Restarting);
}

void UISystemMenu::BackToLogin() { SaveAndRelogin(ReloginFor::Switching); }
void UISystemMenu::LinkAccount() { SaveAndRelogin(ReloginFor::Linking); }

void UISystemMenu::SaveAndRelogin(ReloginFor purpose) {
    // Saved before the relogin is asked for, so that the choice is kept even if the screen goes
    // away with it.
    UISystemMenuInfo::Save(*_info);
    GameModel::LoginSystem::GameServerConnection::Instance()->Relogin(purpose);
}

void UISystemMenu::Describe(Engine::Type<UISystemMenu>& type) {
    type.Inherit<UIHelper>();
    // OpenUI and DetachHandlers use these without a null check, so a control that is added there
    // belongs in this list too.
    type.Required(TAVRO_MEMBERS(UISystemMenu, _soundBgmSilder, _soundEffectSilder, _soundVoiceSilder,
                                _qualityMediumToggle, _qualityLowToggle, _uiCheckLanguage, _uiLanSwitch,
                                _backToLoginBtn, _rewardNotiToogle, _missonNotiToogle, _guildNotiToggle,
                                _loginNotiToogle));
    type.Fields(TAVRO_MEMBERS(UISystemMenu, _problemReporterBtn, _faqBtn, _boundRewardUI, _notBoundTipUI, _priceLocText,
                              _currencyLocText, _staffBtn, _arLinkBtn, _infoScroll));
    type.Operation("ToggleScroll", &UISystemMenu::ToggleScroll).Operation("LinkAccount", &UISystemMenu::LinkAccount);
    type.Operation("OnClickProblemReport", &UISystemMenu::OnClickProblemReport);
}

}  // namespace Tavro::Gameplay::Halvane
