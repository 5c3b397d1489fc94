#include "screens/mail/mail_units.h"

#include "battle/screens/cards/ui_card.h"
#include "engine/canvas/button.h"
#include "engine/canvas/canvas_image.h"
#include "engine/canvas/text.h"
#include "foundation/format.h"
#include "framework/script_localization.h"
#include "records/currency.h"
#include "screens/mail/mail_rules.h"
#include "screens/social/social_texts.h"
#include "services/agents/misc_data_agent.h"
#include "tables/account_rows.h"
#include "ui/cards/battle_card.h"
#include "ui/pictures/set_picture.h"
#include "ui/view/ui_safe_set.h"

namespace Tavro::Gameplay::Halvane {

namespace {

const AttributeData::VoucherAttrData* VoucherOf(int32_t itemId) {
    const auto* table = AttributeData::VoucherSoParser::Instance();
    return table ? table->TryGetData(itemId) : nullptr;
}

}  // namespace

Mail::Attachment RewardOf(const Mail::MailInfoData& mail) {
    return mail.Content.Attachments.empty() ? Mail::Attachment{} : mail.Content.Attachments.front();
}

HVRewardItemType UIMailRewardUnit::CheckValidRewardType(int32_t itemId, bool* isValid) {
    using enum HVRewardItemType;
    const HVRewardItemType kind = EnumChecker::isCurencyType(itemId) ? Currency : VoucherOf(itemId) ? Voucher : Card;
    if (isValid) *isValid = kind != Card || BattleCard::FromCatalogue(itemId, 1);
    return kind;
}

void UIMailRewardUnit::RefreshUI(const Mail::Attachment& reward) {
    bool isValid = false;
    const bool isCard = CheckValidRewardType(reward.ItemId, &isValid) == HVRewardItemType::Card;
    UISafeSet::SetActive(_objCard, isValid && isCard);
    UISafeSet::SetParentActive(_imgItem, !isCard);
    UISafeSet::SetActive(_txtItemName, isValid);
    if (isValid) UISafeSet::SetLocalText(_txtItemName, ShowItem(reward.ItemId));
    UISafeSet::SetText(_txtItemCount, Foundation::Format("{0:#,0}", reward.Amount));
}

std::string UIMailRewardUnit::ShowItem(int32_t itemId) {
    if (EnumChecker::isCurencyType(itemId)) {
        const std::string name = Foundation::EnumName(static_cast<HVCurrencyType>(itemId));
        Core::UI::SetPicture(_imgItem, "Common_Mark_" + name, SpriteSystem::SpriteType::CurrencyIcon);
        return name;
    }
    if (const auto* voucher = VoucherOf(itemId)) {
        Core::UI::SetPicture(_imgItem, voucher->IconID, SpriteSystem::SpriteType::CurrencyIcon);
        return voucher->Name;
    }
    const auto card = BattleCard::FromCatalogue(itemId, 1);
    if (_objCard) {
        _objCard->SetCardData(card);
        _objCard->Refresh();
    }
    return card->Name;
}

void UIMailRewardUnit::Describe(Engine::Type<UIMailRewardUnit>& type) {
    using Self = UIMailRewardUnit;
    type.Inherit<UIUnit>();
    type.Fields(TAVRO_MEMBERS(Self, _objCard, _imgItem, _txtItemName, _txtItemCount));
}

bool UIMailUnit::HasExpired(const Mail::MailInfoData& mail) {
    return mail.Content.DeadlineTime <= HVMiscDataAgent::Instance().ServerLocalTime();
}

void UIMailUnit::RefreshUI(const Mail::MailInfoData& mail, bool isClaimable) {
    _data = mail;
    _isClaimable = isClaimable;
    UIMailRewardUnit::RefreshUI(RewardOf(mail));
    UISafeSet::SetText(_txtContent, PlayerWords(mail.Content.Content));
    RefreshTime();
}

void UIMailUnit::OnLateUpdate() {
    if (_data && _nextRefresh && HVMiscDataAgent::Instance().ServerLocalTime() > *_nextRefresh) RefreshTime();
}

void UIMailUnit::RefreshTime() {
    const Foundation::DateTime now = HVMiscDataAgent::Instance().ServerLocalTime();
    const MailDeadline deadline = DeadlineOf(_data->Content.DeadlineTime - now);
    UISafeSet::SetText(_txtDeadline, deadline.Text(Framework::ScriptLocalization::Get(std::string(deadline.Term))));
    UISafeSet::SetButtonInteractable(_btnGet, _isClaimable && deadline.RefreshSeconds > 0);
    _nextRefresh.reset();
    if (deadline.RefreshSeconds > 0) _nextRefresh = now + Foundation::TimeSpan::FromSeconds(deadline.RefreshSeconds);
}

void UIMailUnit::Describe(Engine::Type<UIMailUnit>& type) {
    type.Inherit<UIMailRewardUnit>();
    type.Fields(TAVRO_MEMBERS(UIMailUnit, _txtContent, _txtDeadline, _btnGet));
    type.Operation("GetMailClick", &UIMailUnit::GetMailClick);
}

}  // namespace Tavro::Gameplay::Halvane
