/*
 * Fills the title bar from several agents and keeps it current. Start empties the labels,
 * subscribes to the account, misc-data and head-icon agents, and draws what they already hold.
 * Later changes arrive through those callbacks and end in the setters, which store the value and
 * let Count animate its label. The resource animations run apart from this, on a message that
 * names the currency.
 */
#include "screens/title_bar/title_bar.h"

#include <cmath>
#include <utility>

#include "battle/session/battle_agent.h"
#include "foundation/text.h"
#include "framework/message_cmd.h"
#include "services/agents/account_info_agent.h"
#include "services/agents/head_icon_agent.h"
#include "services/agents/misc_data_agent.h"
#include "services/session_owner.h"
#include "ui/pictures/set_picture.h"
#include "ui/view/ui_safe_set.h"

namespace Tavro::Gameplay::Halvane {

void UITitleHelper::Start() {
    // Count reads its starting number from the label itself, so emptied labels make the first
    // values count up from 0.
    for (const Label& text :
         {_playerNameText, _rankScoreText, _rankStageText, _orbValueText, _diamondValueText, _goldValueText})
        UISafeSet::SetText(text, std::string());
    _playerName.clear();

    _accountAgent =
        std::make_shared<Core::PlayerAccount::AccountInfoAgent>(Core::IGameServerConnection::GameServicePeer());
    // Subscribed before the request goes out, so that its answer finds a listener. Only the name
    // is taken from the account's texts.
    _accountAgent->StringInfoRefresh.Add(this, [this](auto property, const std::string& value) {
        if (property == Common::PlayerInfoDataPropertyStringType::PlayerName) SetPlayerName(value);
    });
    _accountAgent->SendPlayerInfoRequest();

    auto& progress = HVMiscDataAgent::Instance();
    auto& icons = HVHeadIconAgent::Instance();
    ShowResources();
    ShowHeadIcon(icons.CurrentIcon());
    // A refused change of name leaves the old one on show.
    progress.ChangeNameCallback.Add(this, [this](HVMiscDataAck ack, const std::string& name) {
        if (ack == HVMiscDataAck::Success) SetPlayerName(name);
    });
    progress.OnEventCurrencyCallback.Add(this, &UITitleHelper::OnCurrency);
    progress.MiscInfoDataCallback.Add(this, &UITitleHelper::ShowResources);
    icons.OnSelect.Add(this, &UITitleHelper::ShowHeadIcon);
    MessageSystem::MessageCmd::TitleResourceAnim.AddListener(this, &UITitleHelper::PlayResourceAnim);
}

// Both agents get the name as well, since other code reads it there: the tutorial's battle takes
// the player's name from the battle agent.
void UITitleHelper::SetPlayerName(const std::string& name) {
    if (name.empty()) return;
    _playerName = name;
    HVBattleAgent::Instance().PlayerName = HVMiscDataAgent::Instance().PlayerName = _playerName;
    UISafeSet::SetText(_playerNameText, _playerName);
}

void UITitleHelper::ShowResources() {
    const auto* record = HVMiscDataAgent::Instance().MiscInfoData();
    if (!record) return;
    SetRankScore(record->RankScore);
    SetRankStage(record->RankStage);
    SetOrbValue(record->Dust);
    SetDiamondValue(record->Diamond);
    SetGoldValue(record->Money);
}

// Orb and money events carry the amount to show. For the three diamond kinds the event's own
// amount isn't used: the label shows the record's Diamond, whichever kind changed.
void UITitleHelper::OnCurrency(const HVCurrencyInfoData& currency) {
    switch (static_cast<HVCurrencyType>(currency.CurrencyType)) {
        case HVCurrencyType::Orb: return SetOrbValue(currency.CurrencyAmount);
        case HVCurrencyType::Money: return SetGoldValue(currency.CurrencyAmount);
        case HVCurrencyType::Diamond:
        case HVCurrencyType::PurchaseDiamond:
        case HVCurrencyType::FreeDiamond:
            if (const auto* record = HVMiscDataAgent::Instance().MiscInfoData()) SetDiamondValue(record->Diamond);
            return;
        default: return;
    }
}

void UITitleHelper::ShowHeadIcon(const std::string& icon) {
    if (!icon.empty()) Core::UI::SetPicture(_playerIcon, icon, SpriteSystem::SpriteType::HeadIcon);
}

void UITitleHelper::PlayResourceAnim(HVCurrencyType currency) {
    if (currency == HVCurrencyType::Diamond && _diamondAnim) _diamondAnim->DoRestart(/*fromHere=*/false);
    if (currency == HVCurrencyType::Money && _goldAnim) _goldAnim->DoRestart(/*fromHere=*/false);
    if (currency == HVCurrencyType::Orb && _orbAnim) _orbAnim->DoRestart(/*fromHere=*/false);
}

// Counts from the number now on the label, even in the middle of an earlier count, so the display
// never jumps. From 100 to 250, a ratio of 0.5 shows 175. A text that isn't a number counts from
// 0. The setters store the value before they call this, so the getters are right even when the
// text stays as it is.
void UITitleHelper::Count(const Label& text, int64_t value) const {
    if (!text || !std::in_range<int32_t>(value)) return;
    int32_t from = 0;
    if (!Foundation::ParseNumber(text->Content(), from)) from = 0;
    // Without this, an earlier count would go on writing its own numbers into the same label.
    Engine::KillTweens(*text);
    Engine::StartTween(text.Get(), {_tweenDuration}, [text, from, value](float ratio) {
        text->SetContent(std::to_string(from + std::llround(static_cast<double>(value - from) * ratio)));
    });
}

void UITitleHelper::Describe(Engine::Type<UITitleHelper>& type) {
    using Self = UITitleHelper;
    type.Inherit<UIHelper>();
    type.Fields(TAVRO_MEMBERS(Self, _tweenDuration, _playerIcon, _playerNameText, _rankScoreText, _rankStageText,
                              _orbValueText, _orbAnim, _diamondValueText, _diamondAnim, _goldValueText, _goldAnim));
}

}  // namespace Tavro::Gameplay::Halvane
