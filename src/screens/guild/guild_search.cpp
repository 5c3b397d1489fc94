#include "screens/guild/guild_search.h"

#include <algorithm>
#include <string>
#include <utility>
#include <vector>

#include "engine/core/type_registry.h"
#include "foundation/format.h"
#include "foundation/text.h"
#include "framework/message_cmd.h"
#include "screens/guild/guild_detail.h"
#include "screens/social/social_texts.h"
#include "simulation/catalogue/game_parameters.h"
#include "ui/pictures/set_picture.h"
#include "ui/view/ui_safe_set.h"

namespace Tavro::Gameplay::Halvane {

void UIGuildIntroUnit::RefreshUI(const HVGuildInfoData& guild, bool hasApplied) {
    Core::UI::SetGuildBadge(_guildBadge, guild.GuildBadge);
    UISafeSet::SetText(_guildName, PlayerWords(guild.GuildName));
    UISafeSet::SetText(_guildMemberCount,
                       Foundation::Format("{0}/{1}", guild.MemberCount, HVGeneralParam::GuildMemberLimit));
    UISafeSet::SetText(_guildRankScore, Foundation::Format("{0,6}", guild.GuildScore));
    UISafeSet::SetActive(_join, !hasApplied);
    UISafeSet::SetActive(_applied, hasApplied);
}

void UIGuildIntroUnit::Describe(Engine::Type<UIGuildIntroUnit>& type) {
    using Self = UIGuildIntroUnit;
    type.Inherit<UIUnit>();
    type.Fields(TAVRO_MEMBERS(Self, _guildBadge, _guildName, _guildMemberCount, _guildRankScore, _join, _applied));
    type.Operation("Join", &Self::Join);
}

// ---- The list

void GuildBrowser::Start() {
    _rows.Bind(
        *_groupGuildList,
        [this](UIGuildIntroUnit& unit, const HVGuildInfoData& guild) {
            unit.RefreshUI(guild, _dataProvider->HasAppliedTo(guild.GuildId));
        },
        [this](UIGuildIntroUnit& unit) { unit.OnJoin.Add(this, &GuildBrowser::OnClickJoin); });
    _rows.OnClick.Add(this, [this](UIGuildIntroUnit&, const HVGuildInfoData& guild) {
        const auto& listed = _dataProvider->GuildList();
        const auto found = std::ranges::find(listed, guild.GuildId, &HVGuildInfoData::GuildId);
        if (found != listed.end()) SetGuildInfo(static_cast<int32_t>(found - listed.begin()));
    });
    _dataProvider->OnGetList().Add(this, &GuildBrowser::RefreshGuildList);
    _dataProvider->OnGuildServerFailure().Add(this, &GuildBrowser::OnServerFailure);
    _dataProvider->OnGuildUnsent().Add(this, &GuildBrowser::OnFailure);
    SetSearch(0);
}

void GuildBrowser::OnClickJoin(UIUnit* unit) {
    if (const HVGuildInfoData* guild = _rows.ItemOf(unit)) _dataProvider->JoinGuild(guild->GuildId);
    RepaintGuilds();
}

void GuildBrowser::ReqSearchGuild() {
    _searchpattern = _filterGuildName ? _filterGuildName->Content() : "";
    _dataProvider->SearchGuild(_searchpattern);
}

void GuildBrowser::RefreshGuildList(HVGuildProxyAck, const std::vector<HVGuildInfoData>& guilds) {
    if (guilds.empty() && !_searchpattern.empty())
        UIGuildDetailHelper::UIPopup(SocialText(ClientErrCode::GuildExpired));
    std::vector<HVGuildInfoData> shown = guilds;
    std::erase_if(shown, [this](const HVGuildInfoData& guild) { return !IsListed(guild); });
    SetSearch(shown.size());
    _rows.Show(std::move(shown));
}

void GuildBrowser::OnServerFailure(HVGuildProxyCommand answer) {
    using enum HVGuildProxyCommand;
    if (answer == RespSearch || answer == RespGetData || answer == RespGetList)
        return;  // the player has changed nothing
    OnFailure();
}

void GuildBrowser::OnFailure() {
    UIGuildDetailHelper::ShowRefusal(ClientErrCode::UnknownError);
    RepaintGuilds();
}

void GuildBrowser::SetSearch(size_t count) {
    for (size_t i = 0; i < _searchGameObjects.size(); ++i)
        UISafeSet::SetActive(_searchGameObjects[i], (i == 0) == (count == 0));
}

void GuildBrowser::SetGuildInfo(int32_t index) {
    if (!_msgGuildInfo) return;
    _dataProvider->SetIdxGuildInfo(index);
    _msgGuildInfo->SendMessage();
}

void GuildBrowser::Describe(Engine::Type<GuildBrowser>& type) {
    using Self = GuildBrowser;
    type.Inherit<UIHelper>();
    type.Required(TAVRO_MEMBERS(Self, _dataProvider, _groupGuildList));
    type.Fields(TAVRO_MEMBERS(Self, _msgChangeScene, _msgGuildInfo, _filterGuildName, _searchGameObjects));
    type.Operation("ReqSearchGuild", &Self::ReqSearchGuild);
}

// ---- Applying and founding

void UIGuildApplyHelper::Start() {
    GuildBrowser::Start();
    if (_filterCanApplyOnly) _filterCanApplyOnly->OnValueChanged.Add(this, [this](bool) { ReqSearchGuild(); });
    for (const auto& text : _createCostText)
        UISafeSet::SetText(text, HVGeneralParam::GuildCreateGoldPrice);
    UISafeSet::SetText(_createRankText, HVGeneralParam::GuildCreateLevelLimit);
    if (_createButton) HVGuildAgent::Instance().LockWhileAwaited(*_createButton, {HVGuildProxyCommand::ReqCreate});
    _dataProvider->MiscInfoDataCallback().Add(this, &UIGuildApplyHelper::OnRefreshMiscInfoData);
    _dataProvider->OnGuildCreate().Add(this, &UIGuildApplyHelper::GuildOperationReact);
    _dataProvider->OnGuildJoin().Add(this, &UIGuildApplyHelper::GuildOperationReact);
    _dataProvider->QueryGuildInitial();
    for (const auto* turned :
         {&MessageSystem::MessageCmd::OnClickLobbyMenu, &MessageSystem::MessageCmd::OnLobbyScrollChanged})
        turned->AddListener(this, &UIGuildApplyHelper::OnLobbyPage);
}

/// The page was filled when the lobby opened, and a friend may have founded a guild since.
void UIGuildApplyHelper::OnLobbyPage(int index) {
    constexpr int guildPage = 3;
    const bool isTurnedTo = index == guildPage && _lobbyPage != guildPage;  // each tap on a page tells of it, too
    _lobbyPage = index;
    if (isTurnedTo && SearchPattern().empty()) HVGuildAgent::Instance().SendReqGetList();
}

ClientErrCode UIGuildApplyHelper::CheckFilter(const HVGuildInfoData& guild) const {
    const auto valueOf = [](const auto& spinner, int otherwise) { return spinner ? spinner->Value() : otherwise; };
    if (guild.MemberCount < valueOf(_filterMinMember, 0) ||
        guild.MemberCount > valueOf(_filterMaxMember, HVGeneralParam::GuildMemberLimit))
        return ClientErrCode::MemberFull;
    return _dataProvider->RankScore < valueOf(_filterRankScore, 0) ? ClientErrCode::ScoerInsufficient
                                                                   : ClientErrCode::cmdSuccess;
}

bool UIGuildApplyHelper::IsListed(const HVGuildInfoData& guild) const {
    return !_filterCanApplyOnly || !_filterCanApplyOnly->IsOn() || CheckFilter(guild) == ClientErrCode::cmdSuccess;
}

void UIGuildApplyHelper::ReqCreateGuild() {
    const std::string name(Foundation::Trim(_guildNameInput->Content()));
    const ClientErrCode code = name.empty() ? ClientErrCode::EnterGuildName
                                            : _dataProvider->CreateGuild(name, _form->Badge(), _form->ScoreLimit(),
                                                                         _form->ApplyMethod(), SocialText("Welcome"));
    if (code != ClientErrCode::cmdSuccess) UIGuildDetailHelper::ShowRefusal(code);
}

void UIGuildApplyHelper::GuildOperationReact(HVGuildProxyAck ack, const HVGuildAgent::Guild&) {
    // Who is in a guild already has tapped twice, and sees its board in a moment.
    if (ack != HVGuildProxyAck::Success && ack != HVGuildProxyAck::AlreadyInGuild)
        UIGuildDetailHelper::ShowRefusal(ack);
    RepaintGuilds();
    if (ack == HVGuildProxyAck::NoGuild) _dataProvider->QueryGuildInitial();  // it has ended since it was listed
    HVMiscDataAgent::Instance().SendReqRetrieve();
}

void UIGuildApplyHelper::OnRefreshMiscInfoData() {
    if (_dataProvider->GuildId() > 0 && _msgChangeScene) _msgChangeScene->SendMessage();
}

void UIGuildApplyHelper::Describe(Engine::Type<UIGuildApplyHelper>& type) {
    using Self = UIGuildApplyHelper;
    type.Inherit<GuildBrowser>();
    type.Required(TAVRO_MEMBERS(Self, _guildNameInput, _form));
    type.Fields(TAVRO_MEMBERS(Self, _filterMinMember, _filterMaxMember, _filterRankScore, _filterCanApplyOnly,
                              _createCostText, _createRankText, _createButton));
    type.Operation("ReqCreateGuild", &Self::ReqCreateGuild);
}

}  // namespace Tavro::Gameplay::Halvane
