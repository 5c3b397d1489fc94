#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"
#include "media/effects/effect_player.h"

namespace Tavro::Engine {
class Animator;
struct AnimatorAsset;
struct AnimationClip;
}  // namespace Tavro::Engine

namespace Tavro::Gameplay::Core::EffectSystem {

/// One step of a preview: a motion of the dummy and the packs that play with it.
struct EffectStage {
    using Pack = Engine::Asset<Framework::EffectSystem::EffectPack>;

    struct FXPackSetting {
        bool IsActive = true;
        Pack FXPack;
        static void Describe(Engine::Type<FXPackSetting>& type);
    };
    struct DelayEffectSetting {
        bool IsActive = false;
        float DelayTime = 0;
        Pack FXPack;
        static void Describe(Engine::Type<DelayEffectSetting>& type);
    };
    struct MarkerSetting {
        bool IsActive = false;
        /// It lies so far ahead of the viewer, and not around the target.
        bool IsMelee = false;
        float MeleeOffset = 0;
        float Radius = 1, Angle = 360;
        static void Describe(Engine::Type<MarkerSetting>& type);
    };

    bool IsActive = true;
    /// Without one it lasts as long as its motion; without a dummy, as its longest pack.
    float Duration = 0;
    float PlayTime = 0;
    size_t MotionIndex = 0;
    std::vector<FXPackSetting> FXPackSettings;

    // Only for the viewer of units.
    float ShiftSpeed = 0;
    MarkerSetting AOEMarkerSetting;
    DelayEffectSetting HitEffectSetting;

    static void Describe(Engine::Type<EffectStage>& type);
};

/// For authors: plays its active stages one after the other, by itself shortly after it is enabled.
class FXPackViewer : public Engine::Component {
public:
    /// Plays the motions and carries the packs; there may be none.
    Engine::Ref<Engine::SceneObject> Dummy;
    std::vector<EffectStage> Stages;
    /// The dummy's machine while the viewer plays. Its clip "DefaultAnimation" gives way to that of each stage.
    Engine::Asset<Engine::AnimatorAsset> EffectViewerAnimator;
    std::vector<Engine::Asset<Engine::AnimationClip>> MotionClips;
    std::vector<std::string> MotionNames;
    bool IsPlaying = false, IsLooped = false;
    /// Holds a stage's PlayTime, not the stage.
    bool IsPause = false;
    size_t PlayIndex = 0;

    void StartPlay();
    void StopPlay();
    void NextStage();
    /// The first active one from there on.
    void PlayStage(size_t index);
    // These two answer how long it takes.
    float PlayMotion(size_t index);
    float PlayEffect(size_t index);
    virtual void StopEffect();
    virtual void StopMotion();
    bool IsAllDeactive() const;

    /// What packs play on where there is no dummy; all share one.
    Engine::SceneObject& CreateEmptyTarget();
    void DestroyEmptyTarget();

    static void Describe(Engine::Type<FXPackViewer>& type);

protected:
    using EffectPlayer = Framework::EffectSystem::EffectPlayer;

    void OnEnable() override;
    void OnUpdate() override;

    // What a viewer may add.
    virtual void ModelSetup();
    virtual void OnStageStart(const EffectStage&) {}
    virtual void OnMotionStart(const EffectStage&) {}
    virtual void OnStageEnd() {}
    virtual float StageDeltaTime() const;
    virtual EffectPlayer* StartPack(Engine::SceneObject& target, const EffectStage::Pack& pack);

    Engine::Routine CountdownTimer(float time, std::function<void()> callback);

    Engine::Ref<Engine::Animator> _dummyAnimator;

private:
    static constexpr std::string_view _defaultAnimationName = "DefaultAnimation";
    static constexpr int _preloadFrameNumber = 10;

    void Finish();

    Engine::Asset<Engine::AnimatorAsset> _originalAnimatorController, _animatorOverrideController;
    Engine::Ref<Engine::SceneObject> _emptyEffectTarget;
    std::vector<Engine::Ref<EffectPlayer>> _effectPlayers;
    bool _isTimerRunning = false, _isPreloading = true;
    int _frameCounter = 0;
};

}  // namespace Tavro::Gameplay::Core::EffectSystem
