#pragma once

#include "engine/render/renderer.h"
#include "records/battle_enums.h"

// What lies on the ground while a deploy is under way.
namespace Tavro::Gameplay::Halvane {

/// An effect at a deploy's point, which goes back to the scene's pool by itself.
class DeployBase : public Engine::Component {
public:
    /// Answers the seconds that the deploy takes.
    virtual float StartDeployEffect(int32_t spellID, int32_t spellLv, HVCamp camp) = 0;
    virtual void DespawnSelf();

    static float InsideAlpha();
    static float OutsideAlpha();
    static Engine::Colour GetSpellDeployColor(HVCamp camp);
};

/// Two rings, blue for the viewer's side and red for the other: the inner one runs through the deploy time, the outer
/// one stays while the spell acts.
class CircleSpellDeploy : public DeployBase {
public:
    float StartDeployEffect(int32_t spellID, int32_t spellLv, HVCamp camp) override;
    static void Describe(Engine::Type<CircleSpellDeploy>& type);

private:
    using Ring = Engine::Ref<Engine::SceneObject>;

    static void SetCircle(Engine::SceneObject& outer, Engine::SceneObject& inner, float size, float deployTime);
    Engine::Routine DelayDespawn(Ring outer, Ring inner, float deployTime, float duration);

    Ring _redOutsideEffect, _redInsideEffect, _blueOutsideEffect, _blueInsideEffect;
};

/// Monsters show nothing while they are deployed.
class MonsterDeploy : public DeployBase {
public:
    float StartDeployEffect(int32_t, int32_t, HVCamp) override { return 0; }
    static void Describe(Engine::Type<MonsterDeploy>&) {}
};

/// The outline of all that the spell will sweep, which fills from back to front over the deploy time.
class RectangleSpellDeploy : public DeployBase {
public:
    float StartDeployEffect(int32_t spellID, int32_t spellLv, HVCamp camp) override;
    /// The spell is `rangeX` wide and `rangeY` long, and moves on by `moveDistance`.
    void InitDeployRectangle(float moveDistance, float rangeX, float rangeY, HVCamp camp);
    /// Four strips of that width, mitred at the corners.
    void GenerateOutsideRectangleMesh(float width, float zLength, float xLength);

    static void Describe(Engine::Type<RectangleSpellDeploy>& type);

private:
    void SetInsideRadious(float length);

    Engine::Ref<Engine::MeshRenderer> _outsideRectangle, _insideRectangle;
    float _outsideRectangleLineWidth = 0.05f;
    float _heighWithDirection = 0, _moveDistance = 0;  // below zero for camp 2
};

}  // namespace Tavro::Gameplay::Halvane
