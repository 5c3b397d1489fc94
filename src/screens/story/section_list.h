#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/scene_event.h"
#include "records/battle_enums.h"
#include "records/player_records.h"
#include "screens/rewards/reward_show.h"

namespace Tavro::Engine {
class Button;
class Canvas;
class CanvasImage;
class LocalisedText;
class Rectangle;
class Text;
}  // namespace Tavro::Engine
namespace Tavro::Gameplay::AttributeData {
struct ScenarioAttrData;
}
namespace Tavro::Gameplay::Core::UI {
class TweenAnimationController;
}

namespace Tavro::Gameplay::Halvane {

class UIMessageHelper;
class UIRewardIcon;
struct RewardData;

/// One section of a chapter: open or locked, with its rewards, and marked once those are taken.
class UIScenarioSectionButton : public Engine::Component {
public:
    Engine::Ref<Engine::Button> Button;
    Engine::Ref<Engine::LocalisedText> Localize;
    Engine::Ref<Engine::Text> Text;
    Engine::Ref<Engine::CanvasImage> ConceptImage;
    Engine::Ref<Engine::SceneObject> NotOpenMask;
    Engine::Ref<UIRewardIcon> Reward1, Reward2;
    Engine::Ref<Core::UI::TweenAnimationController> ReceivedMark;
    Engine::SceneEvent<> OnChallenge, OnGetReward;

    void SetData(const AttributeData::ScenarioAttrData& row);
    /// Picks its section.
    void OnClick();
    void GetReward() { OnGetReward(); }

    static void Describe(Engine::Type<UIScenarioSectionButton>& type);

private:
    void OnStart() override;

    const AttributeData::ScenarioAttrData* _attrData = nullptr;
};

/// The hero of the picked chapter, above its sections.
class UIScenarioListTitle : public Engine::Component {
public:
    static void Describe(Engine::Type<UIScenarioListTitle>& type);

private:
    void OnEnable() override;

    Engine::Ref<Engine::LocalisedText> _charName, _professionRestriction;
    Engine::Ref<Engine::CanvasImage> _charPhoto, _profAttr1, _profAttr2;
    HVProfession _profession{};
};

/// The screen of one chapter. It offers the reward of a section that was just won, and tells of a new chapter.
class UIScenarioSectionList : public Engine::Component {
public:
    /// The player is on this screen, or has left it for a battle and is to come back to it.
    static bool IsShowing();
    static void SetIsShowing(bool isShowing);
    /// Until it is unmarked, or the player has to sign in anew.
    static void MarkShowingSectionList();
    static void UnmarkShowingSectionList();

    Engine::Ref<Engine::Rectangle> RewardPopup;
    Engine::Ref<Engine::Button> GetRewardButton;
    Engine::Ref<Engine::SceneObject> UnlockPopup;
    Engine::Ref<Engine::LocalisedText> UnlockProfession;

    void UpdateProgress();
    void ShowRewardPopup();
    /// Tells of the new chapter, once no reward is on show.
    void ShowPopup();

    // A claim: its answer, the currency's show, the card's, and the end.
    void GetReward();
    void GetRewardResp(HVMiscDataAck ack);
    void CurrencyShowEnd();
    void OnCloseRewardInfo(const RewardData& reward);
    void AllRewardShowEnd();

    static void Describe(Engine::Type<UIScenarioSectionList>& type);

private:
    void OnStart() override;
    void ShowCardOrEnd();
    const AttributeData::ScenarioAttrData* RewardRow() const;
    RewardShow::Steps RewardSteps() const;

    Engine::Ref<Engine::Canvas> _canvas;
    Engine::Ref<Engine::Button> _backButton;
    Engine::Ref<UIScenarioListTitle> _deckTitle;
    Engine::Ref<UIRewardIcon> _reward1, _reward2;
    Engine::Ref<UIMessageHelper> _rewardCardHelper, _rewardCurrenyHelper;
    std::vector<Engine::Ref<UIScenarioSectionButton>> _sectionList;

    int32_t _rewardSubLevel = 0;  // the section whose reward is offered
    bool _isRewardOnShow = false, _isCardShowPending = false, _isUnlockShowPending = false;
    int32_t _curChapter = 1;
};

}  // namespace Tavro::Gameplay::Halvane
