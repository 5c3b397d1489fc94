/*
 * Plays a view's effects and keeps a list of those on the view itself, by name and uid. PlayEffect
 * adds an entry, the stop callback removes it, and the start callback extends the view's life time
 * to cover the effect. A despawn uses the same list to wait for effects that haven't started and
 * to stop the rest. Beams and missiles go to their own factories and are not listed, so StopEffect
 * and StopALLEffects don't stop them by uid.
 */
#include <algorithm>

#include "battle/views/effects/effects_factory.h"
#include "battle/views/effects/link_effects.h"
#include "battle/views/effects/motion_effects.h"
#include "battle/views/effects/skill_effect_data.h"
#include "battle/views/settings/entity_effect_data.h"
#include "battle/views/units/unit_base.h"
#include "media/effects/effect_player.h"
#include "simulation/catalogue/catalogue_records.h"

namespace Tavro::Gameplay::Halvane {

using EffectSystem::EffectsFactory;
using EffectSystem::MotionEffectAttachType;
using Engine::Vec3;
using Framework::DebugLogger;
using Framework::EffectSystem::EffectPlayer;

// The base view resolves no names: whatever is asked for, the anchor is its own object and the
// result is false.
bool UnitBase::TryGetAnchor(Engine::SceneObject*& anchor, const std::string&) {
    anchor = &Object();
    return false;
}

// ---- Packs on the view

int32_t UnitBase::PlayEffect(const std::string& effectName, float effectScale, float effectSpeed, bool isSingleEffect) {
    if (effectName.empty()) return 0;
    // Only the call that asks for a single effect is held back; other calls may list the same name
    // several times.
    if (isSingleEffect && std::ranges::find(_effectMap, effectName, &PlayedEffect::Name) != _effectMap.end()) return 0;
    const int32_t uid = EffectsFactory::PlayEffect(Object(), effectName, effectScale, effectSpeed, /*isAutoPlay=*/true,
                                                   {this, &UnitBase::OnEffectStart}, {this, &UnitBase::OnEffectStop});
    _effectMap.push_back({effectName, uid});
    return uid;
}

void UnitBase::PlayStartAndEnd(const EffectEventData& effectEvent) {
    PlayEffect(effectEvent.EffectStart);
    PlayEffect(effectEvent.EffectEnd);
}

void UnitBase::OnEffectStart(EffectPlayer& player) {
    const auto& pack = player.FXPack();
    // A loop without a fade-out has no end to wait for and leaves the life time alone. Otherwise
    // the time can only grow: a pack of 2 seconds changes nothing while 3 are left, but raises 1
    // to 2.
    if (pack && (!pack->IsLoop || pack->IsFadeOut)) SetLifeTime(pack->LifeTime);
}

void UnitBase::OnEffectStop(EffectPlayer& player) {
    const int32_t uid = EffectsFactory::GetUID(&player);
    // Entries are matched by uid, as several may share a name. A uid of 0 names no effect and must
    // not sweep out entries recorded with 0.
    std::erase_if(_effectMap, [&](const PlayedEffect& played) { return uid != 0 && played.Uid == uid; });
}

void UnitBase::StopEffect(const std::string& effectName) {
    const auto first = std::ranges::find(_effectMap, effectName, &PlayedEffect::Name);
    if (first == _effectMap.end()) return;
    // One that is stopped while it loads never reports its stop, and would bar a single effect of its name for good.
    const int32_t uid = first->Uid;
    // The uid was copied beforehand because erasing invalidates the iterator.
    if (uid != 0) _effectMap.erase(first);
    EffectsFactory::StopEffect(uid);
}

void UnitBase::StopALLEffects() {
    InterruptEffectAction();
    // Walks a copy, since a stop can call OnEffectStop, which erases from the map and would break
    // the loop over it.
    for (const PlayedEffect& played : std::vector(_effectMap))
        EffectsFactory::StopEffect(played.Uid);
}

Engine::Routine UnitBase::CheckEffectMap() {
    // A copy again: the loop below spans frames, in which effects may start, stop and change the
    // map.
    const std::vector<PlayedEffect> effects = _effectMap;
    for (const PlayedEffect& played : effects) {
        // The count begins anew for each effect. A stuck one is checked at 0, waits 100 frames and
        // is given up at the check with waited = 100, so three stuck ones can hold a despawn for
        // 300 frames.
        for (int waited = 0;; ++waited) {
            const EffectPlayer* player = EffectsFactory::TryGetEffectPlayer(played.Uid);
            // An effect without a player has nothing left to wait for.
            if (!player || player->IsPlaying()) break;
            if (waited >= CheckEffectMapMaxTime) {
                DebugLogger::LogError("[UnitBase.CheckEffectMap] Can't play Effect: {0}.", played.Name);
                break;
            }
            DebugLogger::Log("[UnitBase.CheckEffectMap] Waiting play Effect: {0}.", played.Name);
            co_await Engine::NextFrame();
        }
    }
}

// ---- Beams and missiles

std::string UnitBase::GetEffectFlyingName(const EffectEventData& effectEvent) const { return effectEvent.EffectFlying; }
std::string UnitBase::GetEffectLinkName(const EffectEventData& effectEvent) const { return effectEvent.EffectLink; }

void UnitBase::PlayLinkEffect(const Vec3& from, const Vec3& to, const EffectEventData& event) {
    // The event's own field decides whether there is a beam at all; an override of
    // GetEffectLinkName can only swap the name of one that exists.
    if (event.EffectLink.empty()) return;
    EffectSystem::LinkEffectsFactory::PlayLinkEffect(
        from, to, {event.EffectStart, GetEffectLinkName(event), event.EffectEnd}, 1, 1);
}

// Takes the units rather than two fixed points, under the same condition.
void UnitBase::PlayLinkEffect(UnitBase& fromUnit, UnitBase& toUnit, const EffectEventData& event) {
    if (event.EffectLink.empty()) return;
    EffectSystem::LinkEffectsFactory::PlayLinkEffect(
        fromUnit, toUnit, {event.EffectStart, GetEffectLinkName(event), event.EffectEnd}, 1, 1);
}

void UnitBase::PlayMotionEffect(const Vec3& from, const Vec3& to, float time, const EffectEventData& event,
                                MotionEffectAttachType attachType) {
    // As with beams, the raw field decides and GetEffectFlyingName only chooses which effect
    // flies.
    if (event.EffectFlying.empty()) return;
    EffectSystem::MotionEffectsFactory::PlayMotionEffect(
        from, to, time, {event.EffectStart, GetEffectFlyingName(event), event.EffectEnd}, 1, 1, attachType);
}

void UnitBase::PlayMotionEffect(UnitBase& fromUnit, UnitBase& toUnit, float time, const EffectEventData& event,
                                MotionEffectAttachType attachType) {
    if (event.EffectFlying.empty()) return;
    EffectSystem::MotionEffectsFactory::PlayMotionEffect(
        fromUnit, toUnit, time, {event.EffectStart, GetEffectFlyingName(event), event.EffectEnd}, 1, 1, attachType);
}

// The effects are looked up at this unit's level, not the target's. Without an entry no missile is
// shown, and the lookup has logged a warning.
void UnitBase::FireMissile(const HVSkillData& skillData, UnitBase& target, float missileTime) {
    const EffectEventData* event = GetSkillEffectEventData(skillData.Id, Level());
    if (!event) return;
    // A skill that affects a position attaches the end of its effect; one that affects its target
    // otherwise attaches nothing.
    const bool landsOnGround = skillData.AffectPosition == HVAffectPosition::ByPosition;
    PlayMotionEffect(*this, target, missileTime, *event,
                     landsOnGround ? MotionEffectAttachType::AttachEnd : MotionEffectAttachType::None);
}

// Starts from where the view stands now, not from its base position, and flies to a fixed point.
void UnitBase::FireMissile(const HVSkillData& skillData, const Vec3& targetPos, float missileTime) {
    if (const EffectEventData* event = GetSkillEffectEventData(skillData.Id, Level()))
        PlayMotionEffect(Object().Position(), targetPos, missileTime, *event, MotionEffectAttachType::None);
}

const EffectEventData* UnitBase::GetSkillEffectEventData(int32_t skillId, int32_t skillLv) {
    // The result points into the settings' own entry, so the caller doesn't own it.
    if (const auto* setting = SkillEffectData::Instance().GetData(skillId, skillLv)) return &setting->EffectEventData;
    DebugLogger::LogWarning(
        "[UnitBase.GetSkillEffectEventData] SkillEffectData does not include this Skill ID: {0}, LV: {1}", skillId,
        skillLv);
    return nullptr;
}

}  // namespace Tavro::Gameplay::Halvane
