#pragma once

#include <optional>

#include "foundation/enum_names.h"
#include "records/mail_records.h"
#include "ui/lists/ui_group.h"

namespace Tavro::Gameplay::Halvane {

class UICard;

TAVRO_ENUM(HVRewardItemType, int32_t, Invalid = -1, Card, Currency, Voucher)

/// The one attachment that a mail shows; a mail without any has the item 0.
Mail::Attachment RewardOf(const Mail::MailInfoData& mail);

/// So much of one item: its icon or card face, name and amount.
class UIMailRewardUnit : public UIUnit {
public:
    /// An id that no table holds is a card that is not valid.
    static HVRewardItemType CheckValidRewardType(int32_t itemId, bool* isValid = nullptr);

    void RefreshUI(const Mail::Attachment& reward);

    static void Describe(Engine::Type<UIMailRewardUnit>& type);

private:
    /// Shows the item's picture and answers the term of its name.
    std::string ShowItem(int32_t itemId);

    Engine::Ref<UICard> _objCard;
    Engine::Ref<Engine::CanvasImage> _imgItem;
    Engine::Ref<Engine::Text> _txtItemName, _txtItemCount;
};

/// A mail: its reward, its text and the time that is left to claim it.
class UIMailUnit : public UIMailRewardUnit {
public:
    Engine::Event<UIMailUnit*> OnMailClick;

    const std::optional<Mail::MailInfoData>& Data() const { return _data; }
    static bool HasExpired(const Mail::MailInfoData& mail);
    void RefreshUI(const Mail::MailInfoData& mail, bool isClaimable = true);
    void GetMailClick() { OnMailClick(this); }

    static void Describe(Engine::Type<UIMailUnit>& type);

private:
    void OnLateUpdate() override;
    void OnDisable() override { _data.reset(); }
    void RefreshTime();

    Engine::Ref<Engine::Text> _txtContent, _txtDeadline;
    Engine::Ref<Engine::Button> _btnGet;
    std::optional<Mail::MailInfoData> _data;
    bool _isClaimable = true;
    std::optional<Foundation::DateTime> _nextRefresh;  // by the server's clock; none once it has expired
};

class UIMailGroup : public UIGroup<UIMailUnit> {
public:
    static void Describe(Engine::Type<UIMailGroup>& type) { type.Inherit<UIGroup>(); }
};

class UIMailRewardGroup : public UIGroup<UIMailRewardUnit> {
public:
    static void Describe(Engine::Type<UIMailRewardGroup>& type) { type.Inherit<UIGroup>(); }
};

}  // namespace Tavro::Gameplay::Halvane
