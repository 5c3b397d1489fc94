#pragma once

#include <string>
#include <vector>

#include "screens/tutorial/tutorial_def.h"

namespace Tavro::Engine {
class BoxCollider;
class Camera;
class Canvas;
class Control;
class ParticleSystem;
}  // namespace Tavro::Engine

namespace Tavro::Gameplay::Halvane {

class EntityUnit;
class HVUnitBase;
class UIMessageHelper;

/// The root of a tutorial step's scene, in a battle or in the lobby. It starts the flows of the step under way, tells
/// them what happens, carries out their actions, and reports to the server how far the player is.
class UITutorialBattleHelper : public Engine::Component {
public:
    static constexpr char TutorialLayer[] = "BattleTutorial";
    static constexpr char DeployCmd[] = "UnitDeploy";
    static constexpr char EnergyBarID[] = "EnergyBar";

    /// What flows tell units apart by.
    struct UnitKind {
        int32_t Id = 0;  ///< of the unit's data
        int32_t Camp = 0;
    };
    static UnitKind KindOf(const EntityUnit& view);

    int TopCanvasOrder = 50;
    /// They play on while the tutorial holds the game.
    std::vector<Engine::Ref<Engine::ParticleSystem>> UnscaledParticle;

    Engine::Ref<Engine::Canvas> TopCanvasUI;   ///< raises one element of another scene
    Engine::Ref<Engine::Control> ClickableUI;  ///< gets the clicks that the tutorial's blocker keeps from all else
    Engine::Ref<Engine::Camera> CanvasCamera;  ///< sees it, unless it stands on an overlay
    double StartTime = 0;                      ///< in unscaled time
    /// In the order in which they came.
    const std::vector<Engine::Ref<EntityUnit>>& BattleFieldEntity() const { return _battleFieldEntity; }

    Foundation::Event<int32_t> OnSubEndCallback, OnSubPassCallback;
    /// The id of the unit's data, and its camp.
    Foundation::Event<int32_t, int32_t> OnDeployCallback, OnEntityOutCallback;
    Foundation::Event<> OnClickTopUI;

    void Deploy(int32_t camp, int32_t cardId, int32_t level, const Engine::Vec2& position);
    void UIToTop(const std::string& id, bool isTop);
    /// Only the card of that slot can be taken; a negative one frees all.
    void HighlightHandCard(int32_t index);
    /// Cards can be dropped only in that area, whose x and y are its middle, and all land on that position.
    void LimitCardUse(bool hasLimit, const Engine::Vec2& position, const Engine::Rect& area);
    void SetManaBoost(bool on);
    void SetBattleWillEnd(bool willEnd);
    /// Ends the step with the player as the winner.
    void BattleEnd();
    void LobbyEnd();
    /// Does nothing behind the loading screen, through which the back key reaches it.
    void AskToSkip();
    void SubProgressEnd(int32_t sub);

    static void Describe(Engine::Type<UITutorialBattleHelper>& type);

private:
    void OnStart() override;
    void OnUpdate() override;
    void OnDestroy() override;

    void SetAllCardRead();
    void SetParticleSystem();
    void StartFlows();
    void SubProgressPass(int32_t sub) { OnSubPassCallback(sub); }

    void RegisterEntity(EntityUnit* view);
    void UnregisterEntity(EntityUnit* view);
    void OnUnitDeploy(int32_t uid, HVUnitBase& unit, float deploySeconds);
    void OnBattleResult();
    void SetBattleFieldCollider(const Engine::Vec2& position, const Engine::Rect& area);

    void EndStep(Foundation::Handler<void()> onFinish);
    void SendProgress(Foundation::Handler<void()> onFinish);
    void SendSubProgress();
    void OnRespProgress();
    void ClearChildren();

    bool IsCoveredAt(const Engine::Vec2& screen) const;

    Engine::Ref<Engine::BoxCollider> _battleFieldCollider;
    std::vector<Engine::Ref<Engine::SceneObject>> _cardMask;  // the hand counts its slots from 1
    Engine::Ref<UIMessageHelper> _msgActivateWaitingUI, _msgInactivateWaitingUI;
    Engine::Ref<Engine::SceneObject> _battleWaitingUI, _skipDialog;

    int32_t _progress = 0, _subProgress = 0;
    std::vector<Engine::Ref<EntityUnit>> _battleFieldEntity;
    uint32_t _oriLayerMask = 8192;
    bool _isWaiting = false;  // for the answer to a sub-step
    bool _wasPressCovered = false;
    Foundation::Handler<void()> _onRespProgress;
};

}  // namespace Tavro::Gameplay::Halvane
