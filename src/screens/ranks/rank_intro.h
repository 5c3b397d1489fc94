#pragma once

#include <memory>
#include <vector>

#include "battle/screens/cards/ui_card_unit.h"
#include "engine/canvas/toggle.h"
#include "screens/shop/pack_unit.h"
#include "ui/lists/list_binder.h"

namespace Tavro::Gameplay::AttributeData {

struct RankSettingAttrData;

}  // namespace Tavro::Gameplay::AttributeData

namespace Tavro::Gameplay::Halvane {

class BattleCard;

/// The cards that unlock at a stage, counted from 1, each at the level at which it is first owned; sorted by rarity.
std::vector<std::shared_ptr<BattleCard>> CardsUnlockedAt(int32_t rankStage);

/// Gives a unit, if there is one, the pack's rows and its picture.
void LoadPack(int32_t packId, const Engine::Ref<UIPackUnit>& unit);

/// A stage of the ladder. It unfolds to what the stage gives, which is built when it is first seen.
class UIRankInfoUnit : public UIUnit {
public:
    void Show(const AttributeData::RankSettingAttrData& row, int32_t playersStage);

    static void Describe(Engine::Type<UIRankInfoUnit>& type);

private:
    void Unfold(bool isOn);
    void ShowCards(std::vector<std::shared_ptr<BattleCard>> cards);

    Engine::Ref<Engine::Toggle> RankToggle;
    Engine::Ref<Engine::SceneObject> RankContent, CurrentMark, SeasonInfoGroup, RankInfoGroup;
    Engine::Ref<Engine::CanvasImage> BackgroundImage, RankLevelImage, SeasonRewardImage;
    Engine::Ref<Engine::Text> RankNameText, RankScoreText, SettleScoreText, WinOrbText, UnionTipText;
    Engine::Ref<UICardGroup> UnlockCardsGroup;
    Engine::Ref<UIPackUnit> SeasonPack, DailyPack1, DailyPack2, OccupyPack;

    const AttributeData::RankSettingAttrData* _unbuilt = nullptr;
    bool _isReached = false;
    ListBinder<UICardUnit, std::shared_ptr<BattleCard>> _cards;
};

class UIRankInfoGroup : public UIGroup<UIRankInfoUnit> {
public:
    static void Describe(Engine::Type<UIRankInfoGroup>& type) { type.Inherit<UIGroup>(); }
};

/// All stages from the highest down, opened on the player's own.
class UIRankIntroHelper : public Engine::Component {
public:
    static void Describe(Engine::Type<UIRankIntroHelper>& type);

private:
    void OnStart() override;
    void OnDestroy() override;
    Engine::Routine ScrollTo(Engine::Ref<UIRankInfoUnit> entry);

    Engine::Ref<Engine::ScrollView> _scrollView;
    Engine::Ref<UIRankInfoGroup> _infoUnitGroup;
};

}  // namespace Tavro::Gameplay::Halvane
