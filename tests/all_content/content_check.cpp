/*
 * Searches the game's content for names that lead nowhere and gathers what it finds as lines of
 * text. The constructor mounts the built content and collects the sound events out of the banks,
 * which the sound checks then look up. File takes one JSON document through Values, which looks at
 * the texts in it, and then through Load, which builds the asset or scene. Table, Source and Texts
 * do the same for attribute tables, source code and translations. Problems stay in the object
 * until TakeProblems hands them out together with logged errors, and what is left at destruction
 * fails the test.
 */
#include "all_content/content_check.h"

#include <filesystem>
#include <map>

#include "app/game_types.h"
#include "engine/animation/animator_asset.h"
#include "engine/canvas/localised_text.h"
#include "engine/core/asset_reader.h"
#include "engine/core/guard.h"
#include "engine/core/scene_reader.h"
#include "engine/sound/sound_bank.h"
#include "engine/text/localisation.h"
#include "foundation/text.h"
#include "foundation/xml.h"
#include "support/paths.h"

namespace Tavro::Engine {

namespace {

namespace fs = std::filesystem;
using Foundation::Json;

/// The numbers of "{0}" and "{1:0.0}".
std::set<char> PlaceholdersOf(const std::string& text) {
    // A set, so that order and repeats do not count: "{0} of {1}" equals "{1}: {0}, {0}".
    std::set<char> numbers;
    for (size_t at = text.find('{'); at != text.npos; at = text.find('{', at + 1)) {
        // One digit is looked at, so "{12}" counts as '1'. For a brace at the very end this reads
        // the string's terminating null, which is no digit.
        if (std::isdigit(static_cast<unsigned char>(text[at + 1]))) numbers.insert(text[at + 1]);
    }
    return numbers;
}

/// A name in a table's column, or in a configuration's field, stands for the file with this before and behind it.
struct Naming {
    // An empty Table marks a field of a configuration or an effect, for which Values calls Named
    // without a table.
    std::string_view Table, Name, Before, Behind;
};
// A name may have several rows, and then all their files must be there: a Monster's ModelId "wolf"
// needs both "models/wolf.json" and "figures/wolf.glb".
constexpr Naming Namings[] = {
    {"MonsterCard", "IconId", "sprites/cards/", ".png"},
    {"MonsterCard", "TipAttrIcon", "sprites/tips/", ".png"},
    {"Spell", "IconId", "sprites/cards/", ".png"},
    {"Spell", "TipAttrIcon", "sprites/tips/", ".png"},
    {"Monster", "ModelId", "models/", ".json"},
    {"Monster", "ModelId", "figures/", ".glb"},
    {"IconAvatar", "IconId", "sprites/heads/", ".png"},
    {"RankSetting", "RankBadgeId", "sprites/ranks/", ".png"},
    {"RankSetting", "FieldId", "sprites/backgrounds/rank_", ".png"},
    {"Product", "Icon", "sprites/goods/", ".png"},
    {"Product", "Package", "sprites/banners/", ".png"},
    {"EventReward", "Icon", "sprites/goods/", ".png"},
    {"CardPackProb", "Icon", "sprites/goods/", ".png"},
    {"Voucher", "IconID", "sprites/currencies/", ".png"},
    {"Scenario", "BattlefieldConcept", "sprites/elements/", ".png"},
    {"Scenario", "Scene", "Scenes/", ".json"},
    {"BattleArtScene", "ScenePath", "Scenes/", ".json"},
    {"FAQ", "Tab", "sprites/help/help_", ".png"},
    {"Quest", "QuestType", "sprites/quests/quest_", ".png"},
    {"", "HalfImage", "sprites/characters/", ".png"},
    {"", "CharacterIcon", "sprites/characters/", ".png"},
    {"", "SimpleIcon", "sprites/elements/", ".png"},
    {"", "HeadIcon", "sprites/heads/", ".png"},
    {"", "SymbolModel", "symbols/", ".json"},
    {"", "FixedElementIcon", "sprites/elements/", ".png"},
    {"", "FixedCurrencyIcon", "sprites/currencies/", ".png"},
    {"", "FixedGuildBadgeIcon", "sprites/guilds/", ".png"},
    {"", "FixedCardBackIcon", "sprites/card_backs/", ".png"},
    {"", "FixedPreloadCardQuality", "sprites/card_quality/", ".png"},
    {"", "IconName", "sprites/emotes/", ".png"},
    {"", "EffectHit", "FXPack/", ".json"},
    {"", "EffectStart", "FXPack/", ".json"},
    {"", "EffectEnd", "FXPack/", ".json"},
    {"", "EffectFlying", "FXPack/", ".json"},
    {"", "EffectFlying", "FXMotion/", ".json"},
    {"", "EffectLink", "FXPack/", ".json"},
    {"", "EffectLink", "FXLink/", ".json"},
    {"", "EffectName", "FXPack/", ".json"},
    {"", "Effect", "", ".json"},
};

/// Whether a text that follows this code is the first argument of a function that takes a term.
bool TakesTerm(std::string_view code) {
    // A later argument has a comma before it and not the bracket, so it is passed over.
    if (!code.ends_with('(')) return false;
    // Cuts the bare function name out, starting the search before the closing bracket: "x =
    // label.SetTerm(" gives "SetTerm(". If nothing separates it, npos + 1 wraps to 0 and the whole
    // code is taken.
    const size_t begins = code.find_last_of(" (.>:{", code.size() - 2) + 1;
    const std::string_view function = code.substr(begins);
    return function.ends_with("Term(") || function.find("Translat") != function.npos;
}

}  // namespace

ContentCheck::ContentCheck() {
    ContentReader& content = Game.Game.Content;
    // Has to come before the banks are read, as ReadBytes gets paths relative to this root.
    content.AddRoot(BinaryDir() / "content");
    RegisterGameTypes(Game.Game.Types);
    for (const auto& entry : fs::recursive_directory_iterator(BinaryDir() / "content")) {
        if (entry.path().extension() != ".bank") continue;
        const auto bank = content.ReadBytes(entry.path().lexically_relative(BinaryDir() / "content").string());
        for (const auto& event : SoundBankContent::Read(*bank).Events)
            _sounds.insert(event->Path);
    }
}

// ADD_FAILURE does not end the test, so all that is left is listed. A test that expects problems
// has to take them before this runs.
ContentCheck::~ContentCheck() {
    for (const std::string& problem : TakeProblems())
        ADD_FAILURE() << problem;
}

std::vector<std::string> ContentCheck::TakeProblems() {
    // The log is emptied as it is taken, so a second call does not tell of the same error again.
    // Entries of other kinds are dropped with it. Errors are added without the test for repeats
    // that Report makes.
    for (const ConsoleEntry& entry : std::exchange(Game.Entries, {})) {
        if (entry.Type == ConsoleEntryType::Exception || entry.Type == ConsoleEntryType::Error)
            _problems.push_back(entry.Text);
    }
    return std::exchange(_problems, {});
}

std::vector<std::string> ContentCheck::JsonFiles() {
    // Sorted, because a directory iterator promises no order.
    std::set<std::string> files;
    for (const auto& entry : fs::recursive_directory_iterator(BinaryDir() / "content")) {
        const fs::path file = entry.path().lexically_relative(BinaryDir() / "content");
        // The build folder also keeps what has since been removed.
        const std::string folder = *file.begin();
        // These are accepted on their presence in the build alone, whereas the rest need a
        // counterpart in the source folder: "ui/button.json" drops out once its source is deleted,
        // "models/wolf.json" does not.
        const bool isMade = folder == "models" || folder == "symbols" || file.stem().string().ends_with("EffectData");
        const bool isCurrent = isMade || fs::exists(SourceDir() / "content" / file);
        if (file.extension() == ".json" && isCurrent) files.insert(file.string());
    }
    return {files.begin(), files.end()};
}

void ContentCheck::Report(const std::string& where, const std::string& problem) {
    const std::string line = where + ": " + problem;
    // The whole line is compared, so a picture missing from ten rows of one table is told once,
    // but once more for another `where`. After TakeProblems the list is empty and the same line
    // can come again.
    if (std::ranges::find(_problems, line) == _problems.end()) _problems.push_back(line);
}

// ---- Single things

void ContentCheck::Term(const std::string& term, const std::string& where) {
    auto& texts = Localisation::Current();
    std::string lacking;
    for (const auto& language : texts.Languages()) {
        if (!language.IsEnabled) continue;
        // Find is asked after each switch of the language, and the last enabled one stays set when
        // the loop ends. Code that runs later and needs a certain language must set it itself.
        texts.SetLanguage(language.Name);
        if (!texts.Find(term)) lacking += " " + language.Code;
    }
    // One line for all languages: with "de" and "fr" lacking it ends in "is missing in de fr".
    if (!lacking.empty()) Report(where, "the term \"" + term + "\" is missing in" + lacking);
}

void ContentCheck::Picture(const std::string& path, const std::string& where) {
    // Takes the path without its extension, unlike the rows of Namings, which bring their own.
    if (!Game.Game.Content.Exists(path + ".png")) Report(where, "there is no picture \"" + path + "\"");
}

void ContentCheck::Sound(const std::string& path, const std::string& where) {
    if (!_sounds.contains(path)) Report(where, "there is no sound \"" + path + "\"");
}

void ContentCheck::Template(const std::string& path, const std::string& where) {
    if (!Game.Game.Assets.Load<Engine::Template>(path)) Report(where, "there is no template or model \"" + path + "\"");
}

void ContentCheck::Named(std::string_view table, std::string_view name, const std::string& text,
                         const std::string& where) {
    // Goes on after a match, since several rows may fit the same name.
    for (const Naming& naming : Namings) {
        // "PlayerTouchDownEffectName" names an effect, too.
        const bool fits =
            table.empty() && naming.Name == "EffectName" ? name.ends_with(naming.Name) : name == naming.Name;
        // The table must match exactly, so rows without one do not apply to a table's column. An
        // empty text names no file. With the field "PlayerTouchDownEffectName" and the text
        // "Claw", the file looked for is "FXPack/Claw.json".
        if (naming.Table != table || !fits || text.empty()) continue;
        const std::string file = std::string(naming.Before) + text + std::string(naming.Behind);
        if (!Game.Game.Content.Exists(file)) Report(where, "there is no \"" + file + "\"");
    }
}

// ---- Files

void ContentCheck::File(const std::string& file) {
    Guard([&] {
        // value() throws when there is nothing to read, so neither Values nor Load sees an empty
        // document.
        const Json json = Game.Game.Content.ReadJson(file).value();
        // These are parsed and no more. Translations are compared across files by Texts, and the
        // theme is the place where colours and font sizes may be spelled out, which Values reports
        // elsewhere.
        if (file.starts_with("texts/") || file.starts_with("sound/") || file == "ui/theme.json") return;
        // Comes before Load, so that the names are reported even if loading throws.
        Values(json, file, {}, {});
        Load(file, json);
    });
}

void ContentCheck::Load(const std::string& file, const Json& json) {
    auto& assets = Game.Game.Assets;
    const std::string path = fs::path(file).replace_extension().string();
    const auto hasComponent = [&](const Json::Member& member) {
        // Making the component is the test: a member that is an object but has no component's name
        // does not turn a file into a template.
        return member.second.IsObject() && Game.Game.Types.Make<Component>(member.first);
    };
    // The folder decides first, then the members, and the first match wins: a file with both
    // "states" and "name" is loaded as an animator, not as a template. A file that fits no branch
    // has had the checks of Values and gets no others.
    if (file.starts_with("Scenes/")) {
        TreeReader reader(json, file);
        reader.Work();
        for (const auto& root : reader.TakeRoots())
            Tree(*root, file);
    } else if (fs::path(file).parent_path().filename() == "Config") {
        // The file's name is the type's name, and "Config" must be the folder directly above it.
        const TypeInfo* type = Game.Game.Types.Find(fs::path(file).stem().string());
        // The type is tested first because its index is needed for loading.
        if (!type || !LoadDescribed(type->Index, path)) Report(file, "no registered type has this name");
    } else if (json.Find("states") || json["layers"].IsArray()) {
        // The result is not used here or in the next two branches. Whatever loading logs as an
        // error reaches the test through TakeProblems.
        assets.Load<AnimatorAsset>(path);
    } else if (json.Find("tracks")) {
        assets.Load<AnimationClip>(path);
    } else if (json.Find("shader")) {
        assets.Load<Material>(path);
    } else if (json.Find("template") || json.Find("children") || json.Find("name") ||
               std::ranges::any_of(json.Members(), hasComponent)) {
        const auto loaded = assets.Load<Engine::Template>(path);
        if (loaded) Tree(loaded->Prototype(), file);
        // Holds a template of the interface for as long as this object lives, while the pointers
        // to others are let go at the end of the branch.
        if (file.starts_with("ui/")) _kept.push_back(loaded);
    }
}

void ContentCheck::Tree(const SceneObject& root, const std::string& file) {
    for (const auto* text : root.GetAllInChildren<LocalisedText>(true)) {
        // The object's path goes into `where`, since a file may hold many texts.
        if (!text->Term().empty()) Term(text->Term(), file + ": " + text->Object().Path());
    }
}

void ContentCheck::Values(const Json& json, const std::string& file, const std::string& member,
                          const std::string& owner) {
    // `member` is the name under which this value stands, and `owner` the component around it. In
    // {"Text": {"style": {"size": 3}}} the value of "Text" has no owner yet, and "style" is then
    // visited with the owner "Text".
    const bool isComponent = !member.empty() && std::isupper(static_cast<unsigned char>(member[0]));
    // "children" and "inside" begin new objects, so what lies in them must not count as part of
    // the component above.
    for (const auto& [name, value] : json.Members())
        Values(value, file, name,
               name == "children" || name == "inside"        ? ""
               : isComponent && Game.Game.Types.Find(member) ? member
                                                             : owner);
    // Items keep the name of their list, so a list of effects is checked like a single one.
    for (const auto& item : json.Items())
        Values(item, file, member, owner);

    const std::string& text = json.AsString();
    // Either character is enough, so "event:/UI/{0}" is left alone as well. An empty text passes
    // on, and of the checks below just the one for "style" can then still report, as it looks at
    // the object itself.
    if (text.find_first_of("${") != text.npos) return;  // a pattern
    if (text.starts_with("event:/") && !text.ends_with('/')) Sound(text, file);
    // A short name outside a component means a sound of the interface: "Click" becomes
    // "event:/UI/Click". With a slash it is taken for a path and left to the check above.
    if (member == "sound" && owner.empty() && !text.empty() && text.find('/') == text.npos)
        Sound("event:/UI/" + text, file);
    if (member.ends_with("Term") && !text.empty()) Term(text, file);
    // This holds for files at any depth below "Config", while Load wants them directly in it.
    if (file.find("/Config/") != file.npos || file.starts_with("FXPack/")) Named("", member, text, file);

    const bool isLook = owner == "Text" || owner == "CanvasImage" || owner == "StateLook" ||
                        (owner.empty() && (member == "colour" || member == "outline"));
    // Seven characters are the length of "#rrggbb", so a short "#1" is no colour. The member
    // "text" is exempt because shown words may begin with the sign.
    if (isLook && text.starts_with('#') && text.size() >= 7 && member != "text")
        Report(file, text + " is no colour of the theme");
    if (member == "style" && json.Find("size")) Report(file, "a font size belongs in the theme");
}

void ContentCheck::Table(const std::string& name) {
    const std::string file = "tables/AttributeData/" + name + "AttrData.xml";
    for (const auto& row : Foundation::XmlElement::Load(BinaryDir() / "content" / file).Children) {
        // Numbered columns share one rule: "IconId2" is cut to "IconId". Without a digit,
        // find_first_of gives npos and substr keeps the whole name.
        for (const auto& cell : row.Children)
            Named(name, std::string_view(cell.Name).substr(0, cell.Name.find_first_of("0123456789")), cell.Text, file);
    }
}

void ContentCheck::Source(const std::string& text, const std::string& where) {
    for (const std::string& line : Foundation::Split(text, '\n')) {
        if (Foundation::Trim(line).starts_with("//")) continue;
        // Splitting at the quotes puts code at even places and literals at odd ones:
        // Play("event:/UI/Click"); gives Play( then the path, then ); as the rest.
        const auto parts = Foundation::Split(line, '"');
        // The part behind must exist, or the literal has no closing quote on this line.
        for (size_t i = 1; i + 1 < parts.size(); i += 2) {
            const std::string& literal = parts[i];
            // A literal that ends in a slash, holds a brace or is followed by a plus is a piece of
            // a longer name, so looking it up would report names that are never used as they
            // stand.
            const bool isWhole = !literal.empty() && !literal.ends_with('/') && literal.find('{') == literal.npos &&
                                 !Foundation::Trim(parts[i + 1]).starts_with('+');
            if (isWhole && literal.starts_with("event:/")) Sound(literal, where);
            if (isWhole && TakesTerm(parts[i - 1])) Term(literal, where);
        }
    }
}

void ContentCheck::Texts() {
    const ContentReader& content = Game.Game.Content;
    std::map<std::string, std::string> fileOf;
    for (const std::string& name : content.List("texts", ".json")) {
        const std::string file = "texts/" + name + ".json";
        if (name == "languages") continue;
        const Json texts = content.ReadJson(file).value();
        for (const auto& [term, translations] : texts.Members()) {
            // emplace keeps the first file. A repeated term is reported against that one and its
            // translations are not compared.
            if (!fileOf.emplace(term, file).second) {
                Report(file, "\"" + term + "\" also stands in " + fileOf[term]);
                continue;
            }
            Term(term, file);
            for (const auto& [code, text] : translations.Members()) {
                // English is the measure: for "{0} of {1}" a translation "{1}/{0}" passes and
                // "{0}" is reported.
                if (PlaceholdersOf(text.AsString()) != PlaceholdersOf(translations["en"].AsString()))
                    Report(file, "\"" + term + "\" has other placeholders in " + code);
            }
        }
    }
}

}  // namespace Tavro::Engine
