/*
 * Builds a card from catalogue records and paints it onto a widget. Texts and numbers are set at
 * once, while pictures are requested by names put together from shape, colour and a suffix, and
 * arrive through callbacks. One request object guards the callbacks of a painting, so that a
 * widget painted again takes pictures only from its latest card. The suffix is kept in the card
 * between the steps of a painting, so it must be read from the widget before the names that use it
 * are built.
 */
#include "ui/cards/battle_card.h"

#include <initializer_list>

#include "simulation/catalogue/catalogue.h"
#include "tables/client_records.h"
#include "ui/pictures/newest_request.h"
#include "ui/pictures/set_picture.h"

namespace Tavro::Gameplay::Halvane {

namespace {

using SpriteSystem::SpriteType;

template <class Enum>
std::string CardWord(Enum value, std::initializer_list<const char*> words) {
    // The enum's value is the index into the words; one beyond the list gives an empty word
    // instead of reading past it.
    const auto index = static_cast<size_t>(value);
    return index < words.size() ? words.begin()[index] : "";
}

void LoadCardPicture(const std::string& name, SpriteType type, BattleCard::OnSprite onLoaded) {
    SpriteSystem::SpriteFactory::GetSprite(SpriteSystem::SpriteConfig::Instance().GetPath(name, type),
                                           std::move(onLoaded));
}

}  // namespace

const BattleCard BattleCard::EmptyCard;

BattleCard::BattleCard() : Name("EmptyCard") { Level = 1; }

BattleCard::BattleCard(int32_t id, int32_t cost, HVRarity rarity, HVUnitType unitType, int32_t level)
    : Rarity(rarity), UnitType(unitType) {
    // When the lookup fails the three texts stay empty, but the card still gets its numbers below.
    // Those are members of the base class, so they can't stand in the initialiser list.
    GetIcon(id, level, Name, Desrciption, IconID);
    ID = id;
    Cost = cost;
    Level = level;
}

BattleCard::BattleCard(const HVCardData& record)
    : BattleCard(record.Id, record.Cost, record.Rarity, record.UnitType, record.Level) {}

std::shared_ptr<BattleCard> BattleCard::FromCatalogue(int32_t id, int32_t level) {
    const HVCardData* record = HVUnitDataMgr::GetCardData(id, level, /*isStrictMode=*/true);
    return record ? std::make_shared<BattleCard>(*record) : nullptr;
}

bool BattleCard::GetIcon(int32_t id, int32_t level, std::string& name, std::string& description, std::string& iconId) {
    // Level 1 tells whether the card exists at all. An unknown id is logged, while a known card
    // that lacks the asked level just returns false further down.
    if (!HVUnitDataMgr::GetCardData(id, 1, /*isStrictMode=*/true)) {
        Framework::DebugLogger::LogError("[BattleCard.GetIcon] GetCardData Faild @ id = {0}.", id);
        return false;
    }
    // The cast also gives null for a null record, so one check covers a missing level and a record
    // without the view columns.
    const auto* shown = dynamic_cast<const AttributeData::CardViewColumns*>(
        HVUnitDataMgr::GetCardData(id, level, /*isStrictMode=*/true));
    if (!shown) return false;
    name = shown->Name;
    description = shown->Desc;
    iconId = shown->IconId;
    return true;
}

std::string BattleCard::GetRarityStr(HVRarity rarity) { return CardWord(rarity, {"N", "R", "SR", "SSR"}); }
std::string BattleCard::GetColorStr(HVRarity rarity) { return CardWord(rarity, {"Gray", "Blue", "Gold", "Color"}); }
std::string BattleCard::GetShapeStr() const { return CardWord(UnitType, {"", "Creature", "Mech", "Sorcery"}); }

void BattleCard::GetCardFace(OnSprite onLoaded) const {
    LoadCardPicture(IconID + _expandFileName, SpriteType::CardIcon, std::move(onLoaded));
}

void BattleCard::GetBG(const std::string& poststring, OnSprite onLoaded) const {
    LoadCardPicture(GetShapeStr() + poststring, SpriteType::CardQuality, std::move(onLoaded));
}

void BattleCard::GetFrame(OnSprite onLoaded) const {
    // GetBG puts the shape in front: unit type 1 with rarity 2 and an empty suffix asks for
    // "CreatureGold".
    GetBG(GetColorStr(Rarity) + _expandFileName, std::move(onLoaded));
}

void BattleCard::GetFrameMaterial(Continuation<std::shared_ptr<Engine::Material>> onLoaded) const {
    if (Rarity != HVRarity::SuperRare && Rarity != HVRarity::UltimateRare) return;
    const std::string name = GetShapeStr() + GetColorStr(Rarity) + "_Fix";
    SpriteSystem::SpriteFactory::GetMaterial(
        SpriteSystem::SpriteConfig::Instance().GetPath(name, SpriteType::CardFrameMaterial), std::move(onLoaded));
}

void BattleCard::RefreshUI(IUICard& uiCard) {
    uiCard.SetCost(Cost);
    uiCard.SetDescription(Desrciption);
    uiCard.SetCardRarity(GetRarityStr(Rarity));
    uiCard.SetCardLevel(std::to_string(Level));
    // Back to the plain material first, because a card of lower rarity never calls back and would
    // leave the previous card's material on a reused widget.
    uiCard.SetCardFrameMaterial(nullptr);

    // The widget must also be a Tracked object; the cast to a reference throws if it isn't.
    const Core::UI::NewestRequest request(dynamic_cast<const Foundation::Tracked&>(uiCard));
    const auto into = [&](void (IUICard::*set)(IUICard::Picture)) {
        // The callback holds the setter by value and refers to the widget itself, so it doesn't
        // depend on the locals of this method, which may have returned by the time a picture
        // arrives.
        return request.Guard([&uiCard, set](IUICard::Picture sprite) { (uiCard.*set)(std::move(sprite)); });
    };
    // The element is read from the level 1 record, whatever level the card has.
    const HVCardData* record = HVUnitDataMgr::GetCardData(ID, 1, /*isStrictMode=*/true);
    if (!record) return;  // it has no pictures
    LoadCardPicture(Core::UI::ElementIconName(record->ElementType), SpriteType::ElementIcon,
                    into(&IUICard::SetCardElement));

    // GetCardFace and GetFrame append this suffix, so it has to be set before either is called.
    _expandFileName = uiCard.ExpandFileName();
    GetCardFace(into(&IUICard::SetCardFace));
    GetBG("Mask", into(&IUICard::SetCardBG));
    GetBG("Glow", into(&IUICard::SetCardSelected));
    GetFrame(into(&IUICard::SetCardFrames));
    GetBG("Mask", into(&IUICard::SetCardMaskOutline));
    if (uiCard.HasFrameShader())
        GetFrameMaterial(request.Guard([&uiCard](auto material) { uiCard.SetCardFrameMaterial(std::move(material)); }));
}

}  // namespace Tavro::Gameplay::Halvane
