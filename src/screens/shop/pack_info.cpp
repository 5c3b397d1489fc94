/*
 * Fills a detail view of one pack from the tile that offers it. SetPackInfo finds the tile, then
 * takes its name, icon, reward rows and card pool; currencies and cards are drawn by cloning
 * hidden source objects, and the odds come from the pool row. The card source's parent serves as a
 * pattern that is cloned once per rarity.
 */
#include "screens/shop/pack_info.h"

#include <algorithm>
#include <string>

#include "assets/factories/sprite_factory.h"
#include "engine/canvas/canvas_image.h"
#include "engine/canvas/text.h"
#include "engine/core/assets.h"
#include "engine/core/scene_object.h"
#include "engine/core/type_registry.h"
#include "engine/render/sprite.h"
#include "foundation/format.h"
#include "screens/rewards/reward_data.h"
#include "screens/shop/pack_contents.h"
#include "simulation/catalogue/catalogue.h"
#include "simulation/catalogue/catalogue_enums.h"
#include "simulation/catalogue/catalogue_records.h"
#include "ui/cards/battle_card.h"
#include "ui/pictures/set_picture.h"
#include "ui/view/ui_safe_set.h"

namespace Tavro::Gameplay::Halvane {

namespace {

// The unit has to sit on the source's own object, since it is looked up on the copy and
// dereferenced. The copy is switched on because the source may be hidden already.
template <class Unit>
Unit& CloneShown(const Unit& source, Engine::SceneObject* parent) {
    Engine::SceneObject* copy = source.Object().Clone(parent);
    copy->SetActive(true);
    return *copy->Get<Unit>();
}

/// Answers whether it shows a chance.
bool ShowOdds(const AttributeData::CardPoolProbAttrData& pool, HVRarity rarity,
              const Engine::Ref<Engine::Text>& guaranteeText, const Engine::Ref<Engine::Text>& chanceText) {
    const auto guarantee = GuaranteeOf(pool, rarity);
    // A guarantee takes the place of the chance, so the chance isn't computed beside it.
    const auto chance = guarantee ? std::nullopt : ChanceOf(pool, rarity);
    if (guarantee) UISafeSet::SetText(guaranteeText, *guarantee);
    if (chance) UISafeSet::SetText(chanceText, Foundation::Format("{0:0.00%}", *chance));
    UISafeSet::SetParentActive(guaranteeText, guarantee.has_value());
    UISafeSet::SetActive(chanceText, chance.has_value());
    // The chance's parent stays on for a guarantee too, while the chance text itself is hidden;
    // with neither of them, both parents go.
    UISafeSet::SetParentActive(chanceText, guarantee || chance);
    return chance.has_value();
}

}  // namespace

void UIPackCardUnit::SetCardID(int32_t id) {
    const HVCardData* card = HVUnitDataMgr::GetCardData(id, 1);
    if (!card) return;
    Core::UI::SetElementIcon(_iconImage, card->ElementType);
    UISafeSet::SetLocalText(_nameText, BattleCard(*card).Name);
    _cardId = id;
}

void UIPackCardUnit::SetCardRate(float rate) {
    // Keeps the exact value for CardRate, as the text is cut to two decimals.
    _cardRate = rate;
    UISafeSet::SetText(_rateText, Foundation::Format("{0:0.00%}", rate));
}

void UIPackCardUnit::Describe(Engine::Type<UIPackCardUnit>& type) {
    type.Fields(TAVRO_MEMBERS(UIPackCardUnit, _iconImage, _nameText, _rateText));
}

void UIPackCurrencyUnit::SetData(HVRewardType type, int32_t min, int32_t max) {
    const std::string icon = CurrencyIconName(type);
    // A type without an icon hides the whole unit, but where there is no image to fill, the
    // amounts are still shown.
    if (_currencyIconImage && icon.empty()) return Object().SetActive(false);
    Core::UI::SetPicture(_currencyIconImage, icon, SpriteSystem::SpriteType::CurrencyIcon);
    UISafeSet::SetText(_currencyMinText, min);
    UISafeSet::SetText(_currencyMaxText, max);
    // A range of 5 to 5 leaves the maximum alone, so it reads as a single amount; 5 to 10 shows
    // both numbers and the dash.
    UISafeSet::SetActive(_currencyMinText, min != max);
    UISafeSet::SetActive(_currencyDashText, min != max);
}

void UIPackCurrencyUnit::Describe(Engine::Type<UIPackCurrencyUnit>& type) {
    type.Fields(
        TAVRO_MEMBERS(UIPackCurrencyUnit, _currencyIconImage, _currencyMinText, _currencyDashText, _currencyMaxText));
}

void UIPackInfoHelper::SetPackInfo(Engine::Component* onTile) {
    UIPackUnit* tile = onTile ? onTile->Object().Get<UIPackUnit>() : nullptr;
    if (!tile) return;
    UISafeSet::SetLocalText(_packNameText, tile->ProductData ? tile->ProductData->Name : tile->PackNameKey);
    if (_packIconImage)
        tile->LoadIconImage(/*showImage=*/false, {this, [this](Engine::Asset<Engine::Sprite> icon) {
                                                      _packIconImage->SetSprite(std::move(icon));
                                                  }});
    if (const auto* rows = tile->ProbData()) ShowCurrencies(*rows);
    const AttributeData::CardPoolProbAttrData* pool = tile->PoolData();
    if (!pool) return;
    UISafeSet::SetText(_cardCountText, pool->CardQuantity);
    ShowCards(*pool);
    // Non-short-circuiting |= matters below: every call has to run, whatever the earlier ones
    // answered, because it also sets or hides the texts of its rarity.
    bool hasChance = ShowOdds(*pool, HVRarity::Rare, _minRCountText, _probRText);
    hasChance |= ShowOdds(*pool, HVRarity::SuperRare, _minSRCountText, _probSRText);
    hasChance |= ShowOdds(*pool, HVRarity::UltimateRare, _minSSRCountText, _probSSRText);
    UISafeSet::SetActive(_chanceHint, hasChance);
}

// The rows come by value, since they are filtered and sorted here while the tile goes on using its
// own list, whose first row gives LoadIconImage its icon.
void UIPackInfoHelper::ShowCurrencies(UIPackUnit::PackRows rows) {
    if (!_currencyUnitSource) return;
    const auto typeOf = [](const auto* row) { return static_cast<HVRewardType>(row->RewardType); };
    std::erase_if(rows, [&](const auto* row) { return !IsCurrencyReward(typeOf(row)); });
    // Orbs come first, money last and the rest between. Being stable, the sort turns ranks 2, 1,
    // 0, 1 into 0, 1, 1, 2 with the two 1s in their former order.
    std::ranges::stable_sort(rows, {}, [&](const auto* row) {
        return typeOf(row) == HVRewardType::Orb ? 0 : typeOf(row) == HVRewardType::Money ? 2 : 1;
    });
    for (const auto* row : rows)
        CloneShown(*_currencyUnitSource, _currencyUnitSource->Object().Parent())
            .SetData(typeOf(row), row->RewardNumMin, row->RewardNumMax);
    _currencyUnitSource->Object().SetActive(false);
}

void UIPackInfoHelper::ShowCards(const AttributeData::CardPoolProbAttrData& pool) {
    const std::array headings{_cardGroupN, _cardGroupR, _cardGroupSR, _cardGroupSSR};
    // All headings go off first, so a rarity without cards ends up without one.
    for (const auto& heading : headings)
        UISafeSet::SetActive(heading, false);
    if (!_cardUnitSource) return;
    Engine::SceneObject& pattern = *_cardUnitSource->Object().Parent();
    pattern.SetActive(false);
    for (const auto& [rarity, ids] : CardsOfPool(pool)) {
        Engine::SceneObject* group = pattern.Clone(pattern.Parent());
        // The clone brings its own copy of the card source, which is removed before the real cards
        // come. The source must therefore stay the pattern's first child.
        group->Child(0)->DestroyNow();
        group->SetActive(true);
        // The rarity's value is the index, so the headings must keep the order of HVRarity. A
        // rarity beyond them still gets its group, but no heading.
        if (const auto index = static_cast<size_t>(rarity); index < headings.size() && headings[index]) {
            headings[index]->SetActive(true);
            // Each group lands right below its own heading, whatever order the catalogue gives the
            // rarities in.
            group->SetSiblingIndex(headings[index]->SiblingIndex() + 1);
        }
        for (const int32_t id : ids)
            CloneShown(*_cardUnitSource, group).SetCardID(id);
    }
}

void UIPackInfoHelper::Describe(Engine::Type<UIPackInfoHelper>& type) {
    type.Fields(TAVRO_MEMBERS(UIPackInfoHelper, _packNameText, _cardCountText, _packIconImage, _currencyUnitSource,
                              _cardUnitSource, _cardGroupN, _cardGroupR, _cardGroupSR, _cardGroupSSR, _minRCountText,
                              _minSRCountText, _minSSRCountText, _probRText, _probSRText, _probSSRText, _chanceHint));
    type.Operation("SetPackInfo", &UIPackInfoHelper::SetPackInfo);
}

}  // namespace Tavro::Gameplay::Halvane
