#include "screens/mail/mail_screen.h"

#include <algorithm>
#include <utility>

#include "engine/canvas/button.h"
#include "engine/canvas/text.h"
#include "engine/core/game.h"
#include "foundation/clock.h"
#include "framework/message_cmd.h"
#include "records/shop_records.h"
#include "records/subsystem_category.h"
#include "screens/lobby/list_wait.h"
#include "screens/mail/mail_rules.h"
#include "screens/rewards/currency_rewards.h"
#include "screens/rewards/reward_show.h"
#include "tables/account_rows.h"
#include "ui/view/ui_safe_set.h"

namespace Tavro::Gameplay::Halvane {

namespace {

constexpr auto RewardBox = SubsystemCategory::MailSystem;
// A box that is full takes no more mails, so the oldest make room.
constexpr int32_t FullMailBox = 1000, MailsKept = 998;
constexpr double Patience = 2;  // seconds for which a claim of all mails may keep the player

}  // namespace

void UIMailHelper::Start() {
    if (_mailGroup) {
        _mailList.Bind(
            *_mailGroup,
            [this](UIMailUnit& unit, const Mail::MailInfoData& mail) {
                unit.RefreshUI(mail, !_claimAll && !_asked.contains(mail.Content.MailId));
            },
            [this](UIMailUnit& unit) { unit.OnMailClick.Add(this, &UIMailHelper::OnClickGet); });
    }
    if (_getAllItemGroup)
        _toReward.Bind(*_getAllItemGroup, [](UIMailRewardUnit& unit, const auto& sum) { unit.RefreshUI(sum); });
    HVCardAgent::Instance().OnHVCardOrbToExpEvent.Add(this, &UIMailHelper::OnGetCard);
    HVCardAgent::Instance().OnHVCardOrbAddEvent.Add(this, &UIMailHelper::OnGetCard);
    Mail::MailAgent& agent = Mail::MailAgent::Instance();
    agent.CheckReadMailEvent.Add(this, &UIMailHelper::CheckMail);
    agent.GetAttachmentEvent.Add(this, &UIMailHelper::OnClickGetResponse);
    // A claimed mail counts until it is deleted. The others stay in sight while the list is brought up to date.
    agent.DelMailEvent.Add(this, [this](SubsystemCategory box, bool, int64_t mailId) {
        if (!_claimAll && box == RewardBox && IsShown(mailId))
            Mail::MailAgent::Instance().SendCheckMailRequest(RewardBox);
    });
    CheckPageButton();
    AttributeData::VoucherSoParser::LoadSO([self = Engine::Ref<UIMailHelper>(this)] {
        if (self) self->LoadMails();
    });
}

void UIMailHelper::OnDestroy() {
    if (!_claimAll || Engine::Game::Current().IsQuitting()) return;
    CurrencyRewardDataHelper::ResetData();
    if (_uiLoadingClose) _uiLoadingClose->SendMessage();
}

// ---- The pages

void UIMailHelper::CheckMail(SubsystemCategory box, bool result, int32_t count) {
    if (box != RewardBox) return;
    if (!result) return _wait->End(/*hasCome=*/false);
    Mail::MailAgent::Instance().MailCount = count;
    _pageMax = MailPageCount(count);
    _pageNow = std::min(_pageNow, _pageMax);
    _surplus = count >= FullMailBox ? count - MailsKept : 0;
    if (count < 1) {
        _mailList.Show({});
        _wait->End(/*hasCome=*/true);
    } else {
        RequestPage();
    }
    UISafeSet::SetActive(_objMailExceedMax, count > MailsPerPage * MostMailPages);
    UISafeSet::SetButtonInteractable(_btnGetAll, count > 0);
    UISafeSet::SetActive(_objEmptyMailMesg, count < 1);
    CheckPageButton();
}

void UIMailHelper::LoadMails() {
    _wait->Begin();
    Mail::MailAgent::Instance().SendCheckMailRequest(RewardBox);
}

void UIMailHelper::ClickPage(int step) {
    if (_pageNow + step < 1 || _pageNow + step > _pageMax) return;
    _pageNow += step;
    _mailList.Show({});
    _wait->Begin();
    RequestPage();
}

void UIMailHelper::RequestPage() {
    const auto show = [this, page = _pageNow](const Mails& mails) { RefreshMailList(page, mails); };
    Mail::MailAgent::Instance().SendGetMailListRequest(RewardBox, (_pageNow - 1) * MailsPerPage, MailsPerPage,
                                                       {this, show});
}

void UIMailHelper::RefreshMailList(int32_t page, const Mails& mails) {
    if (page != _pageNow) return;  // the player has turned over since
    Mail::MailAgent& agent = Mail::MailAgent::Instance();
    if (mails.empty() && page > MailPageCount(agent.MailCount))  // its mails have been claimed
        return agent.SendCheckMailRequest(RewardBox);
    Mails newestFirst = mails;
    std::ranges::stable_sort(newestFirst, std::greater{}, [](const auto& mail) { return mail.Content.SendTime; });
    _mailList.Show(std::move(newestFirst));
    _wait->End(/*hasCome=*/!mails.empty());  // pages without mails aren't asked for
    CheckPageButton();
    if (const int32_t surplus = std::exchange(_surplus, 0)) {
        agent.SendGetMailListRequest(RewardBox, MailsKept, surplus, {this, &UIMailHelper::DeleteRedundant});
    }
}

void UIMailHelper::DeleteRedundant(const Mails& mails) {
    for (const Mail::MailInfoData& mail : mails) {
        if (!IsShown(mail.Content.MailId))  // no page reaches that far
            Mail::MailAgent::Instance().SendDelMailRequest(RewardBox, mail.Content.MailId);
    }
}

bool UIMailHelper::IsShown(int64_t mailId) const {
    return std::ranges::any_of(_mailList.Items(), [mailId](const auto& mail) { return mail.Content.MailId == mailId; });
}

void UIMailHelper::CheckPageButton() {
    UISafeSet::SetParentActive(_btnPrevPage, _pageNow > 1);
    UISafeSet::SetParentActive(_btnNextPage, _pageNow < _pageMax);
    UISafeSet::SetText(_txtPageNow, _pageNow);
    UISafeSet::SetText(_txtPageMax, _pageMax);
}

// ---- Claiming one

void UIMailHelper::OnClickGet(UIMailUnit* unit) {
    if (!unit->Data()) return;
    const int64_t mailId = unit->Data()->Content.MailId;
    _claims[mailId] = {RewardOf(*unit->Data()), CenterOnScreen(unit->Object())};
    _asked.insert(mailId);
    _mailList.Repaint();
    Mail::MailAgent::Instance().StartGetAttachment(mailId);
}

void UIMailHelper::OnGetCard(const HVCardInfoDataWithExtraOrb& change) {
    const auto claim = std::ranges::find_if(_claims, [&](const auto& entry) {
        return change.InfoData && entry.second.Reward.ItemId == change.InfoData->CardId;
    });
    if (claim == _claims.end()) return;
    const Mail::Attachment card = claim->second.Reward;
    _claims.erase(claim);
    const auto& addReward = MessageSystem::MessageCmd::TempBoosterPackAddReward;
    if (!addReward.HaveListener()) return;
    addReward.Broadcast({static_cast<int32_t>(HVRewardType::Card), card.ItemId, static_cast<int32_t>(card.Amount)},
                        change);
    RewardShow::Play({.Card = true});
}

void UIMailHelper::OnClickGetResponse(SubsystemCategory box, const Mail::MailAgent::TakeResults& results,
                                      int64_t mailId) {
    if (box != RewardBox) return;
    const bool isTaken = results && std::ranges::count(*results, false) == 0;
    if (results && !isTaken) {
        _asked.erase(mailId);
        _mailList.Repaint();
    }
    if (_claimAll) {
        _claimAll->HasExpired |= !results;
        if (const auto mail = _claimAll->Awaited.extract(mailId); mail && isTaken) AddToSums(mail.mapped());
        ShowProgress();
    } else if (!results) {
        UISafeSet::SetActive(_popupMailExpired, true);
    }

    const auto claim = _claims.find(mailId);
    if (claim == _claims.end()) return;
    const HVRewardItemType kind = UIMailUnit::CheckValidRewardType(claim->second.Reward.ItemId);
    if (isTaken && kind == HVRewardItemType::Card) return;  // its show waits for the card's event
    if (isTaken && kind == HVRewardItemType::Currency) RewardShow::Play({.CurrencyFrom = {claim->second.Place}});
    _claims.erase(claim);
}

// ---- Claiming all

void UIMailHelper::ClickGetAll() {
    Mail::MailAgent& agent = Mail::MailAgent::Instance();
    if (agent.MailCount == 0 || _claimAll) return;
    _claimAll = ClaimAll{};
    ShowProgress();
    _mailList.Repaint();
    if (_uiLoadingOpen) _uiLoadingOpen->SendMessage();
    agent.SendGetMailListRequest(RewardBox, 0, agent.MailCount, {this, &UIMailHelper::RefreshMailListClickAll});
    StartRoutine(ReadyToDelete());
}

void UIMailHelper::RefreshMailListClickAll(const Mails& mails) {
    std::vector<int64_t> mailIds;
    for (const Mail::MailInfoData& mail : mails) {
        const HVRewardItemType kind = UIMailUnit::CheckValidRewardType(RewardOf(mail).ItemId);
        // An expired mail only goes, whatever it held.
        if (kind == HVRewardItemType::Card && !UIMailUnit::HasExpired(mail)) {
            _claimAll->HasCards = true;
            continue;
        }
        if (kind == HVRewardItemType::Currency)
            MessageSystem::MessageCmd::PlayRewardCurrency.BroadcastIfHeard(CenterOnScreen(Object()));
        _claimAll->Awaited[mail.Content.MailId] = RewardOf(mail);
        mailIds.push_back(mail.Content.MailId);
    }
    _claimAll->Total = mailIds.size();
    _asked.insert(mailIds.begin(), mailIds.end());
    ShowProgress();
    Mail::MailAgent::Instance().StartGetAttachment(mailIds);
}

void UIMailHelper::AddToSums(const Mail::Attachment& reward) {
    auto& sums = _claimAll->Sums;
    if (const auto sum = std::ranges::find(sums, reward.ItemId, &Mail::Attachment::ItemId); sum != sums.end()) {
        sum->Amount += reward.Amount;
    } else {
        sums.push_back(reward);
    }
}

void UIMailHelper::ShowProgress() {
    UISafeSet::SetActive(_btnGetAll, !_claimAll);
    UISafeSet::SetActive(_claimed, _claimAll.has_value());
    if (!_claimed || !_claimAll) return;
    const size_t total = _claimAll->Total.value_or(Mail::MailAgent::Instance().MailCount);
    _claimed->SetMax(static_cast<float>(total));
    _claimed->SetValue(static_cast<float>(_claimAll->Total ? total - _claimAll->Awaited.size() : 0));
}

// On a poor line it takes minutes, but what was asked for comes. The player is kept for a moment only.
Engine::Routine UIMailHelper::ReadyToDelete() {
    const double start = Foundation::Clock::Current().UnscaledTime();
    const auto isComplete = [this] { return _claimAll->Total && _claimAll->Awaited.empty(); };
    const auto isLong = [start] { return Foundation::Clock::Current().UnscaledTime() - start >= Patience; };
    while (!isComplete() && !isLong())
        co_await Engine::NextFrame();
    if (_uiLoadingClose) _uiLoadingClose->SendMessage();
    co_await Engine::Until(isComplete);

    if (!_claimAll->Sums.empty()) {
        UISafeSet::SetActive(_popupGetAll, true);
        UISafeSet::SetActive(_objCardsLeft, _claimAll->HasCards);
        _toReward.Show(_claimAll->Sums);
        RewardShow::Play({});  // its places were named before the claims
    } else {
        UISafeSet::SetActive(_claimAll->HasExpired ? _popupMailExpired : _objResourceOverflowPop, true);
    }
    if (CurrencyRewardDataHelper::Rewards().empty()) CurrencyRewardDataHelper::ResetData();  // nothing is to fly
    _claimAll.reset();
    ShowProgress();
    _mailList.Repaint();
    Mail::MailAgent::Instance().SendCheckMailRequest(RewardBox);
}

void UIMailHelper::Describe(Engine::Type<UIMailHelper>& type) {
    using Self = UIMailHelper;
    type.Inherit<UIHelper>();
    type.Fields(TAVRO_MEMBERS(Self, _mailGroup, _getAllItemGroup, _btnGetAll, _btnPrevPage, _btnNextPage, _txtPageNow,
                              _txtPageMax, _claimed, _popupGetAll, _popupMailExpired, _objEmptyMailMesg,
                              _objMailExceedMax, _objResourceOverflowPop, _objCardsLeft, _uiLoadingOpen,
                              _uiLoadingClose));
    type.Required(TAVRO_MEMBERS(Self, _wait));
    type.Operation("LoadMails", &Self::LoadMails);
    type.Operation("ClickPage", &Self::ClickPage);
    type.Operation("ClickGetAll", &Self::ClickGetAll);
}

}  // namespace Tavro::Gameplay::Halvane
