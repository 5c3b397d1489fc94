#pragma once

#include <memory>
#include <string>

#include "assets/factories/continuation.h"
#include "simulation/catalogue/catalogue_enums.h"
#include "ui/cards/card.h"

namespace Tavro::Gameplay::Halvane {

struct HVCardData;

/// A card of the catalogue at a level, as lists and the battle hand hold it.
class BattleCard : public ICard {
public:
    using OnSprite = Continuation<IUICard::Picture>;

    /// What stands where there is no card.
    static const BattleCard EmptyCard;

    BattleCard();
    BattleCard(int32_t id, int32_t cost, HVRarity rarity, HVUnitType unitType, int32_t level);
    explicit BattleCard(const HVCardData& record);
    /// Null when the catalogue has no such card at that level.
    static std::shared_ptr<BattleCard> FromCatalogue(int32_t id, int32_t level);

    // Two terms and the name of its picture.
    std::string Desrciption, Name, IconID;
    HVRarity Rarity{};
    HVUnitType UnitType{};

    /// False leaves the three texts as they were.
    static bool GetIcon(int32_t id, int32_t level, std::string& name, std::string& description, std::string& iconId);

    /// Pictures that an earlier painting of that widget still waits for are dropped.
    void RefreshUI(IUICard& uiCard) override;

    // The words that the names of its pictures are made of; empty for a value that has none.
    static std::string GetRarityStr(HVRarity rarity);
    static std::string GetColorStr(HVRarity rarity);
    std::string GetShapeStr() const;

    void GetCardFace(OnSprite onLoaded) const;
    void GetBG(const std::string& poststring, OnSprite onLoaded) const;
    void GetFrame(OnSprite onLoaded) const;
    /// Only the two highest rarities have one; the others never call back.
    void GetFrameMaterial(Continuation<std::shared_ptr<Engine::Material>> onLoaded) const;

private:
    std::string _expandFileName;
};

}  // namespace Tavro::Gameplay::Halvane
