#pragma once

#include <string>
#include <variant>
#include <vector>

#include "battle/views/effects/fx_anchor.h"
#include "media/motions/motion_factory.h"

namespace Tavro::Gameplay::EffectSystem {

/// The packs of a missile: where it leaves, what flies, and where it arrives.
struct MotionEffectData {
    std::string EffectStart, EffectFlying, EffectEnd;
};

/// A node of a flying effect, and what it is switched to.
struct FXNodeInfo {
    std::string Name;
    bool Active = false;

    static void Describe(Engine::Type<FXNodeInfo>& type);
};

/// How the flying pack of the same name flies, and what in it is switched when it leaves and when it arrives.
class FXMotionData : public Framework::MotionSystem::MotionData {
public:
    std::string FromAnchor = "Root", ToAnchor = "Root";
    /// Seconds from the flying effect's start until the start switches and the flight.
    float StartDelay = 0;
    std::vector<FXNodeInfo> StartObjectsActive, StartEmissionsActive;
    /// Seconds from the end switches until the flying effect stops.
    float EndDelay = 0;
    std::vector<FXNodeInfo> EndObjectsActive, EndEmissionsActive;

    static void Describe(Engine::Type<FXMotionData>& type);
};

/// An end of a flight: a place in the world, or an anchor of an object as it stands when the flight begins.
class MotionEnd {
public:
    MotionEnd(const Engine::Vec3& position) : _end(position) {}
    MotionEnd(IFXAnchor& object) : _end(Engine::Ref<IFXAnchor>(&object)) {}

    /// Null for a place.
    IFXAnchor* Anchor() const;
    /// None when the object is gone.
    std::optional<Engine::Vec3> Resolve(const std::string& anchorName) const;

private:
    std::variant<Engine::Vec3, Engine::Ref<IFXAnchor>> _end;
};

/// Plays effects that travel. Nothing can stop one from outside.
class MotionEffectsFactory {
public:
    using MotionPlayer = Framework::MotionSystem::MotionPlayer;
    using TimeProgressPlayer = Framework::MotionSystem::TimeProgressPlayer;
    using TransformCurvePlayer = Framework::MotionSystem::TransformCurvePlayer;
    using Nodes = std::vector<Engine::Ref<Engine::SceneObject>>;

    /// The caller's own routines, which run before those of the effects.
    struct Chains {
        MotionPlayer::Callbacks OnStart, OnStop, OnUpdate;
    };

    /// It begins when the motion of the flying pack's name has loaded. `value` is what the progress player takes:
    /// seconds, or a speed.
    template <class ProgressPlayerType = TimeProgressPlayer, class CurvePlayerType = TransformCurvePlayer>
    static void PlayMotionEffect(const MotionEnd& from, const MotionEnd& to, float value, MotionEffectData effectData,
                                 float effectScale = 1, float effectSpeed = 1,
                                 MotionEffectAttachType attachType = MotionEffectAttachType::None, Chains chains = {}) {
        Play({from, to, value, std::move(effectData), effectScale, effectSpeed, attachType, std::move(chains),
              &PlayMotionAction<ProgressPlayerType, CurvePlayerType>});
    }

    /// A flight without effects, at once.
    template <class ProgressPlayerType, class CurvePlayerType>
    static void PlayMotionAction(const Engine::Vec3& from, const Engine::Vec3& to, float value,
                                 Engine::Asset<Framework::MotionSystem::MotionData> motionData, Chains chains) {
        Framework::MotionSystem::AsyncMotionFactory::PlayMotion<ProgressPlayerType, CurvePlayerType>(
            {from, to, {value, glm::distance(from, to)}, std::move(motionData)}, std::move(chains.OnStart),
            std::move(chains.OnStop), std::move(chains.OnUpdate));
    }

    static void LoadFXMotion(const std::string& path, ResourceFactory::OnAsset<FXMotionData> onLoaded);

    // Each node takes every entry of its name, in order.
    static void SetFXObjectActive(const Nodes& nodes, const std::vector<FXNodeInfo>& entries);
    static void SetFXEmitterActive(const Nodes& nodes, const std::vector<FXNodeInfo>& entries);

private:
    struct Request {
        MotionEnd From, To;
        float Value;
        MotionEffectData Effects;
        float Scale, Speed;
        MotionEffectAttachType AttachType;
        Chains Callbacks;
        decltype(&PlayMotionAction<TimeProgressPlayer, TransformCurvePlayer>) Launch;
    };
    class Flight;

    static void Play(Request request);
};

}  // namespace Tavro::Gameplay::EffectSystem
