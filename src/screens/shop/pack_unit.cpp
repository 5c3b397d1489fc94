/*
 * Draws one shop tile from values pushed in by its owner and sends clicks and the end of a sale
 * back through handlers, with the tile as their argument. SetLimit and SetShoppedNum each redraw
 * the remainder from the other's stored value. SetTime starts a countdown that OnLateUpdate
 * carries on until the sale is over. The pack's rows are fetched on first need and cached, and
 * both PoolData and LoadIconImage go through that cache.
 */
#include "screens/shop/pack_unit.h"

#include <algorithm>
#include <string>
#include <utility>

#include "assets/factories/sprite_factory.h"
#include "engine/canvas/button.h"
#include "engine/canvas/canvas_image.h"
#include "engine/canvas/text.h"
#include "engine/core/scene_object.h"
#include "engine/core/type_registry.h"
#include "services/agents/misc_data_agent.h"
#include "tables/economy_rows.h"
#include "ui/view/ui_safe_set.h"

namespace Tavro::Gameplay::Halvane {

void UIPackUnit::SetShoppedNum(int32_t count) {
    if (count < 0) return;
    _shoppedNum = count;
    // The count is stored by now, but with a limit of 0 the method ends here once anything was
    // bought, before a negative remainder could be written.
    if (count > _limit) return;
    UISafeSet::SetText(RemainCountText, _limit - count);
    UISafeSet::SetParentActive(RemainCountText, _limit > 0);
    // With a limit of 3, two bought leave 1 and the buttons on, three leave 0 and turn them off.
    // The ticket button isn't among them; it follows SetTicketNum.
    for (const auto& button : {DiamondBuyButton, GoldBuyButton})
        UISafeSet::SetButtonInteractable(button, _limit == 0 || count < _limit);
}

void UIPackUnit::SetLimit(int32_t limit) {
    // A negative limit keeps the stored one, but the count is still hidden below.
    if (limit >= 0) {
        _limit = limit;
        UISafeSet::SetText(RemainCountText, limit - _shoppedNum);
    }
    UISafeSet::SetParentActive(RemainCountText, limit > 0);
}

void UIPackUnit::SetTicketNum(int64_t count) {
    // The type alone decides, and the whole tile hides. For a normal pack the shop page therefore
    // sends ticket counts to its ticket copy, not to the tile that sells for currency.
    if (ProductType == HVRewardType::CardPackNormal) Object().SetActive(count > 0);
    _ticketNum = count;
    UISafeSet::SetText(TicketCountText, count);
    UISafeSet::SetButtonInteractable(TicketBuyButton, count > 0);
}

void UIPackUnit::SetTime(const Foundation::DateTime& start, const Foundation::DateTime& end) {
    _startTime = start;
    _endTime = end;
    _hasTime = true;
    // Written at once, so that the countdown has its numbers before it is switched on and before
    // the next OnLateUpdate.
    RefreshTimeUI(end - HVMiscDataAgent::Instance().ServerLocalTime());
    SetTimeUIActive(true);
}

void UIPackUnit::RefreshTimeUI(Foundation::TimeSpan remain) {
    // During a sale this runs on every update, so a text is touched only when its number changes.
    // The stored numbers start at -1, which makes the first write go through.
    const auto write = [](const Engine::Ref<Engine::Text>& text, int64_t& written, int64_t value, bool isShown) {
        if (std::exchange(written, value) == value) return;
        UISafeSet::SetText(text, value);
        UISafeSet::SetParentActive(text, isShown);
    };
    // With 1 day, 2 hours and 5 minutes left the three texts get 1, 2 and 5; with 50 minutes left
    // they get 0, 0 and 50, and days and hours are hidden.
    write(RemainDayText, _day, remain.Ticks / Foundation::TimeSpan::PerDay,
          remain.Ticks > Foundation::TimeSpan::PerDay);
    write(RemainHourText, _hour, remain.Ticks / Foundation::TimeSpan::PerHour % 24,
          remain.Ticks > Foundation::TimeSpan::PerHour);
    write(RemainMinuteText, _minute, remain.Ticks / Foundation::TimeSpan::PerMinute % 60, true);
}

void UIPackUnit::SetTimeUIActive(bool active) {
    // The countdown is reached through the day text, so without that text it stays as it is.
    const Engine::SceneObject* days = RemainDayText ? RemainDayText->Object().Parent() : nullptr;
    if (days && days->Parent()) days->Parent()->SetActive(active);
}

void UIPackUnit::LoadPackageImage(bool showImage, OnSprite onFinish) {
    Load(ProductData ? ProductData->Package : "", SpriteSystem::SpriteType::BannerShop,
         showImage ? PackageImage.Get() : nullptr, std::move(onFinish));
}

void UIPackUnit::LoadProductIconImage(bool showImage, OnSprite onFinish) {
    Load(ProductData ? ProductData->Icon : "", SpriteSystem::SpriteType::Merchants,
         showImage ? PackIconImage.Get() : nullptr, std::move(onFinish));
}

void UIPackUnit::LoadIconImage(bool showImage, OnSprite onFinish) {
    const PackRows* rows = ProbData();
    Load(rows && !rows->empty() ? rows->front()->Icon : "", SpriteSystem::SpriteType::Merchants,
         showImage ? PackIconImage.Get() : nullptr, std::move(onFinish));
}

void UIPackUnit::Load(const std::string& name, SpriteSystem::SpriteType type, Engine::Ref<Engine::CanvasImage> image,
                      OnSprite onFinish) {
    if (name.empty()) return onFinish.Notify(nullptr);
    // Image and handler are captured as copies and the tile isn't captured at all, since the shop
    // may have destroyed it by the time the sprite arrives.
    SpriteSystem::SpriteFactory::GetSprite(SpriteSystem::SpriteConfig::Instance().GetPath(name, type),
                                           [image, onFinish](Engine::Asset<Engine::Sprite> sprite) {
                                               if (image) image->SetSprite(sprite);
                                               onFinish.Notify(sprite);
                                           });
}

void UIPackUnit::RefreshUI() {
    const Engine::SceneObject* parent = Object().Parent();
    if (parent && parent->Parent()) UISafeSet::RefreshLayout(parent->Parent()->Get<Engine::Component>());
}

auto UIPackUnit::ProbData() -> const PackRows* {
    // Rows given through SetProbData win over the table. The first result is kept even when empty,
    // so a later change of ProductData isn't followed.
    if (!_probData && ProductData)
        _probData = AttributeData::CardPackProbSoParser::Instance()->GetDataList(
            [this](const auto& row) { return row.GroupID == ProductData->MerchArg; });
    return _probData ? &*_probData : nullptr;
}

const AttributeData::CardPoolProbAttrData* UIPackUnit::PoolData() {
    const PackRows* rows = ProbData();
    if (!rows) return nullptr;
    // The first row of type CardPack leads to the pool by its RewardID; further rows of that type
    // are ignored.
    const auto cards = std::ranges::find(*rows, static_cast<int32_t>(HVRewardType::CardPack),
                                         &AttributeData::CardPackProbAttrData::RewardType);
    return cards == rows->end() ? nullptr
                                : AttributeData::CardPoolProbSoParser::Instance()->GetData((*cards)->RewardID);
}

void UIPackUnit::OnStart() {
    // The handlers are looked up at the click, so the owner may assign them before or after this
    // runs.
    if (TicketBuyButton) TicketBuyButton->OnClick.Add(this, [this] { OnClickTickBuy.Notify(*this); });
    if (DiamondBuyButton) DiamondBuyButton->OnClick.Add(this, [this] { OnClickDiamondBuy.Notify(*this); });
    if (GoldBuyButton) GoldBuyButton->OnClick.Add(this, [this] { OnClickGoldBuy.Notify(*this); });
}

void UIPackUnit::OnLateUpdate() {
    if (!_hasTime) return;
    const Foundation::DateTime now = HVMiscDataAgent::Instance().ServerLocalTime();
    if (now < _startTime) return;
    // The end itself still belongs to the sale, as it does in the shop page's SetPackTime.
    if (now <= _endTime) return RefreshTimeUI(_endTime - now);
    Object().SetActive(false);
    // Comes last, since the handler may destroy this tile.
    OnClose.Notify(*this);
}

void UIPackUnit::Describe(Engine::Type<UIPackUnit>& type) {
    type.Fields(TAVRO_MEMBERS(UIPackUnit, PackageImage, PackIconImage, PackNameText, PackCurrencyText, TicketCountText,
                              TicketImage, RemainLabelText, RemainCountText, RemainDayText, RemainHourText,
                              RemainMinuteText, DiamondValueText, DiamondDisValueText, DiamondDelValueText,
                              GoldValueText, GoldDisValueText, GoldDelValueText, TicketBuyButton, DiamondBuyButton,
                              GoldBuyButton));
}

}  // namespace Tavro::Gameplay::Halvane
