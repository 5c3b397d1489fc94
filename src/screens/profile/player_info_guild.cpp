#include <algorithm>

#include "engine/canvas/button.h"
#include "engine/canvas/text.h"
#include "framework/script_localization.h"
#include "screens/profile/player_info.h"
#include "screens/social/social_texts.h"
#include "services/agents/guild_agent.h"
#include "ui/dialog/ask.h"
#include "ui/pictures/set_picture.h"
#include "ui/view/ui_safe_set.h"

namespace Tavro::Gameplay::Halvane {

namespace {

/// An answer is heard once, however often its request was sent.
template <class Event, class Method>
void AwaitAnswer(Event& answer, UIPlayerInfoHelper* screen, Method handler) {
    answer.Remove(screen, handler);
    answer.Add(screen, handler);
}

}  // namespace

void UIPlayerInfoHelper::QueryGuild(int64_t guildId) {
    UISafeSet::SetActive(_unionInfo, guildId > 0);
    if (guildId <= 0) return;
    _queriedGuildId = guildId;
    HVGuildAgent& guilds = HVGuildAgent::Instance();
    guilds.SetQueryGuildInfoIdx(_isOtherPlayer ? HVGuildAgent::QueriedGuildIdx : HVGuildAgent::OwnGuildIdx);
    AwaitAnswer(guilds.OnGetData, this, &UIPlayerInfoHelper::OnGuildData);
    guilds.SendReqGuildGetData(guildId);
}

void UIPlayerInfoHelper::OnGuildData(HVGuildProxyAck ack, const std::optional<HVGuildInfoData>& guild) {
    const bool isSuccess = ack == HVGuildProxyAck::Success;
    if (isSuccess && guild && guild->GuildId != _queriedGuildId) return;  // the guild page has asked, too
    HVGuildAgent::Instance().OnGetData.Remove(this, &UIPlayerInfoHelper::OnGuildData);
    if (!isSuccess) return UISafeSet::SetActive(_unionInfo, false);
    if (_isOtherPlayer && _otherPlayerInfo->PlayerId == OwnPlayerId()) _isOtherPlayer = false;
    if (_isOtherPlayer) {
        HVPlayerActivityAgent& presence = HVPlayerActivityAgent::Instance();
        AwaitAnswer(presence.OnRespQueryPlayerActivityCallback, this, &UIPlayerInfoHelper::OnPresence);
        presence.SendReqPlayerSearch({_otherPlayerInfo->PlayerId}, /*imminent=*/true);
    }
    if (guild) ShowGuild(*guild);
}

void UIPlayerInfoHelper::OnPresence(const std::vector<HVPlayerActivityAgent::Entry>& players) {
    HVPlayerActivityAgent::Instance().OnRespQueryPlayerActivityCallback.Remove(this, &UIPlayerInfoHelper::OnPresence);
    if (!_isOtherPlayer) return;
    const auto shown =
        std::ranges::find(players, _otherPlayerInfo->PlayerId, [](const auto& entry) { return entry.Player.PlayerId; });
    if (shown != players.end()) ShowHeadIconOfRow(shown->Player.HeadIconId);
}

void UIPlayerInfoHelper::ShowGuild(const HVGuildInfoData& guild) {
    const HVGuildAgent& guilds = HVGuildAgent::Instance();
    const auto own = static_cast<HVGuildPrivilege>(guilds.SelfGuildPrivilege);
    HVGuildPrivilege shown = own;
    if (_isOtherPlayer) {
        auto& record = _otherPlayerInfo->MiscData;
        if (!record) record.emplace();
        const auto member =
            std::ranges::find(guild.MemberList, _otherPlayerInfo->PlayerId, &HVGuildPlayerInfoData::PlayerId);
        if (member != guild.MemberList.end()) record->GuildPrivilege = static_cast<int32_t>(member->GuildPrivilege);
        shown = ShownPrivilege();
    }
    Core::UI::SetGuildBadge(_unionBadgeImage, guild.GuildBadge);
    UISafeSet::SetText(_unionNameText, PlayerWords(guild.GuildName));
    UISafeSet::SetLocalText(_unionTitleText, SocialTerm(shown));
    const bool isSameGuild = _isOtherPlayer && guild.GuildId == guilds.SelfGuildId;
    OfferGuildActions(isSameGuild ? GuildActions::Of(own, shown) : GuildActions());
}

void UIPlayerInfoHelper::OfferGuildActions(const GuildActions& may) {
    UISafeSet::SetActive(_shiftButton, may.Transfer);
    UISafeSet::SetActive(_promoteButton, may.Promote);
    UISafeSet::SetActive(_demoteButton, may.Demote);
    UISafeSet::SetActive(_kickOutButton, may.Expel);
    UISafeSet::SetActive(_invitePVPButton, false);
}

HVGuildPrivilege UIPlayerInfoHelper::ShownPrivilege() const {
    return static_cast<HVGuildPrivilege>(_otherPlayerInfo->MiscData->GuildPrivilege);
}

void UIPlayerInfoHelper::AskFirst(const std::string& deed, Core::UI::Action onConfirm) {
    using Framework::ScriptLocalization::Get;
    const std::string guild = _unionNameText ? _unionNameText->Content() : "";
    Core::UI::Ask({.Title = Get("UI/Profile/Ask" + deed),
                   .Content = Foundation::Format(Get("UI/Profile/" + deed + "Text"),
                                                 PlayerWords(_otherPlayerInfo->PlayerName), guild),
                   .ConfirmName = Get("UI/Profile/" + deed),
                   .CancelName = Get("UI/Popup/Cancel"),
                   .OnConfirm = std::move(onConfirm),
                   .IsDangerous = deed == "Expel"});
}

void UIPlayerInfoHelper::ChangePrivilege(bool isPromotion) {
    HVGuildAgent& guilds = HVGuildAgent::Instance();
    AwaitAnswer(guilds.OnSetPrivilege, this, &UIPlayerInfoHelper::OnSetPrivilege);
    if (isPromotion) {
        guilds.SendReqGuildPromote(_otherPlayerInfo->PlayerId, ShownPrivilege());
    } else {
        guilds.SendReqGuildDemote(_otherPlayerInfo->PlayerId, ShownPrivilege());
    }
}

void UIPlayerInfoHelper::Expel() {
    AwaitAnswer(HVGuildAgent::Instance().OnExpell, this, &UIPlayerInfoHelper::OnExpell);
    HVGuildAgent::Instance().SendReqGuildExpell(_otherPlayerInfo->PlayerId);
}

void UIPlayerInfoHelper::OnSetPrivilege(HVGuildProxyAck ack) {
    HVGuildAgent::Instance().OnSetPrivilege.Remove(this, &UIPlayerInfoHelper::OnSetPrivilege);
    if (ack == HVGuildProxyAck::NotInGuild) return OnExpell(ack);  // the member has left meanwhile
    Refill(_queriedGuildId);
}

void UIPlayerInfoHelper::OnExpell(HVGuildProxyAck ack) {
    HVGuildAgent::Instance().OnExpell.Remove(this, &UIPlayerInfoHelper::OnExpell);
    // The profile was fetched before, and would go on showing a member.
    if (ack == HVGuildProxyAck::Success || ack == HVGuildProxyAck::NotInGuild) _otherPlayerInfo->MiscData->GuildId = 0;
    Refill(-1);
}

void UIPlayerInfoHelper::Refill(int64_t guildId) {
    _hasSetInfo = false;
    SetOtherPlayerInfo(HVPlayerOnQueryInfoData(*_otherPlayerInfo), /*rankNumber=*/0, guildId);
}

}  // namespace Tavro::Gameplay::Halvane
