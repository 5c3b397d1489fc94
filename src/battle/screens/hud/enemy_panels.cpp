#include "battle/screens/hud/enemy_panels.h"

#include <algorithm>

#include "battle/screens/cards/ui_card.h"
#include "battle/screens/cards/ui_card_unit.h"
#include "battle/screens/sides.h"
#include "battle/session/battle_agent.h"
#include "engine/canvas/canvas_image.h"
#include "engine/canvas/text.h"
#include "framework/message_cmd.h"
#include "simulation/catalogue/catalogue_records.h"
#include "tables/account_rows.h"
#include "tables/profession_element.h"
#include "ui/cards/battle_card.h"
#include "ui/pictures/set_picture.h"
#include "ui/view/ui_safe_set.h"

namespace Tavro::Gameplay::Halvane {

void UIEnemyCard::Describe(Engine::Type<UIEnemyCard>& type) {
    type.Inherit<SlidingWidget>();
    type.Required(TAVRO_MEMBERS(UIEnemyCard, _enemyCard));
}

void UIEnemyCard::OnCreate() {
    SlidingWidget::OnCreate();
    MessageSystem::MessageCmd::DisplayCard.AddListener(this, &UIEnemyCard::DisplayCardAction);
}

void UIEnemyCard::DisplayCardAction(const HVDeployInfoData& deploy) {
    if (const auto* record = IsOwnDeploy(deploy) ? nullptr : CardOfDeploy(deploy)) DisplayEnemyCardAction(*record);
}

void UIEnemyCard::DisplayEnemyCardAction(const HVCardData& record) {
    constexpr int OlderCards = 2;
    _enemyCard->SetCardAmount(std::min(_enemyCard->CardAmount(), OlderCards));
    _enemyCard->SetCardAmount(_enemyCard->CardAmount() + 1);
    auto units = _enemyCard->CardList();
    if (units.empty()) return;
    std::ranges::rotate(units, units.end() - 1);
    _enemyCard->SetCardList(units);

    Engine::SceneObject& newest = units.front()->Object();
    if (auto* face = newest.GetInChildren<UICard>(/*includeInactive=*/true)) {
        const int32_t id = BattleCard(record).ID;
        face->Show(std::make_shared<BattleCard>(id, record.Cost, record.Rarity, record.UnitType, /*level=*/1));
    }
    newest.SetSiblingIndex(0);
}

// --- The player ---

void UIEnemyInfo::Describe(Engine::Type<UIEnemyInfo>& type) {
    using Self = UIEnemyInfo;
    type.Inherit<SlidingWidget>();
    type.Fields(TAVRO_MEMBERS(Self, IsOwnSide, _icon));
    type.Required(TAVRO_MEMBERS(Self, _name, _guild, _rankScore, _guildParent));
    type.Fields(TAVRO_MEMBERS(Self, _enableGuildHeight, _disableGuildHeight));
}

void UIEnemyInfo::SetInfoAction() {
    const auto& agent = HVBattleAgent::Instance();
    const auto* player = agent.TryGetPlayerInfoDataByCamp(CampOfSide(IsOwnSide));
    if (!player) return;
    _name->SetContent(player->PlayerName);
    _guild->SetContent(player->GuildName);
    _rankScore->SetContent(std::to_string(player->RankScore));
    const bool isArcade = agent.Mode == GameplayMode::Arcade;
    _guild->Object().SetActive(!isArcade);
    UISafeSet::SetParentActive(_rankScore, !isArcade);
    _guildParent->SetHeight(player->GuildName.empty() ? _disableGuildHeight : _enableGuildHeight);

    const auto* looks = agent.TryGetPlayerBattleMiscInfoDataByCamp(CampOfSide(IsOwnSide));
    const auto* heads = AttributeData::IconAvatarSoParser::Instance();
    const auto* head = looks && heads ? heads->TryGetData(static_cast<int32_t>(looks->HeadIconId)) : nullptr;
    const auto* profession = ProfessionOfSide(IsOwnSide);
    if (head || profession)
        Core::UI::SetPicture(_icon, head ? head->IconId : profession->HeadIcon, SpriteSystem::SpriteType::HeadIcon);
}

}  // namespace Tavro::Gameplay::Halvane
