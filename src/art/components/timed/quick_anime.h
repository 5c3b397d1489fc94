#pragma once

#include <vector>

#include "engine/core/curve.h"
#include "engine/core/type_registry.h"

namespace Tavro::TechArt {

TAVRO_ENUM(ObjectSpace, int32_t, Rotation, Revolution, RotationAndRevolution, MovePosition, RotationAndMovePosition)

/// Spins the children that its object has when it is enabled, takes them around it, or slides them.
class QuickAnime : public Engine::Component {
public:
    ObjectSpace animeType = ObjectSpace::Rotation;
    Engine::Vec3 RotationAxis{0};    // in each child's own space
    Engine::Vec3 RevolutionAxis{0};  // through this object's origin
    float RevolutionRadiusScale = 1;
    Engine::Vec3 MoveDirection{0};

    static void Describe(Engine::Type<QuickAnime>& type);

protected:
    /// Where the three motions stand.
    struct Phase {
        float SpinDegrees, OrbitDegrees, OrbitRadius, Slide;
    };

    void OnEnable() override;
    bool Slides() const;

private:
    struct Child {
        Engine::Ref<Engine::SceneObject> Object;
        Engine::Vec3 Position;
        Engine::Quat Rotation;
    };

    /// Moves the time on.
    virtual Phase Advance(float time, float seconds) = 0;
    void OnUpdate() override;

    void ObjectRotate(const Child& child, const Phase& phase) const;
    void ObjectRevolve(const Child& child, const Phase& phase) const;
    void LoopPosition(const Child& child, const Phase& phase) const;

    std::vector<void (QuickAnime::*)(const Child&, const Phase&) const> delegateAnimeFunction;
    std::vector<Child> _children;
    float _timeCount = 0;
};

/// By curves over a duration; without a loop it switches itself off after one pass.
class QuickAnimeAdvance final : public QuickAnime {
public:
    float AnimeDuration = 1;
    bool AnimeLoop = false;
    Engine::Curve RotationDegreeOverTime, RevolutionRadiusOverTime, RevolutionDegreeOverTime, MoveDistanceOverTime;
    float RotationDegreeScale = 1, RevolutionDegreeScale = 1, MoveDistanceScale = 1;

    static void Describe(Engine::Type<QuickAnimeAdvance>& type);

private:
    void OnEnable() override;
    Phase Advance(float time, float seconds) override;

    bool _loops = false;
};

/// At constant speeds and without end; the slide is a sine.
class QuickAnimeSimple final : public QuickAnime {
public:
    float RotationSpeed = 1, RevolutionSpeed = 1;  // degrees a second
    float MoveDistance = 1;
    float MoveSpeed = 1;  // radians a second

    static void Describe(Engine::Type<QuickAnimeSimple>& type);

private:
    Phase Advance(float time, float seconds) override;

    float _MoveSpeedValue = 0;  // the sine's phase, which goes on after a pause
};

}  // namespace Tavro::TechArt
