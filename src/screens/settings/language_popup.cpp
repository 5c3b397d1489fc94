/*
 * Fills the buttons with the configured language names and, on a click, finds the language again
 * by the text on the label. The texts switch first, and the name they then report is saved as the
 * player's choice.
 */
#include "screens/settings/language_popup.h"

#include "engine/store/settings_store.h"
#include "engine/text/localisation.h"
#include "flow/machine/game_flow.h"
#include "screens/settings/language.h"

namespace Tavro::Gameplay::Halvane {

void UIPopupLocalization::OnStart() {
    const auto& sets = VocraLanguageConfig::Instance().LanguageSet;
    // The shorter list sets the limit: with five languages and three labels, the last two
    // languages aren't shown.
    for (size_t i = 0; i < sets.size() && i < LanguageUIText.size(); ++i) {
        if (LanguageUIText[i]) LanguageUIText[i]->SetContent(sets[i].LanguageUIText);
    }
}

void UIPopupLocalization::SetLocalization(Engine::Text* label) {
    if (label && VocraUtility::SetLocalizationByLanguageUIText(label->Content())) {
        LanguageSettingHelper::SetLan(Engine::Localisation::Current().CurrentLanguage().Name);
        LanguageSettingHelper::Save();
        Engine::SettingsStore::Current().Flush();
    }
    // Runs even if no language matched; nothing new is saved then.
    Core::GameFlow::Controller()->SetTrigger(Core::GameFlow::Relogin);
    UnloadSceneAsync();
}

void UIPopupLocalization::Describe(Engine::Type<UIPopupLocalization>& type) {
    type.Inherit<UIScene>();
    type.Fields(TAVRO_MEMBERS(UIPopupLocalization, LanguageUIText));
    type.Operation("SetLocalization", &UIPopupLocalization::SetLocalization);
}

}  // namespace Tavro::Gameplay::Halvane
