/*
 * Checks how a language is picked from a list, where its texts come from and how the choice is
 * kept in a settings store. The same Localisation object goes through the whole test, so each
 * block starts from the language that the one before it left.
 */
#include "engine/text/localisation.h"

#include "engine/store/settings_store.h"
#include "support/headless_game.h"
#include "support/temporary_folder.h"

namespace Tavro::Engine {

TEST(Localisation, FindsLanguagesAndRemembersTheChoice) {
    HeadlessGame game;
    game.Game.Content.Provide("texts/languages.json", R"json([
        {"name": "Latin", "code": "la", "isEnabled": false}, {"name": "Chinese (Traditional)", "code": "zh-TW"
},
        {"name": "English", "code": "en"}, {"name": "Japanese", "code": "ja"}])json");
    game.Game.Content.Provide("texts/test.json", R"({"A/Yes": {"zh-TW": "是", "en": "Yes"}})");
    auto& texts = Localisation::Current();
    EXPECT_EQ(texts.Translate("A/Yes"), "是") << "the first that is enabled";

    // An exact name wins, and a name with another region in brackets falls back to the same
    // language, so "English (Canada)" gives English. Latin is listed but switched off, so asking
    // for it gives the first enabled entry.
    const std::pair<const char*, const char*> cases[] = {{"English", "English"},
                                                         {"English (Canada)", "English"},
                                                         {"Chinese (Simplified)", "Chinese (Traditional)"},
                                                         {"Latin", "Chinese (Traditional)"},
                                                         {"", "Chinese (Traditional)"}};
    for (const auto& [asked, got] : cases)
        EXPECT_EQ(texts.FindLanguage(asked).Name, got) << asked;

    const TemporaryFolder folder;
    SettingsStore store(folder.Path() / "settings.json");
    texts.RememberIn(store);
    EXPECT_FALSE(store.Has(Localisation::SavedLanguageKey));
    texts.SetLanguage("Japanese");
    EXPECT_EQ(store.GetText(Localisation::SavedLanguageKey), "Japanese");
    EXPECT_FALSE(texts.Find("A/Yes")) << "no text in this language";
    texts.SetText("A/Yes", "はい");
    EXPECT_EQ(texts.Translate("A/Yes"), "はい");

    texts.SetLanguage("English");
    // The store is changed behind the object's back: English is current while Japanese is saved,
    // and the second RememberIn has to take up the saved one.
    store.SetText(Localisation::SavedLanguageKey, "Japanese");
    texts.RememberIn(store);
    EXPECT_EQ(texts.CurrentLanguage().Code, "ja");
}

}  // namespace Tavro::Engine
