/*
 * Sends an effect flying between two ends, with one effect where it leaves and another where it
 * arrives. Play loads the motion named like the flying pack, then fixes both ends in the world and
 * builds one Flight. The flight's four steps are appended to the caller's start and stop routines,
 * and the motion player runs them. The steps share the flying effect's id and the nodes to switch:
 * the start phase fills them once the effect is running, and the end phase uses and clears them.
 */
#include "battle/views/effects/motion_effects.h"

#include <algorithm>

#include "battle/views/effects/effects_factory.h"
#include "engine/core/type_registry.h"
#include "engine/render/particle_system.h"

namespace Tavro::Gameplay::EffectSystem {

using Engine::Routine;
using Engine::SceneObject;
using Engine::Vec3;
using Framework::DebugLogger;

namespace {

/// The nodes of one flying effect that its motion switches.
struct FXMotionInfo {
    // Stays EmptyUID until the flying effect runs, which tells the end phase whether there is
    // anything to wait for.
    int32_t EffectUID = EffectsFactory::EmptyUID;
    MotionEffectsFactory::Nodes StartObjects, StartEmissions, EndObjects, EndEmissions;

    // Walks the node and everything below it. A node is stored once per entry of its name, so two
    // entries of one name store it twice, and the setters then repeat the same writes.
    void FindTransformsRecursively(SceneObject& node, const FXMotionData& motion) {
        const auto addIfNamed = [&node](MotionEffectsFactory::Nodes& nodes, const std::vector<FXNodeInfo>& entries) {
            nodes.insert(nodes.end(), static_cast<size_t>(std::ranges::count(entries, node.Name(), &FXNodeInfo::Name)),
                         &node);
        };
        addIfNamed(StartObjects, motion.StartObjectsActive);
        addIfNamed(StartEmissions, motion.StartEmissionsActive);
        addIfNamed(EndObjects, motion.EndObjectsActive);
        addIfNamed(EndEmissions, motion.EndEmissionsActive);
        for (int i = 0; SceneObject* child = node.Child(i); ++i)
            FindTransformsRecursively(*child, motion);
    }
};

// A time of zero or less becomes a wait for the next frame, so a delay of 0 never skips the wait.
Routine WaitAtLeastAFrame(float seconds) {
    if (seconds > 0) {
        co_await Engine::Seconds(seconds);
    } else {
        co_await Engine::NextFrame();
    }
}

}  // namespace

void FXNodeInfo::Describe(Engine::Type<FXNodeInfo>& type) { type.Fields(TAVRO_MEMBERS(FXNodeInfo, Name, Active)); }

void FXMotionData::Describe(Engine::Type<FXMotionData>& type) {
    using Self = FXMotionData;
    type.Inherit<MotionData>();
    type.Fields(TAVRO_MEMBERS(Self, FromAnchor, ToAnchor, StartDelay, EndDelay, StartObjectsActive, EndObjectsActive,
                              StartEmissionsActive, EndEmissionsActive));
}

// Also null when the object is gone, so null alone does not tell a place from a lost object.
IFXAnchor* MotionEnd::Anchor() const {
    const auto* object = std::get_if<Engine::Ref<IFXAnchor>>(&_end);
    return object ? object->Get() : nullptr;
}

// A place ignores the anchor name. An object also gives none when no node is found for the name,
// and Play then drops the whole flight.
std::optional<Vec3> MotionEnd::Resolve(const std::string& anchorName) const {
    if (const auto* place = std::get_if<Vec3>(&_end)) return *place;
    const SceneObject* node = FindAnchorNode(Anchor(), anchorName, "MotionEffectsFactory.PlayMotionEffect");
    return node ? std::optional(node->Position()) : std::nullopt;
}

/// The four phases of one missile. Its motion player's callbacks hold it, so it ends with that player.
class MotionEffectsFactory::Flight {
public:
    Flight(Request request, Engine::Asset<FXMotionData> motion)
        : _request(std::move(request)), _motion(std::move(motion)) {}

    Routine OnStartEffect(MotionPlayer& player) {
        return PlayAtEnd(player, _request.From, _request.Effects.EffectStart, MotionEffectAttachType::AttachStart);
    }

    Routine OnStartMotion(MotionPlayer& player) {
        const int32_t uid = EffectsFactory::PlayEffect(*player.MotionAnchor, _request.Effects.EffectFlying,
                                                       _request.Scale, _request.Speed);
        const Engine::Ref<EffectsFactory::EffectPlayer> flying = EffectsFactory::TryGetEffectPlayer(uid);
        // The nodes are gathered only once the effect plays. If its player vanishes during the
        // wait, the id and the lists stay empty and the end phase has nothing to switch.
        while (flying && !flying->IsPlaying())
            co_await Engine::NextFrame();
        if (!flying) co_return;
        _info.EffectUID = uid;
        _info.FindTransformsRecursively(flying->Object(), *_motion);
        co_await WaitAtLeastAFrame(_motion->StartDelay);
        // Emitters come before objects, so an object switched on here starts with its emitters
        // already set.
        SetFXEmitterActive(_info.StartEmissions, _motion->StartEmissionsActive);
        SetFXObjectActive(_info.StartObjects, _motion->StartObjectsActive);
    }

    Routine OnEndMotion(MotionPlayer&) {
        SetFXObjectActive(_info.EndObjects, _motion->EndObjectsActive);
        SetFXEmitterActive(_info.EndEmissions, _motion->EndEmissionsActive);
        // With an EndDelay of 0.5 a running effect stays for half a second after the end switches.
        // Without one the delay is replaced by 0, and the phase lasts a single frame.
        co_await WaitAtLeastAFrame(_info.EffectUID == EffectsFactory::EmptyUID ? 0 : _motion->EndDelay);
        // The exchange empties the id and the node lists together, so the flight keeps no nodes of
        // an effect it has stopped.
        EffectsFactory::StopEffect(std::exchange(_info, {}).EffectUID);
    }

    Routine OnEndEffect(MotionPlayer& player) {
        return PlayAtEnd(player, _request.To, _request.Effects.EffectEnd, MotionEffectAttachType::AttachEnd);
    }

private:
    // If the flag of this end is not set and its object is ready, the effect plays on the object.
    // Otherwise, and for a place, it plays in the world where the missile is at that moment. The
    // end and the name are taken by value because the routine outlives the call that made it.
    Routine PlayAtEnd(MotionPlayer& player, MotionEnd end, std::string name, MotionEffectAttachType staysFlag) {
        const bool stays = (static_cast<int32_t>(_request.AttachType) & static_cast<int32_t>(staysFlag)) != 0;
        if (const IFXAnchor* object = end.Anchor(); !stays && object && object->IsReady()) {
            EffectsFactory::PlayEffect(object->AnchorObject(), name, _request.Scale, _request.Speed);
        } else {
            const SceneObject& missile = *player.MotionAnchor;
            EffectsFactory::PlayEffect(missile.Position(), missile.Rotation(), name, _request.Scale, _request.Speed);
        }
        // The phase lasts one frame and does not wait for the effect to finish.
        co_await Engine::NextFrame();
    }

    Request _request;
    Engine::Asset<FXMotionData> _motion;
    FXMotionInfo _info;
};

// For an empty path onLoaded is never called, so Play starts no flight and the caller's routines
// do not run.
void MotionEffectsFactory::LoadFXMotion(const std::string& path, ResourceFactory::OnAsset<FXMotionData> onLoaded) {
    if (path.empty()) return DebugLogger::LogError("[MotionEffectsFactory.LoadFXMotion] Path is Null or Empty.");
    ResourceFactory::AutoAsyncSpawnAsset<FXMotionData>(path, FileNameType::Asset, ResourcePoolType::Scene,
                                                       std::move(onLoaded));
}

void MotionEffectsFactory::Play(Request request) {
    // Read before the request moves into the handler below, after which its names can no longer be
    // relied on.
    const std::string path = EffectsConfig::Instance().GetPath(request.Effects.EffectFlying, EffectType::FXMotion);
    LoadFXMotion(path, [request = std::move(request)](Engine::Asset<FXMotionData> motion) {
        // Read after loading, so an object that moved in the meantime is taken where it stands
        // now.
        const auto from = request.From.Resolve(motion->FromAnchor), to = request.To.Resolve(motion->ToAnchor);
        if (!from || !to) return;

        const auto flight = std::make_shared<Flight>(request, motion);
        // The outer lambda borrows the shared pointer, but each returned one copies it, so the
        // callbacks keep the flight alive after this handler returns.
        const auto phase = [&flight](Routine (Flight::*step)(MotionPlayer&)) {
            return [flight, step](MotionPlayer& player) { return (*flight.*step)(player); };
        };
        // A copy, because the captured request is const in this handler and the flight's steps
        // have to be added behind the caller's.
        Chains chains = request.Callbacks;
        chains.OnStart.insert(chains.OnStart.end(), {phase(&Flight::OnStartEffect), phase(&Flight::OnStartMotion)});
        chains.OnStop.insert(chains.OnStop.end(), {phase(&Flight::OnEndMotion), phase(&Flight::OnEndEffect)});
        request.Launch(*from, *to, request.Value, motion, std::move(chains));
    });
}

// The last entry of a name wins: off and then on leaves the node on. Nodes that are gone by now
// are skipped.
void MotionEffectsFactory::SetFXObjectActive(const Nodes& nodes, const std::vector<FXNodeInfo>& entries) {
    for (const auto& node : nodes) {
        for (const FXNodeInfo& entry : entries) {
            if (node && node->Name() == entry.Name) node->SetActive(entry.Active);
        }
    }
}

// The node itself stays as active as it was; only its emission changes, that of the sub-emitters
// with it. A node without a particle system costs a warning and the rest are still switched.
void MotionEffectsFactory::SetFXEmitterActive(const Nodes& nodes, const std::vector<FXNodeInfo>& entries) {
    for (const auto& node : nodes) {
        for (const FXNodeInfo& entry : entries) {
            if (!node || node->Name() != entry.Name) continue;
            if (auto* particles = node->Get<Engine::ParticleSystem>()) {
                particles->Emits = particles->SubEmittersOn = entry.Active;
            } else {
                DebugLogger::LogWarning("[SpellUnit.SetFXEmitterActive] Can't Find ParticleSystem on {0}.",
                                        node->Name());
            }
        }
    }
}

}  // namespace Tavro::Gameplay::EffectSystem
