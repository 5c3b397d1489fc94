#pragma once

#include <algorithm>
#include <string>
#include <vector>

#include "records/battle_enums.h"
#include "simulation/catalogue/catalogue_enums.h"

namespace Tavro::Gameplay::Halvane {

/// How a deck's profession is shown: the two elements that its cards may have, its pictures, its symbol on the field
/// and the sound of its victory. An entry of a configuration asset.
struct ProfessionElement {
    HVProfession Profession{};
    /// Of a computer opponent with a look of its own: the number that it has in place of a profession.
    int32_t Opponent = 0;
    HVElementType Element1{}, Element2{};
    std::string CharacterIcon;
    std::string HalfImage;  // the stem of a picture's name; screens append what they need
    std::string SimpleIcon;
    std::string HeadIcon;  // the portrait of a fighter without one of their own
    std::string SymbolModel;
    std::string VictorAudio;

    template <class Type>
    static void Describe(Type& type) {
        type.Field("Profession", &ProfessionElement::Profession);
        type.Field("Opponent", &ProfessionElement::Opponent);
        type.Field("Element1", &ProfessionElement::Element1);
        type.Field("Element2", &ProfessionElement::Element2);
        type.Field("CharacterIcon", &ProfessionElement::CharacterIcon);
        type.Field("HalfImage", &ProfessionElement::HalfImage);
        type.Field("SimpleIcon", &ProfessionElement::SimpleIcon);
        type.Field("HeadIcon", &ProfessionElement::HeadIcon);
        type.Field("SymbolModel", &ProfessionElement::SymbolModel);
        type.Field("VictorAudio", &ProfessionElement::VictorAudio);
    }
};

/// The first entry of that profession, or null.
inline const ProfessionElement* GetProfessionElement(const std::vector<ProfessionElement>& entries,
                                                     HVProfession profession) {
    const auto found = std::ranges::find_if(entries, [&](const ProfessionElement& entry) {
        return profession == (entry.Opponent != 0 ? static_cast<HVProfession>(entry.Opponent) : entry.Profession);
    });
    return found == entries.end() ? nullptr : &*found;
}

}  // namespace Tavro::Gameplay::Halvane
