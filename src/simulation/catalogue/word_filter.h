#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "simulation/catalogue/attribute_rows.h"

namespace Tavro::Gameplay::Halvane {

/// A word that nobody shall read, and what stands in its place.
struct HVDirtyWordData {
    int32_t ID = 0;
    std::string Word;
    std::string Replace;

    HVDirtyWordData() = default;
    explicit HVDirtyWordData(const IDirtyCharAttrData& row) : ID(row.ID), Word(row.Word), Replace(row.Replace) {}
};

/// Masks the listed words in what players write to each other.
class HVDirtyWordSystem {
public:
    /// The first row of an id stays; one without a word is skipped.
    static void ReloadSingle(HVDirtyWordData row);

    /// Whether the text holds a listed word, also with blanks or punctuation between its letters. `masked` gets the
    /// text with the words replaced; what is spaced out stays readable there.
    static bool Check(std::string_view text, std::string& masked);

    /// The text without the blanks and punctuation that Check looks past.
    static std::string TrimSkippedChar(std::string_view text);

    static void Clear();
};

}  // namespace Tavro::Gameplay::Halvane
