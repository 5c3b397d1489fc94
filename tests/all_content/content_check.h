#pragma once

#include <set>
#include <string>
#include <vector>

#include "support/headless_game.h"

namespace Tavro::Engine {

/// A game with all its types and content, in which nothing runs, and what was found wrong with that content. `where`
/// says who names a thing. A test for what a table or a configuration names is a few lines:
///     ContentCheck check;
///     for (const auto& row : rows) check.Picture("sprites/cards/" + row.IconId, row.Id);
/// Problems that nobody took fail the test.
class ContentCheck {
public:
    ContentCheck();
    ~ContentCheck();

    /// In every language.
    void Term(const std::string& term, const std::string& where);
    void Picture(const std::string& path, const std::string& where);
    /// "event:/UI/Click".
    void Sound(const std::string& path, const std::string& where);
    /// A model is one, too.
    void Template(const std::string& path, const std::string& where);

    /// Loads a JSON file of the content as what it is, and checks all that it names.
    void File(const std::string& file);
    /// That the pictures, models, scenes and effects are there that a table of the build names, such as "Monster".
    void Table(const std::string& name);
    /// The terms and sounds that a source file spells out.
    void Source(const std::string& text, const std::string& where);
    /// That each term stands in one file, in every language, with the same placeholders.
    void Texts();

    /// The JSON files of the content, written or made, as "ui/button.json".
    static std::vector<std::string> JsonFiles();
    std::vector<std::string> TakeProblems();

    HeadlessGame Game;

private:
    void Load(const std::string& file, const Foundation::Json& json);
    void Tree(const SceneObject& root, const std::string& file);
    void Values(const Foundation::Json& json, const std::string& file, const std::string& member,
                const std::string& owner);
    /// What the column of a table names, or the field of a configuration, which has no table.
    void Named(std::string_view table, std::string_view name, const std::string& text, const std::string& where);
    void Report(const std::string& where, const std::string& problem);

    std::set<std::string> _sounds;
    std::vector<std::shared_ptr<void>> _kept;  // loaded once for all files
    std::vector<std::string> _problems;
};

}  // namespace Tavro::Engine
