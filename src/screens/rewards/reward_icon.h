#pragma once

#include "engine/core/component.h"
#include "tables/activity_rows.h"

namespace Tavro::Engine {

class CanvasImage;
class Text;

}  // namespace Tavro::Engine

namespace Tavro::Gameplay::Halvane {

/// One reward of a quest or a story section: the picture of its kind, and its amount.
class UIRewardIcon : public Engine::Component {
public:
    Engine::Ref<Engine::CanvasImage> Icon;
    Engine::Ref<Engine::Text> Text;

    AttributeData::HVQuestRewardType RewardType() const { return _rewardType; }
    void SetRewardType(AttributeData::HVQuestRewardType type);
    int32_t Amount() const { return _amount; }
    void SetAmount(int32_t amount);
    void FlushIcon();
    void FlushText();

    static void Describe(Engine::Type<UIRewardIcon>& type);

private:
    void OnCreate() override;

    AttributeData::HVQuestRewardType _rewardType = AttributeData::HVQuestRewardType::Orb;
    int32_t _amount = 1;
};

}  // namespace Tavro::Gameplay::Halvane
