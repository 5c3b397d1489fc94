/*
 * Translates deck names for display and finds the way back by searching the table.
 */
#include "services/agents/deck_names.h"

#include "framework/script_localization.h"
#include "tables/account_rows.h"

namespace Tavro::Gameplay::Halvane {

std::string TranslateDeckName(const std::string& name) {
    const std::string translated = Framework::ScriptLocalization::Get("HV2/Deck/" + name);
    return translated.empty() ? name : translated;
}

// Compares translations in the current language, so the result depends on it. Without a table or a
// matching row, the text is returned unchanged.
std::string DeckNameToKeep(const std::string& shown) {
    const auto* table = AttributeData::InitCardsSoParser::Instance();
    const auto* row =
        table ? table->TryGetData([&](const auto& each) { return TranslateDeckName(each.Name) == shown; }) : nullptr;
    return row ? row->Name : shown;
}

}  // namespace Tavro::Gameplay::Halvane
