#pragma once

#include <string>

#include "ui/view/engine_names.h"

namespace Tavro::Gameplay::Halvane {

class UIBattleResultAnimator;

/// One reward of a battle.
class UIBattleResultItem : public Engine::Component {
public:
    void SetValue(std::string value);

    static void Describe(Engine::Type<UIBattleResultItem>& type);

private:
    Engine::Ref<Engine::CanvasImage> _icon;
    Engine::Ref<Engine::Text> _value;
};

/// What a ranked battle has brought or cost. It shows nothing when neither rank score nor Orb has changed.
class UIBattleResult : public Engine::Component {
public:
    void RefreshRank(int32_t fromRankScore, int32_t toRankScore);
    void RefreshItem(int64_t fromOrb, int64_t toOrb);
    void SetRankValue(float value);

    static void Describe(Engine::Type<UIBattleResult>& type);

private:
    void OnCreate() override;
    void PostBattleEndingAction();

    Engine::Ref<UIBattleResultAnimator> _animatorController;
    Engine::Ref<Engine::Text> _rank;
    Engine::Ref<Engine::SceneObject> _rankUpObject, _rankDownObject, _itemReference;
    Engine::Ref<UIBattleResultItem> _itemTemplate;
    float _rankTweenTime = 0;
    // A scene may bind these, but battles bring no experience.
    Engine::Ref<Engine::Text> _level, _exp, _maxExp;
    Engine::Ref<Engine::CanvasImage> _expBar;
};

}  // namespace Tavro::Gameplay::Halvane
