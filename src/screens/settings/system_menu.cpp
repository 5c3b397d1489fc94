#include "screens/settings/system_menu.h"

#include <optional>

#include "engine/core/game.h"
#include "login/game_server_connection.h"
#include "screens/settings/language.h"

namespace Tavro::Gameplay::Halvane {
namespace {

struct KeptMenuInfo {
    std::optional<UISystemMenuInfo> Info;
};

}  // namespace

UISystemMenuInfo UISystemMenuInfo::Load() {
    auto& info = Engine::Game::Current().System<KeptMenuInfo>().Info;
    if (!info) {
        info = UISystemMenuInfo{.SoundbackGround = SoundSettingHelper::GetSoundVolume(SoundType::Music),
                                .SoundEffect = SoundSettingHelper::GetSoundVolume(SoundType::SFX),
                                .SoundVoice = SoundSettingHelper::GetSoundVolume(SoundType::Voice),
                                .ViewQuality = QualitySettingHelper::GetQuality(),
                                .LangKey = LanguageSettingHelper::GetCurrentLan()};
    }
    return *info;
}

void UISystemMenuInfo::Save(const UISystemMenuInfo& info) {
    Engine::Game::Current().System<KeptMenuInfo>().Info = info;
    SoundSettingHelper::Save();
    LanguageSettingHelper::Save();
    QualitySettingHelper::Save();  // last, as it flushes the store
}

void UILanButton::Describe(Engine::Type<UILanButton>& type) {
    type.Field("LanKey", &UILanButton::LanKey);
    type.Required("Btn", &UILanButton::Btn);
    type.Required("CheckMark", &UILanButton::CheckMark);
}

void UILangSwitch::Init(std::function<std::string()> getLanKey) {
    GetLankeyFunc = std::move(getLanKey);
    Refresh(GetLankeyFunc());
}

void UILangSwitch::Refresh(const std::string& lanKey) {
    for (const auto& button : LanBtns) {
        button->CheckMark->Object().SetActive(button->LanKey == lanKey);
        button->Btn->OnClick.Clear();
        button->Btn->OnClick.Add(this, [this, key = button->LanKey] { OnSelectLan(key); });
    }
}

void UILangSwitch::Describe(Engine::Type<UILangSwitch>& type) { type.Field("LanBtns", &UILangSwitch::LanBtns); }

void UISystemMenu::OpenUI() {
    UIHelper::OpenUI();
    DetachHandlers();
    _soundBgmSilder->OnValueChanged.Add(this, &UISystemMenu::OnMusicChanged);
    _soundEffectSilder->OnValueChanged.Add(this, &UISystemMenu::OnEffectsChanged);
    _soundVoiceSilder->OnValueChanged.Add(this, &UISystemMenu::OnVoiceChanged);
    _qualityLowToggle->OnValueChanged.Add(this, &UISystemMenu::OnLowToggled);
    _qualityMediumToggle->OnValueChanged.Add(this, &UISystemMenu::OnMediumToggled);
    _backToLoginBtn->OnClick.Add(this, &UISystemMenu::SaveAndRelogin);
    _uiLanSwitch->OnSelectLan.Add(this, &UISystemMenu::OnSelectLanguage);
    _uiCheckLanguage->OnConfrimClick.Add(this, &UISystemMenu::OnConfirmLanguage);

    _info = UISystemMenuInfo::Load();
    _soundBgmSilder->SetValue(_info.SoundbackGround);
    _soundEffectSilder->SetValue(_info.SoundEffect);
    _soundVoiceSilder->SetValue(_info.SoundVoice);
    if (_info.ViewQuality == QualityLevel::Low) _qualityLowToggle->SetIsOn(true);
    if (_info.ViewQuality == QualityLevel::Medium) _qualityMediumToggle->SetIsOn(true);
    _uiLanSwitch->Init([this] { return _info.LangKey; });
}

void UISystemMenu::CloseUI() {
    DetachHandlers();
    UISystemMenuInfo::Save(_info);
    UIHelper::CloseUI();
}

void UISystemMenu::DetachHandlers() {
    _soundBgmSilder->OnValueChanged.Remove(this, &UISystemMenu::OnMusicChanged);
    _soundEffectSilder->OnValueChanged.Remove(this, &UISystemMenu::OnEffectsChanged);
    _soundVoiceSilder->OnValueChanged.Remove(this, &UISystemMenu::OnVoiceChanged);
    _qualityLowToggle->OnValueChanged.Remove(this, &UISystemMenu::OnLowToggled);
    _qualityMediumToggle->OnValueChanged.Remove(this, &UISystemMenu::OnMediumToggled);
    _backToLoginBtn->OnClick.Remove(this, &UISystemMenu::SaveAndRelogin);
    _uiLanSwitch->OnSelectLan.Remove(this, &UISystemMenu::OnSelectLanguage);
    _uiCheckLanguage->OnConfrimClick.Remove(this, &UISystemMenu::OnConfirmLanguage);
}

void UISystemMenu::OnLowToggled(bool isOn) {
    if (isOn) QualitySettingHelper::SetQuality(_info.ViewQuality = QualityLevel::Low);
}

void UISystemMenu::OnMediumToggled(bool isOn) {
    if (isOn) QualitySettingHelper::SetQuality(_info.ViewQuality = QualityLevel::Medium);
}

void UISystemMenu::OnSelectLanguage(const std::string& lanKey) {
    _selectLangKey = lanKey;
    _uiCheckLanguage->Object().SetActive(true);
}

void UISystemMenu::OnConfirmLanguage() {
    _info.LangKey = _selectLangKey;
    LanguageSettingHelper::SetLan(_info.LangKey);
    SaveAndRelogin();
}

void UISystemMenu::SaveAndRelogin() {
    UISystemMenuInfo::Save(_info);
    GameModel::LoginSystem::GameServerConnection::Instance()->Relogin();
}

void UISystemMenu::Describe(Engine::Type<UISystemMenu>& type) {
    type.Inherit<UIHelper>();
    type.Required("_soundBgmSilder", &UISystemMenu::_soundBgmSilder);
    type.Required("_soundEffectSilder", &UISystemMenu::_soundEffectSilder);
    type.Required("_soundVoiceSilder", &UISystemMenu::_soundVoiceSilder);
    type.Required("_qualityMediumToggle", &UISystemMenu::_qualityMediumToggle);
    type.Required("_qualityLowToggle", &UISystemMenu::_qualityLowToggle);
    type.Required("_uiCheckLanguage", &UISystemMenu::_uiCheckLanguage);
    type.Required("_uiLanSwitch", &UISystemMenu::_uiLanSwitch);
    type.Required("_backToLoginBtn", &UISystemMenu::_backToLoginBtn);
}

}  // namespace Tavro::Gameplay::Halvane
