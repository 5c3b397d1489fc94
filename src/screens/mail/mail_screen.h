#pragma once

#include <map>
#include <set>
#include <vector>

#include "engine/canvas/progress_bar.h"
#include "screens/mail/mail_units.h"
#include "services/agents/card_agent.h"
#include "services/agents/mail_agent.h"
#include "ui/lists/list_binder.h"
#include "ui/view/ui_base.h"
#include "ui/view/ui_message_helper.h"

namespace Tavro::Gameplay::Halvane {

class ListWait;

/// The box of mails with rewards, a page at a time. They are claimed singly, or all but the cards at once.
class UIMailHelper : public UIHelper {
public:
    void Start() override;
    void LoadMails();
    void ClickPage(int step);
    void ClickGetAll();

    static void Describe(Engine::Type<UIMailHelper>& type);

private:
    using Mails = std::vector<Mail::MailInfoData>;

    /// A mail that is being claimed alone, and where on the screen it stood.
    struct Claim {
        Mail::Attachment Reward;
        Engine::Vec2 Place{0};
    };

    /// A claim of all mails that is under way.
    struct ClaimAll {
        bool HasExpired = false, HasCards = false;
        std::optional<size_t> Total;  // mails to claim, once they are known
        std::map<int64_t, Mail::Attachment> Awaited;
        std::vector<Mail::Attachment> Sums;  // in the order of their first appearance
    };

    void OnDestroy() override;

    void CheckMail(SubsystemCategory box, bool result, int32_t count);
    void RequestPage();
    void RefreshMailList(int32_t page, const Mails& mails);
    void DeleteRedundant(const Mails& mails);
    bool IsShown(int64_t mailId) const;
    void CheckPageButton();

    void OnClickGet(UIMailUnit* unit);
    void OnGetCard(const HVCardInfoDataWithExtraOrb& change);
    void OnClickGetResponse(SubsystemCategory box, const Mail::MailAgent::TakeResults& results, int64_t mailId);

    void RefreshMailListClickAll(const Mails& mails);
    void AddToSums(const Mail::Attachment& reward);
    void ShowProgress();
    Engine::Routine ReadyToDelete();

    Engine::Ref<UIMailGroup> _mailGroup;
    Engine::Ref<UIMailRewardGroup> _getAllItemGroup;
    Engine::Ref<Engine::Button> _btnGetAll, _btnPrevPage, _btnNextPage;
    Engine::Ref<Engine::Text> _txtPageNow, _txtPageMax;
    Engine::Ref<Engine::ProgressBar> _claimed;
    Engine::Ref<Engine::SceneObject> _popupGetAll, _popupMailExpired, _objEmptyMailMesg;
    Engine::Ref<Engine::SceneObject> _objMailExceedMax, _objResourceOverflowPop, _objCardsLeft;
    Engine::Ref<ListWait> _wait;
    Engine::Ref<UIMessageHelper> _uiLoadingOpen, _uiLoadingClose;

    ListBinder<UIMailUnit, Mail::MailInfoData> _mailList;
    ListBinder<UIMailRewardUnit, Mail::Attachment> _toReward;
    int32_t _pageNow = 1, _pageMax = 1;
    int32_t _surplus = 0;  // so many mails are to be deleted once the page has come
    /// Mails whose claim is under way, or whose reward has come.
    std::set<int64_t> _asked;
    std::map<int64_t, Claim> _claims;
    std::optional<ClaimAll> _claimAll;
};

}  // namespace Tavro::Gameplay::Halvane
