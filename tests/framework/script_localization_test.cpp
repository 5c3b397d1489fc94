#include "framework/script_localization.h"

#include "engine/canvas/text.h"
#include "engine/text/localisation.h"
#include "foundation/format.h"
#include "support/headless_game.h"
#include "support/paths.h"

namespace Tavro::Framework {

using namespace ScriptLocalization;

TEST(ScriptLocalizationTest, TermsReadInTheLanguageThatIsCurrentThen) {
    Engine::HeadlessGame game;
    game.Game.Content.AddRoot(SourceDir() / "content");
    auto& localisation = Engine::Localisation::Current();
    localisation.SetLanguage("English");
    EXPECT_EQ(std::string(Error_Login::Disconnected), "The connection was lost.");
    EXPECT_EQ(Foundation::Format("<{0}>", UI_Common::Tips), "<Note>");
    EXPECT_EQ(Get("Unknown/Term"), "");
    EXPECT_EQ(Error_Login::GameServerFull.Path, "Error/Loading/GameServerFull");

    game.Build(R"([{"name": "Title", "Rectangle": {}, "Text": {}, "LocalisedText": {"term": "UI/Popup/Prompt"}}])");
    const auto* title = game.Find("Title")->Get<Engine::Text>();
    EXPECT_EQ(title->Content(), "Message");
    localisation.SetLanguage("Japanese");
    EXPECT_EQ(title->Content(), "メッセージ") << "texts on the screen follow the language";
    EXPECT_EQ(std::string(UI_Popup::Prompt), "メッセージ");
    localisation.SetLanguage("Unknown");
    EXPECT_EQ(localisation.CurrentLanguage().Code, "zh-TW") << "the first one";
}

TEST(ScriptLocalizationTest, EveryTextHasAllLanguages) {
    Engine::HeadlessGame game;
    game.Game.Content.AddRoot(SourceDir() / "content");
    auto& localisation = Engine::Localisation::Current();
    for (const std::string& file : game.Game.Content.List("texts", ".json")) {
        if (file == "languages") continue;
        const auto texts = game.Game.Content.ReadJson("texts/" + file + ".json");
        for (const auto& language : localisation.Languages()) {
            localisation.SetLanguage(language.Name);
            for (const auto& [term, translations] : texts->Members())
                EXPECT_NE(localisation.Find(term), nullptr) << term << " in " << language.Name;
        }
    }
}

}  // namespace Tavro::Framework
