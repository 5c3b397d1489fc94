#pragma once

#include <optional>
#include <string>
#include <vector>

#include "assets/factories/sprite_factory.h"
#include "engine/core/assets.h"
#include "engine/core/component.h"
#include "engine/core/routine.h"
#include "engine/render/sprite.h"
#include "foundation/date_time.h"
#include "foundation/event.h"
#include "simulation/catalogue/catalogue_enums.h"
#include "tables/economy_rows.h"

namespace Tavro::Engine {

class Button;
class CanvasImage;
class Text;

}  // namespace Tavro::Engine

namespace Tavro::Gameplay::Halvane {

/// One offer of the shop as a tile. It shows what it is given and reports its buttons; each of its parts may be
/// missing. Other screens use one to look into a pack.
class UIPackUnit : public Engine::Component {
public:
    using Callback = Foundation::Handler<void(UIPackUnit&)>;
    using OnSprite = Foundation::Handler<void(Engine::Asset<Engine::Sprite>)>;
    using PackRows = std::vector<const AttributeData::CardPackProbAttrData*>;

    Engine::Ref<Engine::CanvasImage> PackageImage, PackIconImage, TicketImage;
    Engine::Ref<Engine::Text> PackNameText, PackCurrencyText, TicketCountText;
    /// Each is shown and hidden with its parent; the days' grandparent is the whole countdown.
    Engine::Ref<Engine::Text> RemainCountText, RemainDayText, RemainHourText, RemainMinuteText;
    Engine::Ref<Engine::Text> RemainLabelText;  ///< says of what period the count is
    /// A plain price, and of a discount the one that is paid and the one that is struck out.
    Engine::Ref<Engine::Text> DiamondValueText, DiamondDisValueText, DiamondDelValueText, GoldValueText,
        GoldDisValueText, GoldDelValueText;
    Engine::Ref<Engine::Button> TicketBuyButton, DiamondBuyButton, GoldBuyButton;

    /// Its sale has ended.
    Callback OnClose;
    Callback OnClickTickBuy, OnClickDiamondBuy, OnClickGoldBuy;

    HVRewardType ProductType = HVRewardType::None;
    const AttributeData::ProductAttrData* ProductData = nullptr;
    const AttributeData::CurrencyShopAttrData* CurrencyShopData = nullptr;
    /// The term of a tile without a product.
    std::string PackNameKey;
    bool IsNormalTicketPack = false;
    /// The shop's wait for the end of the limit's period.
    Engine::Routine RefreshCoroutine;

    int32_t ShoppedNum() const { return _shoppedNum; }
    /// What is sold out can't be bought for a currency.
    void SetShoppedNum(int32_t count);
    /// 0 is none.
    int32_t Limit() const { return _limit; }
    void SetLimit(int32_t limit);
    int64_t TicketNum() const { return _ticketNum; }
    /// Without a ticket a normal pack hides.
    void SetTicketNum(int64_t count);

    /// Counts down to the end of a sale, in the server's local time.
    void SetTime(const Foundation::DateTime& start, const Foundation::DateTime& end);
    void RefreshTimeUI(Foundation::TimeSpan remain);
    void SetTimeUIActive(bool active);

    // With nothing to load, they call back at once with no sprite.
    void LoadPackageImage(bool showImage, OnSprite onFinish = nullptr);
    void LoadProductIconImage(bool showImage, OnSprite onFinish = nullptr);
    /// That of the pack's first row.
    void LoadIconImage(bool showImage, OnSprite onFinish = nullptr);
    void RefreshUI();

    /// What the pack holds; null without a product, unless it was set.
    const PackRows* ProbData();
    void SetProbData(PackRows rows) { _probData = std::move(rows); }
    const AttributeData::CardPoolProbAttrData* PoolData();

    static void Describe(Engine::Type<UIPackUnit>& type);

private:
    void OnStart() override;
    void OnLateUpdate() override;
    void Load(const std::string& name, SpriteSystem::SpriteType type, Engine::Ref<Engine::CanvasImage> image,
              OnSprite onFinish);

    int32_t _shoppedNum = 0, _limit = 0;
    int64_t _ticketNum = 0;
    bool _hasTime = false;
    Foundation::DateTime _startTime, _endTime;
    int64_t _day = -1, _hour = -1, _minute = -1;  // as last written
    std::optional<PackRows> _probData;
};

}  // namespace Tavro::Gameplay::Halvane
