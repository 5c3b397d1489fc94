#pragma once

#include "battle/screens/hud/sliding_widget.h"

namespace Tavro::Gameplay::Halvane {

class UICardGroup;
struct HVCardData;
struct HVDeployInfoData;

/// The last three cards that the opponent has played, the newest first.
class UIEnemyCard : public SlidingWidget {
public:
    void DisplayCardAction(const HVDeployInfoData& deploy);
    /// It is shown at level 1, whatever it has.
    void DisplayEnemyCardAction(const HVCardData& record);

    static void Describe(Engine::Type<UIEnemyCard>& type);

private:
    void OnCreate() override;

    Engine::Ref<UICardGroup> _enemyCard;
};

/// Who fights on a side: head, name, guild and rank score. An arcade battle has neither of the last two.
class UIEnemyInfo : public SlidingWidget {
public:
    bool IsOwnSide = false;

    void SetInfoAction();

    static void Describe(Engine::Type<UIEnemyInfo>& type);

private:
    void OnStart() override { SetInfoAction(); }

    Engine::Ref<Engine::CanvasImage> _icon;
    Engine::Ref<Engine::Text> _name, _guild, _rankScore;
    Engine::Ref<Engine::Rectangle> _guildParent;
    float _enableGuildHeight = 0, _disableGuildHeight = 0;  // of that block, with and without a guild
};

}  // namespace Tavro::Gameplay::Halvane
