#pragma once

#include <functional>
#include <vector>

#include "art/effects/particles/particle_now.h"

namespace Tavro::TechArt {

TAVRO_ENUM(LocalAxis, int32_t, Local_X, Local_Y, Local_Z)
/// A value by one curve, or between two.
TAVRO_ENUM(CurveRule, int32_t, OFF, Curve_Max, Between_2_Curve_Max_Min)

/// What crowds and fixers share: steps that run for each particle, chosen when the component is enabled, and the rules
/// for forces and turns that they are made of. Numbers, curves and objects are read whenever a step uses them.
class ParticleRules : public Engine::Component {
public:
    Engine::Ref<Engine::ParticleSystem> UserPSystem;
    Engine::Ref<Engine::SceneObject> UserTfm;  // its own object, once the steps are built

    Engine::Vec3 RotationStartMax{0}, RotationStartMin{0};
    LocalAxis UserRotationAxis = LocalAxis::Local_X;  // of the spin
    Engine::Ref<Engine::SceneObject> TargetTfmForLookAt;

    /// The centre of the force; or its line, along its Z. Without it there is no force.
    Engine::Ref<Engine::SceneObject> ForceTransform;
    float ZeroForceDistance = 0.05f;  // only stored
    float StartForceVal = 10;         // pushes away; below 0 it pulls
    Engine::Curve ScaleForceOverLifetime;

    /// Builds the steps from the settings.
    void SetupUserCtrl();

    static void Describe(Engine::Type<ParticleRules>& type);

protected:
    using SwitchAdjustParticle = std::function<void(const ParticleNow& now, Engine::Particle& particle)>;

    void OnEnable() override { SetupUserCtrl(); }
    /// Fills AdjustOneParticle, which is empty.
    virtual void AddSteps() = 0;
    void Adjust(Engine::Particle& particle) const;

    void AddForce(bool toLine, bool overLifetime);
    /// The axis that a rule turns to the speed or the target: rules come in threes, Z, Y, X.
    template <class Rule>
    static Engine::Vec3 BaseDirection(Rule rule, Rule firstOfThree) {
        return AxisOf(static_cast<LocalAxis>(2 - (static_cast<int>(rule) - static_cast<int>(firstOfThree)) % 3));
    }
    Engine::Quat StartRotation(const ParticleNow& now) const;

    std::vector<SwitchAdjustParticle> AdjustOneParticle;
    bool _isLocal = false;  // the particles live in this object's space; any other counts as the world
    Engine::Vec3 _axisNow{1, 0, 0};

private:
    static Engine::Vec3 AxisOf(LocalAxis axis);

    // From the centre or line to a particle, in the particles' space.
    Engine::Vec3 GetLocalPointForce(const Engine::Vec3& position) const;
    Engine::Vec3 GetWorldPointForce(const Engine::Vec3& position) const;
    Engine::Vec3 GetLocalLineForce(const Engine::Vec3& position) const;
    Engine::Vec3 GetWorldLineForce(const Engine::Vec3& position) const;
};

}  // namespace Tavro::TechArt
