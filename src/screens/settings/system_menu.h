#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/canvas/button.h"
#include "engine/canvas/canvas_image.h"
#include "engine/canvas/scroll_view.h"
#include "engine/canvas/slider.h"
#include "engine/canvas/text.h"
#include "engine/canvas/toggle.h"
#include "flow/scenes/additive_scenes.h"
#include "screens/notifications/local_notifications.h"
#include "screens/settings/device_settings.h"
#include "ui/dialog/ui_pop_up_two_btn.h"
#include "ui/view/ui_base.h"

namespace Tavro::GameModel::LoginSystem {
enum class ReloginFor;
}

namespace Tavro::Gameplay::Halvane {

/// What the system menu shows.
struct UISystemMenuInfo {
    float SoundbackGround = 1, SoundEffect = 1, SoundVoice = 1;
    QualityLevel ViewQuality = QualityLevel::Medium;
    std::string LangKey;
    /// The live switches.
    NotificationSettingHelper::Switches* NotisIsOpen = nullptr;

    /// The game's record, which the first call fills from the settings.
    static UISystemMenuInfo& Load();
    /// Makes it the game's record, and saves all settings.
    static void Save(const UISystemMenuInfo& info);
};

class UILanButton : public Engine::Component {
public:
    std::string LanKey;
    Engine::Ref<Engine::Button> Btn;
    Engine::Ref<Engine::CanvasImage> CheckMark;

    static void Describe(Engine::Type<UILanButton>& type);
};

/// A button for each language, with a mark on the current one.
class UILangSwitch : public Engine::Component {
public:
    std::vector<Engine::Ref<UILanButton>> LanBtns;
    Engine::Event<const std::string&> OnSelectLan;
    std::function<std::string()> GetLankeyFunc = [] { return std::string(); };

    void Init(std::function<std::string()> getLanKey);
    void Refresh(const std::string& lanKey);

    static void Describe(Engine::Type<UILangSwitch>& type);

private:
    void OnEnable() override { Refresh(GetLankeyFunc()); }
};

/// The settings screen. Changes act at once and are saved when it closes; another language means signing in again.
class UISystemMenu : public UIHelper {
public:
    void Start() override;
    void OpenUI() override;
    void CloseUI() override;
    /// Shows the credits, or hides them.
    void ToggleScroll();
    void LinkAccount();
    /// A guest is asked to bind the account first.
    void OnClickProblemReport(Framework::SceneAdditiveHelper* toReport);

    static void Describe(Engine::Type<UISystemMenu>& type);

private:
    static constexpr char _boundRewardKey[] = "VarskReward";

    /// It may go without being closed: with a lost link, or with the game.
    void OnDestroy() override;
    void ShowBoundReward();
    void DetachHandlers();
    void OnMusicChanged(float volume) {
        SoundSettingHelper::SetSound(SoundType::Music, _info->SoundbackGround = volume);
    }
    void OnEffectsChanged(float volume) { SoundSettingHelper::SetSound(SoundType::SFX, _info->SoundEffect = volume); }
    void OnVoiceChanged(float volume) { SoundSettingHelper::SetSound(SoundType::Voice, _info->SoundVoice = volume); }
    void OnLowToggled(bool isOn);
    void OnMediumToggled(bool isOn);
    template <NotiType Type>
    void OnNotiToggled(bool isOn) {
        NotificationSettingHelper::SetActive(Type, isOn);
    }
    void OnSelectLanguage(const std::string& lanKey);
    void OnConfirmLanguage();
    void BackToLogin();
    void SaveAndRelogin(GameModel::LoginSystem::ReloginFor purpose);

    Engine::Ref<Engine::Slider> _soundBgmSilder, _soundEffectSilder, _soundVoiceSilder;
    Engine::Ref<Engine::Toggle> _qualityMediumToggle, _qualityLowToggle;
    Engine::Ref<UIPopUpTwoBtn> _uiCheckLanguage;
    Engine::Ref<UILangSwitch> _uiLanSwitch;
    Engine::Ref<Engine::Toggle> _rewardNotiToogle, _missonNotiToogle, _guildNotiToggle, _loginNotiToogle;
    Engine::Ref<Engine::Button> _problemReporterBtn, _faqBtn;
    Engine::Ref<Engine::SceneObject> _boundRewardUI, _notBoundTipUI;
    Engine::Ref<Engine::Text> _priceLocText, _currencyLocText;
    Engine::Ref<Engine::Button> _backToLoginBtn, _staffBtn, _arLinkBtn;
    Engine::Ref<Engine::ScrollView> _infoScroll;

    UISystemMenuInfo* _info = nullptr;  // the game's
    std::string _selectLangKey;
};

}  // namespace Tavro::Gameplay::Halvane
