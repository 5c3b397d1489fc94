/*
 * Keeps a shared table of words by id and masks them in text by exact, case-sensitive replacement.
 * Check runs every replacement on two copies: the one stripped by TrimSkippedChar decides the
 * verdict, the untouched one becomes the output.
 */
#include "simulation/catalogue/word_filter.h"

#include <array>

#include "foundation/slot_map.h"

namespace Tavro::Gameplay::Halvane {
namespace {

constexpr std::array<std::string_view, 9> SkipChars = {" ", "\u3000", ",", "\uFF0C", "\u3002",
                                                       "?", "\uFF1F", "!", "\uFF01"};

Foundation::SlotMap<int32_t, HVDirtyWordData>& AllWords() {
    static Foundation::SlotMap<int32_t, HVDirtyWordData> words;
    return words;
}

/// From left to right, without overlaps. UTF-8 can be searched byte by byte.
std::string ReplaceAll(std::string_view text, std::string_view word, std::string_view replacement) {
    std::string result;
    size_t from = 0;
    // An empty word would match at `from` again and again without moving on, so callers must pass
    // a word of at least one byte.
    for (size_t at; (at = text.find(word, from)) != std::string_view::npos; from = at + word.size())
        result.append(text.substr(from, at - from)).append(replacement);
    return result.append(text.substr(from));
}

}  // namespace

void HVDirtyWordSystem::ReloadSingle(HVDirtyWordData row) {
    if (row.Word.empty()) return;
    const int32_t id = row.ID;
    AllWords().emplace(id, std::move(row));
}

bool HVDirtyWordSystem::Check(std::string_view text, std::string& masked) {
    const std::string trimmed = TrimSkippedChar(text);
    std::string checked = trimmed;
    std::string replaced(text);
    for (const auto& [id, row] : AllWords()) {
        // Each word is searched in the result of the words before it, so a replacement can itself
        // be matched by a later row.
        checked = ReplaceAll(checked, row.Word, row.Replace);
        replaced = ReplaceAll(replaced, row.Word, row.Replace);
    }
    // The verdict is a comparison of texts, so a word that is replaced by itself doesn't count as
    // found.
    const bool holdsWord = checked != trimmed;
    masked = holdsWord ? std::move(replaced) : std::string(text);
    return holdsWord;
}

std::string HVDirtyWordSystem::TrimSkippedChar(std::string_view text) {
    std::string trimmed(text);
    for (const auto skipped : SkipChars)
        trimmed = ReplaceAll(trimmed, skipped, "");
    return trimmed;
}

void HVDirtyWordSystem::Clear() { AllWords().clear(); }

}  // namespace Tavro::Gameplay::Halvane
