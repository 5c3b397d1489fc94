#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/routine.h"
#include "engine/core/scene_event.h"
#include "foundation/date_time.h"
#include "records/shop_records.h"
#include "screens/shop/pack_unit.h"
#include "simulation/catalogue/catalogue_enums.h"
#include "tables/economy_rows.h"
#include "ui/tabs/tab_container.h"
#include "ui/tabs/ui_tabs_controller.h"
#include "ui/view/ui_base.h"
#include "ui/view/ui_message_helper.h"

namespace Tavro::Engine {

class CanvasImage;
class LocalisedText;
class SceneObject;
class Text;

}  // namespace Tavro::Engine

namespace Tavro::Gameplay::Halvane {

/// The lobby's shop: a tile for each offer of the player's rank stage, and the way from a tile's button to a purchase.
class UIShopHelper : public UIHelper {
public:
    void Start() override;
    void OnConfirmBuy();
    /// Goes to the tab with the currencies.
    void OnConfirmLackDiamond();
    void OnErrorTipClose();
    void RefreshUI(Engine::Component* panel);

    static void Describe(Engine::Type<UIShopHelper>& type);

private:
    enum class ShopType : int32_t { Ticket = 1, Gold = 2, Diamond = 3 };
    using Tile = Engine::Ref<UIPackUnit>;

    // The tiles.
    void BuildCatalogue();
    Tile SourceOf(HVRewardType kind) const;
    Tile MakeTile(const Tile& source, const AttributeData::ProductAttrData& product,
                  const AttributeData::CurrencyShopAttrData& offer);
    void SetUp(UIPackUnit& tile);
    void CloseTile(UIPackUnit& tile);
    void ApplyVouchers();
    /// The special tab and the tickets' heading stand while a tile of theirs is shown.
    void RefreshSections();

    // Sales and limits.
    void SetPackTime(UIPackUnit& tile);
    Engine::Routine AwaitSale(Tile tile, Foundation::DateTime start, Foundation::DateTime end);
    void ApplyCounters();
    void FollowLimitPeriod(UIPackUnit& tile, std::optional<Foundation::DateTime> since);
    Engine::Routine AwaitPeriodEnd(Tile tile, std::optional<Foundation::DateTime> since, float seconds);

    // A purchase.
    void Choose(const UIPackUnit& tile, ShopType type);
    void OnAnswer(HVCurrencyShopAck ack);

    Engine::Ref<Core::UI::UITabsController> _tabs;
    Engine::Ref<Engine::SceneObject> _specialTab, _currencyTab;
    std::string _specialTabTerm, _currencyTabTerm;
    Tile _specialPackSource, _normalPackSource, _normalTicketPackSource, _orbPackSource, _diamondPackSource;
    Engine::Ref<Engine::SceneObject> _normalTicketPackTitle, _confirmCurrencyGroup, _confirmTicketGroup,
        _lackDiamondTipGroup, _errorTipGroup;
    Engine::Ref<Engine::LocalisedText> _confirmTitle, _confirmVerb;
    Engine::Ref<Engine::Text> _confirmPriceText, _confirmCurrencyText, _confirmPackNameText, _confirmTicketPackNameText;
    Engine::Ref<Engine::CanvasImage> _confirmProductIcon, _confirmCurrencyIcon, _confirmTicketIcon;
    Engine::Ref<Engine::Text> _errorRunOutGoldText, _errorOverLimitText, _errorOverTimeText, _errorText;
    Engine::Ref<UIMessageHelper> _msgActivateWaitingUI, _msgInactivateWaitingUI;
    Engine::SceneEvent<> _onChoose;  // opens the confirmation

    std::map<int32_t, Tile> _packGroup, _normalTicketPackGroup;  // by offer
    std::map<int32_t, int32_t> _ticketRefProductGroup;           // the offer of each ticket
    std::vector<Tile> _packUnitList;
    std::optional<bool> _hasSpecialPack;
    int32_t _rankLv = -1;
    Foundation::TimeSpan _clockShift;  // from the device's clock to the server's

    std::optional<ShopType> _shopType;
    int32_t _shopID = -1;
    bool _isOpenPack = false;
};

/// The button of a tab whose name is a term.
class ShopTabButton : public Engine::Component, public Core::UI::ITabButtonComponent {
public:
    void SetButtonData(const Core::UI::Tab& tab) override;

    static void Describe(Engine::Type<ShopTabButton>& type);

private:
    Engine::Ref<Engine::LocalisedText> _label;
};

/// Leads from elsewhere in the lobby to the shop's currencies.
class UIToShopHelper : public Engine::Component {
public:
    void ToShop();

    static void Describe(Engine::Type<UIToShopHelper>& type);

private:
    int32_t shopIndex = 4;
};

}  // namespace Tavro::Gameplay::Halvane
