/*
 * Checks the game's content as a whole by handing files, tables, texts and the program's own
 * source to ContentCheck. One test looks for component types that nothing uses, and another feeds
 * in faulty content to prove that each kind of mistake is reported. The last two run command-line
 * tools and look at their output. Both the built content and the source tree have to be present,
 * since the tests read from each.
 */
#include <cstdlib>
#include <filesystem>

#include "all_content/content_check.h"
#include "engine/animation/state_behaviour.h"
#include "engine/core/template.h"
#include "support/paths.h"
#include "support/run_tool.h"
#include "tools/spare_types.h"

namespace Tavro::Engine {
namespace {

TEST(AllContent, EveryFileLoadsAndAllThatItNamesIsThere) {
    ContentCheck check;
    const auto files = ContentCheck::JsonFiles();
    // With an empty list the loop below would pass without checking a thing.
    ASSERT_GT(files.size(), 100u);
    for (const std::string& file : files)
        check.File(file);
}

TEST(AllContent, EveryPictureModelSceneAndEffectOfTheTablesIsThere) {
    ContentCheck check;
    const std::string ending = "AttrData.xml";
    for (const auto& entry : std::filesystem::directory_iterator(BinaryDir() / "content/tables/AttributeData")) {
        const std::string file = entry.path().filename();
        // Cuts off the ending, so "HeroAttrData.xml" is checked as the table "Hero".
        if (file.ends_with(ending)) check.Table(file.substr(0, file.size() - ending.size()));
    }
}

TEST(AllContent, EveryTermIsWholeInEveryLanguage) { ContentCheck().Texts(); }

TEST(AllContent, TermsAndSoundsThatTheCodeNamesAreThere) {
    ContentCheck check;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(SourceDir() / "src")) {
        if (!entry.is_regular_file()) continue;
        // The path is made relative to the source folder, so a problem names its file the same way
        // on every machine.
        check.Source(Foundation::ReadFile(entry.path()).value(), entry.path().lexically_relative(SourceDir()).string());
    }
}

/// The name that ends there, and the one that begins there, without its namespaces.
std::string_view NameBefore(std::string_view text, size_t end) {
    size_t begin = end;
    // The cast is needed because std::isalnum is undefined for negative values, which a plain char
    // can have for bytes outside ASCII.
    while (begin > 0 && (std::isalnum(static_cast<unsigned char>(text[begin - 1])) || text[begin - 1] == '_'))
        --begin;
    return text.substr(begin, end - begin);
}
std::string_view NameFrom(std::string_view text, size_t begin) {
    size_t end = begin;
    while (end < text.size() &&
           (std::isalnum(static_cast<unsigned char>(text[end])) || text[end] == '_' || text[end] == ':'))
        ++end;
    // The scan forward takes in colons, and the walk back stops at the last of them:
    // "Engine::Text>" is read up to the bracket and gives "Text".
    return NameBefore(text, end);
}

// A type counts as used when its name ends at a quote, a dot or the end of a content file, or when
// the source passes it to a template that does more than look up or register. The component and
// state behaviour types left over must match the list of spare types in both directions, so the
// list can neither miss one nor keep one that came into use.
TEST(AllContent, ComponentsThatNothingUsesAreKnownAsSpare) {
    std::set<std::string, std::less<>> used;
    for (const std::string& file : ContentCheck::JsonFiles()) {
        const std::string text = Foundation::ReadFile(BinaryDir() / "content" / file).value();
        for (size_t at = 1; at <= text.size(); ++at) {
            // "Shelf._unit" in quotes gives both "Shelf" and "_unit". Words that are no types
            // don't matter, since the set is only asked for registered names.
            if (at == text.size() || text[at] == '"' || text[at] == '.') used.emplace(NameBefore(text, at));
        }
    }
    // Whatever else a template does with a type, such as AddComponent<T> or Singleton<T>, makes one or builds upon it.
    const std::set<std::string_view> looksUp = {
        "Get", "GetAll", "GetInChildren", "GetInParents", "GetAllInChildren", "FindFirst", "FindAll",
        "Ref", "Type",   "TypeName",      "Target"};
    for (const auto& entry : std::filesystem::recursive_directory_iterator(SourceDir() / "src")) {
        if (!entry.is_regular_file()) continue;
        const std::string text = Foundation::ReadFile(entry.path()).value();
        for (size_t at = text.find('<'); at != text.npos; at = text.find('<', at + 1)) {
            const auto does = NameBefore(text, at);
            // Registering a type is no use of it, or else each registered type could pass as used.
            // AddComponent begins with the same letters but makes one, so it counts.
            const bool registers = does.starts_with("Add") && does != "AddComponent";
            // Just the first template argument is read. A bracket with no name right before it, as
            // in an include or a spaced comparison, is skipped.
            if (!does.empty() && !registers && !looksUp.contains(does)) used.emplace(NameFrom(text, at + 1));
        }
    }

    ContentCheck check;
    std::set<std::string> unused, spare;
    for (const auto& type : check.Game.Game.Types.All()) {
        if (!type->Create || used.contains(type->Name)) continue;
        // The base can only be asked of an object, because dynamic_cast needs one; that is why
        // types without Create were passed over above.
        const auto made = type->Create();
        if (dynamic_cast<Component*>(made.get()) || dynamic_cast<StateBehaviour*>(made.get()))
            unused.insert(type->Name);
    }
    for (const auto& group : Tools::AllSpareTypes)
        spare.insert(group.Names.begin(), group.Names.end());
    for (const std::string& name : unused)
        EXPECT_TRUE(spare.contains(name))
            << name << " is on no screen: use it, or say in tools/spare_types.h what it is for";
    for (const std::string& name : spare)
        EXPECT_TRUE(unused.contains(name)) << name << " is used, so it no longer belongs in tools/spare_types.h";
}

// Has one required field, so that leaving it out gives a known message. The message uses the
// described name "_unit", not the member's name.
class Shelf : public Component {
public:
    Asset<Template> Unit;
    static void Describe(Type<Shelf>& type) { type.Required("_unit", &Shelf::Unit); }
};

TEST(AllContent, EachMistakeIsFound) {
    ContentCheck check;
    ContentReader& content = check.Game.Game.Content;
    check.Game.Game.Types.Add<Shelf>();
    // Plants the mistakes that the text checks below look for: "Half" has no ja, its zh-TW lacks
    // the placeholder {0}, and "UI/Kit/New" is already a term of texts/kit.json.
    content.Provide("texts/zz.json", R"({"Half": {"en": "{0} left", "zh-TW": "剩下"}, "UI/Kit/New": {"en": "New"}})");
    const auto found = [&](std::string_view problem) {
        // Takes the gathered problems along with the search, so the check has to run again before
        // another problem is looked for, as the loop over Texts does.
        return std::ranges::any_of(check.TakeProblems(),
                                   [&](const std::string& one) { return one.find(problem) != one.npos; });
    };
    const std::pair<const char*, const char*> cases[] = {
        {R"({"Shelf": {}})", "Shelf._unit: this field is required"},
        {R"({"template": "ui/button", "term": "Half"})", "\"Half\" is missing in ja"},
        {R"({"template": "ui/button", "icon": "anvil"})", "no Sprite \"ui/art/icons/anvil\""},
        {R"({"template": "ui/button", "sound": "Gong"})", "no sound \"event:/UI/Gong\""},
        {R"({"Appear": {"sound": "event:/Gong"}})", "no sound \"event:/Gong\""},
        {R"({"template": "models/unicorn"})", "no Template \"models/unicorn\""},
        {R"({"colour": "#22303C"})", "#22303C is no colour of the theme"},
        {R"({"Text": {"style": {"size": 40}}})", "a font size belongs in the theme"},
        {R"({"row": 8, "row": 16})", "\"row\" stands twice"},
    };
    // Each object is tried both as an entry of a scene's list and as a child within a template,
    // since a mistake has to be found in either. The same two file names are provided anew for
    // each case.
    for (const auto& [object, problem] : cases) {
        content.Provide("Scenes/Faulty.json", std::string("[") + object + "]");
        content.Provide("faulty.json", std::string(R"({"children": [)") + object + "]}");
        for (const char* file : {"Scenes/Faulty.json", "faulty.json"}) {
            check.File(file);
            EXPECT_TRUE(found(problem)) << file << ": " << object;
        }
    }
    for (const char* problem : {"has other placeholders in zh-TW", "also stands in texts/kit.json"}) {
        check.Texts();
        EXPECT_TRUE(found(problem)) << problem;
    }
    // The first two hold short names that the check has to turn into paths: "emote_yawn" becomes
    // "sprites/emotes/emote_yawn.png", and "Battle/Pie" becomes "FXMotion/Battle/Pie.json".
    const std::pair<const char*, const char*> names[] = {
        {R"({"_battleEmojis": [{"IconName": "emote_yawn"}]})", "no \"sprites/emotes/emote_yawn.png\""},
        {R"({"List": [{"EffectFlying": "Battle/Pie"}]})", "no \"FXMotion/Battle/Pie.json\""},
        {R"({"Event": "event:/Gong"})", "no sound \"event:/Gong\""},
    };
    for (const auto& [config, problem] : names) {
        content.Provide("HV/Config/EmojiConfig.json", config);
        check.File("HV/Config/EmojiConfig.json");
        EXPECT_TRUE(found(problem)) << config;
    }
    // The source is checked as text, so a lone statement is enough; the second argument is the
    // file name that the problem starts with.
    check.Source(R"(label->SetTerm("Nowhere");)", "a.cpp");
    EXPECT_TRUE(found("a.cpp: the term \"Nowhere\""));
    check.Source(R"(Play("event:/Gong");)", "a.cpp");
    EXPECT_TRUE(found("a.cpp: there is no sound"));
}

TEST(ContentTools, TheScreenshotToolFailsWithItsScene) {
    const TemporaryFolder folder;
    const auto log = folder.Path() / "log", picture = folder.Path() / "shot.png";
    const auto shoot = [&](const std::filesystem::path& content, const std::string& scene, const std::string& more) {
        // The quotes keep a path with spaces together as one argument.
        return RunTool("screenshot", "'" + content.string() + "' " + scene + " '" + picture.string() + "' " + more,
                       log);
    };
    std::filesystem::create_directory(folder.Path() / "Scenes");
    // No component is called Oven, so the tool has to fail and its log has to name the type.
    Foundation::WriteFile(folder.Path() / "Scenes/Broken.json", R"([{"Oven": {}}])");
    EXPECT_FALSE(shoot(folder.Path(), "Broken", ""));
    EXPECT_NE(Foundation::ReadFile(log)->find("Oven"), std::string::npos);
    // Differs from the good run below in nothing but the language, so only that can make it fail.
    EXPECT_FALSE(shoot(BinaryDir() / "content", "KitGallery", "0 90x160 Klingon"));
    // Has to come before the good run, which writes to the same path; here it shows that neither
    // failure left a picture behind.
    EXPECT_FALSE(std::filesystem::exists(picture));
    EXPECT_TRUE(shoot(BinaryDir() / "content", "KitGallery", "0 90x160 ja")) << *Foundation::ReadFile(log);
    EXPECT_TRUE(std::filesystem::exists(picture));
}

TEST(ContentTools, TypesAreListedWithWhatTheirFieldsHold) {
    const TemporaryFolder folder;
    ASSERT_TRUE(RunTool("scene_types", "", folder.Path() / "list"));
    const std::string list = Foundation::ReadFile(folder.Path() / "list").value();
    // The line breaks are part of what is tested: "UIButton" has to begin a line, and nothing may
    // follow the type of the sprite field.
    for (const char* line : {"    anchor: fill", "\nUIButton ", "    sprite: Asset<Sprite>\n", "    term: string\n",
                             "    fit: Shrink | Wrap | Cut\n", "    // in no scene of the game: for broadcasts"})
        EXPECT_NE(list.find(line), list.npos) << line;
}

}  // namespace
}  // namespace Tavro::Engine
