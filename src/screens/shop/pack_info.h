#pragma once

#include "engine/core/component.h"
#include "screens/shop/pack_unit.h"
#include "simulation/catalogue/catalogue_enums.h"
#include "tables/economy_rows.h"

namespace Tavro::Engine {

class CanvasImage;
class SceneObject;
class Text;

}  // namespace Tavro::Engine

namespace Tavro::Gameplay::Halvane {

/// A card that a pack can give.
class UIPackCardUnit : public Engine::Component {
public:
    int32_t CardID() const { return _cardId; }
    /// One that the catalogue lacks changes nothing.
    void SetCardID(int32_t id);
    float CardRate() const { return _cardRate; }
    void SetCardRate(float rate);

    static void Describe(Engine::Type<UIPackCardUnit>& type);

private:
    Engine::Ref<Engine::CanvasImage> _iconImage;
    Engine::Ref<Engine::Text> _nameText, _rateText;
    int32_t _cardId = 0;
    float _cardRate = 0;
};

/// A currency that a pack can give, with its range.
class UIPackCurrencyUnit : public Engine::Component {
public:
    void SetData(HVRewardType type, int32_t min, int32_t max);

    static void Describe(Engine::Type<UIPackCurrencyUnit>& type);

private:
    Engine::Ref<Engine::CanvasImage> _currencyIconImage;
    Engine::Ref<Engine::Text> _currencyMinText, _currencyDashText, _currencyMaxText;
};

/// Looks into one pack: its currencies, its cards by rarity, and what it promises or how likely each rarity is.
class UIPackInfoHelper : public Engine::Component {
public:
    /// With any component of a tile's object.
    void SetPackInfo(Engine::Component* onTile);

    static void Describe(Engine::Type<UIPackInfoHelper>& type);

private:
    void ShowCurrencies(UIPackUnit::PackRows rows);
    void ShowCards(const AttributeData::CardPoolProbAttrData& pool);

    Engine::Ref<Engine::Text> _packNameText, _cardCountText;
    Engine::Ref<Engine::CanvasImage> _packIconImage;
    Engine::Ref<UIPackCurrencyUnit> _currencyUnitSource;
    Engine::Ref<UIPackCardUnit> _cardUnitSource;  // its parent is the pattern of a rarity's group
    Engine::Ref<Engine::SceneObject> _cardGroupN, _cardGroupR, _cardGroupSR, _cardGroupSSR;  // the headings
    // Each is shown and hidden with its parent.
    Engine::Ref<Engine::Text> _minRCountText, _minSRCountText, _minSSRCountText, _probRText, _probSRText, _probSSRText,
        _chanceHint;
};

}  // namespace Tavro::Gameplay::Halvane
