/*
 * Plays a list of stages in turn, each with a motion on a dummy and a set of effect packs.
 * PlayStage starts both along with a countdown routine, whose callback goes on to the next stage
 * or finishes; with IsLooped, finishing begins a new round. Subclasses join in through the virtual
 * hooks for motion, stage start and stage end. The countdowns run on the viewer, so whatever
 * leaves a stage early has to stop its routines first.
 */
#include "battle/views/viewers/fx_pack_viewer.h"

#include <algorithm>

#include "engine/animation/animator.h"
#include "foundation/clock.h"
#include "media/effects/effect_manager.h"

namespace Tavro::Gameplay::Core::EffectSystem {

void EffectStage::FXPackSetting::Describe(Engine::Type<FXPackSetting>& type) {
    type.Fields(TAVRO_MEMBERS(FXPackSetting, IsActive, FXPack));
}

void EffectStage::DelayEffectSetting::Describe(Engine::Type<DelayEffectSetting>& type) {
    using Self = DelayEffectSetting;
    type.Fields(TAVRO_MEMBERS(Self, IsActive, DelayTime, FXPack));
}

void EffectStage::MarkerSetting::Describe(Engine::Type<MarkerSetting>& type) {
    using Self = MarkerSetting;
    type.Fields(TAVRO_MEMBERS(Self, IsActive, IsMelee, MeleeOffset, Radius, Angle));
}

// PlayTime is not listed: it is a running value, which PlayStage sets back to 0.
void EffectStage::Describe(Engine::Type<EffectStage>& type) {
    using Self = EffectStage;
    type.Fields(TAVRO_MEMBERS(Self, IsActive, Duration, MotionIndex, FXPackSettings, ShiftSpeed, AOEMarkerSetting,
                              HitEffectSetting));
}

void FXPackViewer::Describe(Engine::Type<FXPackViewer>& type) {
    using Self = FXPackViewer;
    type.Fields(TAVRO_MEMBERS(Self, Dummy, Stages, EffectViewerAnimator, MotionClips, MotionNames, IsLooped, IsPause));
    type.Operation("StartPlay", &Self::StartPlay).Operation("StopPlay", &Self::StopPlay);
    type.Operation("NextStage", &Self::NextStage);
}

void FXPackViewer::OnEnable() {
    // Works on a copy, because PlayMotion swaps a clip in it and the shared asset must stay as it
    // is.
    if (EffectViewerAnimator)
        _animatorOverrideController = std::make_shared<Engine::AnimatorAsset>(*EffectViewerAnimator);
}

void FXPackViewer::OnUpdate() {
    if (_isPreloading) {
        // The counter rises after the comparison. Counting from 0 with a limit of 2, the updates
        // at 0, 1 and 2 return, and the fourth starts playing.
        if (_frameCounter++ <= _preloadFrameNumber) return;
        _isPreloading = false;
        return StartPlay();
    }
    if (!_isTimerRunning || PlayIndex >= Stages.size()) return;
    // A stage may be switched off while it plays. Moving on changes PlayIndex, so the next line
    // checks it again.
    if (!Stages[PlayIndex].IsActive) NextStage();
    if (!IsPause && PlayIndex < Stages.size()) Stages[PlayIndex].PlayTime += StageDeltaTime();
}

float FXPackViewer::StageDeltaTime() const { return Foundation::Clock::Current().UnscaledDeltaTime(); }

// True for an empty list as well.
bool FXPackViewer::IsAllDeactive() const { return std::ranges::none_of(Stages, &EffectStage::IsActive); }

// ---- Stages

void FXPackViewer::StartPlay() {
    IsPlaying = true;
    if (Dummy) ModelSetup();
    PlayStage(0);
}

void FXPackViewer::StopPlay() {
    IsPlaying = _isTimerRunning = false;
    StopEffect();
    // Comes before StopMotion, so that a subclass still finds the machine that played the motion
    // on the animator.
    OnStageEnd();
    StopMotion();
    StopAllRoutines();
    DestroyEmptyTarget();
}

void FXPackViewer::Finish() {
    // Stopping comes first, since it ends all routines and would take the new round's countdown
    // with it.
    StopPlay();
    if (IsLooped) StartPlay();
}

void FXPackViewer::NextStage() {
    // Ends the running countdown, which would otherwise move the stages on a second time.
    StopAllRoutines();
    if (PlayIndex + 1 >= Stages.size()) return Finish();
    StopEffect();
    PlayStage(PlayIndex + 1);
}

void FXPackViewer::PlayStage(size_t index) {
    PlayIndex = index;
    // Testing for all stages being off also guards the loop: with IsLooped set, Finish and
    // PlayStage would otherwise call each other without end.
    if (index >= Stages.size() || IsAllDeactive()) return StopPlay();
    EffectStage& stage = Stages[index];
    // With three stages of which just the first is on, index 1 passes on to 2, which is off and
    // last, and so finishes.
    if (!stage.IsActive) return index + 1 == Stages.size() ? Finish() : PlayStage(index + 1);

    stage.PlayTime = 0;
    const float motionLength = PlayMotion(index), effectLength = PlayEffect(index);
    OnStageStart(stage);
    // A Duration above 0 wins over this. With a dummy its motion decides, even if an effect lasts
    // longer: a motion of 1.2 and a pack of 3 give 1.2, but 3 without a dummy.
    const float computed = Dummy ? motionLength : effectLength;
    StartRoutine(CountdownTimer(stage.Duration > 0 ? stage.Duration : computed, [this, index] {
        if (index + 1 >= Stages.size()) return Finish();
        StopEffect();
        OnStageEnd();
        PlayStage(index + 1);
    }));
}

// The callback is taken by value, as the routine's frame must own it across the wait. The flag
// stays set afterwards, until StopPlay clears it.
Engine::Routine FXPackViewer::CountdownTimer(float time, std::function<void()> callback) {
    _isTimerRunning = true;
    co_await Engine::Seconds(time);
    callback();
}

// ---- The dummy

void FXPackViewer::ModelSetup() {
    _dummyAnimator = Dummy->GetInChildren<Engine::Animator>();
    if (!_dummyAnimator || !_animatorOverrideController) return;
    // If StartPlay is called during play, the override is already in place. Keeping it as the
    // original would leave StopMotion nothing to restore.
    if (_dummyAnimator->Machine() != _animatorOverrideController)
        _originalAnimatorController = _dummyAnimator->Machine();
    _dummyAnimator->SetMachine(_animatorOverrideController);
}

float FXPackViewer::PlayMotion(size_t index) {
    const EffectStage& stage = Stages.at(index);
    const auto clip = stage.MotionIndex < MotionClips.size() ? MotionClips[stage.MotionIndex] : nullptr;
    if (!Dummy || !_dummyAnimator || !_animatorOverrideController || !clip) return 0;
    // The clip goes in before the hook, where a subclass may trigger the motion.
    _animatorOverrideController->SetClip(_defaultAnimationName, clip);
    OnMotionStart(stage);
    return clip->Length;
}

void FXPackViewer::StopMotion() {
    if (_dummyAnimator && _dummyAnimator->Machine() == _animatorOverrideController)
        _dummyAnimator->SetMachine(_originalAnimatorController);
}

// ---- Packs

float FXPackViewer::PlayEffect(size_t index) {
    _effectPlayers.clear();
    float length = 0;
    for (const auto& [isActive, pack] : Stages.at(index).FXPackSettings) {
        if (!isActive || !pack) continue;
        // The longest pack counts: lifetimes of 1.5 and 2 give 2.
        length = std::max(length, pack->LifeTime);
        if (IsPlaying) _effectPlayers.emplace_back(StartPack(Dummy ? *Dummy : CreateEmptyTarget(), pack));
    }
    return length;
}

FXPackViewer::EffectPlayer* FXPackViewer::StartPack(Engine::SceneObject& target, const EffectStage::Pack& pack) {
    EffectPlayer* player = Framework::EffectSystem::EffectManager::Instance()->CreateEffect(&target, pack);
    player->SetEnabled(true);
    return player;
}

void FXPackViewer::StopEffect() {
    for (const auto& player : _effectPlayers) {
        if (player) player->SetEnabled(false);
    }
}

Engine::SceneObject& FXPackViewer::CreateEmptyTarget() {
    // Packs without a dummy share this one object below the viewer.
    if (!_emptyEffectTarget) _emptyEffectTarget = Engine::SceneObject::Create("EmptyEffectTarget", &Object());
    return *_emptyEffectTarget;
}

void FXPackViewer::DestroyEmptyTarget() {
    // The field is emptied before the object is destroyed, so a second call does nothing, as when
    // a subclass's StopEffect has already removed the target during StopPlay.
    if (const auto target = std::exchange(_emptyEffectTarget, nullptr)) target->Destroy();
}

}  // namespace Tavro::Gameplay::Core::EffectSystem
