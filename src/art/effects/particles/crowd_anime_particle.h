#pragma once

#include <optional>
#include <string>

#include "art/effects/particles/particle_rules.h"
#include "engine/animation/animator.h"
#include "engine/animation/clip_player.h"

namespace Tavro::TechArt {

TAVRO_ENUM(CrowdColorType, int32_t, OFF, Gradient_Max, Between_2_Gradient_Max_Min)
TAVRO_ENUM(CrowdRotationType, int32_t, OFF, ParicleSystem, EulerAngle, Local_Z_to_Speed_Dir, Local_Y_to_Speed_Dir,
           Local_X_to_Speed_Dir, Local_Z_Look_At_Target, Local_Y_Look_At_Target, Local_X_Look_At_Target)
TAVRO_ENUM(AnimePlayType, int32_t, OFF, Source_Time_Once, Source_Time_Loop, Normalize_Time)
TAVRO_ENUM(CrowdForceType, int32_t, OFF, Point, Zaxis_Line, Point_Time, Zaxis_Line_Time)

/// Shows the particles of the system on its object as a crowd: the k-th copy of an object stands where the k-th living
/// particle is. The copies are made beforehand; it only shows, places, colours and animates them.
class CrowdAnimeParticle final : public ParticleRules {
public:
    using ColorType = CrowdColorType;
    using SizeType = CurveRule;
    using RotationType = CrowdRotationType;
    using RotateAxis = LocalAxis;
    using SpaceForceType = CrowdForceType;

    struct RendererArrayData {
        std::vector<Engine::Ref<Engine::Renderer>> ListRender;
        static void Describe(Engine::Type<RendererArrayData>& type);
    };

    Engine::Ref<Engine::SceneObject> SourceObj;
    ColorType UserColorType = ColorType::OFF;
    Engine::Gradient ColorMaxOverLifetime, ColorMinOverLifetime;
    SizeType UserSizeType = SizeType::OFF;
    Engine::Curve SizeMaxOverLifetime, SizeMinOverLifetime;
    RotationType UserRotationType = RotationType::OFF;
    AnimePlayType UserAnimePlayType = AnimePlayType::OFF;
    float SourceTimeLength = 1;  // of one pass of the animation
    SpaceForceType UserSpaceForceType = SpaceForceType::OFF;

    // Authoring, in this order (crowd_authoring.cpp).
    /// Makes SourceObj the first copy, and clones it for every further particle that the system can have.
    void CreateObjCache();
    /// Notes the renderers of each copy.
    void CreateCache();
    void CheckAnimatorOn();
    /// Notes what animates each copy, and the clip or state that the first one has.
    void CreateAnimeCache();
    /// Ends the clones that this very component made.
    void ClearCacheObj();
    bool HasCopies() const { return !_userCache.empty(); }

    static void Describe(Engine::Type<CrowdAnimeParticle>& type);

private:
    void OnEnable() override;
    void OnLateUpdate() override;
    void AddSteps() override;

    /// A step that works on the copy of the particle whose turn it is.
    template <class Step>
    void AddToCopy(Step step);
    void CheckColorType();
    void CheckSizeType();
    void CheckRotationType();
    void CheckAnimePlayType();

    void CreateAnimeLagecyCache();
    void CreateAnimeGenericCache();

    // By copy.
    std::vector<Engine::Ref<Engine::SceneObject>> _userCache;
    std::vector<RendererArrayData> _userRenderer;
    std::vector<Engine::Ref<Engine::ClipPlayer>> _userAnime;
    std::vector<Engine::Ref<Engine::Animator>> _userAnimator;

    std::string _userAnimeName;
    int32_t _userAnimatorStateID = 0;
    size_t _maxCount = 0, _renderCount = 0;
    bool _AnimatorOn = false;

    std::optional<std::vector<Engine::Ref<Engine::SceneObject>>> _clones;
    size_t _slotNow = 0;
};

/// The authoring tool of the crowd beside it: makes the copies once, as the template comes to life, so that its file
/// needn't list them.
class CrowdAuthor final : public Engine::Component {
public:
    static void Describe(Engine::Type<CrowdAuthor>&) {}

private:
    void OnCreate() override;
};

}  // namespace Tavro::TechArt
