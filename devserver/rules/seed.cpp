/*
 * Reads the beginnings of a world and the translated texts from JSON files in the content folder.
 */
#include "devserver/rules/seed.h"

#include "devserver/rules/tables.h"
#include "devserver/store/json_fields.h"

namespace Tavro::DevServer {

using Foundation::Json;

Seed Seed::Load(const std::filesystem::path& content) {
    const auto file = content / "servers/world.json";
    const std::string text = ReadContent(file);
    try {
        return FromStored<Seed>(text);
    } catch (const std::exception& error) {
        // Puts the file's path before the parser's message.
        throw std::runtime_error(Foundation::Format("{0}: {1}", file.string(), error.what()));
    }
}

Texts::Texts(const std::filesystem::path& content) {
    for (const char* file : {"texts/servers.json", "texts/rewards.json"}) {
        const Json terms = Json::Parse(ReadContent(content / file));
        // Keys already present stay, so a term in both files keeps its text from servers.json.
        _terms.insert(terms.Members().begin(), terms.Members().end());
    }
}

std::string Texts::Translate(const std::string& term, std::string_view language) const {
    const auto found = _terms.find(term);
    if (found == _terms.end()) return term;
    // Each term maps languages to texts, and "en" has to be among them as the fallback.
    const Json* text = found->second.Find(language);
    return (text ? *text : found->second["en"]).AsString();
}

}  // namespace Tavro::DevServer
